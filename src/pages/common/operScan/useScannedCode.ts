// Where a scanned code leads. The device's page takes the place of the scanning page.
import { showToast as showPlainToast } from '@/framework/dialogs'
import type { AppEvents } from '@/framework/events'
import { usePage } from '@/framework/page'
import { store } from '@/platform/storage'
import { loginRecord } from '@/store/session'
import { showToast } from '@/utils'
import { devicePage, deviceRoute } from '@/utils/devicePages'
import { checkper, foamScanCheck, gateWayScanCheck, type DeviceCode } from '@/utils/scan'

/** What bears its serial number itself, by how that begins. */
const bySerial: Record<
  string,
  { find: typeof foamScanCheck; /** Where its page expects the record. */ key?: string; backAfter: number } | undefined
> = {
  X5: { find: foamScanCheck, key: 'scanFoam', backAfter: 1500 },
  X7: { find: gateWayScanCheck, backAfter: 3000 },
}

export function useScannedCode() {
  const page = usePage()

  function openDevice(answer: AppEvents['callbakcmsg']) {
    const route = answer.allow && deviceRoute(answer, answer.userType)
    if (route && route.page) {
      const { no, type, detail } = answer
      return void page.redirect(route.page, { no, type, detail: route.locked && detail })
    }
    if (answer.allow) showPlainToast('该设备类型未识别')
    page.back(1, 1000)
  }

  /** For a label after which no page below asks. */
  async function checkLabel(label: DeviceCode): Promise<AppEvents['callbakcmsg']> {
    const role = loginRecord()?.type
    return { ...(await checkper(label)), userType: !role || role === 'cleaning' ? 'cleaner' : role }
  }

  /** False when the serial number belongs to nothing that is opened this way: the page stays. */
  async function openBySerial({ no: snCode, type }: DeviceCode) {
    const kind = bySerial[type]
    if (!kind) return false
    const record = await kind.find(snCode)
    const target = record && devicePage({ type }, loginRecord()?.type)
    if (record && !target) showToast('无权限，请联系管理员')
    if (!target) page.back(1, kind.backAfter)
    else {
      if (kind.key) store(kind.key, record)
      page.redirect(target, { snCode })
    }
    return true
  }

  return { openDevice, checkLabel, openBySerial }
}
