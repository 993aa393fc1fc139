// What is chosen for an invoice so far, and what it comes to.
import { computed } from 'vue'
import { showToast } from '@/framework/dialogs'
import { useAccountReceivableStore, type Receivable } from '@/store/modules/accountReceivable'
import { fomatMoneyStyle, sum } from '@/utils'

export function useSelection() {
  const selection = useAccountReceivableStore()
  const lines = computed(() => selection.checkOrderList)
  return {
    selection,
    count: computed(() => selection.checkReceivables.length),
    lineCount: computed(() => lines.value.length),
    money: computed(() => fomatMoneyStyle(sum(lines.value.map(({ taxTotalPrice }) => taxTotalPrice)))),
    /** All of a receivable, or nothing. */
    choose(receivable: Receivable, all: boolean) {
      if (!receivable.orderDetails?.length) return showToast('缺少订单信息')
      selection.updateOrderCheck({ ...receivable, boolean: all })
    },
  }
}

export const receivableHint = '站点名称\\订单编号\\应收单编号\\应收单金额搜索'
