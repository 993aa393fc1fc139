/*
 * Checks the page on which a property manager adds, changes and deletes staff accounts of the
 * current site. Typing a phone number makes the form look up its owner, and the answer decides
 * whether saving creates an account or updates one. The tests follow that link closely: saving is
 * blocked until the answer is there, a new number clears what the old one brought, and late
 * answers are dropped. Results are read from the page, from the requests sent and from the
 * servers' own records.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/framework/pages'
import { makeCurrent } from '@/store/lifecycle'
import { atServers, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'

const create = '/userManagement/addPermissionsByAgent'
/**
 * Saving from the add form goes here when the lookup gave a userId, and to the address for
 * creating when it did not.
 */
const update = '/userManagement/updateProperytPermissions'
const lookUp = '/userManagement/isExistPhone'

const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const tick = (name: string) => page.top().getByRole('checkbox', { name, exact: true })
const text = (words: string) => page.top().getByText(words)
const phone = () => page.top().getByPlaceholder('请输入手机号')
const name = () => page.top().getByPlaceholder('请填写真实姓名')
const post = () => page.top().getByPlaceholder('请填写岗位信息')

async function openStaff() {
  await openApp('/pages/common/aboutUs/aboutUs', 'property')
  // The staff page works on the current site. The app starts on a page other than the home here,
  // so the site is set by hand before the staff page opens.
  makeCurrent({ id: 101, districtName: '武林广场地铁站' })
  openPage('/pages/common/propertyStaff/propertyStaff')
}
async function openForm() {
  await openStaff()
  await button('+添加').click()
  await expect.element(tick('扫码')).toBeVisible()
}

afterEach(() => vi.restoreAllMocks())
// No test here moves this clock on, so whatever the app puts off with a timeout stays pending
// while the test looks at the page.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))

test('nothing is saved before the servers have said whom a number belongs to', async () => {
  await openForm()
  // The number is looked up as soon as it is filled in, so the failure has to be set up first.
  // Saving stays disabled until a repeated lookup succeeds.
  await trouble(lookUp, { status: 500 })
  await phone().fill('13800000021')
  await expect.element(text('加载失败')).toBeVisible()
  await expect.element(button('保存')).toBeDisabled()
  await trouble(lookUp)
  await button('重新加载').click()
  await expect.element(name()).toHaveValue('何班长')
  await expect.element(button('保存')).toBeEnabled()
})

test('somebody new joins the staff of the current site', async () => {
  await openForm()
  await button('保存').click()
  await said('请输入手机号')
  await phone().fill('13911112222')
  await name().fill('林新人')
  await post().fill('巡查')
  await tick('设为管理员').click()
  // The box alone does not make an administrator: a question follows, and declining it leaves the
  // box empty. Hence the second round with 确认.
  await page.getByRole('button', { name: '取消' }).click()
  await expect.element(tick('设为管理员')).not.toBeChecked()
  await tick('设为管理员').click()
  await page.getByRole('button', { name: '确认' }).click()
  await tick('扫码').click()
  await button('保存').click()
  await said('添加成功')
  await expect.element(text('林新人-巡查')).toBeVisible()
  await expect.element(text('管理员')).toBeVisible()
  const [{ body }] = await sentTo(create)
  // A roleType of 0 stands for an administrator, and 1 for anybody else.
  expect(body).toMatchObject({ name: '林新人', memo: '巡查', mobile: '13911112222', roleType: 0 })
  expect(body).not.toHaveProperty('userId')
  expect(body.districtList).toMatchObject([
    { id: 101, name: '武林广场地铁站', state: 1, menuList: { 0: { state: 1 } } },
  ])
})

test('a known number brings its person, whose own functions stay as they are', async () => {
  await openForm()
  // Gives the person one function of their own, which the form then counts as 1. After saving, the
  // same list must still be there, so an update may not overwrite it with what the form shows.
  await atServers(world => void (world.of<Record<number, string[]>>('ownTiles')[22] = ['我的订单']))
  await phone().fill('13800000022')
  await expect.element(name()).toHaveValue('许巡检')
  await expect.element(name()).toHaveAttribute('readonly')
  await expect.element(text('保存后将修改许巡检的账号')).toBeVisible()
  await expect.element(post()).toHaveValue('设备巡检')
  await expect.element(text('已分配1个功能')).toBeVisible()
  await button('保存').click()
  await said('添加成功')
  await expect.element(text('许巡检-设备巡检')).toBeVisible()
  expect((await sentTo(update))[0].body).toMatchObject({ userId: 22, mobile: '13800000022' })
  expect(await atServers(world => world.of<Record<number, string[]>>('ownTiles')[22])).toEqual(['我的订单'])
})

