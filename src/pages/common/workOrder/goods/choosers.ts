// Pages that help with the goods of a form. The search pages get them all, and give them back as they leave them.
import { asking } from '@/composables/asking'
import type { CatalogueGood } from './extras'
import type { GoodsGroup } from './goods'

const folder = '/pages/common/workOrder'

export const findRemoved = asking<GoodsGroup[]>(`${folder}/removeWorkOrder/searchSncode`, {
  event: 'updateRemoveItems',
  key: 'removeItems',
})
export const findFetched = asking<GoodsGroup[]>(`${folder}/pickUpWorkOrder/searchSncode`, {
  event: 'updatePickUpItems',
  key: 'pickUpItems',
})
/** Goods that a site's list lacks. */
export const addGoods = asking<CatalogueGood[]>(`${folder}/pickUpWorkOrder/addBackGoods`, {
  event: 'updatePushBackGoods',
  key: 'pushBackGoods',
})
/** Materials of the catalogue. */
export const pickMaterials = asking<CatalogueGood[]>(`${folder}/pickUpWorkOrder/chooseMaterils`, {
  event: 'updateCheckMaterils',
  key: 'pushBackGoods',
})
/** The material that one of the goods turns out to be; `key` names these. */
export const pickMaterial = asking<{ key: string; data: CatalogueGood[] }, CatalogueGood[]>(
  `${folder}/pickUpWorkOrder/chooseMaterilsMore`,
  { event: 'updateCheckMoreMaterils', key: 'pushBackGoodsMore' },
)
