/*
 * Plays the life of an order in the running app, from payment through dispatch and delivery to
 * receipt, as its buyer, its seller and an agent see it. The tests arrange and check records
 * directly at the sandbox's servers and act through the pages. Many of them hold, lose or replace
 * an answer to see what the pages do meanwhile. Opening the app anew with another role changes
 * sides while the servers keep their records, so that one test can follow an order from hand to
 * hand.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import type { MallOrder } from '@/components/mall/orders/order'
import { emit } from '@/framework/events'
import { goBack, openPage, pageStack } from '@/framework/pages'
import { store } from '@/platform/storage'
import { useCommonStore } from '@/store/modules/common'
import { addPicture, fillAlbum } from '../support/album'
import { answered, atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { answerDoubt } from '../support/lostAnswer'

afterEach(() => vi.restoreAllMocks())

const myOrders = '/pages/common/order/myOrder'
const customers = '/pages/common/order/customer'
/**
 * These numbers are the orderState that the servers keep.
 */
const [toPay, toLeave, toShip, shipped, signed] = [0, 1, 2, 3, 4]

const text = (words: string | RegExp) => page.top().getByText(words, { exact: true })
const tab = (name: string | RegExp) => page.top().getByRole('tab', { name })
/**
 * The name need not match exactly: the card's name has other words around the number.
 */
const card = (orderNo: string) => page.top().getByRole('region', { name: orderNo })
const cards = () => page.top().getByRole('region')
const button = (name: string) => page.top().getByRole('button', { name, exact: true })
/**
 * Looks only inside the dialog, because the same words may stand on a button of the page beneath
 * it.
 */
const answer = (words: string) => page.getByRole('alertdialog').getByText(words, { exact: true }).click()

/**
 * Narrowed to one customer, the property company that the tests sign in as, so that orders of
 * others are never picked.
 */
const orders = (state: number) =>
  atServers(
    (world, state) =>
      world
        .of<MallOrder[]>('mallOrders')
        .filter(({ orderState, propertyName }) => orderState === state && propertyName === '安居物业'),
    state,
  )
const stateOf = (orderNo: string) =>
  atServers(
    (world, orderNo) => world.of<MallOrder[]>('mallOrders').find(order => order.orderNo === orderNo)!.orderState,
    orderNo,
  )
/**
 * Changes the record at the servers without a word to the app. A test that wants a page to notice
 * must send the event, come back to the page or let time pass.
 */
const change = (orderNo: string, to: Partial<MallOrder>) =>
  atServers(
    (world, { orderNo, to }) =>
      void Object.assign(
        world.of<MallOrder[]>('mallOrders').find(order => order.orderNo === orderNo)!,
        to,
      ),
    { orderNo, to },
  )

/**
 * The parameter names the entry in which the phone remembers the authority. It is stored after the
 * app has opened and before the list does, so that the list finds it there from the start.
 */
async function openAgentOrders(known: 'accountType' | 'accountInfo' = 'accountType') {
  await openApp('/pages/index/index', 'agent')
  useCommonStore().setOrderType('icon-dailidingdan')
  // What the phone knew before; the servers have the last word.
  store(known, { authorityType: 0 })
  openPage(customers)
}

test('every state has its number, also of one customer', async () => {
  await openApp(customers, 'agent')
  await tab(/^待付款/).click()
  await text('全部客户').click()
  await button('安居物业').click()
  await expect.element(text('安居物业').first()).toBeVisible()
  // The numbers come with an answer of their own, so all tabs are checked again until each has
  // one.
  await eventually(() => {
    for (const state of page.top().getByRole('tab').elements()) expect(state.textContent).toMatch(/\(\d+\)/)
  })
  // Those of one are not taken for those of all.
  await trouble('/agentOrder/propertyOrderStatis', { silent: true })
  await button('安居物业').click()
  await button('全部客户').click()
  await expect.element(tab(/^待付款$/)).toBeVisible()
})

