/*
 * These tests cover how an administrator creates, changes and deletes the accounts of colleagues,
 * with rights per site and, on the form for one site, personal functions too. They fill in the
 * forms, then compare the requests sent and the accounts held by the simulated servers with what
 * was ticked. Several of them hold back, lose or refuse an answer to see that late data does not
 * overwrite the user's choice and that a repeated save does no more than it should. Timeouts are
 * faked for every test, and mocks are restored after each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Account } from '../../sandbox/people/accounts'
import { atServers, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { loseNetwork } from '../support/lostAnswer'

/**
 * The part of a request body that the tests look into. In districtList and menuList a state of 1
 * means given and 0 not given; fields without a type of their own here are reached through the
 * index signature.
 */
interface Sent {
  districtList: { id: number; name: string; state: number; menuList: Record<string, unknown>[] }[]
  [field: string]: unknown
}

const list = '/pages/common/authManage/index'
const create = '/userManagement/addPermissions'
const update = '/userManagement/updatePermissions'

const button = (name: string) => page.top().getByRole('button', { name, exact: true })
/**
 * The form for one site has two boxes named 全选, so a position can be given. The first one is taken
 * by default.
 */
const tick = (name: string, nth = 0) => page.top().getByRole('checkbox', { name, exact: true }).nth(nth)
const site = (name: string) => page.top().getByRole('tab', { name })
const text = (words: string | RegExp) => page.top().getByText(words)
/**
 * Gives undefined when no account has the number, which the test of deletion relies on.
 */
const accountOf = (mobile: string) =>
  atServers((world, mobile) => world.of<Account[]>('accounts').find(account => account.mobile === mobile), mobile)

/**
 * The post is left out where it is not a text field, as on the agents' form. An empty string is
 * different: it clears the field.
 */
async function fill(phone: string, name: string, post?: string) {
  await page.top().getByPlaceholder('请输入手机号').fill(phone)
  await page.top().getByPlaceholder('请填写真实姓名').fill(name)
  if (post !== undefined) await page.top().getByPlaceholder('请填写岗位信息').fill(post)
}

afterEach(() => vi.restoreAllMocks())
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))

test('what is missing is said, first things first, and nothing is sent', async () => {
  await openApp('/pages/common/authManage/addUser', 'property')
  // Each row has the first gap one step further on: no number, a malformed number, no name, no
  // post. The third row is complete and its number has eleven digits, yet it is refused for the
  // way it begins.
  for (const [phone, name, post, wrong] of [
    ['', '', '', '请输入手机号'],
    ['1391111222', '', '', '请正确填写手机号'],
    ['12911112222', '林新人', '巡查', '请正确填写手机号'],
    ['13911112222', '', '', '请填入真实姓名'],
    ['13911112222', '林新人', '', '请填入岗位'],
  ]) {
    await fill(phone, name, post)
    await button('保存').click()
    await said(wrong)
  }
  expect(await sentTo(create)).toEqual([])
})

test('a new sub-account gets the ticked rights of the chosen sites and works with them', async () => {
  await openApp(list, 'property')
  await button('+添加').click()
  await fill('13911112222', '林新人', '巡查')
  await site('湖滨银泰').click()
  // Ticks belong to the selected site. Waiting for the tab to be selected makes sure the next ones
  // do not go to the site before.
  await expect.element(site('湖滨银泰')).toHaveAttribute('aria-selected', 'true')
  await tick('扫码').click()
  await tick('设备').click()
  await expect.element(text('已分配1个站点')).toBeVisible()
  await site('城站火车站').click()
  await expect.element(site('城站火车站')).toHaveAttribute('aria-selected', 'true')
  // The right is ticked and taken back. The site then counts as not assigned again, so the total
  // stays at one.
  await tick('设备').click()
  await tick('设备').click()
  await expect.element(text('已分配1个站点')).toBeVisible()
  // Two quick taps must create one account. The check that nothing follows the first request below
  // would find a second one.
  await button('保存').dblClick()
  await said('添加成功')
  await expect.element(text('林新人-巡查')).toBeVisible()

  const [{ body }, ...more] = await sentTo<Sent>(create)
  expect(more).toEqual([])
  // A new account is marked by an empty userId. This company's form sends the post as memo and has
  // no department.
  expect(body).toMatchObject({ name: '林新人', mobile: '13911112222', memo: '巡查', roleType: 1, userId: '' })
  expect(body).not.toHaveProperty('deptId')
  // All sites are sent, not just the chosen one, and state tells them apart.
  expect(body.districtList.map(({ name, state }) => [name, state])).toEqual([
    ['武林广场地铁站', 0],
    ['湖滨银泰', 1],
    ['城站火车站', 0],
  ])
  // What the app knows nothing of goes back as it came.
  expect(body.districtList[1].menuList[0]).toEqual({ appMenuId: 1, name: '扫码', param: 'p_scan', memo: '', state: 1 })

  // Signs in as the new account to see that the rights work: the ticked 设备 is offered, the
  // unticked 清洁任务 is not.
  await openApp('/pages/index/index', (await accountOf('13911112222'))!.userId)
  await expect.element(page.top().getByRole('heading', { name: '湖滨银泰' })).toBeVisible()
  await expect.element(button('设备')).toBeVisible()
  await expect.element(button('清洁任务')).not.toBeInTheDocument()
})

