// What is taken back when a removal order ends.
import { rowsIn } from '@/composables/useRows'
import { isDevices, ticked, type GoodsGroup, type GoodsLine } from '../goods/goods'
import { sentExtra, type ExtraGood } from '../goods/extras'

const repeated = ['电池', '充电箱']
const alwaysSent = ['电池充电器', '电源适配器']
const counted = [...alwaysSent, '其他']

export const isCounted = ({ productSort }: GoodsGroup) => counted.includes(productSort)

/** The servers tell in one line how many batteries or charging boxes of a kind went out; each is ticked by itself. */
export function withEach(group: GoodsGroup): GoodsGroup {
  const details = rowsIn(group.details)
  if (!repeated.includes(group.productSort)) return { ...group, details }
  const copies = (line: GoodsLine, count: number) => Array.from({ length: count }, () => ({ ...line }))
  const each = details.flatMap(line => (line.snCode ? line : [line, ...copies(line, Number(line.outCount) - 1)]))
  const [first] = details
  // It may stand for the others though it has a number.
  return { ...group, details: [...each, ...copies(first, Number(first?.outCount) - each.length)] }
}

/** Devices that are ticked, chargers in any case, other things when there are some. */
export const removed = (groups: GoodsGroup[], extras: ExtraGood[]) => [
  ...groups.flatMap(group => {
    if (isDevices(group)) return ticked(group.details, 'isCheck')
    if (alwaysSent.includes(group.productSort)) return group.details
    return isCounted(group) ? group.details.filter(({ returnCount }) => Number(returnCount) > 0) : []
  }),
  ...extras.map(sentExtra),
]
