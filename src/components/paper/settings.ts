// How a machine gives out paper, as the servers keep it.

export const modes = [
  ['感应出纸', 1],
  ['扫码出纸', 2],
  ['双控出纸', 3],
  ['自动出纸', 4],
] as const
export const [bySensor, byScan, byBoth, byItself] = modes.map(([, mode]) => mode)

export const lengths = [40, 50, 60].map(length => [`${length}cm`, length] as const)
export const counts = [1, 2].map(count => [`${count}次`, count] as const)
/** A stored value as one of the choices, if it is one. */
export const offered = (choices: readonly (readonly [string, number])[], value: unknown) =>
  choices.find(([, choice]) => choice === Number(value ?? NaN))?.[1]

export interface PaperSettings {
  mode?: number
  /** Centimetres, also of what comes out by itself. */
  senseLength?: number
  scanLength?: number
  senseCount?: number
  scanCount?: number
}

export type Range = readonly [min: number, max: number]
export const within = ([min, max]: Range, length: unknown) =>
  Number.isInteger(Number(length)) && Number(length) >= min && Number(length) <= max
