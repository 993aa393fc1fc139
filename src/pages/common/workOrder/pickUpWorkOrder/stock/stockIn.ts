// What a pick-up order brings into the warehouses. Things that came from the site's list are known already. Of others
// only the name and the count are: each piece has a slot, free until somebody says what it is.
import type { Choice } from '@/common/choices'
import { sum } from '@/utils'
import type { FetchedGood } from '../pickUpRecord'

export interface StockLine extends FetchedGood {
  productSort?: string | null
  districtId?: number | string | null
  /** How much of it a slot stands for. */
  returnCount?: number
  inWarehouseId?: number | string | null
  /** Tells what a piece is. */
  materialNo?: string | null
  /** Where it may go: nothing while that is on its way, null when it could not be fetched. */
  warehouses?: Choice[] | null
}
export interface StockGroup {
  /** A sort of product, or the name under which the order knows the goods, whatever they turn out to be. */
  name: string
  count: number
  /** Each piece has a serial number. */
  isSn: boolean
  /** So many of its pieces have one; others of the same name may have none. */
  numbered: number
  details: StockLine[]
}

const isTracked = ({ isSn }: StockLine) => Number(isSn) === 1

function grouped(lines: StockLine[], nameOf: (line: StockLine) => string, piecesOf: (line: StockLine) => StockLine[]) {
  const groups = new Map<string, StockGroup>()
  for (const line of lines) {
    const name = nameOf(line)
    const group = groups.get(name) ?? { name, count: 0, isSn: isTracked(line), numbered: 0, details: [] }
    group.count += Number(line.inCount ?? 0)
    if (isTracked(line)) group.numbered += Number(line.inCount ?? 0)
    group.details.push(...piecesOf(line))
    groups.set(name, group)
  }
  return [...groups.values()]
}

export const productsOf = (goods: StockLine[]) =>
  grouped(
    goods.filter(({ type }) => type === 0),
    ({ productSort }) => productSort ?? '',
    line => [{ ...line }],
  )
export const returnedOf = (goods: StockLine[]) =>
  grouped(
    goods.filter(({ type }) => type === 2),
    ({ materielFullName }) => materielFullName ?? '',
    line => Array.from({ length: Number(line.inCount ?? 0) }, () => ({ ...line, returnCount: 1 })),
  )

/** Goods of one name may come with a number or without. */
export const isFree = ({ isSn }: StockGroup, slot: StockLine) => !(slot.snCode || (!isSn && slot.materialNo))

export const free = (slot: StockLine) => void Object.assign(slot, { snCode: '', materialNo: '', returnCount: 1 })

export const linesOf = (groups: StockGroup[]) => groups.flatMap(({ details }) => details)

/** A free slot is hidden: nobody can say anything of it. */
const filled = (group: StockGroup) => group.details.filter(slot => !isFree(group, slot))

/** What still has to be said before the goods can go in. */
export function missing(products: StockGroup[], returned: StockGroup[]) {
  const entered = (group: StockGroup) => sum(filled(group).map(({ returnCount }) => returnCount))
  return [
    [
      'entries',
      returned.some(({ numbered, details }) => details.filter(({ snCode }) => snCode).length < numbered) &&
        '请检查需要录入的物品sncode是否完整',
    ],
    ['entries', returned.some(group => entered(group) < group.count) && '请检查是否有需要手动添加的物品'],
    ['entries', returned.some(group => entered(group) > group.count) && '入库数量不能大于取货数量'],
    [
      'warehouse',
      [...linesOf(products), ...returned.flatMap(filled)].some(({ inWarehouseId }) => !inWarehouseId) &&
        '入库仓库为必填项，请检查',
    ],
  ] as const
}

/** Puts all of the same sort or name into the warehouse of one line, as far as they may go there. */
export function spread(line: StockLine, group: StockGroup, products: StockGroup[], returned: StockGroup[]) {
  const { inWarehouseId, inWarehouseName } = line
  const name = returned.includes(group) ? group.name : line.materielFullName
  const alike = [
    ...products.filter(other => other.name === line.productSort),
    ...returned.filter(other => other.name === name),
  ]
  for (const other of linesOf(alike)) {
    const fits = other.warehouses?.some(({ key }) => String(key) === String(inWarehouseId))
    if (fits) Object.assign(other, { inWarehouseId, inWarehouseName })
  }
}
