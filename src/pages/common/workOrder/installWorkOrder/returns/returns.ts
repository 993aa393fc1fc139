// What comes back when an install order ends.
import { asking } from '@/composables/asking'
import { rowsIn } from '@/composables/useRows'
import { sum } from '@/utils'

export interface ReturnLine {
  snCode?: string
  materielFullName: string
  specifications?: string
  warehouseName?: string
  assetState?: number
  /** How many went out with the order. */
  outCount?: number
  returnCount?: number
}
export interface ReturnGroup {
  productSort: string
  details: ReturnLine[]
}

/** Takes what does not come back out of the groups, found by its serial number. */
export const findReturned = asking<ReturnGroup[]>('/pages/common/workOrder/installWorkOrder/searchSncode', {
  event: 'updateOriItems',
  key: 'itemsReturnItems',
})

const deviceSorts = ['智慧空气检测器', '智慧分纸机器人', '泡沫洗手机', '蓝牙网关']
const slotSorts = ['电池', '充电箱']

/** Each line is one device with its serial number. */
export const isDevices = ({ productSort }: ReturnGroup) => deviceSorts.includes(productSort)
/** Each line is a place for one of the items that went out; a serial number says which of them it is. */
export const hasSlots = ({ productSort }: ReturnGroup) => slotSorts.includes(productSort)

export const assetStates = ['库存商品', '固定资产', '出租', '售出', '报废', '费用化']

const freed = (line: ReturnLine): ReturnLine => ({ ...line, snCode: '', returnCount: 0 })

/**
 * The servers tell in one line how many batteries or charging boxes of a kind went out. None comes back until it is named.
 */
export function withSlots(group: ReturnGroup): ReturnGroup {
  const details = rowsIn(group.details)
  if (!hasSlots(group)) return { ...group, details }
  const slotsOf = (line: ReturnLine) => [
    line.snCode ? line : freed(line),
    ...Array.from({ length: Number(line.outCount) - 1 }, () => freed(line)),
  ]
  return { ...group, details: details.flatMap(slotsOf) }
}

export const isHeld = ({ details }: ReturnGroup, snCode?: string) => details.some(line => line.snCode === snCode)

/** Puts an item into the first free slot. */
export function fillSlot(group: ReturnGroup, item: ReturnLine) {
  const place = group.details.findIndex(({ snCode }) => !snCode)
  if (place >= 0 && !isHeld(group, item.snCode)) group.details[place] = { ...item, returnCount: 1, outCount: 1 }
}

/** Takes a line out; a slot stays, free for another item. */
export function takeOut(group: ReturnGroup, line: ReturnLine) {
  const place = group.details.indexOf(line)
  if (hasSlots(group)) group.details[place] = freed(line)
  else group.details.splice(place, 1)
}

export const countOf = ({ details }: ReturnGroup) =>
  sum(details.map(({ snCode, outCount, returnCount }) => (snCode ? outCount : returnCount)))

/** The lines that travel: free slots stay behind. */
export const returned = (groups: ReturnGroup[]) =>
  groups.flatMap(group => (hasSlots(group) ? group.details.filter(({ snCode }) => snCode) : group.details))
