// Which building, floor and restroom the map shows, and what follows from a choice.
import { rowsIn } from '@/composables/useRows'
import type { Building, Floor } from './toilet'

export interface Selection {
  /** Places in the lists of buildings, of the building's floors and of the floor's restrooms. */
  building: number
  floor: number
  toilet: number
  buildingId: number | string
  /** The floor's label: the servers know it by that. */
  label?: string | number | null
  /** The kind of restroom, whose details come together. */
  type: string
}
export const nothingChosen: Selection = { building: 0, floor: 0, toilet: 0, buildingId: '', label: '', type: '0' }

/** What a choice leads to. */
export interface Step {
  selection: Selection
  /** The details of its restrooms are wanted. */
  asks: boolean
  /** There is something to keep fresh (true), or no longer (false). */
  status?: boolean
}

export const floorsOf = (buildings: Building[], { building }: Selection) => buildings[building]?.floor ?? []
export const floorOf = (buildings: Building[], from: Selection): Floor | null | undefined =>
  floorsOf(buildings, from)[from.floor]
const kindsOn = (floor?: Floor | null) => rowsIn(floor?.toilet).map(({ gender }) => String(gender))

/** Stays on the same storey where the building has one. */
export function chooseBuilding(buildings: Building[], from: Selection, building: number): Step {
  const selection = { ...from, building, buildingId: buildings[building].id }
  const floors = floorsOf(buildings, selection)
  if (!floors.length) return { selection, asks: true, status: true }
  const floor = from.floor in floors ? from.floor : 0
  const entry = floors[floor]
  if (!entry) return { selection: { ...selection, floor }, asks: false, status: false }
  const [type = from.type] = kindsOn(entry)
  return { selection: { ...selection, floor, label: entry.floor, toilet: 0, type }, asks: true, status: true }
}

/** Stays with the same kind of restroom where the floor has one. */
export function chooseFloor(buildings: Building[], from: Selection, floor: number): Step {
  const entry = floorsOf(buildings, from)[floor]
  const kinds = kindsOn(entry)
  const selection = { ...from, floor, label: entry?.floor }
  if (!kinds.length) return { selection, asks: false }
  const toilet = Math.max(0, kinds.lastIndexOf(from.type))
  return { selection: { ...selection, toilet, type: kinds[toilet] }, asks: true }
}

export function chooseToilet(buildings: Building[], from: Selection, toilet: number): Step {
  const type = kindsOn(floorOf(buildings, from))[toilet]
  return { selection: { ...from, toilet, type }, asks: true }
}

/** Where all floors are built to one plan, each opens with its first restroom. */
export function chooseFixedFloor(buildings: Building[], from: Selection, floor: number): Step {
  const { selection, asks } = chooseFloor(buildings, from, floor)
  const [type = from.type] = kindsOn(floorOf(buildings, selection))
  return { selection: { ...selection, toilet: 0, type }, asks }
}
