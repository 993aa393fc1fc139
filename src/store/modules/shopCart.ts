// The mall's cart, as the servers hold it: it is looked at anew after each change, however that ended.
import { defineStore } from 'pinia'
import { ajax, post, succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { service } from '@/common/services'
import { masked, showMessage, showToast } from '@/framework/dialogs'
import { getStored, store } from '@/platform/storage'
import { formatMoney, sum, times } from '@/utils/money'
import { forThisUser, loginRecord } from '../session'
import { setters } from '../setters'

export interface CartLine {
  id: number | string
  skuNo: string
  spuNo: string
  count: number
  price: number
  /** 1 can be bought, 0 is out of stock, 2 is no longer sold. */
  status: number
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
  customer?: { userId: number | string; userName?: string; mobile?: string | null; [field: string]: unknown }
}
type Id = number | string | null
/** Where it is filled, and for whom: empty for the user's own. */
interface Place {
  districtId?: Id
  userId?: Id
}

const state = () => ({
  skus: [] as CartLine[],
  place: {} as Place,
  /** False until the first answer about this cart. */
  isLoaded: false,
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

/** So long, in milliseconds, a change may hold up what follows; then a look tells what has become of it. */
const patience = { timeout: 10_000 }

function accepted(reply: Reply<Envelope>, about = '') {
  const done = succeeded(reply)
  const reason = reply.data.err || '操作失败'
  if (!done) showToast(reason.includes(about) ? reason : `${about}：${reason}`)
  return done
}

/** The last change: they reach the servers one after the other. */
let changing: Promise<unknown> = Promise.resolve()
/** The last look: what an earlier one brings may be out of date. */
let latest: Promise<boolean>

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

    /** All lines that the servers hold; nothing when they refuse. */
    async ask({ districtId, userId }: Place) {
      const buyCompanyId = !userId && loginRecord()?.type === 'agent' ? getStored('buyCompany')?.key : undefined
      const size = 100
      const askFor = (page: number) => {
        const body = { page, rows: size, userId, districtId, buyCompanyId }
        return post<Envelope & { rows?: CartLine[] | null }>(purchase.queryMallGoodsShopping, body)
      }
      const begun = [askFor(1), askFor(2)]
      const lines = new Map<string, CartLine>()
      /** After a page that was not full the next one need not come. */
      const missed = (page: number) => (failure: unknown) => {
        if (lines.size >= size * (page - 1)) throw failure
      }
      // Nobody hears of the second where the first has failed.
      begun[1].catch(() => {})
      // The servers say nowhere how many there are: a page that brings nothing new is the end.
      for (let page = 1; ; page++) {
        const reply = await (begun[page - 1] ?? askFor(page)).catch(missed(page))
        const rows = reply?.data.rows
        // An empty cart may come without lines.
        if (reply && !rows && page === 1 && !accepted(reply)) return
        const known = lines.size
        for (const line of rows ?? []) lines.set(String(line.id), line)
        if (lines.size === known) return [...lines.values()]
      }
    },

    /**
     * Looks at what the servers hold once all changes have ended. What was chosen stays so, if it can still be bought.
     * False when it is not known.
     */
    refresh(wanted?: Place): Promise<boolean> {
      const place = wanted ?? this.place
      if (place.districtId !== this.place.districtId || place.userId !== this.place.userId) {
        this.$patch({ place, skus: [], isLoaded: false })
      }
      const look: Promise<boolean> = changing.then(async () => {
        const lines = look === latest && (await this.ask(place).catch(() => {}))
        if (look !== latest) return latest
        if (!lines) return false
        const chosen = this.readyskus.map(({ id }) => String(id))
        this.skus = lines.map(line => ({ ...line, isCheck: line.status === 1 && chosen.includes(String(line.id)) }))
        return (this.isLoaded = true)
      })
      return (latest = look)
    },

    async change(send: () => Promise<Reply<Envelope>>) {
      const sent = changing.then(forThisUser(send))
      changing = sent.catch(() => {})
      const look = this.refresh()
      // Who gets no answer is not held for the look.
      await sent
      await look
      return sent
    },

    async ADD_CART({ count, price, skuNo, spuNo }: Pick<CartLine, 'count' | 'price' | 'skuNo' | 'spuNo'>) {
      const body = { count, price, skuNo, spuNo, ...this.place }
      const reply = await this.change(() => post(purchase.addMallGoodsShopping, body, patience))
      if (succeeded(reply)) return true
      showMessage(['加入购物车失败', reply.data.err].filter(Boolean).join('：'), 'fail')
      return false
    },

    /** The new number shows at once. */
    async SET_SKU_NUM(line: CartLine, count: number) {
      line.count = count
      const body = { id: line.id, skuNo: line.skuNo, count, ...this.place }
      const reply = await this.change(() => post(purchase.changeMallGoodsShoppingAmount, body, patience))
      accepted(reply, [line.spuName, line.skuLable].filter(Boolean).join(' '))
    },
    async REDUCE_CART({ id }: CartLine) {
      accepted(await masked(this.change(() => ajax(purchase.deleteMallGoodsShopping, { id }))))
    },
    async CLEAR_CART() {
      const { place } = this
      accepted(await masked(this.change(() => post(purchase.deleteMallGoodsShoppingAll, place, patience))))
    },

    /** The goods of a cart belong to one company: another one begins with an empty cart. True when it was emptied. */
    async SET_BUY_COMPANY(company?: BuyCompany) {
      const before = getStored('buyCompany')?.key
      store('buyCompany', company)
      if (!before || !company || String(company.key) === String(before)) return false
      const emptying = this.change(() => post(purchase.deleteMallGoodsShoppingAll, { districtId: null }, patience))
      return emptying.then(succeeded, () => false)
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