test('an order is paid, shipped in person and signed for; buyer and seller see the same of it', async () => {
  fillAlbum()
  // Only an order to be paid by Alipay leads to the payment step used below.
  const [{ orderNo }] = (await orders(toPay)).filter(({ paymentType }) => paymentType === 1)
  await openApp(myOrders, 'property')
  await tab('待付款').click()
  await cards().first().getByText('待付款').click()
  await expect.element(text(`订单编号：${orderNo}`)).toBeVisible()
  await button('去付款').click()
  await page.getByText('确认付款').click()
  await expect.element(page.top().getByText('待出库')).toBeVisible()
  goBack()
  // This buyer had two unpaid orders. The paid one must have left the list by the time the user is
  // back.
  await expect.element(cards()).toHaveLength(1)

  await openApp(customers, 'agent')
  await tab(/^待出库/).click()
  await card(orderNo).getByText('确认出库').click()
  await answer('确认')
  await expect.element(card(orderNo)).not.toBeInTheDocument()
  await expect.element(tab('待发货(2)')).toBeVisible()
  await tab(/^待发货/).click()
  await card(orderNo).getByText('去发货').click()
  await addPicture()
  await text('派送员姓名').click()
  await text('李代理').click()
  await button('确认发货').click()
  // A tap beside it decides nothing.
  page.getByRole('alertdialog').element().parentElement!.click()
  await answer('确定无误')
  await said('发货成功')
  await eventually(() => expect(pageStack).toHaveLength(1))
  await expect.element(card(orderNo)).not.toBeInTheDocument()

  await tab(/^已发货/).click()
  await card(orderNo).getByText('开始派送').click()
  await answer('确认')
  await card(orderNo).getByText('确认签收').click()
  await answer('确认')
  await expect.element(card(orderNo)).not.toBeInTheDocument()
  await tab(/^已签收/).click()
  await card(orderNo).getByText('上传凭证').click()
  await button('确认上传').click()
  await said('上传凭证不能为空')
  await addPicture()
  await expect.element(page.top().getByAltText('照片')).toBeVisible()
  // Used twice: first into a 504, which leaves open whether the certificate has arrived, and then
  // again, when the app has to ask before repeating it.
  const submit = async () => {
    await button('确认上传').click()
    await answer('确定')
  }
  await trouble('/agentOrder/mallGoodOrderSubmitCertificate', { status: 504 })
  await submit()
  await answer('知道了')
  await trouble('/agentOrder/mallGoodOrderSubmitCertificate')
  await submit()
  await answerDoubt('再次提交')
  await eventually(() => expect(pageStack).toHaveLength(1))

  await openApp(`/pages/common/order/logisticsDetails?orderNo=${orderNo}`, 'property')
  const steps = page.top().getByRole('listitem')
  // The latest step comes first: the certificate, then the signature. The fourth from the top
  // carries the photo taken at dispatch.
  await expect.element(steps.first()).toHaveTextContent('上传凭证')
  await expect.element(steps.nth(1)).toHaveTextContent('已签收 签收人：何收货')
  await expect.element(steps.nth(3).getByAltText('照片')).toBeVisible()
  await openApp(myOrders, 'property')
  await tab('待收货').click()
  await cards().filter({ hasText: '已签收' }).first().getByText('确认收货').click()
  await answer('已收货')
  await said('收货成功')
  // State 5 is reached only through the buyer's own confirmation, after the seller's side has
  // finished.
  expect(await stateOf(orderNo)).toBe(5)
})

test('who has paid is asked before paying again while the mall has not heard of the money', async () => {
  const [{ orderNo }] = (await orders(toPay)).filter(({ paymentType }) => paymentType === 1)
  // The real fetch is kept before it is replaced. Calling window.fetch inside the replacement
  // would call the replacement itself again.
  const { fetch } = window
  let tellMall = () => {}
  vi.spyOn(window, 'fetch').mockImplementation((address, ...more) => {
    // Everything but the notice of payment passes through. The notice is kept in tellMall and
    // answered with an empty success, so the payer's side is done while the mall still takes the
    // order for unpaid.
    if (!String(address).includes('/alipay/notify')) return fetch(address, ...more)
    tellMall = () => void fetch(address, ...more)
    return Promise.resolve(new Response())
  })
  await openApp(`/pages/common/order/orderDetails?type=myOrder&orderNo=${orderNo}`, 'property')
  await button('去付款').click()
  await page.getByText('确认付款').click()
  await expect.element(text('支付结果待确认')).toBeVisible()
  openPage(myOrders)
  await tab('待付款').click()
  await expect.element(card(orderNo).getByText('支付结果待确认')).toBeVisible()
  await card(orderNo).getByText('去付款').click()
  await answerDoubt('先核对')
  // Now the mall hears of the money. The list drops the order, and its own page underneath shows
  // the new state too.
  tellMall()
  await expect.element(card(orderNo)).not.toBeInTheDocument()
  goBack()
  await expect.element(page.top().getByText('待出库')).toBeVisible()
})

