import type { Ref } from 'vue'
import { dataOf, get, post, type Envelope } from '@/common/commonRequest'
import type { Choice } from '@/common/choices'
import { service } from '@/common/services'
import { rowsIn } from '@/composables/useRows'
import { masked, showToast } from '@/framework/dialogs'
import type { StockMaterial } from '../materials/materials'
import { isFree, linesOf, type StockGroup, type StockLine } from './stockIn'

/** Where something may go. */
export async function fetchWarehouses({ materielDefinitionId, materielIndexId, districtId }: StockLine) {
  const question = { materielDefinitionId, materielIndexId, districtId }
  return rowsIn(
    await dataOf(post<Envelope<Choice[] | null>>(service.dropDown2.getInWarehouseDropDown, question), '仓库查询失败'),
  )
}

/**
 * Says which pieces have come back: each takes a free slot of its group. The products are known without that. Unless the
 * user may choose their warehouses, the order knows them.
 */
export function useSlots(
  groups: Ref<StockGroup[]>,
  products: Ref<StockGroup[]>,
  choosable: boolean,
  pickupOrderNo?: string,
) {
  /** One at a time, or two would take the same slot. */
  let last: Promise<unknown> = Promise.resolve()
  let waiting = 0
  function inTurn(enter: () => Promise<unknown>) {
    waiting++
    const mine = last.then(enter).finally(() => waiting--)
    last = mine.catch(() => {})
    return mine
  }

  async function fill(slot: StockLine, piece: Partial<StockLine>) {
    const warehouses = await fetchWarehouses({ ...slot, ...piece })
    // The order may know where it goes, though the piece does not. What stood there before may have gone elsewhere.
    const fits =
      !choosable || !slot.warehouses?.length || warehouses.some(({ key }) => String(key) === String(slot.inWarehouseId))
    const { inWarehouseId, inWarehouseName } = piece.inWarehouseId ? piece : fits ? slot : {}
    Object.assign(slot, piece, { warehouses, inWarehouseId, inWarehouseName })
  }

  async function enterNumber(snCode: string) {
    if (linesOf(products.value).some(line => line.snCode === snCode)) return showToast('该物品已在入库清单中')
    const url = service.pickupOrder.getMaterielBySnCode
    const known = await dataOf(get<Envelope<StockLine | null>>(url, { snCode, pickupOrderNo }), '查询失败')
    const group = groups.value.find(({ name }) => name === known?.materielFullName)
    if (!known || !group) return showToast('该物品不属于此工单')
    const piece = { ...known, snCode: known.snCode || snCode, returnCount: 1 }
    const slot = group.details.find(slot => isFree(group, slot))
    if (!slot) return showToast('该类目可返回物品已满额')
    if (group.details.some(other => other.snCode === piece.snCode)) return showToast('已录入该物品')
    await fill(slot, piece)
  }

  async function enterMaterial(name: string, material: StockMaterial) {
    const group = groups.value.find(group => group.name === name)
    if (!group) return
    const { key, value, materialNo, specifications, materielIndexId, productSort, isSn } = material
    if (Number(isSn) === 1) return showToast('该物料需在录入输入框中录入')
    if (!materialNo) return showToast('该物料没有编号，不能入库')
    if (group.details.some(slot => slot.materialNo === materialNo)) return showToast('已选择该物料，无需再次添加')
    const slot = group.details.find(slot => isFree(group, slot))
    if (!slot) return
    await fill(slot, {
      materielDefinitionId: key,
      materielFullName: value,
      ...{ materialNo, specifications, materielIndexId, productSort, isSn },
    })
  }

  return {
    enterNumber: (snCode: string) => inTurn(() => enterNumber(snCode)),
    enterMaterial: (name: string, material: StockMaterial) => inTurn(() => enterMaterial(name, material)),
    /** Once all that was entered so far has its slot, or none. */
    settled: () => (waiting ? masked(last) : last),
  }
}
