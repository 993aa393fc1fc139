// Points the app at this file's own world before the app's modules read the configuration.
import { inject } from 'vitest'
import { GLOBAL } from '@/common/config'
import '@/style.css'
import './still.css'

export const worldName = `w${crypto.randomUUID().slice(0, 8)}`
const ports = inject('ports')
const host = (port: number) => `${worldName}.localhost:${port}`

Object.assign(GLOBAL, {
  serverSrc: `http://${host(ports.business)}`,
  socketSrc: `ws://${host(ports.business)}/webSocket`,
  ecServerSrc: `http://${host(ports.mall)}`,
  emergencyServer: `http://${host(ports.emergency)}/velmora/getAliYunServiceFlag`,
  h5WebUrl: `http://${host(ports.reports)}/districtReport/#/`,
})

export const control = `http://${host(ports.control)}`
