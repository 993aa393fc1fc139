// What the restroom chooser is given and hands back.

export type Id = number | string

/** A building, a floor or a restroom. */
export interface Place {
  id: Id
  name: string
  childNode?: Place[] | null
}
