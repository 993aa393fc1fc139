// What there is to know of each kind of device: its name, how it is found by its own number, which page it opens for whom.
import type { PageAddress } from '@/framework/pages'
import { foamScanCheck, gateWayScanCheck } from '@/utils/scan'

interface Kind {
  /** The word for it on labels; a machine without a label's word has serial numbers that begin so. */
  type: string
  name: string
  /** Its staff are agents; those of devices with a label's word are operation staff, too. */
  staffPage: PageAddress
  /** Nobody else operates it. */
  staffOnly?: boolean
  /** It bears its serial number itself. */
  bySerial?: {
    find: typeof foamScanCheck
    /** Where its page expects the record. */
    key?: 'scanFoam'
    /** Milliseconds until the scan page closes when it can't be opened. */
    backAfter: number
    /** Without one, all others get nowhere. */
    customerPage?: PageAddress
  }
}

const folder = '/pages/common/operScan'
/** In the order of the numbers under which the servers know them. */
export const kinds: readonly Kind[] = [
  { type: 'd2', name: '分纸器', staffPage: `${folder}/index` },
  { type: 'a1', name: '空感器', staffPage: `${folder}/air-control/air-control`, staffOnly: true },
  {
    type: 'X5',
    name: '泡沫机',
    staffPage: `${folder}/foam-control/foamControl`,
    bySerial: {
      find: foamScanCheck,
      key: 'scanFoam',
      backAfter: 1500,
      customerPage: `${folder}/foam-control/foamControlForCustomer`,
    },
  },
  {
    type: 'X7',
    name: '蓝牙网关',
    staffPage: `${folder}/bluetooth-gateway-control/control`,
    bySerial: { find: gateWayScanCheck, backAfter: 3000 },
  },
]
/** What lists and orders call those that they hold, by the servers' number. */
export const listedKinds = ['出纸机', '空感器', '泡沫机'] as const

export const kindOf = (type: string) => kinds.find(kind => kind.type === type)

/** Where a penalty is paid that locks a machine. */
export const penaltyPage = `${folder}/lockMechine/lockMechine`

/** The page that a device opens for somebody, however it was found: by camera, in a picture, in a list. */
export function devicePage(device: { type: string; lockMachineState?: unknown }, role = ''): PageAddress | undefined {
  const kind = kindOf(device.type)
  if (kind?.bySerial) return role === 'agent' ? kind.staffPage : kind.bySerial.customerPage
  if (role === 'agent' || role === 'operation') return kind?.staffPage
  if (kind?.staffOnly) return
  return Number(device.lockMachineState) === 1 ? penaltyPage : '/pages/property/children/operScan/index'
}
