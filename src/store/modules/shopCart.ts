// The mall's cart. The server holds it too: a line changes here once the server has accepted the change.
import { defineStore } from 'pinia'
import { get, post, succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { service } from '@/common/services'
import { masked, showMessage, showToast } from '@/framework/dialogs'
import { getStored, store } from '@/platform/storage'
import { formatMoney, sum, times } from '@/utils/money'
import { loginRecord } from '../session'
import { setters } from '../setters'

export interface CartLine {
  /** None until the cart has been loaded again after the line was added; the same goes for `status`. */
  id?: number | string
  skuNo: string
  spuNo: string
  count: number
  price: number
  /** 1 can be bought, 0 is out of stock, 2 is no longer sold. */
  status?: number
  /** 1: paid with the monthly bill. */
  goodsType?: number
  isCheck?: boolean
  [field: string]: unknown
}
/** One of the companies in whose name an agent buys. */
export interface BuyCompany {
  key?: number | string
  value?: string
}
export interface CustomerInfo {
  site?: { key: number | string; value: string }
  customer?: { userId: number | string; userName?: string; mobile?: string; [field: string]: unknown }
}
type Id = number | string | null
interface Place {
  districtId?: Id
  buyCompanyId?: Id
  /** Whose cart it is, if not the user's own. */
  userId?: Id
}

const state = () => ({
  skus: [] as CartLine[],
  /** Where it was loaded for. */
  place: {} as Place,
  /** For whom an agent orders; also after a reload, or their own cart would be filled. */
  customerInfo: getStored('customerInfo') ?? {},
  /** The purchase pages serve that customer now. */
  isDaikeOrder: false,
  /** The order on its way from the agent's checkout to the discounts. */
  currentOrderData: {} as Record<string, unknown>,
  /** 1: the customer must confirm what was ordered for them. */
  needConfirm: getStored('needConfirm') ?? '0',
})

const { purchase } = service

function accepted(reply: Reply<Envelope>) {
  const done = succeeded(reply)
  if (!done) showToast(reply.data.err || '操作失败')
  return done
}

/** The numbers that lines are to have, while these are on their way to the server. */
const wanted = new Map<string, number>()

/** Counts the questions for a cart's lines, so that a late answer does not fill the next cart. */
let question = 0

export const useShopCartStore = defineStore('shopCart', {
  state,
  getters: {
    canUseSkus: ({ skus }) => skus.filter(line => line.status === 1),
    readyskus: ({ skus }) => skus.filter(line => line.isCheck),
    canUseSkuNum(): number {
      return this.canUseSkus.length
    },
    readySkuNum(): number {
      return this.readyskus.length
    },
    totalPrice(): number {
      return Number(formatMoney(sum(this.readyskus.map(({ price, count }) => times(price, count)))))
    },
    isAllCheck(): boolean {
      return this.readySkuNum > 0 && this.readySkuNum === this.canUseSkuNum
    },
    readyMSSkus(): CartLine[] {
      return this.readyskus.filter(line => line.goodsType)
    },
    readyMSSkusNum(): number {
      return this.readyMSSkus.length
    },
    /** Whose cart it is at the server; empty for the user's own. */
    buyer: ({ isDaikeOrder, customerInfo }) => (isDaikeOrder && customerInfo.customer?.userId) || '',
  },
  actions: {
    ...setters<ReturnType<typeof state>>()({
      SET_ISDAIKEORDER: 'isDaikeOrder',
      SET_CURRENT_ORDER_DATA: 'currentOrderData',
    }),
    SET_CUSTOMERINFO(info: CustomerInfo) {
      this.customerInfo = info
      store('customerInfo', info)
    },
    needConfirmChange(value: number | string) {
      this.needConfirm = value
      store('needConfirm', value)
    },

    /** A page of the cart as the server holds it; nothing when it refuses. */
    async ask(page: number, { districtId, buyCompanyId }: Place) {
      const own = !this.isDaikeOrder && loginRecord()?.type === 'agent'
      const company = buyCompanyId ?? (own ? getStored('buyCompany')?.key : undefined)
      const body = { page, rows: 100, userId: this.buyer, districtId, buyCompanyId: company }
      const reply = await post<Envelope & { rows?: CartLine[] | null }>(purchase.queryMallGoodsShopping, body)
      // An empty cart may come without lines.
      if (!reply.data.rows && !accepted(reply)) return
      return (reply.data.rows ?? []).map((line): CartLine => ({ ...line, isCheck: false }))
    },

    /** Loads a page of the cart; the first one replaces what is there. */
    async INIT_CART({ page, ...place }: { page: number } & Place) {
      const asked = page === 1 ? ++question : question
      const rows = await this.ask(page, place)
      if (!rows) return []
      if (asked !== question) return rows
      this.place = { ...place, userId: this.buyer }
      const isNew = ({ id }: CartLine) => !this.skus.some(line => line.id === id)
      this.skus = page === 1 ? rows : [...this.skus, ...rows.filter(isNew)]
      return rows
    },

    /**
     * Looks again at what the server holds now. What was chosen stays so, if it can still be bought. False when it is not
     * known.
     */
    async refresh() {
      const asked = ++question
      const pages = Array.from({ length: Math.ceil(this.skus.length / 100) || 1 }, (_, nth) => nth + 1)
      const answers = await Promise.all(pages.map(page => this.ask(page, this.place)))
      if (asked !== question || answers.includes(undefined)) return false
      const chosen = this.readyskus.map(({ id }) => id)
      const isCheck = ({ id, status }: CartLine) => status === 1 && chosen.includes(id)
      this.skus = answers.flatMap(rows => rows!).map(line => ({ ...line, isCheck: isCheck(line) }))
      return true
    },

    async ADD_CART(line: CartLine & { districtId?: Id }) {
      const { count, price, skuNo, spuNo, districtId } = line
      const body = { count, price, skuNo, spuNo, userId: this.buyer, districtId }
      const reply = await post<Envelope>(purchase.addMallGoodsShopping, body)
      if (!succeeded(reply)) {
        showMessage(['加入购物车失败', reply.data.err].filter(Boolean).join('：'), 'fail')
        return false
      }
      const known = this.skus.find(line => line.skuNo === skuNo)
      if (known) known.count += count
      else this.skus.push({ ...line, isCheck: false })
      return true
    },

    /** The new number shows at once. The server gets one after the other, and what it refuses is taken back. */
    async SET_SKU_NUM({ index, count, districtId }: { index: number; count: number; districtId?: Id }) {
      const line = this.skus[index]
      const { id, skuNo } = line
      const show = (count: number) => {
        const now = this.whereIs(line)
        if (now >= 0) this.skus[now].count = count
      }
      const key = `${id} ${skuNo}`
      const underWay = wanted.has(key)
      wanted.set(key, count)
      let held = line.count
      show(count)
      if (underWay) return
      try {
        while (wanted.get(key) !== held) {
          const next = wanted.get(key)!
          const body = { id, skuNo, count: next, userId: this.buyer, districtId }
          if (!accepted(await post(purchase.changeMallGoodsShoppingAmount, body))) return
          held = next
        }
      } finally {
        wanted.delete(key)
        show(held)
      }
    },

    async REDUCE_CART(index: number) {
      const line = this.skus[index]
      if (!accepted(await get(purchase.deleteMallGoodsShopping, { id: line.id }))) return
      const now = this.whereIs(line)
      if (now >= 0) this.skus.splice(now, 1)
    },

    /** The cart may have been loaded again, or lost lines, since a request about this one went out. */
    whereIs({ id, skuNo }: CartLine) {
      return this.skus.findIndex(line => line.id === id && line.skuNo === skuNo)
    },

    async CLEAR_CART(districtId?: Id) {
      const reply = await masked(post(purchase.deleteMallGoodsShoppingAll, { userId: this.buyer, districtId }))
      if (accepted(reply)) this.skus = []
    },

    /** The goods of a cart belong to one company: another one begins with an empty cart. True when it was emptied. */
    async SET_BUY_COMPANY(company?: BuyCompany) {
      const before = getStored('buyCompany')?.key
      store('buyCompany', company)
      if (!before || !company || String(company.key) === String(before)) return false
      try {
        const emptied = succeeded(await post(purchase.deleteMallGoodsShoppingAll, { districtId: null }))
        if (emptied) this.skus = []
        return emptied
      } catch {
        return false
      }
    },

    CHECK_SKU(index: number) {
      this.skus[index].isCheck = !this.skus[index].isCheck
    },
    CHECK_ALL() {
      const all = this.isAllCheck
      for (const line of this.skus) if (all || line.status === 1) line.isCheck = !all
    },
    /** An order has taken the chosen lines; the server knows. */
    CLEAR_READY_SKUS() {
      this.skus = this.skus.filter(line => !line.isCheck)
    },
  },
})
