// What both checkouts know of an order: where it goes, what it holds, what the buyer has to say.
import { computed, nextTick, ref, shallowRef, watch } from 'vue'
import { getAddresses, pickAddress, type Address } from '@/components/mall/addresses'
import { useBuyer } from '@/components/mall/buying'
import { useRows } from '@/composables/useRows'
import { useEvent } from '@/framework/events'
import { usePage } from '@/framework/page'
import { writeMessage } from '../choosers'

/** Deliveries cost nothing. */
export const freight = 0

export function useCheckout() {
  const buyer = useBuyer()
  const { cart, customerId, siteId } = buyer

  // What was chosen is gone after a reload: that is done in the cart, which leads back here.
  const { redirect } = usePage()
  if (!cart.readySkuNum) {
    const site = customerId ? cart.customerInfo.site?.key : siteId
    void nextTick(() => redirect('/pages/common/purchase/shopCart', { siteId: site, customerId }))
  }

  const address = shallowRef<Address>()
  const { rows: addresses, failed: unknownAddresses, load: loadAddresses } = useRows(() => getAddresses(customerId))
  /** An address was changed, and the list has not come since: the one that stands here may read otherwise. */
  const isOld = ref(false)
  // The chosen one may have been changed or deleted. The first one needs no choice.
  watch(addresses, (list = [], before) => {
    const same = list.find(({ id }) => id === address.value?.id)
    address.value = same ?? (before?.length || list.length !== 1 ? undefined : list[0])
    isOld.value = false
  })
  useEvent('updateAddressList', () => {
    isOld.value = true
    return loadAddresses()
  })
  async function chooseAddress() {
    const picked = await pickAddress({ addressId: address.value?.id ?? '', customerId })
    if (!picked) return
    address.value = picked
    isOld.value = false
  }

  const memo = ref('')
  async function write() {
    const written = await writeMessage({ msg: memo.value })
    if (written) memo.value = written.msg
  }

  /** The number of the way to pay. */
  const paymentType = ref<number | ''>('')
  const order = computed(() => ({
    addressId: address.value?.id,
    goodsMoney: cart.totalPrice,
    goodsShoppings: cart.readyskus,
    memo: memo.value,
    payMoney: cart.totalPrice + freight,
    paymentType: String(paymentType.value),
    postageMoney: freight,
  }))
  /** What is missing yet. */
  const missing = () =>
    (!address.value?.address && '请添加收获地址') ||
    (isOld.value && '收货地址尚未更新，请稍后提交') ||
    (!paymentType.value && '请选择付款方式')

  return {
    ...buyer,
    addresses,
    unknownAddresses,
    isOld,
    loadAddresses,
    address,
    chooseAddress,
    memo,
    write,
    paymentType,
    order,
    missing,
  }
}
export type Checkout = ReturnType<typeof useCheckout>
