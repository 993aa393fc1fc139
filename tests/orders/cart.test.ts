// The mall's cart on the phone keeps in step with the one at the server.
import { beforeEach, expect, test } from 'vitest'
import { getStored, store } from '@/platform/storage'
import { pinia } from '@/store'
import { forgetSession } from '@/store/lifecycle'
import { useShopCartStore, type CartLine } from '@/store/modules/shopCart'
import { atServers, openApp, page, trouble } from '../support/app'

const cart = useShopCartStore(pinia)
const names = () => cart.skus.map(({ skuNo, count }) => `${skuNo} × ${count}`)
const held = () =>
  atServers(world => world.of<CartLine[]>('cartLines').map(({ skuNo, count }) => `${skuNo} × ${count}`))
const lastAsked = () => atServers(world => world.requests.at(-1)!.body)

const rolls = 'SKU1-双层 600 米'
const towels: CartLine = { skuNo: 'SKU2-200 抽 20 包', spuNo: 'SPU2', price: 79.9, count: 3 }

beforeEach(async () => {
  await openApp('/pages/common/contract/index', 'agent')
  await cart.INIT_CART({ page: 1, districtId: 101 })
})

test('lines are added, changed and removed on both sides, and only what can be bought is chosen', async () => {
  expect(await cart.ADD_CART({ ...towels, districtId: 101 })).toBe(true)
  expect(await cart.ADD_CART({ ...towels, districtId: 101 })).toBe(true)
  await cart.INIT_CART({ page: 1, districtId: 101 })
  await cart.SET_SKU_NUM({ index: 0, count: 2, districtId: 101 })
  await cart.REDUCE_CART(1)
  expect(names()).toEqual([`${rolls} × 2`, 'SKU1-单层 900 米 × 2', 'SKU4-300 毫升 × 6', 'SKU2-200 抽 20 包 × 6'])
  expect(await held()).toEqual(names())

  cart.CHECK_ALL()
  expect(cart.readyskus.map(({ skuNo }) => skuNo)).toEqual([rolls, towels.skuNo])
  expect(cart.isAllCheck).toBe(true)
  expect(cart.totalPrice).toBe(555.4)
  cart.CHECK_ALL()
  expect([cart.readySkuNum, cart.isAllCheck, cart.totalPrice]).toEqual([0, false, 0])
})

test('a refusal is told and changes nothing', async () => {
  await cart.SET_SKU_NUM({ index: 0, count: 1, districtId: 101 })
  await expect.element(page.getByText('最少购买2件')).toBeVisible()
  expect(await cart.ADD_CART({ ...towels, skuNo: 'SKU9', districtId: 101 })).toBe(false)
  expect(names()).toEqual(await held())
  const lines = '/mallGoodsShopping/queryMallGoodsShopping'
  await trouble(lines, { body: { code: 1, err: '购物车加载失败' } })
  expect(await cart.INIT_CART({ page: 1, districtId: 101 })).toEqual([])
  expect(names()).toEqual(await held())
  // No lines without a refusal are an empty cart.
  await trouble(lines, { body: { code: 0, rows: null } })
  await cart.INIT_CART({ page: 1, districtId: 101 })
  expect(names()).toEqual([])
})

test('a late answer finds its line, though others have gone meanwhile', async () => {
  await trouble('/mallGoodsShopping/changeMallGoodsShoppingAmount', { delay: 500 })
  const changed = cart.SET_SKU_NUM({ index: 1, count: 9, districtId: 101 })
  await cart.REDUCE_CART(0)
  await changed
  expect(names()[0]).toBe('SKU3-5 升 × 9')
  expect(names()).toEqual(await held())
})

test('a number that is stepped on while its request is out ends as it was left, on both sides', async () => {
  await trouble('/mallGoodsShopping/changeMallGoodsShoppingAmount', { delay: 200 })
  const steps = [3, 4, 5].map(count => cart.SET_SKU_NUM({ index: 0, count, districtId: 101 }))
  expect(names()[0]).toBe(`${rolls} × 5`)
  await Promise.all(steps)
  expect([names()[0], (await held())[0]]).toEqual([`${rolls} × 5`, `${rolls} × 5`])
})

test('the lines of the site shown before come too late', async () => {
  await trouble('/mallGoodsShopping/queryMallGoodsShopping', { delay: 500 })
  const asked = () => atServers(world => world.requests.length)
  const before = await asked()
  const former = cart.INIT_CART({ page: 1, districtId: 101 })
  await expect.poll(asked).toBe(before + 1)
  await trouble('/mallGoodsShopping/queryMallGoodsShopping')
  await cart.INIT_CART({ page: 1, districtId: 102 })
  await former
  expect(cart.skus).toEqual([])
})

test('another buying company begins with an empty cart, if the server empties it', async () => {
  expect(await cart.SET_BUY_COMPANY({ key: 1, value: '甲' })).toBe(false)
  expect(await cart.SET_BUY_COMPANY({ key: '1', value: '甲' })).toBe(false)
  expect(cart.skus).toHaveLength(4)
  await trouble('/mallGoodsShopping/deleteMallGoodsShoppingAll', { status: 500 })
  expect(await cart.SET_BUY_COMPANY({ key: 2, value: '乙' })).toBe(false)
  expect(cart.skus).toHaveLength(4)
  await trouble('/mallGoodsShopping/deleteMallGoodsShoppingAll')
  expect(await cart.SET_BUY_COMPANY({ key: 3, value: '丙' })).toBe(true)
  expect([cart.skus, await held(), getStored('buyCompany')]).toEqual([[], [], { key: 3, value: '丙' }])
})

test('an agent has a cart of their own company and one for each customer', async () => {
  store('buyCompany', { key: 7 })
  await cart.INIT_CART({ page: 1, districtId: 101 })
  expect(await lastAsked()).toMatchObject({ userId: '', buyCompanyId: 7 })

  cart.SET_CUSTOMERINFO({ customer: { userId: 2 } })
  cart.SET_ISDAIKEORDER(true)
  await cart.INIT_CART({ page: 1, districtId: 101 })
  expect(await lastAsked()).toEqual({ page: 1, rows: 100, userId: 2, districtId: 101 })
  expect(cart.skus).toEqual([])
})

test('the next user of the phone finds nothing in it', () => {
  forgetSession()
  expect([cart.skus, cart.customerInfo, cart.isDaikeOrder]).toEqual([[], {}, false])
})
