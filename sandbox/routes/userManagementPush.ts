// Which messages are pushed to whom.
import { business, refuse, type Call } from '../server'
import { sitesOf } from '../sites/sites'
import { records } from '../world'

/**
 * A switch that may have others below it. The entries built here go one level deep at most, and
 * updatePushState looks no deeper.
 */
export interface PushEntry {
  id: string
  title: string
  checked: boolean
  type?: string
  isHaveChild?: boolean
  children?: PushEntry[]
}

const functions = ['工单消息', '维修消息', '合同消息', '系统通知']
const ofSite: [title: string, children?: string[]][] = [
  ['清洁任务'],
  ['设备故障', ['厕纸机离线', '缺纸提醒', '电量不足']],
  ['用户上报'],
]

/** By user, and by user and site. */
export const pushes = records('pushes', (): Record<string, PushEntry[]> => ({}))

/**
 * The title is part of the id, and children use the place of their parent: user 7 at site 3 has
 * "7-3/设备故障" and "7-3/缺纸提醒". Titles must therefore differ within a site across both levels. A new
 * entry starts switched on.
 */
const entry = (place: string, title: string): PushEntry => ({ id: `${place}/${title}`, title, checked: true })
/**
 * The entries are made at the first request and kept from then on, so later requests see the
 * stored switches.
 */
const functionsOf = ({ world, account }: Call) =>
  (pushes(world)[account.userId] ??= functions.map(title => entry(String(account.userId), title)))
function siteEntries(call: Call, siteId: number) {
  // Comes before the entries are made, so none are ever stored for a site that the user does not
  // have.
  if (!sitesOf(call.world, call.account).some(({ id }) => id === siteId)) refuse('您没有该站点的权限')
  const place = `${call.account.userId}-${siteId}`
  return (pushes(call.world)[place] ??= ofSite.map(([title, children]) => ({
    ...entry(place, title),
    ...(children && { isHaveChild: true, children: children.map(child => entry(place, child)) }),
  })))
}

business.get('/userManagement/getMyMenuPushState', functionsOf)
business.get('/userManagement/getPushStateByDistrictId', call => siteEntries(call, Number(call.query.districtId)))
business.post('/userManagement/updatePushState', ({ world, account, body }) => {
  // Keys are "7" for the user and "7-3" for the user at a site. Splitting gives 7 for both,
  // whereas a test for the beginning would also let user 70 in.
  const own = Object.entries(pushes(world)).filter(([place]) => place.split('-')[0] === String(account.userId))
  // The flat list holds the stored objects themselves, so the change of checked below reaches the
  // store.
  const all = own.flatMap(([, entries]) => entries.flatMap(one => [one, ...(one.children ?? [])]))
  // Entries exist only once they have been asked for, so an id is found only after one of the
  // routes above has made it.
  const stored = all.find(({ id }) => id === body.id) ?? refuse('设置不存在')
  // Changes this one switch; a parent does not pass its state on to its children.
  stored.checked = body.checked
})
business.get('/userManagement/batchUpdatePushStateByDistrictId', call => {
  // The site that serves as the pattern is among the sites below too, where it is copied onto
  // itself without effect.
  const from = siteEntries(call, Number(call.query.districtId))
  for (const { id } of sitesOf(call.world, call.account)) {
    // Switches are matched by position and not by id, since the id contains the site. That works
    // because siteEntries builds each site's list from ofSite in the same order, and makes it
    // first where it does not exist yet.
    siteEntries(call, id).forEach((one, nth) => {
      one.checked = from[nth].checked
      one.children?.forEach((child, place) => (child.checked = from[nth].children![place].checked))
    })
  }
})
