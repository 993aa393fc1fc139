// Begins the test of a device whose code is scanned.
import { get, succeeded, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { scanCode } from '@/components/scanner/scanCode'
import { masked } from '@/framework/dialogs'
import { openPage, topPage } from '@/framework/pages'
import { removeStored, store } from '@/platform/storage'
import { parseCode } from '@/utils/scan'
import { showToast } from '@/utils'

/** Under these names the phone keeps the device and the record that were added last. */
const lastDevice = 'scanCode'
export const lastRecording = 'scanRecordingId'

export function forgetLast() {
  removeStored(lastDevice)
  removeStored(lastRecording)
}

/** The serial number behind a scanned label; nothing when the servers refuse, and the user has been told. */
export async function serialOf(label: string) {
  const query = { checkCode: parseCode(label).no }
  const reply = await get<Envelope<{ snCode?: string } | null>>(service.deviceStamp.scanCode, query)
  if (succeeded(reply) && reply.data.data?.snCode) return reply.data.data.snCode
  showToast('设备不存在', reply.data.err)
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
    showToast('添加失败', reply.data.err)
    return onRefusal?.()
  }
  store(lastDevice, added.snCode)
  store(lastRecording, added.recordingId)
  // Who has gone back meanwhile finds it in the list.
  if (topPage.value !== asker) return
  openPage('/pages/common/deviceTesting/index', { detailRecordingId: added.recordingId, typeIndex: 0 })
}
