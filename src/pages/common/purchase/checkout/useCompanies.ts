// For which of their companies agents of some channels buy, and who sells to them. Both stand on the order.
import { ref } from 'vue'
import type { Choice } from '@/common/choices'
import { get, succeeded, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { showMessage, showModal } from '@/framework/dialogs'
import { getStored } from '@/platform/storage'
import { useShopCartStore } from '@/store/modules/shopCart'
import { loginRecord } from '@/store/session'
import { pickBuyer, pickSeller } from '../choosers'

export function useCompanies() {
  const cart = useShopCartStore()
  const channel = getStored('accountInfo')?.channelNo || loginRecord()?.channelNo
  const needed = channel === 'Z' || channel === 'F'
  const buyer = ref(getStored('buyCompany'))
  const seller = ref<Choice>()

  async function take(company: Choice) {
    buyer.value = company
    await cart.SET_BUY_COMPANY(company)
  }
  /** Who has but one company need not choose. */
  async function findBuyer() {
    const reply = await get<Envelope<Choice[] | null>>(service.purchase.getBuyCompany)
    if (succeeded(reply) && reply.data.data?.length === 1) await take(reply.data.data[0])
  }
  if (needed && !buyer.value?.key) void findBuyer()

  /** The cart belongs to the company for which it was filled: only who has none yet may choose here. */
  async function chooseBuyer() {
    const picked = !buyer.value?.key && (await pickBuyer({ type: 'buy' }))
    if (picked) await take(picked)
  }
  async function chooseSeller() {
    const picked = await pickSeller({ key: seller.value?.key })
    if (picked) seller.value = picked
  }
  /** False when something is missing, which the user is told. */
  async function check() {
    if (!buyer.value?.key) return showMessage('请选择购方公司', 'fail')
    if (!seller.value?.key) return showMessage('请选择销方公司', 'fail')
    if (String(buyer.value.key) !== String(seller.value.key)) return true
    const content = '购方和销方不能相同，请修改后再提交！'
    await showModal({ title: '提示', content, showCancel: false, confirmText: '知道了' })
  }
  return { needed, buyer, seller, chooseBuyer, chooseSeller, check }
}
