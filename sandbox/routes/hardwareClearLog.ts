// When the paper channels of dispensers were cleaned.
import { ownDevice } from '../devices'
import { pageOf } from '../lists'
import { business, whole } from '../server'
import { records } from '../world'

interface Clearing {
  createTime: number
  memo: string
}
/** By serial number; whoever stands not here was cleaned once a week. */
export const clearings = records('clearings', () => new Map<string, Clearing[]>())

const weekly = (snCode: string): Clearing[] =>
  Array.from({ length: 12 }, (_, nth) => ({
    createTime: Date.now() - (nth * 7 + (Number(snCode.slice(-1)) % 7)) * 86_400_000,
    memo: nth % 3 ? '纸道已清理，出纸正常' : '清理纸道碎纸，更换毛刷',
  }))

business.post('/hardwareClearLog/hardwareClearLogList', call => {
  const { snCode } = ownDevice(call, call.body)
  const all = clearings(call.world).get(snCode) ?? weekly(snCode)
  return whole({ code: 0, ...pageOf(all, call.body) })
})
