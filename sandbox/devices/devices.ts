// The devices at the sites, and where they hang.
import type { Account } from '../people/accounts'
import { installOf, toiletsOf } from '../sites/places'
import { refuse, type Call } from '../server'
import { sites, sitesOf } from '../sites/sites'
import { records, type World } from '../world'

/** Where a device hangs; nowhere until it is installed. */
export interface Place {
  districtId: number
  toiletId?: number
  /** None on the restroom's wall. */
  positionId?: number
}

export interface Device extends Place {
  snCode: string
  checkCode: string
  /** The name that its users give it. */
  no: string
  /** 0 not installed yet, 1 in service, 2 taken out of it. */
  online: 0 | 1 | 2
  /** 1 connected, 2 at fault, 3 no connection. */
  status: 1 | 2 | 3
  /** 1: locked for paper drawn against the rules, until the site has paid for it. */
  lockMachineState: 0 | 1
  bluetoothName: string
  /** 1 a machine for hand towels, 0 for toilet paper. */
  deviceType: 0 | 1
  /** 1 open, 0 closed, 2 unknown. */
  lockState: 0 | 1 | 2
  /** 1 out of paper. */
  piState: 0 | 1
  paperPercent: number
  calibratFlag: 0 | 1
  /** Estimated pulls of paper left. */
  paperShYuCount: number
  /** 0 mains, 1 battery. */
  poweredType: 0 | 1
  /** Percent. */
  powerSupply: number
  /** Estimated days left. */
  powerShYuCount: number
  /** Used rolls that nobody has cleared away. */
  cleanRfidCount: number
  /** The tag of its roll. */
  rfid: string
  /** How thick the paper on its roll is, in centimetres. */
  paperSurplus: number
  /** 0 forbidden to give out paper. */
  paperOutState: 0 | 1
  /** 1 in the hands of an engineer. */
  projectModel: 0 | 1
  sysversion: string
  firmwareVersion: string
  /** Gives out paper, and speaks, by itself when nobody has come for so many minutes. */
  timerPaperoutFlag: 0 | 1
  timerPaperoutTiming: number
  timerPaperoutLength: number
  timerVoiceFlag: 0 | 1
  timerVoiceTiming: number
  /** Kept as a standby machine. */
  stored?: boolean
  /** 1: it senses by radar, told how far by a letter. */
  radarFlag: 0 | 1
  space?: string
  /** How its installer has mounted it. */
  mounting?: object
}

export const fullRoll = { paperPercent: 100, paperShYuCount: 500, piState: 0, paperSurplus: 8.5 } as const
export const fullBattery = { powerSupply: 100, powerShYuCount: 150 }

const device = (snCode: string, districtId: number, more: Partial<Device> = {}): Device => ({
  snCode,
  checkCode: '',
  districtId,
  no: snCode.slice(-4),
  online: 1,
  status: 1,
  lockMachineState: 0,
  bluetoothName: snCode,
  deviceType: 0,
  lockState: 0,
  piState: 0,
  paperPercent: 62,
  calibratFlag: 1,
  paperShYuCount: 310,
  poweredType: 1,
  powerSupply: 80,
  powerShYuCount: 120,
  cleanRfidCount: 0,
  rfid: `VM${snCode.slice(-7)}`,
  paperSurplus: 5.2,
  paperOutState: 1,
  projectModel: 0,
  sysversion: '2.4.1',
  firmwareVersion: 'H3',
  timerPaperoutFlag: 0,
  timerPaperoutTiming: 30,
  timerPaperoutLength: 20,
  timerVoiceFlag: 0,
  timerVoiceTiming: 15,
  radarFlag: 0,
  ...more,
})

/** Paper dispensers that a visitor's tour begins with. */
const known = () => [
  device('X1230100001', 101, { checkCode: '30010001' }),
  device('X1230100002', 101, { checkCode: '30010002', status: 3, radarFlag: 1 }),
  device('X1230100003', 102, { checkCode: '30010003', lockMachineState: 1 }),
  device('X1230100004', 116, { checkCode: '30010004' }),
  device('X1230100005', 101, { online: 0 }),
  // Fresh from the factory, to be tested before they are shipped.
  ...[1, 2, 3, 4].map(nth => device(`X123020000${nth}`, 101, { checkCode: `3002000${nth}`, online: 0 })),
]

const levels = [62, 88, 35, 9, 100, 0, 47, 71, 18, 55]

/** One dispenser in each cubicle of a site, some of them low, empty, at fault or without connection. */
function installed(world: World, districtId: number) {
  const places = toiletsOf(world, districtId).flatMap(({ toilet }) =>
    toilet.positions.map(position => ({ toilet, position })),
  )
  return places.map(({ toilet, position }, nth) => {
    const paperPercent = levels[nth % levels.length]
    const serial = String(districtId * 1000 + nth)
    return device(`X12401${serial}`, districtId, {
      checkCode: `31${serial}`,
      no: `${toilet.no}${String(position.order).padStart(2, '0')}`,
      toiletId: toilet.id,
      positionId: position.id,
      status: nth % 13 === 12 ? 3 : nth % 17 === 16 ? 2 : 1,
      piState: paperPercent ? 0 : 1,
      paperPercent,
      paperShYuCount: paperPercent * 5,
      powerSupply: 100 - ((nth * 7) % 96),
      powerShYuCount: Math.round(150 - ((nth * 7) % 96) * 1.5),
      poweredType: nth % 6 === 5 ? 0 : 1,
      cleanRfidCount: nth % 4,
    })
  })
}

