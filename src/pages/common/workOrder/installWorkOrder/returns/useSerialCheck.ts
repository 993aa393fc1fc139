import { get, succeeded, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { useFormPart } from '@/composables/arriving'
import { masked, showToast } from '@/framework/dialogs'
import { fillSlot, isHeld, type ReturnGroup, type ReturnLine } from './returns'

type Item = ReturnLine & Pick<ReturnGroup, 'productSort'>

/** Asks the servers which item of an order a serial number stands for, and puts it into its slot. */
export function useSerialCheck(installOrderNo?: string) {
  const asked = new Map<string, Promise<boolean>>()
  const part = useFormPart()

  /** Whether the number was right. */
  async function ask(group: ReturnGroup, snCode: string) {
    const query = { snCode, installOrderNo }
    const reply = await get<Envelope<Item | null>>(service.installOrder.handOrScanSnCode, query)
    const item = succeeded(reply) ? reply.data.data : null
    const right = item?.productSort === group.productSort
    if (right) fillSlot(group, item)
    else showToast(reply.data.err || (item ? `该物品属于${item.productSort}` : '查询失败'))
    return right
  }

  return {
    /** A number that is there already, or on its way, is not taken twice. */
    check(group: ReturnGroup, snCode: string) {
      if (isHeld(group, snCode) || asked.has(snCode)) return
      const answer = part(ask(group, snCode), snCode).finally(() => asked.delete(snCode))
      asked.set(snCode, answer)
      return answer
    },
    /** Once all numbers given so far have their answer. */
    async answered() {
      if (asked.size) await masked(Promise.allSettled(asked.values()))
    },
  }
}
