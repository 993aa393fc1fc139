// Agents buy for themselves, in the name of a company and with the mall's offers, and for their customers.
import { beforeEach, expect, test, vi } from 'vitest'
import { emit } from '@/framework/events'
import { openPage, pageStack, topPage, userGoesBack } from '@/framework/pages'
import { getStored, store } from '@/platform/storage'
import { pinia } from '@/store'
import { useCommonStore } from '@/store/modules/common'
import { useShopCartStore } from '@/store/modules/shopCart'
import type { Wallet } from '../../sandbox/mall/balances'
import type { Sku } from '../../sandbox/mall/goods'
import type { MallOrder } from '../../sandbox/mall/order'
import { atServers, eventually, holdAnswer, openApp, page, reloadApp, said, sentTo, trouble } from '../support/app'
import { answerDoubt, lose } from '../support/lostAnswer'

const top = page.top()
/**
 * A name given as text must match in full, so that a short label does not also find a longer one.
 * A pattern decides for itself how much it matches.
 */
const button = (name: string | RegExp) => top.getByRole('button', { name, exact: typeof name === 'string' })
const text = (words: string | RegExp) => top.getByText(words, { exact: typeof words === 'string' })
/**
 * The same words may stand in several places on a page, and a locator with more than one match
 * would fail, so the first is taken.
 */
const shows = (words: string | RegExp) => expect.element(text(words).first()).toBeVisible()
const isAt = (path: string) => eventually(() => expect(topPage.value?.path).toBe(`pages/common/${path}`))
/**
 * New orders are expected at the head of the list, so this has to be read after the page has
 * reported success.
 */
const latest = () => atServers(world => world.of<MallOrder[]>('mallOrders')[0])

beforeEach(async () => {
  await openApp('/pages/common/systemSetting/index', 'agent')
})

/**
 * Stores a buying company, then takes both cart lines to the checkout. The confirmation is looked
 * for on the whole page and not in the top page alone. No address or way to pay is chosen yet.
 */
async function toAgentCheckout() {
  store('buyCompany', { key: 1, value: '浙江洁云设备服务有限公司' })
  openPage('/pages/common/purchase/shopCart')
  await top.getByRole('checkbox', { name: '全选' }).click()
  await button('结算 ( 2 )').click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await isAt('purchase/placeOrderForAgent')
}
/**
 * The entry that opens the address list is named by what is currently chosen, so the pattern
 * allows for the prompt, a warehouse or an address. Picking an address leads back to the checkout
 * by itself.
 */
async function deliverTo(address: RegExp) {
  await button(/收货地址|仓库|文三路/).click()
  await isAt('order/myAddress')
  await text(address).click()
  await isAt('purchase/placeOrderForAgent')
}
async function choose(way: string) {
  await text(/^付款方式$/).click()
  await top.getByRole('radio', { name: way }).click()
}

test('an agent orders in the name of a company, with an offer, out of the balance of the city', async () => {
  // With nothing filled in, the address is asked for first, and even the ways to pay stay closed
  // until there is one.
  await toAgentCheckout()
  await button('下单').click()
  await said('请添加收获地址')
  await text('付款方式').click()
  await said('请先选择收货地址')
  const offers = '/discount/returnActivitysByOrder'
  // Set before the address is picked, because picking it is what makes the checkout ask for
  // offers.
  await trouble(offers, { lost: true })
  await deliverTo(/文三路/)
  await shows(/优惠活动加载失败/)
  // The slow answer replaces the failure and leaves time to see that ordering is blocked while the
  // offers are loading.
  await trouble(offers, { delay: 500 })
  await button('重新加载').click()
  await expect.element(button('下单')).toBeDisabled()

  await button(/优惠活动.*1项可用/).click()
  await text('耗材满 200 减 30').click()
  await shows('-￥30.00')
  // The goods cost 716, and 716 less the offer of 30 is 686.
  await shows('￥686.00')
  await choose('余额支付')
  // The mall has another scheme of it, which comes first.
  await atServers(world => {
    const offers = world.of<object[]>('discounts')
    // The new scheme takes the first place. A choice remembered by position would now mean this
    // one and give 716 - 5 = 711, but the order below must still carry FA1 and 686.
    offers.unshift({ ...offers[0], id: 9, schemeNo: 'FA9', name: '耗材满 200 减 5', amount: 5 })
  })
  // Confirming the same offer once more must not reset the way to pay that was chosen after it.
  await button(/优惠活动/).click()
  await button('确定').click()
  await shows('余额支付')
  await button('下单').click()
  await said('请选择销方公司')

  await text('销方公司').click()
  // This is also the buying company, and an order from a company to itself is stopped by a dialog.
  // Another seller has to be picked before the order goes through.
  await text('浙江洁云设备服务有限公司').click()
  await isAt('purchase/placeOrderForAgent')
  await button('下单').click()
  await page.getByRole('button', { name: '知道了' }).click()
  await text('销方公司').click()
  await text('维莫拉华东服务有限公司').click()
  await isAt('purchase/placeOrderForAgent')
  await button('下单').click()
  await button('确认提交').click()
  await shows('下单成功！')

  expect(await latest()).toMatchObject({ userId: 3, payMoney: 686, discountMoney: 30, paymentType: 4, orderState: 1 })
  // The body is checked as well as the order: buyCompanyId 1 is the key stored on the way to the
  // checkout, and the offer is named by its activity and scheme numbers.
  const [sent] = await sentTo('/mallGoodsOrder/balancePay')
  expect(sent.body).toMatchObject({
    paymentType: '4',
    buyCompanyId: 1,
    saleCompanyId: 12,
    activityNo: 'HD1',
    schemeNo: 'FA1',
    payMoney: 686,
  })
  const left = await atServers(world => world.of<Wallet[]>('wallets')[0].packageConsumablesMoney)
  // Together with the 686 paid this makes 3000, so the balance is charged with the discounted
  // price.
  expect(left).toBe(2314)
})

