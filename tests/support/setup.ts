// Points the app at this file's own world before the app's modules read the configuration.
import { GLOBAL } from '@/common/config'
import '@/style.css'
import './still.css'
import { hostAt, ports } from './world'

Object.assign(GLOBAL, {
  serverSrc: `http://${hostAt(ports.business)}`,
  socketSrc: `ws://${hostAt(ports.business)}/webSocket`,
  ecServerSrc: `http://${hostAt(ports.mall)}`,
  emergencyServer: `http://${hostAt(ports.emergency)}/velmora/getAliYunServiceFlag`,
  h5WebUrl: `http://${hostAt(ports.reports)}/districtReport/#/`,
})
