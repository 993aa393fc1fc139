// What happens at the sites, as their managers read it.
import { sites } from './sites'
import { onFrame, push } from '../sockets'
import { records, type World } from '../world'

interface Activity {
  districtId: number
  content: string
  createTime: number
}

const events = [
  '一楼女卫 3 号厕位缺纸，已通知保洁员',
  '陈保洁 完成任务“一楼男卫补纸”',
  '二楼男卫 1 号厕位纸张已补充',
  '一楼女卫异味超标，已生成清洁任务',
  '陈保洁 在一楼男卫打卡上班',
  '二楼女卫洗手液余量不足 10%',
  '一楼男卫 2 号出纸机恢复在线',
]
const minute = 60_000

/** Newest first. */
export const activities = records('activities', world =>
  sites(world).flatMap(({ id: districtId }) =>
    Array.from({ length: 40 }, (_, nth) => ({
      districtId,
      content: events[(nth + districtId) % events.length],
      createTime: Date.now() - (nth + 1) * 11 * minute,
    })),
  ),
)

/** Something happens: it goes into the log and to those who look at the site, if any. */
export function happensAt(world: World, districtId: number, content: string) {
  const activity: Activity = { districtId, content, createTime: Date.now() }
  activities(world).unshift(activity)
  return push(world, { command: '0x009', data1: activity }, { districtId })
}

const busySites = records('busySites', () => new Set<number>())

// While somebody watches a site, things keep happening there.
onFrame('0x009', (world, { districtId = 0 }) => {
  const busy = busySites(world)
  const goOn = () =>
    world.later(
      'something happens at the site',
      () => {
        const event = events[Math.floor(Math.random() * events.length)]
        if (happensAt(world, districtId, event)) goOn()
        else busy.delete(districtId)
      },
      20_000,
    )
  if (busy.has(districtId)) return
  busy.add(districtId)
  goOn()
})
