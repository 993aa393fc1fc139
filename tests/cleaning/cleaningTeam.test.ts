/*
 * Follows the members of a cleaning team through the pages of managers and cleaners: joining,
 * approval, restrooms, the punch clock and dismissal; a last test checks how an address is
 * stripped for reports. A test goes from the team or the restrooms down into a member or a choice,
 * and what it saves must show on the pages it returns to. Some tests change the stored world or an
 * answer while a page is open, and that step has to come before the click that depends on it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { userGoesBack } from '@/framework/pages'
import { addressWithoutSecrets } from '@/common/secrets'
import { inForeground } from '@/platform/foreground'
import { atServers, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { openAtSite } from '../support/sites'
import type { Membership } from '../../sandbox/people/memberships'

const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const text = (words: string | RegExp) => page.top().getByText(words)
const card = (name: string) => page.top().getByLabelText(name, { exact: true })
const box = (name: string) => page.top().getByRole('checkbox', { name })
const field = (hint: string) => page.top().getByPlaceholder(hint)
const yes = () => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
const openTeam = () =>
  openAtSite('property', '/pages/property/children/index/children/cleaners/index', { urlType: 'property' })
/**
 * The user id of somebody who is not in the team yet. openApp takes it in place of a role such as
 * 'cleaner', and the last check compares it with userId.
 */
const newcomer = 16

afterEach(() => void vi.restoreAllMocks())

test('a new colleague joins, is approved, gets restrooms, clocks in and is dismissed', async () => {
  await openApp('/pages/cleaning/children/mine/children/organManage?districtNumber=600101', newcomer)
  await button('+ 添加').click()
  await field('输入要申请加入的站点编号').fill('600101')
  await button('申请加入').click()
  await said('申请已提交，请耐心等待')

  await openTeam()
  await card('罗师傅').getByText('未审核').click()
  await button('不通过').click()
  await button('确定').click()
  await said('请填写原因')
  // Going back closes just the question for a reason. The colleague is still undecided, so the
  // approval can follow.
  userGoesBack()
  await button('通过').click()
  await said('提交成功')
  await card('罗师傅').getByText('未打卡').click()
  await button('设置').click()
  await box('A座F1-男').click()
  await box('A座F2-女').click()
  await button('确定').click()
  await said('添加成功')
  await expect.element(page.top().getByRole('listitem').filter({ hasText: 'A座F2-女' })).toBeVisible()

  await openApp('/pages/cleaning/children/scan/punchClock?snCode=X1230100001', newcomer)
  await page.top().getByRole('button', { name: '上班打卡' }).click()
  await said('打卡成功！')

  await openTeam()
  await card('罗师傅').getByText('在班').click()
  await text('他的打卡').click()
  await expect.element(text(/上班打卡 \d\d:\d\d:\d\d/)).toBeVisible()
  await expect.element(text('下班打卡 无')).toBeVisible()
  await button('返回').click()
  await text('解约保洁').click()
  await yes()
  await said('解约成功')
  // Somebody who stays is awaited first; otherwise the next line would pass on a list that has not
  // loaded yet.
  await expect.element(card('林阿姨')).toBeVisible()
  await expect.element(card('罗师傅')).not.toBeInTheDocument()
  expect(
    await atServers((world, id) => {
      const works = world.of<Membership[]>('memberships').some(({ userId }) => userId === id)
      // The dismissal has to clear the two restrooms given above as well as the membership, so the
      // lists of user ids are flattened and searched together.
      const cares = [...world.of<Map<number, number[]>>('caretakers').values()].flat().includes(id)
      return { works, cares }
    }, newcomer),
  ).toEqual({ works: false, cares: false })
})

test('a punch clock that was left open overnight begins the next day anew', async () => {
  const now = Date.now()
  await trouble('/my/getDuty', { body: { code: 0, data: { ondutyTime: now, offdutyTime: now, dutyCount: 2 } } })
  await openApp('/pages/cleaning/children/scan/punchClock?snCode=X1230100001', 'cleaner')
  await expect.element(text('今日打卡已完成')).toBeVisible()
  // The answer is exchanged while the app is in the background. The page is not opened again, so
  // the button for clocking in has to come from asking anew on the return to the foreground.
  inForeground.value = false
  await trouble('/my/getDuty', { body: { code: 0, data: null } })
  inForeground.value = true
  await expect.element(page.top().getByRole('button', { name: '上班打卡' })).toBeVisible()
})

test('nobody is asked about the reason for a rejection when a colleague has decided meanwhile', async () => {
  await openTeam()
  await card('沈新来').getByText('未审核').click()
  await button('不通过').click()
  await field('说明不通过的原因').fill('资料不全')
  // The decision falls between opening the question and confirming it, when the page still takes
  // user 15 as undecided. Status 1 counts as approved: afterwards the page offers the dismissal.
  await atServers(world => {
    world.of<Membership[]>('memberships').find(({ userId }) => userId === 15)!.status = 1
  })
  await button('确定').click()
  await said('该保洁员已审核')
  await expect.element(text('解约保洁')).toBeVisible()
  userGoesBack()
  await expect.element(card('沈新来')).toBeVisible()
})

