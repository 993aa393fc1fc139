import { expect } from 'vitest'
import { openPage } from '@/framework/pages'
import { pinia } from '@/store'
import { useShopCartStore } from '@/store/modules/shopCart'
import { atServers, eventually, page } from './app'

/** Takes the property company's cart, with some soap in it, to the checkout, and chooses how to pay. */
export async function toCheckout(way = '月结付款') {
  const added = await atServers(world => {
    const line = { id: world.nextId(), userId: 2, districtId: 101, skuNo: 'SKU3-5 升', count: 1 }
    world.of<object[]>('cartLines').push(line)
    return line.id
  })
  openPage('/pages/common/purchase/shopCart', { siteId: 101 })
  const cart = useShopCartStore(pinia)
  await eventually(() => expect(cart.skus.some(({ id }) => id === added)).toBe(true))
  const top = page.top()
  await top.getByRole('checkbox', { name: '全选' }).click()
  await top.getByRole('button', { name: /^结算/ }).click()
  await top.getByRole('radio', { name: way }).click()
  await addressKnown()
}

/** Without it there is no order. */
export const addressKnown = () => expect.element(page.top().getByText(/延安路 98 号/)).toBeVisible()