test('another address drops the offer and the way to pay, for balances belong to its city', async () => {
  await toAgentCheckout()
  await deliverTo(/文三路/)
  await button(/优惠活动/).click()
  await text('耗材满 200 减 30').click()
  await choose('分润支付')
  await shows('分润支付')
  // The offer and the way to pay were chosen for the first address, so both have to be chosen
  // again. The offer is still listed as available, but no longer applied.
  await deliverTo(/张江路/)
  await shows('请选择付款方式')
  await shows('1项可用')
  await text('付款方式').click()
  await expect.element(top.getByRole('radio', { name: '余额支付' })).toHaveClass('van-radio--disabled')
  await shows('余额不足，耗材剩余：¥0')
  // Going back closes the sheet with the ways to pay and leaves the checkout open.
  userGoesBack()
  expect(topPage.value?.path).toBe('pages/common/purchase/placeOrderForAgent')

  // Alipay draws on no city's balance, yet it too is dropped below, when the chosen address moves
  // to another city.
  await choose('支付宝')
  await button(/张江路/).click()
  await button('编辑').last().click()
  await text('所属地区').click()
  await text('北京市').first().click()
  await button('确认').click()
  await button('保存').click()
  await isAt('order/myAddress')
  // The edited address is not picked again. The checkout has to notice by itself that it now lies
  // in 北京市.
  userGoesBack()
  await shows(/北京市.*张江路/)
  await shows('请选择付款方式')
})

test('the first address is the one to deliver to, and who could not load any tries again', async () => {
  // The agent starts without any address. The braces of void keep the removed entries from being
  // sent back as the result.
  await atServers(world => void world.of<object[]>('addresses').splice(0))
  await trouble('/mallShippingAddress/getOrderAddress', { body: { code: 1, err: '系统繁忙' } })
  await toAgentCheckout()
  await shows('重新加载')
  // Called without an answer, this lifts the failure, so the reload finds an empty list and the
  // checkout offers to add an address.
  await trouble('/mallShippingAddress/getOrderAddress')
  await button('重新加载').click()
  await button('请添加收货地址').click()
  await atServers(world => {
    const place = { province: '浙江省', city: '杭州市', countyseat: '西湖区', address: '文三路 1 号' }
    world
      .of<object[]>('addresses')
      .push({ id: 1, userId: 3, reveiveName: '李代理', reveiveNumber: '13800000000', ...place })
  })
  // The address was put in at the servers and not through the form, so the app has to be told. On
  // return the checkout uses it without its being picked.
  emit('updateAddressList')
  userGoesBack()
  await shows(/李代理/)
})

test('an address that is deleted or changed meanwhile is not delivered to as it was', async () => {
  await toAgentCheckout()
  await deliverTo(/文三路/)
  // Opens the form for the first address in the list. Both the change and the deletion start from
  // the checkout, where that address is chosen.
  const edit = async () => {
    await button(/文三路/).click()
    await button('编辑').first().click()
  }
  await edit()
  await top.getByPlaceholder('请填写楼牌号').fill('文三路 500 号 2 楼')
  await button('保存').click()
  await said('添加收货地址成功')
  await isAt('order/myAddress')
  userGoesBack()
  // The checkout shows the new wording although the address was not picked a second time.
  await shows(/文三路 500 号 2 楼/)
  await edit()
  await button('删除该地址').click()
  await isAt('order/myAddress')
  userGoesBack()
  await shows('请添加收货地址')
})