test('the account to transfer to is shown whatever the servers leave out of it', async () => {
  const [{ orderNo }] = (await orders(toPay)).filter(({ paymentType }) => paymentType === 2)
  await openApp(`/pages/common/order/orderDetails?type=myOrder&orderNo=${orderNo}`, 'property')
  const box = page.getByRole('alertdialog')
  // The rows build on each other. The first gives the account number as a number, to be shown in
  // groups of four; the second sends no account, and the one from before is shown with the new
  // identifier; the third lacks both number and identifier and must still open.
  for (const [data, shown] of [
    [{ payIdentifier: 'FH1', account: { accountName: '维莫拉', accountNo: 62220001 } }, /维莫拉.*6222 0001.*FH1/],
    [{ payIdentifier: 'FH2', account: null }, /维莫拉.*6222 0001.*FH2/],
    [{ account: { accountNo: null, accountName: '洁云' } }, /洁云/],
  ] as const) {
    await trouble('/mallGoodsOrder/offlinePayAgain', { body: { code: 0, data } })
    await button('去付款').click()
    await expect.element(box).toHaveTextContent(shown)
    await answer('我知道了')
  }
})

test('what is done with an order hits that order alone, however its list moves and however often it is told', async () => {
  const [first, second] = await orders(toPay)
  await openApp(myOrders, 'property')
  await tab('待付款').click()
  await expect.element(cards()).toHaveLength(2)
  await cards().first().getByText('取消订单').click()
  // Meanwhile somebody else cancels it, and the list moves up under the question.
  await change(first.orderNo, { orderState: 6 })
  // Told twice on purpose: the same news must not take a second row out of the list.
  emit('orderChanged', { orderNo: first.orderNo })
  emit('orderChanged', { orderNo: first.orderNo })
  await expect.element(cards()).toHaveLength(1)
  await answer('确认')
  await said('订单状态已变更，请刷新后重试')
  expect(await stateOf(second.orderNo)).toBe(toPay)

  const release = holdAnswer('get', '/mallGoodsOrder/cancel')
  await button('取消订单').click()
  await answer('确认')
  // While the request is out, the button cannot send it again. The list of requests below proves
  // it: one for each order.
  await expect.element(button('取消订单')).toBeDisabled()
  await release()
  await expect.element(text('暂无相关订单')).toBeVisible()
  expect((await sentTo('/mallGoodsOrder/cancel')).map(({ query }) => query.orderNo)).toEqual([
    first.orderNo,
    second.orderNo,
  ])
})

test('an answer that comes late fills the list that asked, and a list that is left keeps its rows and its place', async () => {
  // Holds the answer for the tab that was open first. By the time it is released, another tab is
  // shown, and its rows must not be replaced.
  const release = holdAnswer('post', '/mallGoodsOrder/myOrderPage')
  await openApp(myOrders, 'property')
  await tab('已完成').click()
  await tab('已取消').click()
  await expect.element(cards()).toHaveTextContent('已取消')
  await release()
  await expect.element(cards()).toHaveTextContent('已取消')
  await tab('已完成').click()
  await expect.element(cards().first()).toHaveTextContent('已收货')
  const before = cards().length
  const { scroller } = pageStack[0]
  scroller.value!.scrollTop = 900
  // A scroll is reported with the next frame. Without this wait the tab would change before the
  // list could note its place.
  await new Promise(requestAnimationFrame)
  await tab('已取消').click()
  await expect.element(cards()).toHaveTextContent('已取消')
  await tab('已完成').click()
  await eventually(() => expect(cards().length).toBe(before))
  expect(scroller.value!.scrollTop).toBe(900)
})

