/**
 * Groups items under a `productSort`, leaving their lines untyped.
 */
export interface ReturnGroup {
  productSort: string
  details: unknown[]
}
