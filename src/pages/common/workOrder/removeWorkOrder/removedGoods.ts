// What is taken back when a removal order ends.
import { isDevices, ticked, type GoodsGroup } from '../goods/goods'
import { sentExtra, type ExtraGood } from '../goods/extras'

const repeated = ['电池', '充电箱']
const alwaysSent = ['电池充电器', '电源适配器']
const counted = [...alwaysSent, '其他']

export const isCounted = ({ productSort }: GoodsGroup) => counted.includes(productSort)

/** The servers tell in one line how many batteries or charging boxes went out; each is ticked by itself. */
export function withEach(group: GoodsGroup): GoodsGroup {
  const details = [...(group.details ?? [])]
  const [first] = details
  if (first && repeated.includes(group.productSort)) {
    while (details.length < Number(first.outCount)) details.push({ ...first })
  }
  return { ...group, details }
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
