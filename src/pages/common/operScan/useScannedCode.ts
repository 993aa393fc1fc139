// Where a scanned code leads. The device's page takes the place of the scanning page.
import { showToast } from '@/framework/dialogs'
import type { AppEvents } from '@/framework/events'
import { usePage } from '@/framework/page'
import { store } from '@/platform/storage'
import { loginRecord } from '@/store/session'
import { devicePage, kindOf, penaltyPage } from '@/components/devices/kinds'
import { checkper, type DeviceCode } from '@/utils/scan'

export function useScannedCode() {
  const page = usePage()

  function openDevice(answer: AppEvents['callbakcmsg']) {
    // What bears its serial number itself is opened by that alone.
    const target = answer.allow && !kindOf(answer.type)?.bySerial && devicePage(answer, answer.userType)
    if (target) {
      const { no, type, detail } = answer
      return void page.redirect(target, { no, type, detail: target === penaltyPage ? detail : undefined })
    }
    if (answer.allow) showToast(kindOf(answer.type)?.staffOnly ? '无权限，请联系管理员' : '该设备类型未识别')
    page.back(1, 1000)
  }

  /** For a label after which no page below asks. */
  async function checkLabel(label: DeviceCode): Promise<AppEvents['callbakcmsg']> {
    const role = loginRecord()?.type
    return { ...(await checkper(label)), userType: !role || role === 'cleaning' ? 'cleaner' : role }
  }

  /** False when the serial number belongs to nothing that is opened this way: the page stays. */
  async function openBySerial({ no: snCode, type }: DeviceCode) {
    const kind = kindOf(type)?.bySerial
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
