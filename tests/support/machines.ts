// Machines with Bluetooth around the phone that android.ts or ios.ts stands for.
import {
  dataViewToHexString,
  dataViewToText,
  hexStringToDataView,
  numberToUUID,
  textToDataView,
} from '@capacitor-community/bluetooth-le'
import { happens, plugins } from './phone'

export interface Machine {
  name?: string
  localName?: string
  /** Its services with their characteristics and what those can do, by UUID; four signs stand for a short one. */
  services: Record<string, Record<string, ('write' | 'writeWithoutResponse' | 'notify')[]>>
}

const whole = (uuid: string) => (uuid.length === 4 ? numberToUUID(parseInt(uuid, 16)) : uuid.toLowerCase())
const short = (uuid: string) => uuid.slice(uuid.startsWith('0000') ? 4 : 0, 8).toUpperCase()

/** Records what the phone does with them. */
export function machinesNearby(...machines: Machine[]) {
  const started = Date.now()
  const links = new Set<string>()
  const phone = {
    isOn: true,
    locationIsOn: true,
    /** The phone's connections, by the machines' places. */
    links,
    /** What it did, with the milliseconds until then. */
    did: [] as [what: string, at: number][],
    /** Runs before a call of this name, and may throw or take its time. */
    before: {} as Record<string, (() => unknown) | undefined>,
    /** All that was written: to which characteristic, whether a response was asked for, and the text. */
    written: [] as string[],
    /** The machine connected with reports something. */
    hears(service: string, characteristic: string, text: string) {
      const [deviceId] = links
      const value = dataViewToHexString(textToDataView(text))
      happens(`notification|${deviceId}|${whole(service)}|${whole(characteristic)}`, { value })
    },
  }
  const deviceAt = (place: number) => ({ deviceId: String(place), name: machines[place].name })
  const connected = ({ deviceId }: { deviceId: string }) => {
    if (!links.has(deviceId)) throw new Error('Not connected to device.')
    return machines[Number(deviceId)]
  }
  const write = (kind: string) => (given: { deviceId: string; characteristic: string; value: string }) => {
    connected(given)
    phone.written.push(`${short(given.characteristic)} ${kind} ${dataViewToText(hexStringToDataView(given.value))}`)
  }
  const calls = {
    initialize: () => {},
    isEnabled: () => ({ value: phone.isOn }),
    isLocationEnabled: () => ({ value: phone.locationIsOn }),
    openLocationSettings: () => {},
    requestLEScan() {
      // What is connected no longer makes itself heard.
      const heard = machines.map((_, place) => place).filter(place => !links.has(String(place)))
      for (const place of heard)
        happens('onScanResult', { device: deviceAt(place), localName: machines[place].localName })
    },
    stopLEScan: () => {},
    getConnectedDevices: () => ({ devices: [...links].map(place => deviceAt(Number(place))) }),
    connect: ({ deviceId }: { deviceId: string }) => void links.add(deviceId),
    disconnect: ({ deviceId }: { deviceId: string }) => void links.delete(deviceId),
    getServices: (given: { deviceId: string }) => ({
      services: Object.entries(connected(given).services).map(([uuid, characteristics]) => ({
        uuid: whole(uuid),
        characteristics: Object.entries(characteristics).map(([uuid, can]) => ({
          uuid: whole(uuid),
          properties: Object.fromEntries(can.map(property => [property, true])),
        })),
      })),
    }),
    startNotifications: connected,
    write: write('with'),
    writeWithoutResponse: write('without'),
  }
  plugins.BluetoothLe = Object.fromEntries(
    Object.entries(calls).map(([name, answer]) => [
      name,
      async (given: object) => {
        phone.did.push([name, Date.now() - started])
        await phone.before[name]?.()
        return answer(given as never)
      },
    ]),
  )
  return phone
}
