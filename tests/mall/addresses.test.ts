// Where the mall delivers to, as buyers keep it.
import { beforeEach, expect, test } from 'vitest'
import { openPage, topPage } from '@/framework/pages'
import { pinia } from '@/store'
import { useShopCartStore } from '@/store/modules/shopCart'
import type { DeliveryAddress } from '../../sandbox/mall/addresses'
import { atServers, eventually, openApp, page, said, sentTo } from '../support/app'

const top = page.top()
const button = (name: string) => top.getByRole('button', { name, exact: true })
const fill = (hint: string, value: string) => top.getByPlaceholder(hint).fill(value)
const isAt = (path: string) => eventually(() => expect(topPage.value?.path).toBe(`pages/common/order/${path}`))
const held = (userId: number) =>
  atServers(
    (world, userId) => world.of<DeliveryAddress[]>('addresses').filter(address => address.userId === userId),
    userId,
  )

beforeEach(() => openApp('/pages/common/systemSetting/index', 'agent'))

test('the first thing that is missing is told, and a whole address is kept', async () => {
  openPage('/pages/common/order/myAddress', { type: 'common' })
  // Here they are only looked after.
  await top.getByText('李代理').click()
  await button('+添加收货地址').click()
  await isAt('setAddress')
  // The rows follow the order in which the form checks its fields. The name 'Ann' is refused
  // although it has three letters, while two Chinese characters pass.
  const steps: [hint: string, wrong: string, told: string, right: string][] = [
    ['请填写收货人姓名', 'Ann', '收货人姓名不能小于2个字符', '安安'],
    // Address books write spaces into it.
    ['请填写手机号码', '12800000000', '请输入正确的手机号码', '138 0000 0000 '],
  ]
  // Saving tells one complaint at a time, so each field must be put right before the next row can
  // meet its own message.
  for (const [hint, wrong, told, right] of steps) {
    await fill(hint, wrong)
    await button('保存').click()
    await said(told)
    await fill(hint, right)
  }
  await button('保存').click()
  await said('请选择所在地区')
  // Agents have goods sent where they work.
  await top.getByText('所属地区').click()
  await expect.element(top.getByText('上海市').first()).toBeVisible()
  // The absence is checked after Shanghai has appeared, because a list that is still empty would
  // pass as well.
  expect(top.getByText('江苏省').elements()).toEqual([])
  // Nothing is picked in the list before confirming, so the province kept further down, 北京市, is
  // the one it starts with.
  await top.getByRole('button', { name: '确认' }).click()
  // This has four characters and is refused. The five of 文三路一号 are just enough.
  await fill('请填写楼牌号', '文三路1')
  await button('保存').click()
  await said('详细地址不能小于5个字符')
  await fill('请填写楼牌号', '文三路一号')
  await button('保存').click()
  await said('添加收货地址成功')
  await isAt('myAddress')
  await expect.element(top.getByText('安安')).toBeVisible()
  // The new address is the last one held for user 3, and the spaces typed into the phone number
  // are gone from it.
  expect((await held(3)).at(-1)).toMatchObject({
    reveiveName: '安安',
    reveiveNumber: '13800000000',
    province: '北京市',
    districtId: '',
  })
})

test("a customer's address belongs to their site, and goes without a question", async () => {
  // The customer has to be in the store before the page opens. The site's key, 101, is expected as
  // districtId in the request below.
  useShopCartStore(pinia).SET_CUSTOMERINFO({ site: { key: 101, value: '武林广场地铁站' }, customer: { userId: 2 } })
  openPage('/pages/common/order/myAddress', { customerId: 2, addressId: '' })
  await expect.element(button('编辑')).toBeVisible()
  // The name changes after the list has loaded, so a form filled from the list's own copy would
  // still show the old one.
  await atServers(world => {
    world.of<DeliveryAddress[]>('addresses').find(({ userId }) => userId === 2)!.reveiveName = '新收货人'
  })
  await button('编辑').click()
  await expect.element(top.getByPlaceholder('请填写收货人姓名')).toHaveValue('新收货人')
  await fill('请填写楼牌号', '延安路 100 号前台')
  await button('保存').click()
  await isAt('myAddress')
  const [sent] = await sentTo('/mallShippingAddress/addOrUpdate')
  // The page was opened with the number 2, but the request carries it as text.
  expect(sent.body).toMatchObject({ id: 1, userId: '2', districtId: 101 })
  await button('编辑').click()
  // No dialog is answered between this click and the return to the list, which is what shows that
  // no question is asked.
  await button('删除该地址').click()
  await isAt('myAddress')
  await expect.element(top.getByText('暂无数据')).toBeVisible()
  expect(await held(2)).toEqual([])
})
