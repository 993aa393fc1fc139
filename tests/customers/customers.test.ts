// Agents take on customers with their sites, and everything that shows these follows.
import { expect, test } from 'vitest'
import { page as browser, userEvent } from 'vitest/browser'
import { openPage, pageStack, topPage, userGoesBack } from '@/framework/pages'
import { ownValue, store } from '@/platform/storage'
import type { Customer } from '../../sandbox/customers/customers'
import type { ImageContract } from '../../sandbox/customers/imageContracts'
import type { Site } from '../../sandbox/sites/sites'
import { answered, atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { changeSite } from '../support/sites'

const details = '/pages/agent/children/customer/children/customerDetails'
/**
 * Points at a stored site, 101 of customer 1, so the form opens filled in.
 */
const siteDetails = '/pages/agent/children/customer/children/siteDetails?type=1&propertyId=1&id=101'
/**
 * One locator serves every page here, because it searches anew at each use and so finds what is on
 * top at that moment.
 */
const top = page.top()
const button = (name: string) => top.getByRole('button', { name, exact: true })
const field = (hint: string) => top.getByPlaceholder(hint)
const fill = (hint: string, text: string) => userEvent.fill(field(hint), text)
/**
 * Compares only the end of the path, so callers can name a page briefly, as in 'siteDetails' or
 * 'customer/index'.
 */
const isAt = (path: string) => eventually(() => expect(topPage.value!.path.endsWith(path)).toBe(true))
const backAt = async (path: string) => {
  await isAt(path)
  // While a page slides out, both it and the page below are in the document. Waiting until no page
  // is leaving keeps the next click or fill off the one that is about to vanish.
  await eventually(() => expect(document.querySelectorAll('.page-leave-active')).toHaveLength(0))
}
/**
 * The name is handed to the callback as an argument instead of being taken from the surrounding
 * scope; setOnline below does the same with its state.
 */
const sitesOf = (name: string) =>
  atServers((world, name) => world.of<Site[]>('sites').filter(site => site.propertyName === name), name)
/** What the mine tab has stored before. */
const knowCompany = () => store('accountInfo', { agentId: 1, agentName: '浙江洁云设备服务有限公司' })

/**
 * The wording of a choice may also match a button elsewhere on the page, so the last match is
 * taken.
 */
async function pick(row: string, choice: string) {
  await top.getByText(row, { exact: true }).click()
  await top.getByRole('button', { name: choice }).last().click()
}
/**
 * Fills in what a new site needs but doesn't save, so the caller decides when to. It must be
 * called once the site form is opening.
 */
async function enterSite(name: string) {
  await isAt('siteDetails')
  await fill('请填写站点名称', name)
  await top.getByText('站点地址').click()
  // The address is accepted as the picker offers it.
  await browser.getByRole('button', { name: '确认' }).click()
  await fill('请填写详细地址', '天城路 1 号')
  await pick('纸销售类型', '实用实销')
  await pick('设备销售类型', '自有')
  await top.getByText('站点状态').click()
  await button('演示').click()
  await button('确定').click()
  // The state and the type are each picked on a page of their own, so the form must be back on top
  // before the next row is touched.
  await backAt('siteDetails')
  await top.getByText('站点类型').click()
  await button('火车站').click()
  await button('确定').click()
  await backAt('siteDetails')
}

test('an agent takes on a customer with two sites, renames one, switches it off and deletes the other', async () => {
  await openApp('/pages/index/index', 'agent')
  // The first page stores the agent's account, and the customer pages take the company from it.
  // Going on too early would leave the new customer without one.
  await eventually(() => expect(localStorage.getItem('accountInfo')).toContain('agentId'))
  openPage('/pages/agent/children/customer/index')
  await expect.element(top.getByText('安居物业')).toBeVisible()
  await button('+ 添加客户').click()

  // Sites belong to a stored customer.
  await button('+ 添加站点').click()
  await browser.getByRole('button', { name: '我知道了' }).click()
  await said('公司名称不能为空')
  await fill('请填写客户公司名称', '城站商管')
  // The salesperson is chosen on another page too, and the company name typed before has to
  // survive the trip there and back.
  await top.getByText('负责销售人员').click()
  await browser.getByRole('button', { name: '好的' }).click()
  await top.getByRole('button', { name: /孙审核/ }).click()
  await backAt('customerDetails')
  await expect.element(top.getByText('孙审核 13800000005')).toBeVisible()
  // Which terms a site has, only the stored customer tells.
  await trouble('/customerManagement/getPropertyInfo', { body: { code: 1, err: '系统繁忙' } })
  await button('+ 添加站点').click()
  await browser.getByRole('button', { name: '我知道了' }).click()
  await said('系统繁忙')
  // Without an answer to give, this lifts the failure set above, and the servers reply as usual
  // again.
  await trouble('/customerManagement/getPropertyInfo')
  await button('+ 添加站点').click()
  await enterSite('城站东')
  await button('保存').click()
  await backAt('customerDetails')
  await button('+ 添加站点').click()
  await enterSite('城站西')
  await button('保存').click()
  await backAt('customerDetails')
  await expect.element(top.getByText('城站西')).toBeVisible()
  // The words picked in the form are stored as numbers: 演示 became districtState 2 and 实用实销 became
  // paperSalesType 1. A new site starts offline, with onlineState 0.
  expect(await sitesOf('城站商管')).toMatchObject([
    { districtName: '城站东', onlineState: 0, attributeName: '火车站', districtState: 2, paperSalesType: 1 },
    { districtName: '城站西', serviceCompanyId: '1' },
  ])
  // The button for sites was pressed several times after the form was complete, also after a
  // failed reading, but the customer was added only once. Adding again at each press would give
  // duplicates.
  expect(await sentTo('/customerManagement/addProperyt')).toHaveLength(1)

  // The locator looks up the first switch whenever it is used, so it still serves after the site
  // has been renamed and the list read again.
  const online = top.getByRole('switch').first()
  await online.click()
  await said('城站东站点上线成功')
  await expect.element(online).toBeChecked()
  await top.getByRole('button', { name: /城站东/ }).click()
  await fill('请填写站点名称', '城站南')
  await button('保存').click()
  await backAt('customerDetails')
  await expect.element(top.getByText('城站南')).toBeVisible()
  await top.getByRole('switch').first().click()
  await browser.getByRole('button', { name: '仍要下线' }).click()
  // The message bears the new name, so the switch works on the site as it was read after the
  // rename.
  await said('城站南站点下线成功')
  await expect.element(online).not.toBeChecked()

  await top.getByRole('button', { name: /城站西/ }).click()
  await button('删除').click()
  await browser.getByRole('button', { name: '确认' }).click()
  await backAt('customerDetails')
  await expect.element(top.getByText('城站西')).not.toBeInTheDocument()
  // Both changes are checked where they are stored, as a list on the screen could be right while
  // the servers still hold the old sites.
  expect(await sitesOf('城站商管')).toMatchObject([{ districtName: '城站南', onlineState: 0 }])

  await button('保存').click()
  await backAt('customer/index')
  await expect.element(top.getByText('城站商管')).toBeVisible()
  // The start page and the list of customers remain. The forms and pickers have all been left and
  // none is still open beneath them.
  expect(pageStack).toHaveLength(2)
})

test('a switch shows how the site stands, whatever the answer, and who rather keeps a site online asks nothing of the servers', async () => {
  // Only 0 is offline.
  await atServers(world => {
    // The first site keeps its state and the others get null, which has to show as online. That is
    // why switching the second one below brings up the question about going offline.
    for (const site of world.of<Site[]>('sites').slice(1)) Object.assign(site, { onlineState: null })
  })
  await openApp(`${details}?type=1&propertyId=1`, 'agent')
  const online = top.getByRole('switch').first()
  await online.click()
  await browser.getByRole('button', { name: '保持上线' }).click()
  // Declining the question must stop the request itself, not merely turn the switch back.
  expect(await sentTo('/customerManagement/offDistrict')).toEqual([])
  await trouble('/customerManagement/offDistrict', { body: { code: 1, err: '站点仍有任务' } })
  await online.click()
  await browser.getByRole('button', { name: '仍要下线' }).click()
  await said('站点仍有任务')
  // A refusal leaves the site in service, so the switch has to stay on.
  await expect.element(online).toBeChecked()
  // Nobody has heard that this one went offline.
  await trouble('/customerManagement/offDistrict', { lost: true })
  const other = top.getByRole('switch').nth(1)
  await other.click()
  await browser.getByRole('button', { name: '仍要下线' }).click()
  // This failure ends differently from the refusal above: the answer was lost, yet the switch
  // shows off. An app that turned the switch back after every error would fail here.
  await expect.element(other).not.toBeChecked()

  await top.getByRole('button', { name: /武林广场地铁站/ }).click()
  // A failure with status 500 counts like a refusal: the points stay on. The lost answer further
  // down ends with them off.
  await trouble('/customerManagement/pointOff', { status: 500 })
  const points = top.getByRole('switch', { name: '积分功能' })
  await points.click()
  await browser.getByRole('button', { name: '仍要关闭' }).click()
  // What is said may still be about the site above.
  await eventually(async () => expect(await sentTo('/customerManagement/pointOff')).toHaveLength(1))
  await said('网络连接异常，请确保网络良好')
  // It is held until its answer has been dealt with.
  await eventually(() => expect(points.element().className).not.toContain('loading'))
  await expect.element(points).toBeChecked()
  await trouble('/customerManagement/pointOff', { lost: true })
  await points.click()
  await browser.getByRole('button', { name: '仍要关闭' }).click()
  await expect.element(points).not.toBeChecked()
  // The next save leaves them as they are.
  await button('保存').click()
  await eventually(async () => expect(await sentTo('/customerManagement/updateDistrict')).toHaveLength(1))
  // The two values come from the steps above: going offline was refused, so onlineState is still
  // 1, and the lost answer about the points left pointState at 0.
  expect((await sentTo('/customerManagement/updateDistrict'))[0].body).toMatchObject({ onlineState: 1, pointState: 0 })
})

test('what somebody types stays when the sites are read again, and a name under contract is fixed', async () => {
  await openApp(`${details}?type=1&propertyId=1`, 'agent')
  const name = field('请填写客户公司名称')
  await expect.element(name).toHaveAttribute('readonly')
  await fill('请填写客户公司联系人姓名', '新的联系人')
  // A page is opened on top and left again, because coming back makes the form read the sites
  // anew.
  openPage('/pages/common/aboutUs/aboutUs')
  await isAt('aboutUs')
  await atServers(world => {
    world.of<Site[]>('sites')[0].districtName = '改过的站点'
    world.of<Customer[]>('customers')[0].phone = '057100000000'
  })
  userGoesBack()
  await expect.element(top.getByText('改过的站点')).toBeVisible()
  // The reading renews the sites but must not overwrite the field that was being edited.
  await expect.element(field('请填写客户公司联系人姓名')).toHaveValue('新的联系人')
  // A colleague's change doesn't go back either.
  await button('保存').click()
  await said('修改成功')
  const [stored] = await atServers(world => world.of<Customer[]>('customers'))
  // The contact was typed here and the phone was changed by someone else in the meantime. Sending
  // the whole form as it was first read would have put the old phone back.
  expect(stored).toMatchObject({ contact: '新的联系人', phone: '057100000000' })

  // Once the first contract has state 0 it no longer binds the customer's name, and the field can
  // be edited.
  await atServers(world => void (world.of<ImageContract[]>('imageContracts')[0].state = 0))
  openPage(details, { type: 1, propertyId: 1 })
  await expect.element(name).not.toHaveAttribute('readonly')
})

test('a corrected phone number leaves a site in service that a colleague has brought online meanwhile', async () => {
  const setOnline = (onlineState: 0 | 1) =>
    atServers((world, onlineState) => void (world.of<Site[]>('sites')[0].onlineState = onlineState), onlineState)
  // The site is offline when the list is read, so the app starts with a state that is out of date
  // by the time it saves.
  await setOnline(0)
  await openApp(`${details}?type=1&propertyId=1`, 'agent')
  const site = top.getByRole('button', { name: /武林广场地铁站/ })
  await expect.element(site).toBeVisible()
  await atServers(world => void (world.of<Site[]>('sites')[0].contact = '新的联系人'))
  await site.click()
  // The contact was changed after the list had been read. Seeing the new one shows that the form
  // asks the servers and doesn't reuse what the list knew.
  await expect.element(field('请填写该站点的联系人姓名')).toHaveValue('新的联系人')
  // Happens after the form was filled, so the form still holds 0. Saving that value would take the
  // site out of service again.
  await setOnline(1)
  await fill('请填写该站点的联系电话', '057112345678')
  // Without an answer about its latest state it does not go out, and is not said to have.
  await trouble('/customerManagement/getPropertyInfo', { status: 500 })
  await button('保存').click()
  await said('网络连接异常，请确保网络良好')
  // Going back is the proof that the failed save was not taken for a success: the app still asks
  // about content that was not submitted.
  userGoesBack()
  await expect.element(browser.getByText('已填写的内容尚未提交，确定要离开吗？')).toBeVisible()
  await browser.getByRole('button', { name: '继续填写' }).click()
  await trouble('/customerManagement/getPropertyInfo', {})
  await button('保存').click()
  await said('修改成功')
  // The state is the one set by the colleague, and the phone is the one typed here.
  expect((await atServers(world => world.of<Site[]>('sites')))[0]).toMatchObject({
    onlineState: 1,
    contact: '新的联系人',
    phone: '057112345678',
  })
})

test('a site is saved once its switch has turned, and not where it was refused', async () => {
  await changeSite({ onlineState: 0 })
  await openApp(siteDetails, 'agent')
  const turned = '/customerManagement/onDistrict'
  const online = top.getByRole('switch', { name: '站点上下线状态' })
  await trouble(turned, { body: { code: 1, err: '站点仍有任务' } })
  // Holds the switch's answer back until arrive() is called, so that the save is surely pressed
  // while the switch is still undecided.
  const arrive = holdAnswer('post', turned)
  await online.click()
  await button('保存').click()
  await arrive()
  await said('站点仍有任务')
  // A save sent by mistake could go out just after the message. Counting only once the requests
  // have been answered would catch it.
  await answered()
  expect(await sentTo('/customerManagement/updateDistrict')).toEqual([])
  await trouble(turned, { delay: 200 })
  await online.click()
  await button('保存').click()
  await said('修改成功')
  // The save was pressed during the delay of 200 ms, yet it carries onlineState 1. It waited for
  // the switch to succeed instead of sending the old 0.
  expect(await sentTo('/customerManagement/updateDistrict')).toMatchObject([{ body: { onlineState: 1 } }])
})

test("a customer whose company the servers leave out gets nobody else's", async () => {
  await openApp('/pages/common/aboutUs/aboutUs', 'agent')
  knowCompany()
  // The customer comes without a company, while the stored account has one. Filling the gap from
  // the account would assign the customer to the wrong company, so saving has to stop with a
  // message and send nothing.
  const properytEntity = { id: 1, name: '安居物业', userId: 7, userName: '孙审核', account: '13800000005' }
  await trouble('/customerManagement/getPropertyInfo', { body: { code: 0, data: { properytEntity } } })
  openPage(details, { type: 1, propertyId: 1 })
  await expect.element(field('请填写客户公司名称')).toHaveValue('安居物业')
  await button('保存').click()
  await said('客户所属负责公司不能为空')
  expect(await sentTo('/customerManagement/updateProperyt')).toEqual([])
})

test('who is no administrator enters own customers, and deletes none', async () => {
  await openApp('/pages/common/contract/index', 'auditor')
  knowCompany()
  openPage(details, { type: 0 })
  // For a new customer (type 0) the user is entered as the salesperson without picking anyone.
  await expect.element(top.getByText('孙审核 13800000005')).toBeVisible()
  // This name belongs to a customer who already exists, so the servers refuse it. The form stays
  // open, and another name can be tried at once.
  await fill('请填写客户公司名称', '安居物业')
  await button('保存').click()
  await expect.element(browser.getByText('该名称已存在请重新填写')).toBeVisible()
  await browser.getByRole('button', { name: '确认' }).click()
  await fill('请填写客户公司名称', '安居二处')
  await button('保存').click()
  await said('添加成功')
  const added = await atServers(world => world.of<Customer[]>('customers').find(({ name }) => name === '安居二处')!)
  // userId 5 is the user who is signed in, and agentId 1 comes from the account that knowCompany
  // stored.
  expect(added).toMatchObject({ userId: 5, agentId: 1 })

  openPage(details, { type: 1, propertyId: added.id })
  await button('删除').click()
  await expect.element(browser.getByText('无操作权限，请联系管理员。')).toBeVisible()
  // The right is checked before anything is sent; the dialog alone wouldn't prove that.
  expect(await sentTo('/customerManagement/deleteProperyt')).toEqual([])
})

test('a customer is read with one of their contracts, and opens their sites', async () => {
  // With type 3 the page only shows the customer, and it gets the customer's number as id instead
  // of propertyId.
  await openApp(`${details}?type=3&id=1&state=0`, 'agent')
  await expect.element(top.getByText('安居物业')).toBeVisible()
  expect(top.getByRole('textbox').all()).toHaveLength(0)
  // query() looks once and doesn't wait, which is sound only because the customer's name was
  // awaited above.
  expect(button('保存').query()).toBeNull()
  await top.getByRole('button', { name: /武林广场地铁站/ }).click()
  // The customer's number is now passed on as propertyId, since id names the site. Type 3 goes
  // along, so the site is opened for reading too.
  await eventually(() => expect(topPage.value!.query).toMatchObject({ type: '3', propertyId: '1', id: '101' }))
  await expect.element(top.getByText('600101')).toBeVisible()
})

test('customers are searched by their own names and by those of their sites', async () => {
  const key = 'clientManageSearchCache'
  const words = () => JSON.parse(localStorage.getItem(key)!) as string[]
  await openApp('/pages/agent/children/customer/index', 'agent')
  // Twenty-one old words fill the history to its limit. The search for 西湖 puts that word in front
  // and 旧词20 drops out, so the length stays 21.
  ownValue(key).write(Array.from({ length: 21 }, (_, nth) => `旧词${nth}`))
  await button('搜索').click()
  const word = field('搜索客户名/站点名称')
  await userEvent.fill(word, '西湖')
  await userEvent.keyboard('{Enter}')
  // The customer's own name doesn't contain 西湖, so the match comes from one of the sites.
  await expect.element(top.getByText('共有1条记录')).toBeVisible()
  await top.getByText('安居物业').click()
  await isAt('customerDetails')
  await atServers(world => void (world.of<Customer[]>('customers')[0].name = '安居新名'))
  userGoesBack()
  // Coming back from the details reads the results again; otherwise the old name would still stand
  // there.
  await expect.element(top.getByText('安居新名')).toBeVisible()
  expect(words()).toHaveLength(21)
  expect(words().slice(0, 2)).toEqual(['西湖', '旧词0'])

  // Another word is being typed: these results say nothing of it.
  await userEvent.fill(word, '西湖没有')
  await expect.element(top.getByText('安居新名')).not.toBeInTheDocument()
  await userEvent.keyboard('{Enter}')
  await expect.element(top.getByText('共有0条记录')).toBeVisible()
  await button('清空').click()
  await button('编辑历史搜索').click()
  // In editing mode a press on a word removes it from the history instead of searching for it.
  await button('西湖').click()
  await expect.element(button('西湖')).not.toBeInTheDocument()
  await button('完成').click()
  // A search without results is remembered as well, and it is now the latest word.
  expect(words()[0]).toBe('西湖没有')
  expect(words()).not.toContain('西湖')
})

test('"back" asks before it drops what was entered, and not for what is stored', async () => {
  await openApp('/pages/common/contract/index', 'agent')
  openPage(details, { type: 1, propertyId: 2 })
  await fill('请填写客户公司联系人姓名', '新的联系人')
  await fill('请输入相关备注信息', '备注')
  userGoesBack()
  await expect.element(browser.getByText('已填写的内容尚未提交，确定要离开吗？')).toBeVisible()
  await browser.getByRole('button', { name: '继续填写' }).click()
  await button('保存').click()
  await said('修改成功')
  userGoesBack()
  // No question is answered here. If the save had left the form marked as changed, the dialog
  // would keep the page open and this would time out.
  await backAt('contract/index')
})