test("somebody new starts without the administrator's own sites", async () => {
  // This answer describes the administrator, with user 2 and an assigned site. Neither may get
  // into the new account, so the request must carry an empty userId and state 0 for site 101.
  const own = { userId: 2, districtList: [{ id: 101, name: '武林广场地铁站', state: 1, menuList: [] }] }
  await trouble('/userManagement/getAgentManageDistrict', { body: { code: 0, data: own } })
  const rights = [{ appMenuId: 1, name: '扫码', state: 1 }]
  await trouble('/userManagement/getDistrictMenuList', { body: { code: 0, data: rights } })
  await openApp('/pages/common/authManage/addUser', 'property')
  await expect.element(text('已分配0个站点')).toBeVisible()
  // A right that comes ticked is only a proposal. The site still counts as not assigned until the
  // user gives it.
  await expect.element(tick('扫码')).toBeChecked()
  await expect.element(tick('全选')).not.toBeChecked()
  await fill('13911112222', '林新人', '巡查')
  await button('保存').click()
  await said('添加成功')
  expect((await sentTo<Sent>(create))[0].body).toMatchObject({ userId: '', districtList: [{ id: 101, state: 0 }] })
})

test('a site whose rights are refused is told apart from one that has none', async () => {
  const rights = '/userManagement/getDistrictMenuList'
  // An empty list is a valid answer and shows the hint alone. The refusal set further down must
  // bring the servers' own reason in addition to the hint.
  await trouble(rights, { body: { code: 0, data: [] } })
  await openApp('/pages/common/authManage/addUser', 'property')
  const none = text('该站点暂无可设置的功能')
  await expect.element(none).toBeVisible()
  await trouble(rights, { body: { code: 1, err: '您没有该站点的权限' } })
  await site('湖滨银泰').click()
  await said('您没有该站点的权限')
  await expect.element(none).toBeVisible()
})

test('what was ticked outlasts the second answer to a double tap', async () => {
  await openApp('/pages/common/authManage/addUser', 'property')
  await expect.element(tick('扫码')).toBeVisible()
  // Two taps on the tab ask for the same rights twice, and one answer is held back until arrive is
  // called. It comes after 扫码 was ticked and must not reset the box.
  const arrive = holdAnswer('get', '/userManagement/getDistrictMenuList')
  for (let tap = 0; tap < 2; tap++) await site('湖滨银泰').click()
  await expect.element(site('湖滨银泰')).toHaveAttribute('aria-selected', 'true')
  await tick('扫码').click()
  await arrive()
  await expect.element(tick('扫码')).toBeChecked()
})

test('what is tapped before the rights of a site are there grants none at the former one', async () => {
  await openApp('/pages/common/authManage/addUser', 'property')
  await expect.element(tick('扫码')).toBeVisible()
  const arrive = holdAnswer('get', '/userManagement/getDistrictMenuList')
  await site('湖滨银泰').click()
  // Tapped by force, without waiting for the box to be ready, as an impatient user would do. The
  // rights of 湖滨银泰 are still under way and those of the former site are on show, so the tap must
  // not assign either.
  await tick('全选').click({ force: true })
  await arrive()
  await expect.element(site('湖滨银泰')).toHaveAttribute('aria-selected', 'true')
  await expect.element(text('已分配0个站点')).toBeVisible()
  // Once the rights have arrived the same tap counts, and it assigns the site now selected.
  await tick('全选').click()
  await expect.element(site('湖滨银泰')).toHaveTextContent('已分配')
  await expect.element(text('已分配1个站点')).toBeVisible()
})

test('an administrator with one site gives that site, even without a right', async () => {
  await openApp(list, 'oneSite')
  // With a single site there is nothing to choose between, so the form has no tabs.
  await text('许巡检-设备巡检').click()
  await expect.element(page.top().getByRole('tab')).not.toBeInTheDocument()
  await expect.element(tick('扫码')).toBeChecked()
  // This tap takes all rights away. On the form for many sites a site without rights would not
  // count as assigned, but here the site has to be sent with state 1 all the same.
  await tick('全选').click()
  await button('保存').click()
  await said('修改成功')
  await expect.element(button('+添加')).toBeVisible()
  const [{ body }] = await sentTo<Sent>(update)
  expect(body.userId).toBe(22)
  expect(body.districtList).toMatchObject([{ id: 111, state: 1 }])
  expect(body.districtList[0].menuList.filter(({ state }) => state !== 0)).toEqual([])
})

