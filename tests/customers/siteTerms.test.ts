// The terms of a site that are picked on pages of their own.
import { expect, test } from 'vitest'
import { page as browser, userEvent } from 'vitest/browser'
import { goBack, topPage } from '@/framework/pages'
import type { Sku } from '../../sandbox/mall/goods'
import type { Site } from '../../sandbox/sites/sites'
import { atServers, eventually, openApp, page, said, sentTo } from '../support/app'
import { changeSite } from '../support/sites'

const details = '/pages/agent/children/customer/children/siteDetails'
const top = page.top()
const row = (name: string) => top.getByText(name, { exact: true })
const button = (name: string) => top.getByRole('button', { name, exact: true })
/**
 * Waits until the page is on top and no other page is still moving out. Otherwise a click could
 * meet a page that is on its way off the screen.
 */
const isAt = (name: string) =>
  eventually(() => {
    expect(topPage.value!.path.endsWith(name)).toBe(true)
    expect(document.querySelectorAll('.page-leave-active')).toHaveLength(0)
  })
/**
 * Saves the site and returns the body of the latest update. The site page must be on top, and the
 * site must be one that is already stored.
 */
async function stored(): Promise<Partial<Site>> {
  await button('保存').click()
  await said('修改成功')
  return (await sentTo('/customerManagement/updateDistrict')).at(-1)!.body
}
const open = () => openApp(`${details}?type=1&propertyId=1&id=101`, 'agent')

test('a state takes its own days along and leaves those of the others', async () => {
  // The days of a test are left over from earlier, while the state is 1 with its own date. The
  // test below has to ask for a new start and length in spite of them.
  await changeSite({ districtState: 1, honourDate: '2025-03-01', testDate: '2024-01-01', testDays: 9 })
  await open()
  await row('站点状态').click()
  await expect.element(top.getByText('2025-03-01')).toBeVisible()
  // Each state is confirmed without its date first and has to be refused by its own message.
  await button('撤机').click()
  await button('确定').click()
  await said('请选择撤机日期')
  await button('测试').click()
  await button('确定').click()
  await said('请选择测试开始日期')
  await row('测试开始日期').click()
  await browser.getByRole('button', { name: '确认' }).click()
  await userEvent.fill(top.getByPlaceholder('请输入'), '')
  await button('确定').click()
  await said('请输入预计测试天数')
  // An empty field and a 0 are told apart: the first is missing, the second is below the least
  // value of 1.
  await userEvent.fill(top.getByPlaceholder('请输入'), '0')
  await button('确定').click()
  await said('预计测试天数应为不小于1的整数')
  await userEvent.fill(top.getByPlaceholder('请输入'), '21')
  await button('确定').click()
  await isAt('siteDetails')
  const body = await stored()
  // The date of the former state is sent unchanged, and the number of days goes out as the text
  // that was typed.
  expect(body).toMatchObject({ districtState: 0, testDays: '21', honourDate: '2025-03-01' })
  // The picker was confirmed as it stood, so only the form of the date can be checked.
  expect(body.testDate).toMatch(/^\d{4}-\d\d-\d\d$/)
})

test('a type that another search has hidden is still chosen; the last label can be taken off', async () => {
  // The label and the bill day are set beforehand, so that the test has something to take off and
  // something to replace.
  await changeSite({ districtLabel: ['商场'], billDate: 5 })
  await open()
  await row('站点类型').click()
  await isAt('siteTypes')
  await button('公园').click()
  await userEvent.fill(top.getByPlaceholder('搜索'), '车站')
  // Waiting for the count makes sure that the search has been answered. The chosen type does not
  // match it, but can still be removed and is still what gets confirmed.
  await expect.element(top.getByText('共有1条记录')).toBeVisible()
  await expect.element(button('移除公园')).toBeVisible()
  await button('确定').click()
  await isAt('siteDetails')
  await row('出账日期').click()
  await button('月末').click()
  await isAt('siteDetails')
  await expect.element(row('月末')).toBeVisible()
  await row('客户账期').click()
  await button('季度账期').click()
  await isAt('siteDetails')
  await row('设置标签').click()
  // The stored label must show as pressed before it is clicked, since the click turns it the other
  // way.
  await expect.element(button('商场')).toHaveAttribute('aria-pressed', 'true')
  await button('商场').click()
  await button('保存').click()
  await isAt('siteDetails')
  const body = await stored()
  // The end of the month is sent as -1, and the bill term goes both as a code and as its label.
  expect(body).toMatchObject({ attributeName: '公园', billDate: -1, billType: 'quarter', billTypeStr: '季度账期' })
  // Without labels the field is missing from the body, yet the servers must end up with an empty
  // list instead of keeping the old label.
  expect(body).not.toHaveProperty('districtLableIds')
  expect(await atServers(world => world.of<Site[]>('sites')[0].districtLabel)).toEqual([])
})

