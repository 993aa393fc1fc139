// What the pages of a purchase have in common: for whom they buy, and whose cart that takes.
import { computed, ref } from 'vue'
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
  /** The cart in the store may be that of the page before. */
  const isLoaded = computed(() => cart.place.districtId === siteId && cart.place.userId === cart.buyer)
  const lines = computed(() => (isLoaded.value ? cart.skus : []))
  const failed = ref(false)
  async function load(page = 1) {
    failed.value = false
    try {
      return await cart.INIT_CART({ page, districtId: siteId })
    } finally {
      failed.value = !isLoaded.value
    }
  }
  let fetching = false
  /** For the bottom of the page: a hundred lines at a time. */
  async function more() {
    if (fetching || !isLoaded.value) return
    fetching = true
    try {
      await load(Math.ceil(cart.skus.length / 100) + 1)
    } finally {
      fetching = false
    }
  }
  let opened = false
  onPageShow(() => {
    const known = opened && isLoaded.value
    opened = true
    // What has been ordered meanwhile has left it.
    return known ? cart.refresh() : load()
  })
  return { ...buyer, lines, isLoaded, failed, load, more }
}