test('an order that seems over by the phone’s clock is asked about, and goes when the servers say so', async () => {
  const [{ orderNo }] = await orders(toPay)
  // Intervals and the date are faked, but timeouts stay real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
  // 150 seconds read as 2 minutes. After one minute 90 are left and after two 30, both shown as 1
  // minute; the third minute passes the end.
  await change(orderNo, { endEffectiveTime: Date.now() + 150_000 })
  await openApp(myOrders, 'property')
  await tab('待付款').click()
  await expect.element(text('2分后未付款的，该订单自动被取消')).toBeVisible()
  await cards().filter({ hasText: '2分后' }).getByText('待付款').click()
  await expect.element(text(`订单编号：${orderNo}`)).toBeVisible()
  const asked = async () => (await sentTo('/mallGoodsOrder/orderDetail')).length
  const before = await asked()
  for (let minute = 0; minute < 2; minute++) await vi.advanceTimersByTimeAsync(60_000)
  await expect.element(text('1分后未付款的，该订单自动被取消')).toBeVisible()
  // Until the time is up, the countdown alone must not trouble the servers. Then exactly one
  // request follows.
  expect(await asked()).toBe(before)
  vi.advanceTimersByTime(60_000)
  await eventually(async () => expect(await asked()).toBe(before + 1))
  goBack()
  // The servers still have the order as unpaid, so it stays in the list although the phone's clock
  // says that it is over.
  await expect.element(cards()).toHaveLength(2)
  // Now it is over for the servers as well, and the next minute's look takes it out.
  await change(orderNo, { endEffectiveTime: 1 })
  vi.advanceTimersByTime(60_000)
  await expect.element(cards()).toHaveLength(1)
})

test('a pre-order that its buyer confirms becomes one order; a refusal leaves it', async () => {
  await openApp(myOrders, 'property')
  // A refusal is certain, so the same button works again afterwards without any question about a
  // doubtful order.
  await trouble('/mallGoodsOrder/monthPay', { body: { code: 1, err: '有历史月结账单未付款' } })
  await button('确认下单').click()
  await answer('确认')
  await said('有历史月结账单未付款')
  await trouble('/mallGoodsOrder/monthPay')
  const before = (await orders(toLeave)).length
  await button('确认下单').click()
  await answer('确认')
  await eventually(() => expect(pageStack.at(-1)!.path).toBe('pages/common/purchase/orderFinish'))
  // Exactly one more order waits to leave the store, so the confirmation has not placed two.
  expect(await orders(toLeave)).toHaveLength(before + 1)
})

test('what the seller has done meanwhile is there when the buyer comes back to the list', async () => {
  const [{ orderNo }] = await orders(toLeave)
  await openApp(myOrders, 'property')
  await tab('待收货').click()
  await cards().first().getByText('待出库').click()
  await expect.element(text(`订单编号：${orderNo}`)).toBeVisible()
  // No event is sent for this change. Coming back alone must make the list read the order again.
  await change(orderNo, { orderState: toShip })
  goBack()
  await expect.element(cards().first()).toHaveTextContent('待发货')
})

test('who deletes an order on its own page comes back to a list without it', async () => {
  await openApp(myOrders, 'property')
  await tab('已取消').click()
  await cards().getByText('已取消').click()
  await button('删除订单').click()
  await answer('确认')
  await expect.element(text('暂无相关订单')).toBeVisible()
  expect(pageStack).toHaveLength(1)
})

