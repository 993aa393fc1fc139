// Bluetooth Low Energy: finds machines nearby, connects, writes to them. In a browser the user picks the machine from
// the browser's own list.
import {
  BleClient,
  numberToUUID,
  ScanMode,
  textToDataView,
  type BleCharacteristicProperties,
} from '@capacitor-community/bluetooth-le'
import { system } from './system'

// A cancelled unlock must not wait behind the connection that it gives up.
BleClient.disableQueue()

export interface Nearby {
  deviceId: string
  name?: string
  /** The name in what the machine sends out; the phone may remember another. */
  localName?: string
}
export interface Characteristic {
  uuid: string
  properties: Pick<BleCharacteristicProperties, 'write' | 'writeWithoutResponse' | 'notify' | 'indicate'>
}
export type WriteType = 'write' | 'writeWithoutResponse'

/** Numbers by which the readers of the servers' log know a failure. */
export const failures = { off: 10001, noService: 10004, unsupported: 10009 }

export class BluetoothFailure extends Error {
  constructor(
    readonly code: number,
    message: string,
    /** Said to the user, where the usual advice for phones would mislead. */
    readonly advice?: string,
  ) {
    super(message)
  }
}

/** What to tell the user of a failure instead of the usual, if anything. */
export const adviceOn = (failure: unknown) => (failure instanceof BluetoothFailure ? failure.advice : undefined)
export const codeOf = (failure: unknown) => (failure instanceof BluetoothFailure ? failure.code : undefined)

/** Of all machines of ours. Browsers show no other service, and an iPhone finds its open links by them. */
const knownServices = [
  ...[0x1800, 0x1801, 0xffe0, 0x8915, 0x8955].map(numberToUUID),
  '6e400001-b5a3-f393-e0a9-e50e24dcca9e',
]

const nearby = new Map<string, Nearby>()
/** The machines that the app wants to stay connected with. */
const links = new Set<string>()
let ready: Promise<void> | undefined

/** A browser shows its list only to a user who has just tapped something. */
export const needsTap = () => system === 'web' && !navigator.userActivation?.isActive

async function pickInBrowser(name: string) {
  try {
    const device = await BleClient.requestDevice({ name, optionalServices: knownServices })
    nearby.set(device.deviceId, device)
  } catch (failure) {
    throw new BluetoothFailure(failures.off, String(failure), '没有选择设备')
  }
}

/** Makes Bluetooth ready to find the machine of a name; fails when it is off, refused or missing. */
export async function open(name: string) {
  nearby.clear()
  // A second start on an iPhone would cut the links of the first; elsewhere it sees what the user has refused since.
  if (!ready || system !== 'ios') ready = BleClient.initialize({ androidNeverForLocation: true })
  try {
    await ready
  } catch (failure) {
    ready = undefined
    const { message } = failure as Error
    const advice = system === 'web' ? '当前浏览器不支持蓝牙，请使用手机应用' : undefined
    throw new BluetoothFailure(/denied/.test(message) ? failures.off : failures.unsupported, message, advice)
  }
  if (!(await isOn())) throw new BluetoothFailure(failures.off, 'Bluetooth is off')
  if (system === 'web') await pickInBrowser(name)
}

export const isOn = () => BleClient.isEnabled()

/** Reports each time that Bluetooth goes on or off, until `close`. */
export const onSwitch = (listener: (on: boolean) => void) => BleClient.startEnabledNotifications(listener)

/** Ends the search and every connection. */
export async function close() {
  nearby.clear()
  await Promise.all([BleClient.stopLEScan(), BleClient.stopEnabledNotifications(), ...[...links].map(disconnect)])
}

/** Starts the search. With `repeats` a machine is reported each time that it is heard. */
export async function startDiscovery({ repeats = false } = {}) {
  if (system === 'web') return
  nearby.clear()
  await BleClient.requestLEScan(
    { allowDuplicates: repeats, scanMode: ScanMode.SCAN_MODE_LOW_LATENCY },
    ({ device, localName }) => nearby.set(device.deviceId, { ...device, localName }),
  )
}
export const stopDiscovery = () => BleClient.stopLEScan()

/** What the search has found so far. */
export async function discovered() {
  if (!(await isOn())) throw new BluetoothFailure(failures.off, 'Bluetooth is off')
  return [...nearby.values()]
}

/** The machines with which the phone is connected, by whatever app. */
export const connected = (): Promise<Nearby[]> => BleClient.getConnectedDevices(knownServices)

/** Gives up after ten seconds. */
export async function connect(deviceId: string) {
  links.add(deviceId)
  try {
    await BleClient.connect(deviceId)
  } catch (failure) {
    links.delete(deviceId)
    throw failure
  }
  // Whoever asked may have given up while the machine took its time.
  if (!links.has(deviceId)) await BleClient.disconnect(deviceId)
}

export async function disconnect(deviceId: string) {
  links.delete(deviceId)
  await BleClient.disconnect(deviceId)
}

/** The UUIDs of a connected machine's services, in its own order. All UUIDs are in capitals, as manuals have them. */
export async function services(deviceId: string) {
  const found = await BleClient.getServices(deviceId)
  if (!found.length) throw new BluetoothFailure(failures.noService, 'no service')
  return found.map(({ uuid }) => uuid.toUpperCase())
}

export async function characteristics(deviceId: string, service: string): Promise<Characteristic[]> {
  const found = (await BleClient.getServices(deviceId)).find(({ uuid }) => uuid.toUpperCase() === service)
  if (!found) throw new BluetoothFailure(failures.noService, `no service ${service}`)
  return found.characteristics.map(({ uuid, properties }) => ({ uuid: uuid.toUpperCase(), properties }))
}

/** Lets the machine report what changes in a characteristic. */
export const notify = (
  deviceId: string,
  service: string,
  characteristic: string,
  listener: (text: string) => void = () => {},
) =>
  BleClient.startNotifications(deviceId, service, characteristic, ({ buffer, byteOffset, byteLength }) =>
    listener(String.fromCharCode(...new Uint8Array(buffer, byteOffset, byteLength))),
  )

/** Writes a text, a byte for each sign. Without a type it goes the way that the characteristic prefers. */
export async function write(deviceId: string, service: string, characteristic: string, text: string, type?: WriteType) {
  type ??= await preferredType(deviceId, service, characteristic)
  await BleClient[type](deviceId, service, characteristic, textToDataView(text))
}

async function preferredType(deviceId: string, service: string, characteristic: string): Promise<WriteType> {
  const found = (await characteristics(deviceId, service)).find(({ uuid }) => uuid === characteristic)
  return found?.properties.writeWithoutResponse && !found.properties.write ? 'writeWithoutResponse' : 'write'
}

/** Android hides machines from a phone whose location service is off. */
export const locationIsOn = () => BleClient.isLocationEnabled()
export const openLocationSettings = () => BleClient.openLocationSettings()
