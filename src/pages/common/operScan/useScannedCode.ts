// Where a scanned code leads. The device's page takes the place of the scanning page.
import { showToast as showPlainToast } from '@/framework/dialogs'
import type { AppEvents } from '@/framework/events'
import { usePage } from '@/framework/page'
import type { Params } from '@/framework/pages'
import { store } from '@/platform/storage'
import { loginRecord } from '@/store/session'
import { showToast } from '@/utils'
import { checkper, foamScanCheck, gateWayScanCheck } from '@/utils/scan'

type Allowed = Extract<AppEvents['callbakcmsg'], { allow: true }>

/** What agents and operation staff work with, by the kind of device. */
const staffPages: Record<string, string | undefined> = {
  d2: '/pages/common/operScan/index',
  a1: '/pages/common/operScan/air-control/air-control',
}

/** The page of a device that the user may operate; nothing for a kind that has none. */
export function devicePage({ no, type, userType, lockMachineState, detail }: Allowed): [string, Params] | undefined {
  if (userType === 'agent' || userType === 'operation') {
    const address = staffPages[type]
    return address ? [address, { no, type }] : undefined
  }
  return Number(lockMachineState) === 1
    ? ['/pages/common/operScan/lockMechine/lockMechine', { no, type, detail }]
    : ['/pages/property/children/operScan/index', { no, type }]
}

/** A device's label ends in the kind of device and its check code; a text without a slash is a serial number. */
export function labelParts(text: string) {
  const [no, type] = text.split('/').reverse()
  return type === undefined ? undefined : { no, type }
}

export function useScannedCode() {
  const page = usePage()

  function openDevice(answer: AppEvents['callbakcmsg']) {
    const target = answer.allow && devicePage(answer)
    if (target) return void page.redirect(...target)
    if (answer.allow) showPlainToast('该设备类型未识别')
    page.back(1, 1000)
  }

  /** For a label that no page below has asked for. */
  async function openByLabel(label: AppEvents['sendNo']) {
    const role = loginRecord()?.type
    openDevice({ ...(await checkper(label)), userType: !role || role === 'cleaning' ? 'cleaner' : role })
  }

  /** False when the serial number belongs to nothing that is opened this way: the page stays. */
  async function openBySerial(snCode: string) {
    const isAgent = loginRecord()?.type === 'agent'
    if (snCode.startsWith('X5')) {
      const machine = await foamScanCheck(snCode)
      if (machine) {
        store('scanFoam', machine)
        const name = isAgent ? 'foamControl' : 'foamControlForCustomer'
        page.redirect(`/pages/common/operScan/foam-control/${name}`, { snCode })
      } else page.back(1, 1500)
      return true
    }
    if (snCode.startsWith('X7')) {
      const gateway = await gateWayScanCheck(snCode)
      if (gateway && isAgent) page.redirect('/pages/common/operScan/bluetooth-gateway-control/control', { snCode })
      else page.back(1, 3000)
      if (gateway && !isAgent) showToast('无权限，请联系管理员')
      return true
    }
    return false
  }

  return { openDevice, openByLabel, openBySerial }
}