test('no form opens before the servers were heard, and without a number of sites the one for many does', async () => {
  const count = '/firstPage/queryStatisticByAgentId'
  await openApp('/pages/common/aboutUs/aboutUs', 'property')
  await trouble(count, { status: 500 })
  await openApp(list, 'property')
  await button('+添加').click()
  // The tap counts only if the servers were asked again. Waiting for the second request keeps the
  // heading from being checked too early, when the form could not have opened yet.
  await expect.poll(async () => (await sentTo(count)).length).toBe(2)
  await expect.element(page.top().getByRole('heading', { name: '账号及权限管理' })).toBeVisible()
  // The servers answer, but without a number of sites. The form that counts assigned sites must
  // open then.
  await trouble(count, { body: { code: 0, data: {} } })
  await button('+添加').click()
  await expect.element(text('已分配0个站点')).toBeVisible()
})

test('agents choose a department and one of its posts', async () => {
  await openApp(list, 'agent')
  await button('+添加').click()
  await fill('13911112222', '林新人')
  await button('保存').click()
  await said('请选择部门')
  const department = page.top().getByPlaceholder('请选择部门')
  const post = page.top().getByPlaceholder('请选择岗位')
  // Posts depend on the department, so tapping the post first gives the same message as saving
  // without one.
  await post.click()
  await said('请选择部门')

  // Opens the list of departments, picks one and confirms it. The closing check waits until the
  // field shows the name, so that the next step works with the new department.
  async function choose(name: string) {
    await department.click()
    await page.top().getByRole('radio', { name }).click()
    await button('确定').click()
    await expect.element(department).toHaveValue(name)
  }
  await choose('运维中心')
  await post.click()
  await text('运维主管').click()
  await expect.element(post).toHaveValue('运维主管')
  // Choosing the same department again keeps the post. Another department has other posts, so 维修组
  // empties the field.
  await choose('运维中心')
  await expect.element(post).toHaveValue('运维主管')
  await choose('维修组')
  await expect.element(post).toHaveValue('')
  await button('保存').click()
  await said('请选择岗位')
  await post.click()
  await text('备件管理员').click()
  await button('保存').click()
  await said('添加成功')
  await expect.element(text('林新人-备件管理员')).toBeVisible()

  const [{ body }] = await sentTo(create)
  // Agents' accounts carry department and post with their numbers in place of the memo used by
  // property companies.
  expect(body).toMatchObject({ deptId: 22, deptName: '维修组', postId: 222, postName: '备件管理员' })
  expect(body).not.toHaveProperty('memo')

  // What is chosen before the account's own department has come stays.
  const arrive = holdAnswer('get', '/userManagement/getManageDistrictsByPhone')
  // The account belongs to 维修组, but that answer is held back while the user picks 运维中心. When it
  // arrives it must neither bring the old department back nor fill in its post.
  await text('林新人-备件管理员').click()
  await choose('运维中心')
  await arrive()
  await expect.element(button('保存')).toBeEnabled()
  await expect.element(department).toHaveValue('运维中心')
  await expect.element(post).toHaveValue('')
})

test('after a change of number, functions and deletion follow the new one', async () => {
  await openApp(list, 'property')
  await expect.element(text('何班长-保洁班长')).toBeVisible()
  // The name is changed on the servers after the list was loaded. The form has to show the new
  // name and so cannot rely on the row that was tapped.
  await atServers(world => {
    world.of<Account[]>('accounts').find(({ name }) => name === '何班长')!.name = '何主管'
  })
  await text('何班长-保洁班长').click()
  await expect.element(page.top().getByPlaceholder('请填写真实姓名')).toHaveValue('何主管')
  await expect.element(tick('清洁任务')).toBeChecked()
  await page.top().getByPlaceholder('请输入手机号').fill('13911112222')
  // The account is saved by one request and the functions by another, and only the second is
  // refused here. Its reason stands in data and not in err, and must be shown too.
  await trouble('/myMenu/resetMyUserMenuCheck', { body: { code: 1, data: '功能保存失败' } })
  await button('保存').click()
  await said('功能保存失败')
  // The account is stored; another try sends the functions alone.
  await expect.element(text('账号已保存，但个人功能还没有保存')).toBeVisible()
  await button('保存').click()
  await said('功能保存失败')
  // After two taps on 保存 the account must have been sent once. Sending it again would repeat a
  // change the servers already hold.
  expect(await sentTo(update)).toHaveLength(1)
  // Number two is the repeated try. It has to name the new mobile number, as the old one no longer
  // leads to the account.
  expect((await sentTo('/myMenu/resetMyUserMenuCheck'))[1].body).toMatchObject({ mobile: '13911112222' })

  await button('删除').click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.element(text('已有账号2个')).toBeVisible()
  // The account already has its new number on the servers. Deleting by the old number would have
  // left it there.
  expect(await accountOf('13911112222')).toBeUndefined()
})