test('after an address was corrected nothing is ordered before the buyer has seen the new one, or has picked another', async () => {
  const addresses = '/mallShippingAddress/getOrderAddress'
  await toAgentCheckout()
  await deliverTo(/文三路/)
  // Fills in the form but does not save, so that each case can first arrange how the servers
  // answer the loading that follows.
  async function correct(place: string) {
    await button(/文三路/).click()
    await button('编辑').first().click()
    await top.getByPlaceholder('请填写楼牌号').fill(place)
  }
  await correct('文三路 500 号')
  // The change itself is saved, but loading the addresses afterwards fails, in the list and in the
  // checkout alike.
  await trouble(addresses, { lost: true })
  await button('保存').click()
  await isAt('order/myAddress')
  // Nor can the former one be picked there.
  await shows('重新加载')
  expect(text(/文三路/).query()).toBeNull()
  userGoesBack()
  await shows('重新加载')
  // The checkout knows that its address is out of date, so it refuses even before it asks for a
  // way to pay.
  await button('下单').click()
  await said('收货地址尚未更新，请稍后提交')
  await trouble(addresses)
  await button('重新加载').click()
  await shows(/文三路 500 号/)
  // The complaint is now about the payment, which shows that the reloaded address has been
  // accepted.
  await button('下单').click()
  await said('请选择付款方式')

  await correct('文三路 501 号')
  // The list can already show the new address while the checkout still waits for the held answer.
  const arrive = holdAnswer('get', addresses)
  await button('保存').click()
  await isAt('order/myAddress')
  await shows(/文三路 501 号/)
  userGoesBack()
  await button('下单').click()
  await said('收货地址尚未更新，请稍后提交')
  // Picking another address ends the wait, so the order gets as far as the way to pay. The held
  // answer then arrives late and must not put the former address back.
  await deliverTo(/张江路/)
  await button('下单').click()
  await said('请选择付款方式')
  await arrive()
  await shows(/张江路/)
})

/** Chooses the first site and its first user, and opens their catalogue. */
async function serve(confirms: '需要' | '不需要') {
  openPage('/pages/common/purchase/daikeOrder')
  await text('选择站点').click()
  await text('武林广场地铁站').click()
  await text('客户名称').click()
  await text(/^王物业/).click()
  // The same site again changes nothing.
  await text('选择站点').click()
  await text('武林广场地铁站').click()
  // The match must be exact, because 需要 is also part of 不需要.
  await top.getByRole('radio', { name: confirms, exact: true }).click()
  await button('保存').click()
  await isAt('purchase/index')
}
/**
 * Puts one article into the customer's cart and presses the order button, without waiting for the
 * outcome: callers expect success, a refusal or a lost answer. The 1 in the checkout button shows
 * that no other goods were selected.
 */
async function orderSoap(way: string) {
  await button('加入购物车').nth(2).click()
  await top.getByRole('radio', { name: '5 升' }).click()
  await button('确认').click()
  await button('购物车').click()
  await top.getByRole('checkbox', { name: '全选' }).click()
  await button('结算 ( 1 )').click()
  await top.getByRole('radio', { name: way }).click()
  await button('代客下单').click()
}

test('an agent orders for a customer, who has to confirm', async () => {
  await serve('需要')
  // The agent's own cart stays out of it, also when the web view is loaded anew.
  reloadApp()
  // Waits for the catalogue before looking at the cart's badge, which would also be empty while
  // the page is loading.
  await shows('大盘卷纸 DP-600')
  await expect.element(button('购物车')).toHaveTextContent('')
  await orderSoap('支付宝')
  await shows('预订单生成成功！')
  expect(await latest()).toMatchObject({ userId: 2, orderState: -1, paymentType: 1, payMoney: 78, districtId: 101 })
  // The customer has still to confirm, so choosing Alipay must not start a payment yet.
  expect(await sentTo('/mallGoodsOrder/aliPay')).toEqual([])
})

test('a pre-order that was made is not offered again, even if the cart can no longer be asked for', async () => {
  await serve('需要')
  await trouble('/mallGoodsOrder/beforehandOrder', { delay: 100 })
  // Not awaited at once, so that the cart can be made to fail between reaching the checkout and
  // the end of the order. The delay of 100 ms keeps the order's answer back long enough for that.
  const ordered = orderSoap('支付宝')
  await isAt('purchase/placeOrder')
  await trouble('/mallGoodsShopping/queryMallGoodsShopping', { status: 500 })
  await ordered
  await shows('预订单生成成功！')
})

