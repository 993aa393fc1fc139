// Foam machines as the pages of a gateway know them.
import { get, post, quietDataOf, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { openPage } from '@/framework/pages'
import { store } from '@/platform/storage'
import { loginRecord } from '@/store/session'
import { devicePage } from '@/components/devices/kinds'
import { stateIn } from './gateway'

export interface FoamMachine {
  snCode: string
  /** Where it hangs; empty until it is installed. */
  address?: string | null
  /** The gateway to which it is joined. */
  bluetoothGateWayNo?: string | null
  /** Whether the two hear each other. */
  bluetoothGateWayConnectState?: number | null
}

export const linkOf = (machine: FoamMachine) => stateIn(['未连接', '已连接'], machine.bluetoothGateWayConnectState)

/** Opens the machine's own page, which begins with the record that is known here. */
export function openFoamMachine(machine: FoamMachine) {
  store('scanFoam', machine)
  openPage(devicePage({ type: 'X5' }, loginRecord()?.type)!, { snCode: machine.snCode })
}

/** The machine's record as it is now, if it can be had. */
export const machineNow = (snCode: string) =>
  quietDataOf(get<Envelope<FoamMachine | null>>(service.foam.detailBySnCode, { snCode }))

/** Asks a gateway to take machines in. Whether it can, only their records tell later. */
export const joinMachines = (bluetoothGateWayNo: string, machines: readonly FoamMachine[]) =>
  post<Envelope<string | null>>(service.gateWay.foamDeviceConnectGateWay, {
    bluetoothGateWayNo,
    foamDevices: machines.map(({ snCode }) => snCode),
  })
