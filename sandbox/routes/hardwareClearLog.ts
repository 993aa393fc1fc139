// When the paper channels of dispensers were cleaned, and the cleaning that is under way.
import { ownDevice } from '../devices/devices'
import { keepFile } from '../files'
import { pageOf } from '../lists'
import { business, refuse, whole, type Call } from '../server'
import { finishTask } from '../people/tasks'
import { records, type World } from '../world'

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
const clearingsOf = (world: World, snCode: string) => clearings(world).get(snCode) ?? weekly(snCode)

business.post('/hardwareClearLog/hardwareClearLogList', call => {
  const { snCode } = ownDevice(call, call.body)
  return whole({ code: 0, ...pageOf(clearingsOf(call.world, snCode), call.body) })
})

/** A cleaning that somebody has begun. */
interface Begun {
  id: number
  beforeCleanPicurl: string
  afterCleanPicurl: string
  fileNameList: string[]
  memo: string
}
const begun = records('begunClearings', () => new Map<string, Begun>())

business.post('/hardwareClearLog/gethardwareClearLog', call => {
  const { snCode } = ownDevice(call, call.body)
  const { id, beforeCleanPicurl, afterCleanPicurl } = begun(call.world).get(snCode) ?? refuse('暂无清理记录')
  return { id, beforeCleanPicurl, afterCleanPicurl }
})
business.get('/hardwareClearLog/getClearParam', call => ({
  cleanRfidCount: 3,
  curCleanRfidCount: ownDevice(call, call.query).cleanRfidCount,
  cleanRfidDays: 30,
  curCleanRfidDays: 7,
}))

/** Names of the pictures that are kept. */
const pictures = records('clearingPictures', (): string[] => [])
business.post('/hardwareClearLog/hardwareCleanLogPicUpload', async ({ world, files: { file } }) => {
  if (!file?.type.startsWith('image/')) return whole(JSON.stringify({ info: '请选择图片', code: 1, err: '请选择图片' }))
  const { fileId, url } = await keepFile(world, file)
  const fileName = `${fileId}.jpg`
  pictures(world).push(fileName)
  return whole(JSON.stringify({ info: '上传成功', fileName, url, code: 0, err: '' }))
})
business.get('/hardwareClearLog/deletehardwareCleanLogPic', ({ world, query }) => {
  const place = pictures(world).indexOf(query.fileName)
  if (place < 0) refuse('图片不存在')
  pictures(world).splice(place, 1)
})

/** What a finished cleaning has to show; agents may do without the two pictures of a thorough one. */
function mustBeProved({ world, account, body }: Call) {
  if (Number(body.type) === 1) {
    const names = (body.fileNameList ?? []) as string[]
    if (!names.length || names.some(name => !pictures(world).includes(name))) refuse('请上传清机图片')
  } else if (account.enterpriseType !== 1 && (!body.beforeCleanPicurl || !body.afterCleanPicurl))
    refuse('请完成拍照上传')
}
business.post('/hardwareClearLog/sethardwareClearLog', call => {
  const { world, account, body } = call
  const device = ownDevice(call, body)
  const former = begun(world).get(device.snCode)
  if (body.id && Number(body.id) !== former?.id) refuse('该清理记录已结束')
  if (!body.id && former) refuse('该设备已有清理记录')
  const { beforeCleanPicurl = '', afterCleanPicurl = '', fileNameList = [], memo = former?.memo ?? '' } = body
  if (Number(body.status) !== 1) {
    const id = former?.id ?? world.nextId()
    return void begun(world).set(device.snCode, { id, beforeCleanPicurl, afterCleanPicurl, fileNameList, memo })
  }
  mustBeProved(call)
  if (body.assignmentId) finishTask(world, body.assignmentId, account)
  begun(world).delete(device.snCode)
  device.cleanRfidCount = 0
  const done = { createTime: Date.now(), memo: memo || '纸道已清理' }
  clearings(world).set(device.snCode, [done, ...clearingsOf(world, device.snCode)])
})