test('what a customer need not confirm goes on the monthly bill, or is not ordered', async () => {
  await serve('不需要')
  // Alipay needs the customer, who is not to be asked here, so nothing is ordered until the
  // monthly bill is chosen.
  await orderSoap('支付宝')
  await said('此支付方式需要客户进行确认，请您修改后再进行提交')
  await top.getByRole('radio', { name: '月结付款' }).click()
  await button('代客下单').click()
  await shows('下单成功！')
  expect(await latest()).toMatchObject({ userId: 2, orderState: 1, paymentType: 3 })
  await button('查看订单').click()
  await isAt('order/customer')
  // One page is left beneath the list of orders, so the steps of the purchase do not pile up
  // behind it.
  expect(pageStack).toHaveLength(2)
  expect(useCommonStore(pinia).orderType).toBe('icon-kehudingdan')
})

test('after a lost answer, an agent is led to the orders of customers, and a day later asked no more', async () => {
  // Counts the requests that reached the servers. After the lost answer it must stay at 1 until
  // the agent really orders again.
  const sent = async () => (await sentTo('/mallGoodsOrder/beforehandOrder')).length
  await serve('不需要')
  await lose('/mallGoodsOrder/beforehandOrder', () => orderSoap('月结付款'))
  await button('代客下单').click()
  await answerDoubt('先核对')
  await isAt('order/customer')
  await shows(`订单编号: ${(await latest()).orderNo}`)
  expect(await sent()).toBe(1)

  history.back()
  await isAt('purchase/placeOrder')
  // Moves the clock on by 25 hours, just past a day. Date alone is faked, so timers and the
  // waiting in this test run on as usual. The next press then sends a second order without a
  // question.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 25 * 60 * 60_000 })
  await button('代客下单').click()
  await eventually(async () => expect(await sent()).toBe(2))
})

test('who orders for a customer sees a new price, and may still let the customer confirm', async () => {
  await serve('不需要')
  await orderSoap('支付宝')
  await said('此支付方式需要客户进行确认，请您修改后再进行提交')
  await top.getByRole('radio', { name: '需要', exact: true }).click()
  await atServers(world => {
    const soap = world.of<Sku[]>('skus').find(({ skuNo }) => skuNo === 'SKU3-5 升')!
    // The checkout was opened with the former price. The first press is refused and shows 80, and
    // the second one orders at the price the agent has now seen.
    soap.skuPropertyPrice = 80
  })
  await button('代客下单').click()
  await said('商品价格已更新，请核对后重新提交')
  await shows('￥80.00')
  await button('代客下单').click()
  await shows('预订单生成成功！')
  expect(await latest()).toMatchObject({ userId: 2, orderState: -1, payMoney: 80 })
})

test('another buying company empties the cart only on the word of the user', async () => {
  const [mine, other] = ['浙江洁云设备服务有限公司', '杭州洁云商贸有限公司']
  const question = page.getByText('更换购方公司将清空购物车，确定更换吗？')
  const held = () => atServers(world => world.of<{ userId: number }[]>('cartLines').length)
  const before = await held()
  const choose = async (company: string) => {
    openPage('/pages/common/purchase/chooseBuyCompany')
    await text(company).click()
  }
  // The key is text here, while the list uses the number 1. Choosing the same company must still
  // count as no change and lead on without a question.
  store('buyCompany', { key: '1', value: mine })
  await choose(mine)
  await isAt('purchase/index')
  // A cart that nobody can look at may hold goods.
  await trouble('/mallGoodsShopping/queryMallGoodsShopping', { status: 500 })
  await choose(other)
  await expect.element(question).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()
  await trouble('/mallGoodsShopping/queryMallGoodsShopping')
  // The cart can be read again and does hold goods, so the question comes back. Cancelling had
  // left the page open for another choice.
  await text(other).click()
  await expect.element(question).toBeVisible()
  // Asking alone changes nothing: the cart keeps its lines, and the stored company is still the
  // first one, by now with its key as a number.
  expect([await held(), getStored('buyCompany')?.key]).toEqual([before, 1])
  await page.getByRole('button', { name: '确定' }).click()
  await isAt('purchase/index')
  expect(await held()).toBe(0)
  // The cart is empty by now, so changing back needs no question.
  await choose(mine)
  await isAt('purchase/index')
})

test("the cart is that of the page in front: the agent's own again after a customer's", async () => {
  const cart = useShopCartStore(pinia)
  openPage('/pages/common/purchase/index')
  await expect.element(button('购物车')).toHaveTextContent('4')
  await serve('需要')
  await expect.element(button('购物车')).toHaveTextContent('')
  // Going back twice leaves the customer's catalogue and the page where the customer was chosen,
  // and uncovers the agent's own catalogue, which is still open beneath.
  userGoesBack()
  userGoesBack()
  await expect.element(button('购物车')).toHaveTextContent('4')
  expect([cart.isDaikeOrder, cart.buyer]).toEqual([false, ''])
})
