// What the pages of a purchase have in common: for whom they buy, and whose cart that takes.
import { ref } from 'vue'
import { onPageShow, usePage } from '@/framework/page'
import { loginRecord } from '@/store/session'
import { useShopCartStore } from '@/store/modules/shopCart'

export interface BuyingQuery {
  /** The customer for whom an agent orders. */
  customerId: string
  siteId: string
}

/** Several purchases may lie on the stack, for different people: the cart belongs to the page in front. */
export function useBuyer() {
  const { query } = usePage<BuyingQuery>()
  const { customerId, siteId } = query
  const cart = useShopCartStore()

  function serve() {
    cart.SET_ISDAIKEORDER(!!customerId)
    if (!customerId || String(cart.customerInfo.customer?.userId) === customerId) return
    cart.SET_CUSTOMERINFO({ customer: { userId: customerId }, site: siteId ? { key: siteId, value: '' } : undefined })
  }
  serve()
  onPageShow(serve)
  /** Agents have prices and limits of their own, when they buy for themselves. */
  const isAgent = !customerId && loginRecord()?.type === 'agent'
  return { customerId, siteId, isAgent, cart }
}

/** The same, for pages that show the cart or its size. */
export function useCart() {
  const buyer = useBuyer()
  const { cart, siteId } = buyer
  const failed = ref(false)
  async function load() {
    failed.value = false
    failed.value = !(await cart.refresh({ districtId: siteId, userId: cart.buyer }))
  }
  onPageShow(load)
  return { ...buyer, failed, load }
}