test('whoever works at the site already shows what they may do there', async () => {
  await openForm()
  await phone().fill('13800000021')
  await expect.element(tick('扫码')).toBeChecked()
  await expect.element(tick('耗材统计')).not.toBeChecked()
  await tick('耗材统计').click()
  await button('保存').click()
  await said('添加成功')
  // The grants are kept by user and then by site, here user 21 at site 101. The rights held before
  // must still be in the list along with the newly ticked one.
  const rights = await atServers(world => world.of<Record<number, Record<number, number[]>>>('grants')[21][101])
  expect(rights).toEqual([1, 2, 3, 4, 8])
  await button('+添加').click()
  await phone().fill('13800000021')
  await expect.element(tick('耗材统计')).toBeChecked()
  // An unknown number has to clear the boxes too, or the new person would be given the rights of
  // the former one.
  await phone().fill('13911112222')
  await expect.element(tick('扫码')).not.toBeChecked()
})

test.for([
  { former: 'with an account id', answer: {}, isChanged: true },
  {
    former: 'without an account id',
    answer: { body: { code: 0, data: { name: '许巡检', memo: '巡检', roleType: 0 } } },
    isChanged: false,
  },
])('with another number nothing of the former person is left ($former)', async ({ answer, isChanged }) => {
  await openForm()
  await trouble(lookUp, answer)
  await phone().fill('13800000022')
  await expect.element(name()).toHaveValue('许巡检')
  // The notice about changing an account depends on the userId, not on the name: the second case
  // knows the name but has no account to change.
  expect(!!text('保存后将修改许巡检的账号').query()).toBe(isChanged)
  await trouble(lookUp)
  await phone().fill('13911112222')
  await expect.element(name()).toHaveValue('')
  await expect.element(name()).not.toHaveAttribute('readonly')
  await name().fill('林新人')
  await post().fill('巡查')
  await button('保存').click()
  await said('添加成功')
  await expect.element(text('林新人-巡查')).toBeVisible()
  expect((await sentTo(create))[0].body).not.toHaveProperty('userId')
  expect(await sentTo(update)).toEqual([])
})

test('a late answer about a former number is dropped', async () => {
  await openForm()
  const permissions = '/userManagement/getProperUserPermissions'
  const arrive = holdAnswer('get', permissions)
  await phone().fill('13800000022')
  // Waits until the request for the first number is on its way. If the second number were typed
  // earlier, the held answer could be the one for that number.
  await expect.poll(() => sentTo(permissions)).toHaveLength(1)
  await phone().fill('13800000021')
  await expect.element(name()).toHaveValue('何班长')
  await arrive()
  await expect.element(name()).toHaveValue('何班长')
})

// The question is open when the record arrives. With 确认 the record says 1, no administrator, and
// the user's yes wins. With 取消 the record says 0, already an administrator, and the no only
// withdraws the user's own click. The box ends up ticked both times.
test.for([
  ['确认', 1],
  ['取消', 0],
] as const)(
  '%s makes nobody less of an administrator than the record that has come meanwhile',
  async ([answer, roleType]) => {
    await openForm()
    await trouble(lookUp, { body: { code: 0, data: { userId: 22, name: '许巡检', memo: '巡检', roleType } } })
    // Works together with the line above: the altered answer is also held, so the box can be
    // clicked before the record is known.
    const arrive = holdAnswer('get', lookUp)
    await phone().fill('13800000022')
    await tick('设为管理员').click()
    await arrive()
    await expect.element(name()).toHaveValue('许巡检')
    await page.getByRole('button', { name: answer }).click()
    await expect.element(page.getByRole('button', { name: answer })).not.toBeInTheDocument()
    await expect.element(tick('设为管理员')).toBeChecked()
  },
)

test('the rights at the current site can be changed, and the account deleted', async () => {
  await openStaff()
  await text('何班长-保洁班长').click()
  await expect.element(tick('扫码')).toBeChecked()
  await expect.element(tick('耗材统计')).not.toBeChecked()
  await tick('耗材统计').click()
  await button('保存').click()
  await said('修改成功')
  // Being back at the list shows that saving closes the form. The count drops from 2 to 1 once the
  // account is deleted.
  await expect.element(text('已有账号2个')).toBeVisible()
  await text('何班长-保洁班长').click()
  await expect.element(tick('耗材统计')).toBeChecked()
  await button('删除').click()
  await page.getByRole('button', { name: '确定' }).click()
  await said('删除成功')
  await expect.element(text('已有账号1个')).toBeVisible()
})