test('restrooms chosen on one floor leave those of the other floors', async () => {
  await openTeam()
  await card('林阿姨').getByText('在班').click()
  const own = page.top().getByRole('listitem').filter({ hasText: 'F' })
  await expect.element(own.first()).toBeVisible()
  const before = own.elements().map(item => item.textContent)
  await button('设置').click()
  await expect.element(box('A座F1-女')).toBeChecked()
  await page.top().getByText('楼座').click()
  await page.top().getByRole('menuitem', { name: 'B座' }).click()
  await expect.element(box('A座F1-女')).not.toBeInTheDocument()
  // These boxes are ticked already, so a click takes them off. Those of A座 are filtered out of
  // sight and must be saved all the same.
  for (const toilet of before.filter(name => name!.startsWith('B座'))) await box(toilet!).click()
  await button('确定').click()
  await said('添加成功')
  const left = before.filter(name => !name!.startsWith('B座'))
  await expect.poll(() => own.elements().map(item => item.textContent)).toEqual(left)
})

test('who goes back before their choice is saved finds it all the same', async () => {
  await openTeam()
  await card('马师傅').getByText('未打卡').click()
  await expect.element(text('尚未分配场所')).toBeVisible()
  await button('设置').click()
  await box('A座F2-女').click()
  // The saving is held until the user has left the page of the choice, so the page below has to
  // take the result from an answer that comes late.
  const arrive = holdAnswer('post', '/property/saveClearingToilets')
  await button('确定').click()
  userGoesBack()
  await arrive()
  await expect.element(text('A座F2-女')).toBeVisible()
})

test('a known number brings its name and takes it away again; a typed name stays', async () => {
  await openTeam()
  await button('添加保洁人员').click()
  await button('确认').click()
  await said('请填写保洁员姓名')
  // As an address book writes it.
  await field('请输入手机号码').fill('138 0000 0015')
  await expect.element(field('请输入真实姓名')).toHaveValue('沈新来')
  await page.top().getByRole('radio', { name: '男' }).click()
  await expect.element(page.top().getByRole('radio', { name: '女' })).toBeChecked()
  await field('请输入手机号码').fill('13911112222')
  await expect.element(field('请输入真实姓名')).toHaveValue('')
  await field('请输入真实姓名').fill('高新人')
  // One digit short, so it is refused and not looked up. That leaves three look-ups: the known
  // number, the new one, and the new one again. The typed name must outlive the last, which finds
  // nobody.
  await field('请输入手机号码').fill('1391111222')
  await button('确认').click()
  await said('请填写保洁员联系手机')
  await field('请输入手机号码').fill('13911112222')
  await expect.poll(() => sentTo('/property/getCleaningInfo')).toHaveLength(3)
  await button('确认').click()
  await said('添加成功')
  await expect.element(card('高新人')).toHaveTextContent('未打卡')
})

test('who looks after a restroom shows on all pages below', async () => {
  await openAtSite('property', '/pages/common/toiletPiping/toiletPiping')
  await button('F1-女 已分配 1 人').click()
  await expect.element(text('林阿姨')).toBeVisible()
  await button('设置').click()
  await box('黄师傅').click()
  await box('徐阿姨').click()
  await button('确定').click()
  await said('保存成功')
  await expect.element(text('场所管理员')).toBeVisible()
  await expect.element(text('徐阿姨')).toBeVisible()
  await button('返回').click()
  await expect.element(button('F1-女 已分配 3 人')).toBeVisible()
  await button('清除全部').click()
  await yes()
  // Clicking the text of the second dialog waits for it; a yes straight after the first could
  // still hit the old dialog.
  await page.getByRole('alertdialog').getByText('确定要这么做吗？').click()
  await yes()
  await said('当前楼座所配置管理人员已被清空')
  await expect.element(button('F1-女 已分配 0 人')).toBeVisible()
})

test('a long press takes cleaners off a restroom, but never before they are known', async () => {
  await openAtSite('property', '/pages/common/toiletPiping/toiletPiping')
  await expect.element(button('F2-男 已分配 2 人')).toBeVisible()
  await trouble('/toilet/queryToiletUser', { status: 500 })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  button('F2-男 已分配 2 人')
    .element()
    .dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  vi.advanceTimersByTime(500)
  await expect.element(text('加载失败')).toBeVisible()
  // After the failed request nobody is known yet, and confirming could save the restroom without
  // its cleaners.
  await expect.element(button('确定')).toBeDisabled()
  vi.advanceTimersByTime(800)
  await trouble('/toilet/queryToiletUser')
  await button('重新加载').click()
  const remove = page.top().getByRole('button', { name: /^移除/ })
  await remove.first().click()
  expect(remove.length).toBe(1)
  // The label is 移除 followed by the name, so cutting two characters leaves the name.
  const left = remove.element().getAttribute('aria-label')!.slice(2)
  await button('新增保洁').click()
  await expect.element(page.top().getByText('已选择：1 人')).toBeVisible()
  await expect.element(box(left)).toBeChecked()
  await button('确定').click()
  await said('保存成功')
  await expect.element(button('F2-男 已分配 1 人')).toBeVisible()
  const [{ body }] = await sentTo('/toilet/saveClearingUsersByToilet')
  // The ids go as one text; digits without a comma mean that a single cleaner is left.
  expect(body).toMatchObject({ no: 'F2-男', userIds: expect.stringMatching(/^\d+$/) })
})

test('a record that travels in an address keeps its identity number out of reports', () => {
  // The field sits in JSON inside an encoded parameter, so it is no plain key and value of the
  // address. Its value becomes ***, while the name and the parameter behind it stay.
  const data = encodeURIComponent(JSON.stringify({ name: '沈新来', idcard: '330106199406153420' }))
  const clean = decodeURIComponent(addressWithoutSecrets(`pages/x?data=${data}&id=7`))
  expect(clean).toBe('pages/x?data={"name":"沈新来","idcard":"***"}&id=7')
})
