// What the servers have written to their users.
import { accounts, type Account } from './accounts'
import { sitesOf } from '../sites/sites'
import { records, type World } from '../world'

export interface Message {
  id: number
  userId: number
  districtId: number
  title: string
  content: string
  createTime: number
  /** 1: read. */
  status: 0 | 1
}

/**
 * Used in turn, so their number may change freely.
 */
const texts = [
  ['缺纸提醒', '三层女卫1号厕纸机余纸不足10%，请及时上纸。'],
  ['设备离线', '二层男卫3号厕纸机已离线超过30分钟，请检查电池与网络。'],
  ['清洁任务', '一层男卫异味超标，已生成清洁任务，请在15分钟内完成。'],
  ['用户上报', '用户反映二层女卫洗手液用完，请尽快处理。'],
  ['系统通知', '本周六凌晨1点至3点进行系统维护，期间数据可能延迟。'],
]

export const messages = records('messages', world => {
  const now = Date.now()
  return accounts(world).flatMap(account => {
    const sites = sitesOf(world, account).slice(0, 3)
    // Without sites the length is 0 and no message is made, so the remainder by sites.length below
    // is never taken with zero.
    return Array.from({ length: sites.length && 27 }, (_, nth): Message => {
      const [title, content] = texts[nth % texts.length]
      // With 27 messages a user, ids stay below the next user's hundred: user 11 has 1100 to 1126.
      // The first three are unread, and each is five hours older than the one before.
      return {
        id: account.userId * 100 + nth,
        userId: account.userId,
        districtId: sites[nth % sites.length].id,
        title,
        content,
        createTime: now - (nth * 5 + 1) * 3_600_000,
        status: nth < 3 ? 0 : 1,
      }
    })
  })
})

export const unreadOf = (world: World, { userId }: Account) =>
  messages(world).filter(message => message.userId === userId && !message.status).length
