// The things that work orders bring, take away and count, by the sort of product.
import { sum } from '@/utils'

export interface GoodsLine {
  snCode?: string | null
  /** Where it hangs. */
  address?: string | null
  materielFullName?: string | null
  specifications?: string | null
  warehouseName?: string | null
  /** How many went out to the site. */
  outCount?: number | null
  returnCount?: number | null
  /** Each piece has a serial number. */
  isSn?: number | boolean | null
  /** 1: the user has ticked it. Which of the two names counts depends on who asked for the lines. */
  isCheck?: number | null
  check?: number | null
}
export interface GoodsGroup<Line = GoodsLine> {
  productSort: string
  details: Line[]
}
export type Tick = 'isCheck' | 'check'

const deviceSorts = ['智慧分纸机器人', '备用机', '智慧空气检测器', '泡沫洗手机', '电池', '充电箱', '蓝牙网关']
/** Each of their lines is a single device, to be ticked; lines of other sorts carry a count. */
export const isDevices = ({ productSort }: { productSort: string }) => deviceSorts.includes(productSort)

/** They hang somewhere; batteries and charging boxes don't. */
export const hasPlace = (group: { productSort: string }) =>
  isDevices(group) && !['电池', '充电箱'].includes(group.productSort)

export const ticked = (lines: readonly GoodsLine[], tick: Tick) => lines.filter(line => line[tick])

/** How many lines stand for: what has a number went out, what is counted comes back. */
export const piecesOf = (lines: readonly GoodsLine[]) =>
  sum(lines.map(({ snCode, outCount, returnCount }) => (snCode ? outCount : returnCount) ?? 0))

// Columns of tables that list goods.
type Named = Pick<GoodsLine, 'materielFullName' | 'specifications'>
export const nameColumn = [
  '物品名称',
  ({ materielFullName, specifications }: Named) => `${materielFullName ?? ''}\n${specifications ?? ''}`,
] as const
export const numberColumn = ['物品SN号', ({ snCode }: Pick<GoodsLine, 'snCode'>) => snCode || '-'] as const
