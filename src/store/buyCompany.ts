// The company for which an agent buys.
import { post, succeeded } from '@/common/commonRequest'
import { service } from '@/common/services'
import { getStored, store } from '@/platform/storage'

export interface BuyCompany {
  key: number | string
  value: string
}

/** Buys for this company from now on. Another company's cart is emptied; says whether it was. */
export async function setBuyCompany(company: BuyCompany) {
  const former = getStored<BuyCompany>('buyCompany')
  store('buyCompany', company)
  if (!former?.key || String(former.key) === String(company.key)) return false
  return post(service.purchase.deleteMallGoodsShoppingAll, { districtId: null }).then(succeeded, () => false)
}
