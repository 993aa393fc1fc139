// What a bill comes to. The servers compute it anew after each change, one question after the other; until the last one is
// answered, the amounts on the page belong to the bill as it was.
import { reactive, ref } from 'vue'
import { dataOf, post, Refusal, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { useQuestion } from '@/composables/useQuestion'
import { hasPayee, type Amount, type Bill, type Claim, type Leg, type MallOrder } from './bill'

const refused = '提成金额计算失败'

/** An answer without what is wanted is none. */
async function compute<Answer extends object>(url: string, body: object, wanted: keyof Answer | false) {
  const answer = await dataOf(post<Envelope<Answer | null>>(url, body), refused)
  if (wanted && (answer?.[wanted] ?? null) === null) throw new Refusal(undefined, refused)
  return answer ?? ({} as Answer)
}
/** Without orders there may be no amounts. */
const hasOrders = ({ mallOrderList }: Claim) => !!mallOrderList?.length

type Priced = Pick<Claim, 'customTheoryAmount' | 'customActualAmount'> & { mallOrderList?: MallOrder[] | null }
interface Totals {
  theoryAmount: Amount
  actualAmount: Amount
}

export function useAmounts(
  bill: Bill,
  { onlyWhole = false }: { /** Bills with a claim without orders wait. */ onlyWhole?: boolean },
) {
  const { ask, asking, failed, forget } = useQuestion()
  const isCurrent = ref(true)
  /** Claims that have lost an order since they were priced. */
  const unpriced = reactive(new Set<Claim>())
  const { getTheoryAmountByMarketingGoodsDetails, getTotalTheoryAmount, getPaymentByActualAmount } =
    service.marketingExpenses

  async function refresh(changed?: Claim): Promise<void> {
    if (changed) unpriced.add(changed)
    isCurrent.value = false
    const claim = bill.customList.find(claim => unpriced.has(claim))
    if (claim) return priceClaim(claim)
    if (onlyWhole && !bill.customList.every(hasOrders)) return forget()
    await ask(
      () => {
        const { customList } = bill
        const body = { marketingAmountOutputList: customList }
        return compute<Totals>(getTotalTheoryAmount, body, customList.some(hasOrders) && 'actualAmount')
      },
      ({ theoryAmount, actualAmount }) => {
        Object.assign(bill.userAccount, { theoryAmount, actualAmount })
        if (bill.paymentList.length && hasPayee(bill)) return split()
        isCurrent.value = true
      },
    )
  }
  const priceClaim = (claim: Claim): Promise<void> =>
    ask(
      () => {
        const { mallOrderList, marketingCustomerId } = claim
        const body = { mallOrderList, marketingCustomerId }
        return compute<Priced>(getTheoryAmountByMarketingGoodsDetails, body, hasOrders(claim) && 'customActualAmount')
      },
      ({ mallOrderList, customTheoryAmount, customActualAmount }) => {
        Object.assign(claim, {
          mallOrderList: mallOrderList ?? claim.mallOrderList,
          customTheoryAmount,
          customActualAmount,
        })
        unpriced.delete(claim)
        return refresh()
      },
    )
  const split = () =>
    ask(
      () => {
        const { paymentList, userAccount } = bill
        return compute<{ paymentList: Leg[] }>(getPaymentByActualAmount, { paymentList, userAccount }, 'paymentList')
      },
      ({ paymentList }) => {
        bill.paymentList = paymentList
        isCurrent.value = true
      },
    )

  return { refresh, asking, failed, isCurrent, isPriced: (claim: Claim) => !unpriced.has(claim) }
}
