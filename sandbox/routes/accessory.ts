// Spare parts, and which of them went into which device.
import { devices, ownDevice } from '../devices/devices'
import { problems } from '../devices/repairs'
import { pageOf } from '../lists'
import { business, refuse } from '../server'
import { records } from '../world'

/**
 * Only the first part, 机芯, gets codeStatus true, as !nth holds for 0 alone. The add path then
 * insists on a chipCode for it.
 */
export const parts = ['机芯', '电池', '感应头', '锁舌', '外壳'].map((accessoryName, nth) => ({
  accessoryId: nth + 1,
  accessoryName,
  /** It bears a number of its own. */
  codeStatus: !nth,
}))
const reasons = ['正常损耗', '人为损坏', '质量问题', '升级更换'].map((value, nth) => ({ key: nth + 1, value }))

interface Change {
  id: number
  snCode: string
  createTime: number
  userName: string
  accessoryName: string
  changeTypeString: string
  memo: string
}
/**
 * Seeds the first device with 23 changes, newest first: ids run from 900 down to 878, and the
 * dates from 9 days back to 207, in steps of 9.
 */
export const partChanges = records('partChanges', (world): Change[] =>
  Array.from({ length: 23 }, (_, nth) => ({
    id: 900 - nth,
    snCode: devices(world)[0].snCode,
    createTime: Date.now() - (nth + 1) * 86_400_000 * 9,
    userName: '赵运维',
    accessoryName: parts[(nth + 1) % parts.length].accessoryName,
    changeTypeString: reasons[nth % reasons.length].value,
    memo: '',
  })),
)

business.post('/accessory/accessoryMap', () => parts)
business.get('/accessory/getChangeType', () => reasons)
business.post('/accessory/accessoryUseLogList', call => {
  // Looks up the device by way of ownDevice first and then filters by the snCode it returns, not
  // by the one in the body.
  const { snCode } = ownDevice(call, call.body)
  return pageOf(
    partChanges(call.world).filter(change => change.snCode === snCode),
    call.body,
  )
})
business.post('/accessory/addAccessoryUseLog', call => {
  const { accessoryId, changeType, chipCode, memo = '', recordingId } = call.body
  /** A part that was changed for a repair needs no other reason. */
  const repaired = recordingId && problems(call.world).find(({ id }) => id === Number(recordingId))
  // With a known repair, the device comes from its record instead of the body. An unknown
  // recordingId counts as no repair, so the body has to name both device and reason.
  const { snCode } = ownDevice(call, repaired || call.body)
  const part = parts.find(part => part.accessoryId === Number(accessoryId)) ?? refuse('备件不存在')
  const reason = repaired
    ? { value: '设备维修' }
    : (reasons.find(({ key }) => key === Number(changeType)) ?? refuse('请选择更换原因'))
  // Stands before the write, so a change without the required number leaves no entry.
  if (part.codeStatus && !chipCode) refuse('请输入新机芯编号')
  // Put in front, as the log is kept newest first.
  partChanges(call.world).unshift({
    id: call.world.nextId(),
    snCode,
    createTime: Date.now(),
    userName: call.account.name,
    accessoryName: part.accessoryName,
    changeTypeString: reason.value,
    memo,
  })
})
