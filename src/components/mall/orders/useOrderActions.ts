// Does what the buttons of an order say: asks, sends, tells, and lets every list and page that shows the order know. An
// order is known by its number, wherever it stands by the time of the answer.
import { inject, reactive } from 'vue'
import { get } from '@/common/commonRequest'
import { mayGoOut } from '@/common/once'
import { service } from '@/common/services'
import { masked, showMessage, showModal } from '@/framework/dialogs'
import { emit } from '@/framework/events'
import { pageKey, usePage } from '@/framework/page'
import { openPage } from '@/framework/pages'
import { useTriesStore } from '@/store/modules/tries'
import { useOrderPayment } from '../pay/useOrderPayment'
import { pay, prepare } from '../pay/usePayment'
import { byTransfer, inAlipay, payWays } from '../pay/ways'
import { dueOf, type MallOrder } from './order'
import { actionOf, type ActionName } from './orderActions'
import { works } from './works'

/** `look` asks anew for what the page shows: the servers hold something else. */
export function useOrderActions(look: () => unknown) {
  const page = usePage()
  const here = inject(pageKey)!
  const { payPreOrder, alone } = useOrderPayment()
  const tries = useTriesStore()
  /** Orders with which something is being done, from the question to the answer: one thing at a time with each. */
  const acting = reactive(new Set<string>())

  async function payAgain(order: MallOrder) {
    const { orderNo, paymentType, payMoney } = order
    const due = dueOf(order)
    if (!(await mayGoOut(due, look))) return
    // What no account has paid is paid in Alipay.
    const settled = payWays[Number(paymentType)]?.settled === byTransfer ? byTransfer : inAlipay
    const prepared = await prepare(here, settled, () => masked(get(service.order[settled.again], { orderNo })))
    // Who has left without the answer is not taken to another app.
    if (prepared && page.isOpen()) await pay(here, { settled, amount: payMoney, due }, prepared)
    // The mall may hear of the money later: until then the order stays where it is.
    await look()
  }

  async function confirm(order: MallOrder) {
    const next = await payPreOrder(order, () => emit('orderChanged', { orderNo: order.orderNo }))
    if (next) page.redirect(next.address, next.params)
    else await look()
  }

  async function send(name: ActionName, { id, orderNo }: MallOrder) {
    const { send, by, done, failed, stays, ends } = actionOf(name)
    if (!(await works(get(send!, by ? { id } : { orderNo }), failed!))) return look()
    if (done) showMessage(done)
    emit('orderChanged', { orderNo, stays, ends })
  }

  async function act(name: ActionName, order: MallOrder) {
    const { page: path, ask } = actionOf(name)
    if (path) return void openPage(path, { orderNo: order.orderNo })
    if (acting.has(order.orderNo)) return
    acting.add(order.orderNo)
    try {
      const about = { about: order.orderNo, confirmText: '确认', markClose: true }
      const mayBePaid = name === 'cancel' &&
        tries.sentAt(dueOf(order)) && { content: '该订单可能已付款，确定要取消吗？' }
      if (ask && !(await showModal({ ...about, ...ask, ...mayBePaid }))) return
      await (name === 'pay' ? alone(() => payAgain(order)) : name === 'confirm' ? confirm(order) : send(name, order))
    } finally {
      acting.delete(order.orderNo)
    }
  }
  return { act, isActing: ({ orderNo }: MallOrder) => acting.has(orderNo) }
}
