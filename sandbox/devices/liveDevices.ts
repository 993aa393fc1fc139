// Devices of a site as the live lists ask for them: by state, building, floor and restroom, by number.
import type { Place } from './devices'
import { siteOfCleaner } from '../people/cleaners'
import { spotOf, toiletsOf, type Spot } from '../sites/places'
import { refuse, type Call } from '../server'
import { siteAsked, sitesOf } from '../sites/sites'
import type { World } from '../world'

interface Kind<Device extends Place> {
  /** All that are in service. */
  all(world: World): Device[]
  /** A state's place is its code; the first one takes all. */
  states: [name: string, fits: (device: Device) => boolean][]
  number(device: Device): string
  /** What the lists get of a device. */
  record(world: World, device: Device, spot: Spot | undefined): object
  /** Under this name a restroom has its devices. */
  listName?: string
}

/** Cleaners ask about the site where they work, the others name one. */
const siteOf = (call: Call) =>
  call.account.roleId === 2
    ? (siteOfCleaner(call.world, call.account.userId)?.id ?? refuse('您还没有加入站点'))
    : siteAsked(call).id

export function liveLists<Device extends Place>({
  all,
  states,
  number,
  record,
  listName = 'hardwareList',
}: Kind<Device>) {
  const at = (world: World, site: number) => all(world).filter(({ districtId }) => districtId === site)
  const fits = (device: Device, { paramType }: Record<string, unknown>) => states[Number(paramType ?? 0)][1](device)
  const whole = (world: World) => (device: Device) => record(world, device, spotOf(world, device))
  /** The restrooms of the floor that is asked about, with what fits; empty ones are left out. */
  function onFloor({ world, account, query, body }: Call, also: (device: Device) => boolean = () => true) {
    const wanted: Record<string, unknown> = { ...query, ...body }
    return sitesOf(world, account)
      .flatMap(({ id }) => toiletsOf(world, id))
      .filter(({ building, floor }) => building.id === Number(wanted.buildingId) && floor.name === wanted.floor)
      .map(({ districtId, floor, toilet }) => {
        const here = at(world, districtId).filter(({ toiletId }) => toiletId === toilet.id)
        return { floor, toilet, found: here.filter(device => fits(device, wanted) && also(device)) }
      })
      .filter(({ found }) => found.length)
  }

  return {
    whole,
    /** Those at the site that is asked about. */
    atSite: (call: Call) => at(call.world, siteOf(call)),
    statistics: (call: Call) =>
      states.map(([name, fits], code) => ({
        key: `${code}_${name}`,
        value: at(call.world, siteOf(call)).filter(fits).length,
      })),
    buildings(call: Call, also: (device: Device) => boolean = () => true) {
      const site = siteOf(call)
      const found = at(call.world, site).filter(device => fits(device, call.body) && also(device))
      const floors = new Map<Spot['building'], Set<string>>()
      for (const { building, floor, toilet } of toiletsOf(call.world, site)) {
        if (!found.some(({ toiletId }) => toiletId === toilet.id)) continue
        floors.set(building, (floors.get(building) ?? new Set()).add(floor.name))
      }
      return [...floors].map(([{ id, name }, labels]) => ({ id, name, floors: [...labels] }))
    },
    rooms: (call: Call, also?: (device: Device) => boolean) =>
      onFloor(call, also).map(({ floor, toilet: { name, gender }, found }) => ({
        // The lists say the floor themselves.
        name: name.replace(floor.name, ''),
        gender,
        [listName]: found.map(whole(call.world)),
      })),
    countOnFloor: (call: Call, also: (device: Device) => boolean) =>
      onFloor(call, also).flatMap(room => room.found).length,
    search: (call: Call, text = call.query.snCode ?? call.query.no ?? '') =>
      at(call.world, siteOf(call))
        .filter(device => number(device).includes(text))
        .map(whole(call.world)),
  }
}
