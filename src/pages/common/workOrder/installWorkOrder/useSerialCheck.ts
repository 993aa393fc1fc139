import { get, succeeded, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { masked } from '@/framework/dialogs'
import { showToast } from '@/utils'
import { fillSlot, isHeld, type ReturnGroup, type ReturnLine } from './returns'

/** Asks the servers which item of an order a serial number stands for, and puts it into its slot. */
export function useSerialCheck(installOrderNo?: string) {
  const asked = new Map<string, Promise<void>>()

  async function ask(group: ReturnGroup, snCode: string) {
    const query = { snCode, installOrderNo }
    const reply = await get<Envelope<ReturnLine & Pick<ReturnGroup, 'productSort'>>>(
      service.installOrder.handOrScanSnCode,
      query,
    )
    if (!succeeded(reply)) return showToast('查询失败', reply.data.err)
    const item = reply.data.data
    if (item.productSort === group.productSort) fillSlot(group, item)
    else showToast(`该物品属于${item.productSort}`)
  }

  return {
    /** A number that is there already, or on its way, is not taken twice. */
    check(group: ReturnGroup, typed: string) {
      const snCode = typed.trim()
      if (!snCode || isHeld(group, snCode) || asked.has(snCode)) return
      const answer = ask(group, snCode).finally(() => asked.delete(snCode))
      asked.set(snCode, answer)
      return answer
    },
    /** Once all numbers given so far have their answer. */
    async answered() {
      if (asked.size) await masked(Promise.allSettled(asked.values()))
    },
  }
}
