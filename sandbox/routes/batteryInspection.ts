// Inspections of batteries.
import { batteryOf, inspectedLately, inspections } from '../devices/batteries'
import { contains, fits, pageOf, within } from '../lists'
import { mall, refuse, type Call } from '../server'
import { timeAt } from '../sites/eventRepairs'
import { sitesOf } from '../sites/sites'

/**
 * Lists, shows and records battery inspections. Reading goes through mine, which keeps to the
 * sites of the user, so a record from elsewhere is answered as missing. Adding checks the site and
 * each battery first and then stores one record per battery.
 */
const mine = ({ world, account }: Call) => {
  const sites = sitesOf(world, account).map(({ id }) => id)
  return inspections(world).filter(({ districtId }) => sites.includes(districtId))
}

mall.post('/batteryInspection/pageList', call => {
  const { checkRecord14, checkType, checkTimeStart, checkTimeEnd, name } = call.body
  const found = mine(call).filter(
    record =>
      fits(record.checkRecord14, checkRecord14) &&
      fits(record.checkType, checkType) &&
      within(Date.parse(record.checkTime), checkTimeStart, checkTimeEnd) &&
      contains(record, name, 'agentName', 'districtName', 'checkUserName', 'snCode'),
  )
  return pageOf(found, call.body)
})
mall.get(
  '/batteryInspection/lookDetails',
  call => mine(call).find(({ id }) => id === Number(call.query.id)) ?? refuse('记录不存在'),
)
mall.get('/batteryInspection/checkSnCode', ({ world, query }) => {
  const { productionDate, snCode } = batteryOf(world, query.snCode)
  // Holds the time of a recent inspection, or undefined when inspectedLately finds none.
  return { productionDate, checkRecord30: inspectedLately(world, snCode)?.checkTime }
})
mall.post('/batteryInspection/add', ({ world, account, body }) => {
  const site = sitesOf(world, account).find(({ id }) => id === Number(body.districtId)) ?? refuse('站点不存在')
  const found: Record<string, unknown>[] = body.batterinspections ?? []
  if (!found.length) refuse('请先录入SN')
  // The results are dropped here: looking up every SN first means that one refused battery stops
  // the call before anything is stored.
  for (const { snCode } of found) batteryOf(world, snCode)
  const major = Number(body.checkType) === 1
  // Only checkType 1 demands these three fields, and one incomplete battery refuses the whole
  // batch.
  if (
    major &&
    found.some(({ checkRecord3, checkRecord4, productionDate }) => !(checkRecord3 && checkRecord4 && productionDate))
  )
    refuse('检查信息不完整')
  // The order of the fields matters: the request's record overrides the battery's data and the
  // blank memo, while id, site, checker, time and type come last and cannot be set by the request.
  // New records go to the front.
  inspections(world).unshift(
    ...found.map(record => ({
      ...batteryOf(world, record.snCode),
      memo: '',
      ...record,
      id: world.nextId(),
      districtId: site.id,
      districtName: site.districtName,
      agentName: '浙江洁云设备服务有限公司',
      checkUserName: account.name,
      checkTime: timeAt(),
      checkType: major ? (1 as const) : (0 as const),
    })),
  )
})