test('a lump covers the goods that were picked, also those of a site that is still to be stored', async () => {
  // No id is given, so this site is not stored yet and the picked goods exist only on the pages
  // until it is.
  await openApp(`${details}?type=0&propertyId=1&channelNo=Z`, 'agent')
  await row('纸销售类型').click()
  await browser.getByRole('button', { name: '大包' }).click()
  await row('大包商品设置').click()
  // With nothing picked there is nothing to save.
  await expect.element(button('保存')).toBeDisabled()
  const goods = top.getByRole('checkbox')
  // A click turns a box on or off. Item 0 goes on, off and on again, so the order of picking ends
  // as 1, 0, 2, with three items chosen.
  for (const nth of [0, 1, 0, 0, 2]) await goods.nth(nth).click()
  await expect.element(button('已选商品')).toHaveTextContent('3')
  await top.getByRole('button', { name: '全部分类' }).click()
  await top.getByRole('menuitem', { name: '耗材' }).click()
  // The first request has no kind of goods, the second has the chosen one. The three picks have to
  // outlast this change of list.
  await eventually(async () =>
    expect((await sentTo('/mallSpuInfo/packageSkuPage')).map(({ body }) => body.spuType)).toEqual([null, 2]),
  )
  await button('保存').click()
  await isAt('siteDetails')
  await expect.element(row('已选（3）')).toBeVisible()

  await row('大包商品设置').click()
  await button('已选商品').click()
  await isAt('haveChooseGoods')
  const picked = await atServers(world => world.of<Sku[]>('skus').map(({ skuNo }) => skuNo))
  // What was ticked last stands last.
  const place = (nth: number) => top.element().textContent.indexOf(picked[nth])
  // The text of an absent item is found at -1, so the first comparison also proves that item 1 is
  // there. The others follow from the order 1, 0, 2.
  await eventually(() => expect([place(1) > 0, place(0) > place(1), place(2) > place(0)]).toEqual([true, true, true]))
  await top.getByRole('button', { name: /^删除/ }).first().click()
  // The removal is known on the page below, which now counts two, but it has not been saved to the
  // site.
  goBack()
  await isAt('chooseGoods')
  await expect.element(button('已选商品')).toHaveTextContent('2')
  // Who goes back without saving leaves the site as it was.
  goBack()
  await isAt('siteDetails')
  await expect.element(row('已选（3）')).toBeVisible()
})

test('what the home of a site shows is switched one thing at a time', async () => {
  // Only 0 is withheld.
  await atServers(world => void Object.assign(world.of<object[]>('sites')[0], { paperLengthFlag: null }))
  await openApp('/pages/agent/children/customer/children/firstPageList?districtId=101', 'agent')
  const visitors = top.getByRole('switch', { name: '昨日人流量' })
  await expect.element(visitors).toBeChecked()
  // The delay keeps the first change under way while the second switch is clicked. The error text
  // is empty, so the page has to find words of its own.
  await atServers(world => void (world.trouble['/district/setFirstPage'] = { delay: 200, body: { code: 1, err: '' } }))
  const paper = top.getByRole('switch', { name: '昨日用纸量' })
  await expect.element(paper).toBeChecked()
  ;(visitors.element() as HTMLElement).click()
  ;(paper.element() as HTMLElement).click()
  await said('设置失败')
  // After the refusal the switch goes back to what the servers still hold.
  await expect.element(visitors).toBeChecked()
  await atServers(world => void (world.trouble['/district/setFirstPage'] = {}))
  // It is held until the list has come anew.
  await eventually(() => expect(visitors.element().className).not.toContain('disabled'))
  await visitors.click()
  await expect.element(visitors).not.toBeChecked()
  // Both requests are about the visitors: the refused one and the repeated one. The click on the
  // paper switch in between sent nothing.
  expect((await sentTo('/district/setFirstPage')).map(({ body }) => body)).toEqual([
    { districtId: '101', key: 'visitorFlag', status: 0 },
    { districtId: '101', key: 'visitorFlag', status: 0 },
  ])
})