/** Paper dispensers. */
export const devices = records('devices', world => {
  const all = known()
  const rooms = toiletsOf(world, 101)
  for (const [nth, one] of all.entries()) {
    if (one.online && one.districtId === 101) one.toiletId = rooms[nth % rooms.length].toilet.id
  }
  // Two for toilet paper and one for hand towels wait at each of the first sites to take another's place.
  const waiting = [101, 102, 103, 105].flatMap(site =>
    [1, 2, 3].map(nth =>
      device(`X12901${site}09${nth}`, site, {
        checkCode: `39${site}00${nth}`,
        online: 0,
        stored: true,
        deviceType: nth === 3 ? 1 : 0,
        status: nth === 2 ? 3 : 1,
      }),
    ),
  )
  return [...all, ...waiting, ...sites(world).flatMap(({ id }) => installed(world, id))]
})

export interface FoamMachine extends Place {
  snCode: string
  name: string
  /** 1: joins a gateway. */
  deviceType: 0 | 1
  online: 0 | 1 | 2
  /** 1 connected. */
  runStatus: 0 | 1
  /** The serial number of its gateway, since when it is joined to it, and whether they hear each other. */
  bluetoothGateWayNo?: string
  connectTime?: number
  bluetoothGateWayConnectState?: 0 | 1
  /** How much soap and power is left, in a word. */
  liquidShow: string
  powerShow: string
  /** Percent. */
  electricity: number
  /** How often it gives soap to a hand, and how often a bottle may; when that and the battery run low, and very low. */
  inductionCount: number
  inductionCountSet: number
  oneLowerInductionCountSet: number
  secondLowerInductionCountSet: number
  /** Millivolts. */
  onePowerSet: number
  secondPowerSet: number
  /** From how near it senses a hand, in four classes. */
  handSensing?: string
  sysversion: string
  firmwareVersion: string
  /** Whether what it says can be read. */
  logFlag: boolean
}

/** They bear their serial number itself. */
export const foamMachines = records('foamMachines', (world): FoamMachine[] => {
  const machine = (snCode: string, more: Partial<FoamMachine>): FoamMachine => ({
    snCode,
    name: '',
    districtId: 101,
    deviceType: 1,
    online: 1,
    runStatus: 1,
    liquidShow: '充足',
    powerShow: '充足',
    electricity: 90,
    inductionCount: 1,
    inductionCountSet: 2000,
    oneLowerInductionCountSet: 1400,
    secondLowerInductionCountSet: 1800,
    onePowerSet: 5800,
    secondPowerSet: 5400,
    handSensing: 'B',
    sysversion: '1.3.2',
    firmwareVersion: 'F2',
    logFlag: more.deviceType !== 0,
    ...more,
  })
  const words = ['充足', '低', '充足', '极低']
  return [
    machine('X5230100001', { name: 'F1男厕洗手台', toiletId: 101111 }),
    machine('X5230100002', { districtId: 116, deviceType: 0, online: 0, runStatus: 0 }),
    machine('X5A30100001', { online: 0 }),
    machine('X5A30100002', { name: 'F1女厕洗手台', toiletId: 101112 }),
    machine('X5A30100003', {
      name: 'F1残障卫洗手台',
      toiletId: 101113,
      bluetoothGateWayNo: 'X7230100002',
      bluetoothGateWayConnectState: 1,
      connectTime: Date.now() - 40 * 86_400_000,
    }),
    ...[101, 102, 105].flatMap(districtId =>
      toiletsOf(world, districtId)
        .slice(1)
        .map(({ toilet }, nth) =>
          machine(`X52401${districtId * 1000 + nth}`, {
            districtId,
            name: `${toilet.name}洗手台`,
            toiletId: toilet.id,
            deviceType: nth % 5 === 4 ? 0 : 1,
            runStatus: nth % 6 === 5 ? 0 : 1,
            liquidShow: words[nth % 4],
            powerShow: words[(nth + 1) % 4],
            electricity: 95 - ((nth * 17) % 90),
          }),
        ),
    ),
  ]
})
/** What the servers tell of a foam machine. */
export const machineRecord = (world: World, machine: FoamMachine) => ({ ...machine, ...installOf(world, machine) })

/** The dispenser that a request names, for those who look after its site. */
export function ownDevice({ world, account }: Call, wanted: { snCode?: unknown; checkCode?: unknown }) {
  const [field, value] = wanted.snCode
    ? (['snCode', wanted.snCode] as const)
    : (['checkCode', wanted.checkCode] as const)
  const device = devices(world).find(device => value && device[field] === value) ?? refuse('设备不存在')
  return inRights(world, account, device) ? device : refuse('该设备无操作权限')
}

/** Whether a device hangs at one of the user's sites. */
export const inRights = (world: World, account: Account, { districtId }: { districtId: number }) =>
  sitesOf(world, account).some(({ id }) => id === districtId)

/** The device whose serial number was scanned, for those who look after its site. */
export function scanned<Kind extends { snCode: string; districtId: number }>(
  { world, account, query }: Call,
  all: Kind[],
  unknown: string,
) {
  const device = all.find(({ snCode }) => snCode === query.snCode) ?? refuse(unknown)
  return inRights(world, account, device) ? device : refuse('该设备无操作权限')
}
