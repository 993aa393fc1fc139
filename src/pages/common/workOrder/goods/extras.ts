/** A material of the catalogue, whole as the servers gave it. */
export interface CatalogueGood {
  /** Its definition. */
  key: number | string
  value: string
}

/** Some of it that the user has added to an order. */
export interface ExtraGood extends CatalogueGood {
  materielFullName: string
  returnCount: number
  type?: number
  specifications?: string | null
  materielIndexId?: number | string | null
}

/** One piece of what was chosen. */
export const asExtra = (good: CatalogueGood): ExtraGood => ({
  ...good,
  type: 2,
  materielFullName: good.value,
  returnCount: 1,
})

/** As much of it as an order keeps. */
export const sentExtra = ({ key, materielFullName, returnCount }: ExtraGood) => ({
  materielFullName,
  returnCount,
  materielDefinitionId: key,
})
