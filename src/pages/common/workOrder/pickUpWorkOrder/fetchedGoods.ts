// What is to be fetched from a site when somebody asks for it by hand.
import { rowsIn } from '@/composables/useRows'
import type { ExtraGood } from '../goods/extras'
import { isDevices, type GoodsGroup, type GoodsLine } from '../goods/goods'
import type { FetchedGood } from './pickUpRecord'

/** What the servers tell of only one of two goods does not set them apart. */
const alike = (one?: string | null, other?: string | null) => !one || !other || one === other

function isSame(old: FetchedGood, line: FetchedGood, devices: boolean) {
  const sameNumber = !!line.snCode && old.snCode === line.snCode
  const sameMaterial =
    String(old.materielDefinitionId) === String(line.materielDefinitionId) &&
    alike(old.specifications, line.specifications)
  if (devices) return sameNumber || (!old.snCode && sameMaterial)
  return line.isSn ? sameNumber : sameMaterial
}

/** What an order already holds is chosen again in the site's list, and no more of it. */
export const withStored = (groups: GoodsGroup<FetchedGood>[], stored: FetchedGood[]) =>
  groups.map(group => {
    const devices = isDevices(group)
    const details = rowsIn(group.details).map(line => (devices ? { ...line, check: 0 } : { ...line }))
    const found = new Set<FetchedGood>()
    // Goods without a number take what is left by those that have one.
    for (const old of [...stored].sort((one, other) => Number(!one.snCode) - Number(!other.snCode))) {
      const count = Number(old.inCount ?? 1)
      const lines = details
        .filter(line => !found.has(line) && isSame(old, line, devices))
        .slice(0, devices ? count || 1 : 1)
      for (const [nth, line] of lines.entries()) {
        found.add(line)
        // Where there are fewer lines than pieces, the first stands for the rest.
        Object.assign(line, { check: 1, returnCount: nth ? 1 : count - lines.length + 1 })
      }
    }
    return { ...group, details }
  })

/** Devices that are ticked, and of other things those that are some. */
export const chosen = (groups: GoodsGroup[]): GoodsLine[] =>
  groups.flatMap(group => group.details.filter(line => (isDevices(group) ? line.check : Number(line.returnCount) > 0)))

/** What was added by hand when the order was made. */
export const extrasOf = (stored: FetchedGood[]): ExtraGood[] =>
  stored
    .filter(({ type }) => type === 2)
    .map(good => ({
      ...good,
      key: good.materielDefinitionId ?? '',
      value: good.materielFullName ?? '',
      materielFullName: good.materielFullName ?? '',
      returnCount: Number(good.inCount ?? 0),
    }))
