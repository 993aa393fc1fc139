// Device codes: what they say, and what the servers know of them. Whoever gets a refusal need not explain it: the user
// has been told.
import { get, sessionEnded, succeeded, type Envelope } from '@/common/commonRequest'
import { isToldFailure } from '@/common/failures'
import { direct, service } from '@/common/services'
import { showModal, showToast } from '@/framework/dialogs'
import { openPage, topPage } from '@/framework/pages'

export interface DeviceCode {
  /** The check code of a label, else the serial number. */
  no: string
  /** The kind of device: the label's word for it, else how the serial number begins. */
  type: string
  /** Foam machines and gateways bear their serial number itself. */
  bare: boolean
}

/** A label's text ends in the kind of device and its check code; a text without a slash is a serial number. */
export function parseCode(text: string): DeviceCode {
  const [no, type] = text.split('/').reverse()
  return type === undefined ? { no, type: no.slice(0, 2), bare: true } : { no, type, bare: false }
}

/** What the check of a scanned code found. The user has been told why when the device is out of reach. */
export type CodeCheck =
  | { allow: false; type: string; /** Nobody answered: another try may do. */ unanswered?: boolean }
  | {
      allow: true
      type: string
      no: string
      /** 1: locked until a penalty is paid. */
      lockMachineState?: number
      detail: Record<string, unknown>
    }

async function offerBinding(no: string, type: string) {
  const wanted = await showModal({ title: '提示', content: '该设备还未绑定SN号，现在去绑定?', stays: true })
  if (wanted) openPage('/pages/common/operScan/children/bindQrcode', { no, type })
}

let found: { no: string; detail: Record<string, unknown> } | undefined
/** The record that the latest check found, once: the device's page begins with it instead of waiting for its own. */
export function takeFound(no: string) {
  const detail = found?.no === no ? found.detail : undefined
  found = undefined
  return detail
}

/** Whether a check code belongs to a device that the user may operate. */
export async function checkper({ no, type }: Pick<DeviceCode, 'no' | 'type'>): Promise<CodeCheck> {
  const refused: CodeCheck = { allow: false, type }
  const query = { checkCode: no, type }
  const asker = topPage.value
  try {
    const bound = (await get<Envelope<number | string | null>>(direct.hardware.checkBind, query)).data.data
    if (String(bound) === '0') {
      // Who has left may be scanning another label.
      if (topPage.value === asker) void offerBinding(no, type)
      return refused
    }
    if (String(bound) === '2') {
      showToast('不存在的二维码')
      return refused
    }
    const detail = (await get<Envelope<Record<string, unknown> | null>>(service.common.scannByCheckCode, query)).data
      .data
    found = detail ? { no, detail } : undefined
    if (detail) return { allow: true, no, type, lockMachineState: detail.lockMachineState as number, detail }
    showToast('该设备无操作权限', { mask: true })
  } catch (failure) {
    // A failed request has said more.
    if (!isToldFailure(failure)) showToast('错误信息')
    return { ...refused, unanswered: failure !== sessionEnded }
  }
  return refused
}

async function findBySerial<Found extends { snCode: string }>(url: string, snCode: string) {
  const reply = await get<Envelope<Found | null>>(url, { snCode })
  const found = succeeded(reply)
  if (found && reply.data.data) return reply.data.data
  showToast((!found && reply.data.err) || '查询失败')
  return false
}
/** The record of a foam machine by its serial number, or false. */
export const foamScanCheck = (snCode: string) => findBySerial(direct.foamDevice.scanBySn, snCode)
/** The record of a Bluetooth gateway, or false. */
export const gateWayScanCheck = (snCode: string) => findBySerial(service.gateWay.scanBySn, snCode)

/** The serial number behind a scanned label; nothing when the servers refuse. */
export async function serialOf(label: string) {
  const query = { checkCode: parseCode(label).no }
  const reply = await get<Envelope<{ snCode?: string } | null>>(service.deviceStamp.scanCode, query)
  if (succeeded(reply) && reply.data.data?.snCode) return reply.data.data.snCode
  showToast(reply.data.err || '设备不存在')
}
/** Of things that bear their serial number itself, and of devices that bear a label. */
export const scannedSerial = async (text: string) => (parseCode(text).bare ? text : serialOf(text))
