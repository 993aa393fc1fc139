// Bluetooth gateways, and how foam machines are joined to them.
import { foamMachines, scanned, type FoamMachine, type Place } from './devices'
import { installOf } from '../sites/places'
import type { Call } from '../server'
import { records, type World } from '../world'

export interface Gateway extends Place {
  snCode: string
  online: 0 | 1 | 2
  /** 1 connected. */
  runStatus: 0 | 1
  /** 1: its light is on. */
  pilotStatus: 0 | 1
}

/** They bear their serial number itself. */
export const gateways = records('gateways', (): Gateway[] => {
  const gateway = (snCode: string, more: Partial<Gateway>): Gateway => ({
    snCode,
    districtId: 101,
    online: 1,
    runStatus: 1,
    pilotStatus: 1,
    ...more,
  })
  return [
    gateway('X7230100001', { toiletId: 101111 }),
    gateway('X7230100002', { toiletId: 101113 }),
    gateway('X7230100003', { toiletId: 101211, runStatus: 0 }),
    gateway('X7230100004', { online: 0, pilotStatus: 0 }),
    gateway('X7230100005', { districtId: 102, toiletId: 102111 }),
  ]
})

export const gatewayAsked = (call: Call, snCode: unknown = call.query.snCode) =>
  scanned({ ...call, query: { snCode: String(snCode) } }, gateways(call.world), '蓝牙网关不存在')

export const gatewayRecord = (world: World, gateway: Gateway) => ({
  ...gateway,
  ...installOf(world, gateway),
  operator: '中国移动',
  imsi: '460041234567890',
  remainingFlow: '12.6MB',
  networkSignal: -71,
  longitude: 120.164,
  latitude: 30.272,
  firmwareVersion: 'GW-2.1',
  sysversion: '1.4.7',
  logFlag: true,
})

/** A gateway hears the networked machines of its own site. */
export const machinesNear = (world: World, { districtId, online }: Gateway) =>
  online === 1 ? foamMachines(world).filter(one => one.deviceType === 1 && one.districtId === districtId) : []

/** Passes the order on. Whether the machine can be heard shows only later. */
export function join(world: World, gateway: Gateway, machine: FoamMachine) {
  world.later(
    'the gateway has joined a machine',
    () => {
      if (!machinesNear(world, gateway).includes(machine)) return
      machine.bluetoothGateWayNo = gateway.snCode
      machine.bluetoothGateWayConnectState = 1
      machine.connectTime = Date.now()
    },
    5000,
  )
}

/** What a gateway has been asked to look for around it. */
export const searches = records('gatewaySearches', () => new Map<number, FoamMachine[]>())
