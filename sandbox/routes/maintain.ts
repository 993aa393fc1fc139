// Where devices hang.
import { ownDevice } from '../devices'
import { business, refuse } from '../server'
import { selectDistricts } from './siteSurvey'

business.post('/maintain/selectDistricts', selectDistricts)

/** A machine that lies in a store waits for its next site: why it may neither be installed nor brought online. */
business.get('/maintain/checkHardBack', call => {
  if (ownDevice(call, call.query).stored) refuse('该设备为备用机，请先出库再安装_该设备为备用机，不可上线')
})
