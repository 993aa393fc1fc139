/** A restroom as the choosers get it; it is handed back whole. */
export interface Toilet {
  id: number
  no: string
  name: string
  floor: string
  /** 0 men, 1 women. */
  gender: number
  /** 1: its devices hang on the wall, 0: one in each cubicle. */
  installType: number
}

/** Which of a site's restrooms are listed. */
export interface Scope {
  buildingId?: number | string
  floor?: string
  gender?: number
}

/** Some types of task only make sense in some restrooms. */
export function suits({ gender, installType }: Toilet, typeId: unknown, inCubicles = false) {
  const type = Number(typeId)
  if (type === 2 && String(gender) !== '0') return false
  return type === 5 || inCubicles ? String(installType) === '0' : true
}
