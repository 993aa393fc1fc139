// Begins the test of a device whose code is scanned.
import { get, succeeded, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { scanCode } from '@/components/scanner/scanCode'
import { masked, showToast } from '@/framework/dialogs'
import { openPage, topPage } from '@/framework/pages'
import { removeStored, store } from '@/platform/storage'
import { serialOf } from '@/utils/scan'

export function forgetLast() {
  removeStored('scanCode')
  removeStored('scanRecordingId')
}

/** Does the rest when the servers refuse to begin. */
export async function scanToAdd(onRefusal?: () => void) {
  const asker = topPage.value
  const label = await scanCode()
  const snCode = label && (await serialOf(label))
  if (!snCode) return
  type Added = Envelope<{ snCode: string; recordingId: number } | null>
  const reply = await masked(get<Added>(service.deviceStamp.addDetectionRecording, { snCode }))
  const added = reply.data.data
  if (!succeeded(reply) || !added) {
    showToast(reply.data.err || '添加失败')
    return onRefusal?.()
  }
  store('scanCode', added.snCode)
  store('scanRecordingId', added.recordingId)
  // Who has gone back meanwhile finds it in the list.
  if (topPage.value !== asker) return
  openPage('/pages/common/deviceTesting/index', { detailRecordingId: added.recordingId, typeIndex: 0 })
}
