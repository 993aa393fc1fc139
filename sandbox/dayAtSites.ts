// What befalls the devices at the sites while nobody touches the app: by itself when it is run by hand, at a test's word
// otherwise.
import { airDetectors, type AirDetector } from './devices/airDetectors'
import { devices, fullBattery, fullRoll, type Device } from './devices/devices'
import { cubicles, type Cubicle } from './sites/occupancy'
import { sites } from './sites/sites'
import { tellAgain } from './sockets'
import { fromTheStart, type World } from './world'

type Change<Thing> = [event: string, every: number, happen: (thing: Thing, world: World) => unknown]

const dispensers: Change<Device>[] = [
  [
    'paper is drawn',
    3000,
    device => {
      // Somebody loads an empty one before its turn comes again.
      if (device.piState) return Object.assign(device, fullRoll)
      device.paperPercent = Math.max(0, device.paperPercent - 6)
      device.paperShYuCount = device.paperPercent * 5
      device.piState = device.paperPercent ? 0 : 1
    },
  ],
  [
    'a battery empties',
    7000,
    device => {
      if (!device.powerSupply) return Object.assign(device, fullBattery)
      device.powerSupply = Math.max(0, device.powerSupply - 15)
      device.powerShYuCount = Math.round(device.powerSupply * 1.5)
    },
  ],
  [
    'a connection is lost',
    20_000,
    (device, world) => {
      device.status = 3
      world.later('it is back', () => (device.status = 1), 45_000)
    },
  ],
  [
    'somebody opens one with a key',
    15_000,
    (device, world) => {
      device.lockState = 1
      world.later('and locks it', () => (device.lockState = 0), 20_000)
    },
  ],
]
const detectors: Change<AirDetector>[] = [
  [
    'the air changes',
    5000,
    ({ probeOutputList: [temperature] }) => {
      // A detector that has just been hung up has not measured yet.
      if (temperature) temperature.value = Math.round((temperature.value + Math.random() - 0.5) * 10) / 10
    },
  ],
]

/** People come, leave again, and somebody cleans after them. */
const visitors: Change<Cubicle>[] = [
  [
    'somebody comes',
    2500,
    (cubicle, world) => {
      cubicle.serviceStatus = 1
      world.later(
        'and leaves',
        () => {
          Object.assign(cubicle, { serviceStatus: 0, isClean: 1 })
          tellAgain(world, '0x001')
        },
        20_000,
      )
      tellAgain(world, '0x001')
    },
  ],
  [
    'a cubicle is cleaned',
    6000,
    (cubicle, world) => {
      cubicle.isClean = 0
      tellAgain(world, '0x001')
    },
  ],
]

/** Each change befalls one thing after the other at every site. */
function begin<Thing extends { districtId: number }>(
  world: World,
  all: (world: World) => Thing[],
  changes: Change<Thing>[],
) {
  for (const [event, every, change] of changes) {
    let turn = 0
    const happen = () => {
      world.later(event, happen, every)
      for (const { id } of sites(world)) {
        const here = all(world).filter(({ districtId }) => districtId === id)
        if (here.length) change(here[turn % here.length], world)
      }
      turn++
    }
    world.later(event, happen, every)
  }
}

fromTheStart(world => {
  begin(world, devices, dispensers)
  begin(world, airDetectors, detectors)
  begin(world, cubicles, visitors)
})
