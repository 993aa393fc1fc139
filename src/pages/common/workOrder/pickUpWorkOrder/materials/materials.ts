// The company's materials, in a tree by their sorts.
import type { CatalogueGood } from '../../goods/extras'

export interface MaterialNode extends CatalogueGood {
  /** None below a material itself. */
  children?: MaterialNode[] | null
}

/** A material as the warehouses know it. */
export interface StockMaterial extends MaterialNode {
  materialNo?: string | null
  specifications?: string | null
  materielIndexId?: number | string | null
  productSort?: string | null
  /** 1: each piece has a serial number. */
  isSn?: number | boolean | null
}

export const isMaterial = ({ children }: MaterialNode) => !children?.length
/** All materials below some nodes. */
export const materialsIn = (nodes: readonly MaterialNode[]): MaterialNode[] =>
  nodes.flatMap(node => (isMaterial(node) ? node : materialsIn(node.children!)))