test('a refused account can be mended and sent again', async () => {
  await openApp('/pages/common/authManage/addOneUser', 'oneSite')
  // This number is taken. The refusal must leave the form open and usable, so that a free number
  // can be sent from it.
  await fill('13800000008', '林新人', '巡查')
  await button('保存').click()
  await said('该手机号已注册')
  await fill('13911112222', '林新人', '巡查')
  await button('保存').click()
  await said('添加成功')
})

test('a new colleague whose account was stored without an answer gets their functions all the same', async () => {
  const [create, functions] = ['/userManagement/addPermissions', '/myMenu/resetMyUserMenuCheck']
  await openApp('/pages/common/authManage/addOneUser', 'oneSite')
  await fill('13911112222', '林新人', '巡查')
  // The account is stored but the form cannot know it. No functions may be sent at this point,
  // only after the next try has shown that the number is registered.
  await trouble(create, { lost: true })
  await button('保存').click()
  await said('网络连接异常，请确保网络良好')
  await trouble(create)
  expect(await sentTo(functions)).toEqual([])
  await button('保存').click()
  // The same number is now refused as registered, which fits a first try that did succeed. The
  // form says so and sends the functions of the new colleague.
  await expect.element(page.getByText('该手机号已注册。上次提交未收到答复，可能已经成功。')).toBeVisible()
  // Another number belongs to somebody else.
  await page.getByRole('button', { name: '知道了' }).click()
  await fill('13800000008', '林新人', '巡查')
  await button('保存').click()
  await said('该手机号已注册')
  // The list must match in length as well, so the single request is the one for the number that
  // went unanswered. The other number is simply taken, and its owner's functions stay untouched.
  expect((await sentTo(functions)).map(({ body }) => body)).toMatchObject([{ mobile: '13911112222' }])
})

test('a colleague who is there already keeps their functions when the first try had no network', async () => {
  await openApp('/pages/common/authManage/addOneUser', 'oneSite')
  await fill('13800000008', '林新人', '巡查')
  // Unlike a lost answer, the request does not get out at all here. A later refusal then shows
  // that the number was taken before, so the functions of that colleague must not be replaced.
  loseNetwork()
  await button('保存').click()
  await said('网络连接异常，请确保网络良好')
  // Brings the network back, since the loss is simulated by mocks.
  vi.restoreAllMocks()
  await button('保存').click()
  await said('该手机号已注册')
  expect(await sentTo('/myMenu/resetMyUserMenuCheck')).toEqual([])
})

test('the first tap on "全选" keeps the functions that all came ticked, the second clears them', async () => {
  await openApp('/pages/common/authManage/addOneUser', 'oneSite')
  // The second 全选 belongs to the personal functions, the first to the rights of the site.
  const all = tick('全选', 1)
  const orders = tick('我的订单')
  await expect.element(tick('扫码')).toBeVisible()
  await expect.element(orders).toBeChecked()
  await expect.element(all).toBeChecked()
  // The functions come ticked without the user's doing. The first tap adopts them as they are, so
  // 我的订单 stays on, and only the second one clears the list.
  await all.click()
  await expect.element(orders).toBeChecked()
  await all.click()
  await expect.element(text('已分配0个功能')).toBeVisible()
  // One function out of several counts as one and must not tick 全选.
  await orders.click()
  await expect.element(text('已分配1个功能')).toBeVisible()
  await expect.element(all).not.toBeChecked()
})

test('a row pushed aside can be deleted', async () => {
  await openApp(list, 'property')
  const row = text('何班长-保洁班长')
  await expect.element(row).toBeVisible()
  // Sends a touch event with one finger at the given horizontal position and a fixed height. It
  // bubbles, so that a handler on a surrounding element receives it too.
  const touch = (type: string, clientX: number) => {
    const target = row.element()
    const touches = [new Touch({ identifier: 1, target, clientX, clientY: 200 })]
    target.dispatchEvent(new TouchEvent(type, { touches, bubbles: true, cancelable: true }))
  }
  // The finger goes from 300 to 200 in two steps, 100 pixels to the left, which uncovers the
  // button for deletion.
  touch('touchstart', 300)
  touch('touchmove', 250)
  touch('touchmove', 200)
  touch('touchend', 200)
  // There are several buttons named 删除, and the second one belongs to this row.
  await button('删除').nth(1).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.element(text('已有账号2个')).toBeVisible()
  await expect.element(row).not.toBeInTheDocument()
})
