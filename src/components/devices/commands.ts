// What machines can be told from afar. The same code means different things on different machines, so each kind has a
// table of its own.
import { get, type Envelope } from '@/common/commonRequest'
import { direct, service } from '@/common/services'

/** Makes the sender for a kind of machine. Some servers answer with a text for the user. */
const machine =
  <Command extends string>(url: string, codes: Record<Command, string>) =>
  (command: Command, snCode: string) =>
    get<Envelope<string | null>>(url, { snCode, command: codes[command] })

export const tellDispenser = machine(direct.hardware.command, {
  unlock: '0x001',
  /** Gives out paper to try it. */
  test: '0x004',
  /** The same for a machine that is known by its check code only: hand that over in place of the serial number. */
  output: '0x005',
  online: '0x009',
  offline: '0x010',
  /** Measures how much paper is left. */
  measure: '0x012',
})

export const tellFoam = machine(service.foam.command, {
  unlock: '0x001',
  dispense: '0x003',
  online: '0x004',
  offline: '0x005',
})

export const tellGateway = machine(service.gateWay.command, {
  lightOn: '0x001',
  lightOff: '0x002',
  online: '0x003',
  offline: '0x004',
})

export const tellAirDetector = machine(service.airQuality.command, { online: '0x001', offline: '0x002' })