test('what was done on an order’s own page can’t be done again before the new record is there', async () => {
  const [{ orderNo }] = await orders(toShip)
  // Shipped, at logistics state 2 and with the agent's own number as bringer: together these offer
  // the button that starts the delivery.
  await change(orderNo, { orderState: shipped, logisticsState: 2, mobile: '13800000003' })
  const kind = 'type=customer&orderType=icon-kehudingdan'
  await openApp(`/pages/common/order/orderDetails?${kind}&orderNo=${orderNo}`, 'agent')
  await expect.element(button('开始派送')).toBeVisible()
  // The action itself is answered, but the reading that follows it is held. Until the new record
  // is there, the old button must stay disabled, or the same step could be taken twice.
  const release = holdAnswer('get', '/mallGoodsOrder/orderDetail')
  await button('开始派送').click()
  await answer('确认')
  await eventually(async () => expect(await sentTo('/mallGoodsOrder/orderDetail')).toHaveLength(2))
  await expect.element(button('开始派送')).toBeDisabled()
  await release()
  await expect.element(button('确认签收')).toBeEnabled()

  // Who can't be told of it may try again.
  await trouble('/mallGoodsOrder/orderDetail', { body: { code: 1, err: '系统繁忙' } })
  await button('确认签收').click()
  await answer('确认')
  await said('签收成功')
  await answered()
  await expect.element(button('确认签收')).toBeEnabled()
})

test('orders of agents are narrowed to one of them; only who may ship them can do more than look', async () => {
  await openAgentOrders()
  await expect.element(cards().first()).toHaveTextContent('取消订单')
  await tab(/^待出库/).click()
  await expect.element(button('确认出库').first()).toBeVisible()
  await text('全部代理').click()
  await expect.element(button('全部代理')).toHaveAttribute('aria-pressed', 'true')
  await button('苏州雅洁环境科技有限公司').click()
  await expect.element(page.top().getByRole('heading', { name: '苏州雅洁环境科技有限公司' }).first()).toBeVisible()
  const asked = (await sentTo('/agentOrder/orderPage')).map(({ body }) => body.agentId)
  // The first request names no agent and so asks for all. The last carries the number of the
  // chosen one.
  expect([asked[0], asked.at(-1)]).toEqual([undefined, 4])

  // The phone remembers that the user may ship, but a refusal and an answer of 1 both take the
  // button away. What is stored only bridges the time until the servers have spoken.
  for (const body of [{ code: 1 }, { code: 0, data: { authorityType: 1 } }]) {
    await trouble('/my/accountInfo', { body })
    await openAgentOrders()
    await tab(/^待出库/).click()
    await expect.element(cards().first()).toBeVisible()
    await expect.element(button('确认出库')).not.toBeInTheDocument()
  }
})

test('orders of agents have their buttons at once, as far as the home knows who may ship them', async () => {
  // The servers never answer here, so the buttons can only come from what was stored under the
  // other entry.
  await trouble('/my/accountInfo', { silent: true })
  await openAgentOrders('accountInfo')
  await expect.element(cards().first()).toHaveTextContent('取消订单')
})

test('a parcel goes out once, with a photo that the servers hold and a number that the courier knows', async () => {
  fillAlbum()
  const [{ orderNo }] = await orders(toShip)
  await openApp(`/pages/common/order/deliver?orderNo=${orderNo}`, 'agent')
  // The photo is taken but does not reach the servers. Such a picture does not count, and dispatch
  // is refused until the retry has worked.
  await trouble('/mallLogistics/logisticsImageUpload', { status: 500 })
  await addPicture()
  await expect.element(text('轻触重试')).toBeVisible()
  // The form names one missing thing at a time, in this order: photo, who delivers, which courier,
  // the parcel's number.
  await button('确认发货').click()
  await said('请拍照备案')
  await trouble('/mallLogistics/logisticsImageUpload')
  await text('轻触重试').click()
  await expect.element(page.top().getByAltText('照片')).toBeVisible()
  await button('确认发货').click()
  await said('请选择派送人员')
  await text('快递公司').first().click()
  await button('确认发货').click()
  await said('请选择快递公司')
  await text('快递公司').last().click()
  await text('中通快递').click()
  await button('确认发货').click()
  await said('请填写快递单号')
  const number = page.top().getByPlaceholder('请填写快递单号')
  await number.fill('1')
  // The number goes to the courier for checking before anything is dispatched. Holding that answer
  // leaves time to type into the field.
  const know = holdAnswer('post', '/mallLogistics/verificationOrderNo')
  await button('确认发货').click()
  await expect.element(button('确认发货')).toBeDisabled()
  // What the courier is asked about can't be changed meanwhile.
  ;(number.element() as HTMLElement).focus()
  // Typed with the keyboard into the focused field, since filling it through the locator would
  // wait until it can be edited. The value must still be 1 afterwards, the one that was checked.
  await userEvent.keyboard('2')
  await know()
  await said('快递单号有误，请核对后重新填写')
  await expect.element(number).toHaveValue('1')
  vi.restoreAllMocks()
  await number.fill('ZT73000001')
  const release = holdAnswer('post', '/mallLogistics/createLogisticsOrderNo')
  await button('确认发货').click()
  await expect.element(button('确认发货')).toBeDisabled()
  await release()
  await said('发货成功')
  // One entry in the list means one parcel, and its body must hold these fields and no others.
  expect((await sentTo('/mallLogistics/createLogisticsOrderNo')).map(({ body }) => body)).toEqual([
    { orderNo, sendMode: 0, logisticsId: 2, logisticsOrderNo: 'ZT73000001' },
  ])
  expect(await stateOf(orderNo)).toBe(shipped)
  // The courier brings it.
  await atServers(world => {
    // The loop has no body on purpose: the call itself moves the courier one step on and returns
    // something false when no step is left.
    while (world.happen('the courier moves on'));
  })
  expect(await stateOf(orderNo)).toBe(signed)
})

