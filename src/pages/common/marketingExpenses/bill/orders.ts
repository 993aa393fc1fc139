// Orders of the mall whose lines are picked one by one. An order is among them as long as one of its lines is.
import type { MallOrder, OrderLine } from './bill'

const linesOf = ({ orderDetailOutputList }: MallOrder) => orderDetailOutputList ?? []
const isSame = (one: OrderLine) => (other: OrderLine) => String(one.id) === String(other.id)

export const lineCount = (orders: readonly MallOrder[]) => orders.flatMap(linesOf).length
export const piecesIn = (orders?: readonly MallOrder[] | null) =>
  (orders ?? []).flatMap(linesOf).reduce((pieces, { count }) => pieces + Number(count ?? 0), 0)

const chosenOf = (chosen: readonly MallOrder[], { orderNoMGO }: MallOrder) =>
  chosen.find(order => order.orderNoMGO === orderNoMGO)
export const hasLine = (chosen: readonly MallOrder[], order: MallOrder, line: OrderLine) =>
  !!chosenOf(chosen, order)?.orderDetailOutputList?.some(isSame(line))

/** Tells a line from those of all orders. */
export const lineName = ({ orderNoMGO }: MallOrder, { id }: OrderLine) => `${orderNoMGO} ${id}`

/** The choice with a line of a listed order more, or without it. */
export function toggleLine(chosen: readonly MallOrder[], listed: MallOrder, line: OrderLine): MallOrder[] {
  const known = chosenOf(chosen, listed)
  if (!known) return [...chosen, { ...listed, orderDetailOutputList: [line] }]
  const lines = linesOf(known)
  const left = lines.some(isSame(line)) ? lines.filter(other => !isSame(line)(other)) : [...lines, line]
  return chosen.flatMap(order => {
    if (order !== known) return order
    return left.length ? { ...order, orderDetailOutputList: left } : []
  })
}
