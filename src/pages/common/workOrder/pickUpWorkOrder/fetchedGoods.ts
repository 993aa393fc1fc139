// What is to be fetched from a site when somebody asks for it by hand.
import { rowsIn } from '@/composables/useRows'
import type { ExtraGood } from '../goods/extras'
import { isDevices, type GoodsGroup, type GoodsLine } from '../goods/goods'
import type { FetchedGood } from './pickUpRecord'

/** What an order already holds is chosen again in the site's list. */
export const withStored = (groups: GoodsGroup<FetchedGood>[], stored: FetchedGood[]) =>
  groups.map(group => {
    const devices = isDevices(group)
    const isStored = (line: FetchedGood) => (old: FetchedGood) => {
      const sameNumber = !!line.snCode && old.snCode === line.snCode
      const sameMaterial = String(old.materielDefinitionId) === String(line.materielDefinitionId)
      if (devices) return sameNumber || (!old.snCode && sameMaterial)
      return line.isSn ? sameNumber : sameMaterial
    }
    const details = rowsIn(group.details).map(line => {
      const old = stored.find(isStored(line))
      if (old) return { ...line, check: 1, returnCount: old.inCount }
      return devices ? { ...line, check: 0 } : line
    })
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
