// The test bench: only those who handle devices stand at it.
import {
  addDetection,
  deleteDetection,
  detectionById,
  detectionDetail,
  detections,
  judge,
  ship,
  submitDetection,
} from '../devices/detections'
import { ownDevice } from '../devices/devices'
import { isStaff } from '../devices/dispenserCommands'
import { keepFile } from '../files'
import { fits, pageOf } from '../lists'
import { business, refuse, whole, type Call } from '../server'

/**
 * refuse does not return, so callers can use this as a bare statement and ignore its result.
 */
const mustBeStaff = ({ account }: Call) => isStaff(account) || refuse('您没有检测设备的权限')
/**
 * The staff check comes before the lookup, so an account without the right gets the same refusal
 * whether or not the record exists.
 */
function recordAsked(call: Call, id: unknown) {
  mustBeStaff(call)
  return detectionById(call.world, id)
}

business.post('/detection/queryDetectionRecording', call => {
  mustBeStaff(call)
  const { snCode, agentId, detectionState } = call.body
  // An empty snCode lets every record through; otherwise any part of the number matches.
  const found = detections(call.world).filter(
    one =>
      (!snCode || one.snCode.includes(snCode)) &&
      fits(one.agentId, agentId) &&
      fits(one.detectionState, detectionState),
  )
  // Rows are cut down to these six fields, so picList and the rest of a record stay out of the
  // list.
  return pageOf(
    found.map(({ id, snCode, userName, createTime, agentName, detectionState }) => ({
      id,
      snCode,
      userName,
      createTime,
      agentName,
      detectionState,
    })),
    call.body,
  )
})
business.get('/detection/addDetectionRecording', call => {
  mustBeStaff(call)
  const { snCode } = ownDevice(call, call.query)
  return { snCode, recordingId: addDetection(call.world, snCode, call.account).id }
})
business.get('/detection/getDetectionRecording', call => detectionDetail(recordAsked(call, call.query.recordingId)))
business.get('/detection/deleteDetectionRecording', call =>
  deleteDetection(call.world, recordAsked(call, call.query.id)),
)
business.post('/detection/setDetectionPointState', call => {
  const { detailId, detectionPointId, resultState, snCode } = call.body
  // The record's id is detailId without its last two digits: 1207 / 100 is 12.07, which is floored
  // to record 12.
  const record = recordAsked(call, Math.floor(Number(detailId) / 100))
  // The record is found from detailId alone, so the serial number sent along must agree with it
  // before a result is written.
  if (record.snCode !== snCode) refuse('设备编号与检测记录不符')
  const memo = judge(call.world, record, Number(detectionPointId), resultState)
  // A memo from judge means flag 0 and its text; none means flag 1 and an empty memo.
  return { flag: memo ? 0 : 1, memo: memo ?? '' }
})
business.get('/detection/checkDetectionRecording', call => submitDetection(recordAsked(call, call.query.id)))
business.post('/detection/sendDetectionRecording', call =>
  ship(call.world, recordAsked(call, call.body.id), call.account, call.body.memo),
)

business.post('/detection/detectionPicUpload', async call => {
  const record = recordAsked(call, call.body.recordingId)
  // A missing image gives undefined here, which is refused just like a file of another type.
  if (!call.files.image?.type.startsWith('image/')) refuse('请选择图片')
  // This stands before keepFile, so that no file is kept for a record whose pictures can no longer
  // change.
  if (record.detectionState === 2) refuse('该设备已发货')
  const { fileId, url } = await keepFile(call.world, call.files.image)
  // The name comes from the file's id, and deleteDetectionPic later finds the picture by it. The
  // ending is .jpg whatever image type was sent.
  const picture = { url, fileName: `${fileId}.jpg` }
  record.picList.push(picture)
  // The picture is handed to whole as JSON text, not as an object.
  return whole(JSON.stringify(picture))
})
business.get('/detection/deleteDetectionPic', call => {
  mustBeStaff(call)
  const { fileName } = call.query
  // The request names no record, so the one that holds the picture is looked for by file name,
  // which therefore has to be unique across records.
  const record = detections(call.world).find(({ picList }) => picList.some(picture => picture.fileName === fileName))
  if (!record) refuse('图片不存在')
  if (record.detectionState === 2) refuse('该设备已发货')
  record.picList = record.picList.filter(picture => picture.fileName !== fileName)
})