// With a courier, its name and the order number are shown, and the steps in its own words alone.
// With the seller, the seller's own number is shown, and each step also gets the name of its
// state.
test.for([
  [
    'a courier',
    { sendMode: 0, logisticsName: '中通快递', logisticsOrderNo: 'ZT1', logisticsSelfNo: 'ZP1' },
    '承运公司：中通快递 运单号：ZT1 复制 订单跟踪 前台 2026-01-05 09:08 已揽收 2026-01-04 09:08',
  ],
  [
    'the seller',
    { sendMode: 1, logisticsName: '', logisticsOrderNo: 'ZT1', logisticsSelfNo: 'ZP1' },
    '承运方：商家 运单号：ZP1 复制 订单跟踪 已签收 前台 2026-01-05 09:08 已揽件 已揽收 2026-01-04 09:08',
  ],
] as const)('a parcel that %s brings is told as that does', async ([, way, told]) => {
  // One time comes as text and the other as a number, and both must read as dates. They are built
  // in local time, so the expected hours hold in every time zone. The list of pictures is split at
  // the semicolons, which gives three photos.
  const details = [
    { state: 7, memo: '前台', createTime: String(new Date(2026, 0, 5, 9, 8).getTime()), picList: 'a.jpg;b.jpg;c.jpg' },
    { state: 3, memo: '已揽收', createTime: new Date(2026, 0, 4, 9, 8).getTime() },
  ]
  await trouble('/mallLogistics/lookLogistics', { body: { code: 0, data: { ...way, details } } })
  await openApp('/pages/common/order/logisticsDetails?orderNo=1', 'property')
  await expect.element(page.top().getByAltText('照片')).toHaveLength(3)
  const { innerText } = page.top().element().querySelector<HTMLElement>('.content')!
  // Runs of white space become single blanks, so that only the words and their order count and not
  // the layout.
  expect(innerText.replace(/\s+/g, ' ').trim()).toBe(told)
})

test('who only looks at an order finds nothing to do there, and no order where the servers refuse', async () => {
  const [{ orderNo }] = await orders(toLeave)
  // The address names no type, so the page does not know in what role the order is viewed and
  // offers nothing. The same order opened from a list would have buttons.
  await openApp(`/pages/common/order/orderDetails?orderNo=${orderNo}`, 'agent')
  await expect.element(text(`订单编号：${orderNo}`)).toBeVisible()
  // The label about the monthly bill is drawn as a button but cannot be pressed.
  await expect.element(page.top().getByText('该订单为月结订单')).toBeDisabled()
  await expect.element(button('确认出库')).not.toBeInTheDocument()
  await openApp('/pages/common/order/orderDetails?type=myOrder&orderNo=none', 'property')
  // The refusal has to be on the page before the missing button proves anything, since it would be
  // missing while loading too.
  await expect.element(page.top().getByText('订单不存在')).toBeVisible()
  await expect.element(button('去付款')).not.toBeInTheDocument()
})
