import { openPage } from '@/framework/pages'
import { atServers, page } from './app'

/** Takes the property company's cart, with some soap in it, to the checkout, and chooses how to pay. */
export async function toCheckout(way = '月结付款') {
  await atServers(world => {
    const line = { id: world.nextId(), userId: 2, districtId: 101, skuNo: 'SKU3-5 升', count: 1 }
    world.of<object[]>('cartLines').push(line)
  })
  openPage('/pages/common/purchase/shopCart', { siteId: 101 })
  const top = page.top()
  await top.getByRole('checkbox', { name: '全选' }).click()
  await top.getByRole('button', { name: /^结算/ }).click()
  await top.getByRole('radio', { name: way }).click()
}
