// The tests of devices, as their lists show them.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'

export interface TestRecord {
  id: number
  snCode: string
  userName: string
  createTime: number
  agentName: string
  /** 0 being tested, 1 submitted, 2 shipped. */
  detectionState: number
}

/** Asks for ten of them, the newest first. */
export const queryTests = (page: number, wanted: object) =>
  post(service.deviceStamp.queryDetectionRecording, { ...wanted, sidx: 'createTime', sord: 'desc', page, rows: 10 })
