/*
 * Tests the rules that make cleaning tasks: the line that sums one up, the form that writes it and
 * the switch that publishes it. Page tests start from the list or the form, pass through the
 * picker for restrooms or cleaners where needed, and compare the page, the request or the stored
 * rule with what was chosen. Several change the stored world in between, as a colleague would, to
 * see that a page neither keeps nor sends back stale data. They find rules by the names that the
 * simulated world starts with.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { topPage } from '@/framework/pages'
import { makeCurrent } from '@/store/lifecycle'
import { summary, type Rule } from '@/pages/property/children/index/children/task/rules'
import type { Rule as StoredRule } from '../../sandbox/people/tasks'
import { answered, atServers, eventually, holdAnswer, page, said, sentTo, trouble } from '../support/app'
import { openAtSite } from '../support/sites'

const folder = '/pages/property/children/index/children/task'
const saving = '/PropertyAssignmentParam/addPropertyAssignmentParam'
const top = () => page.top()
const button = (name: string) => top().getByRole('button', { name, exact: true })
const at = (name: string) => eventually(() => expect(`/${topPage.value!.path}`).toBe(`${folder}/${name}`))
const ruleNamed = (name: string) =>
  atServers((world, name) => world.of<StoredRule[]>('taskRules').find(rule => rule.nickName === name), name)

afterEach(() => void vi.restoreAllMocks())

const rule = (more: Partial<Rule>): Rule => ({ typeId: 1, nickName: '', touchoffType: 1, ...more })
const hours = { touchoffTime: '09:00', touchoffEndtime: '18:00' }
// Seven days read 每天 whatever their order; fewer are sorted, so '3,1' gives 一三, and 7 is 日.
// Trigger 1 shows hours and days, while 0 and 3 show people and minutes, with 0人 where no count is
// given. Kind 21 leaves the restrooms out although toiletIds holds two. The separators | and ｜
// differ by case and are compared exactly.
test.for<[Rule, string]>([
  [rule({ ...hours, touchoffDate: '1,2,3,4,5,6,7', toiletIds: '4,5' }), '09:00至18:00 | 每天｜2个厕所'],
  [rule({ ...hours, touchoffDate: '7,1,2,3,4,5,6', toiletIds: '4' }), '09:00至18:00 | 每天｜1个厕所'],
  [rule({ ...hours, touchoffDate: '3,1', toiletIds: '4' }), '09:00至18:00 | 每周一三｜1个厕所'],
  [rule({ touchoffTime: null, touchoffDate: '', toiletIds: '4' }), '1个厕所'],
  [rule({ touchoffType: 0, touchoffCount: 30, timingTime: 20, toiletIds: '4' }), '30人｜20分钟｜1个厕所'],
  [rule({ touchoffType: 3, timingTime: 20, toiletIds: '' }), '0人 | 20分钟'],
  [rule({ typeId: 21, ...hours, touchoffDate: '7', toiletIds: '1,2' }), '09:00至18:00 | 每周日'],
])('the line below a rule tells when it makes tasks, and for how many: %#', ([rule, line]) =>
  expect(summary(rule)).toBe(line),
)

test('a rule is written for some restrooms, and comes back as it was', async () => {
  await openAtSite('property', `${folder}/taskSet`)
  await button('+ 添加').first().click()
  await at('editTaskSet')
  // The form names one lack at a time: first the name, then the number of people for a rule by
  // visitors, and the restrooms last.
  await button('保存').click()
  await said('请输入任务名称')
  await top().getByPlaceholder('请输入任务名称').fill('午间清洁')
  await top().getByRole('radio', { name: '按人流量' }).click()
  await button('保存').click()
  await said('请修改触发人数')
  await top().getByRole('spinbutton').first().fill('40')
  await top().getByRole('spinbutton').last().fill('15')
  await button('保存').click()
  await said('请指定厕所')

  await button('设置').click()
  await top().getByRole('checkbox', { name: 'A座F2-男' }).click()
  await top().getByRole('checkbox', { name: 'B座F1-女' }).click()
  await button('确定').click()
  await expect.element(top().getByText('已选择2个位置')).toBeVisible()
  // Whoever chooses again begins with these, also where a filter hides one.
  await button('设置').click()
  await top().getByRole('button', { name: '楼座' }).click()
  // This hides the choice made in B座. A picker that kept just what it shows would end with 2
  // places instead of 3.
  await top().getByRole('menuitem', { name: 'A座', exact: true }).click()
  await top().getByRole('checkbox', { name: 'A座F1-男' }).click()
  await button('确定').click()
  await expect.element(top().getByText('已选择3个位置')).toBeVisible()
  await top().getByRole('checkbox', { name: '是否立即发布' }).click()
  await button('保存').click()
  await said('保存成功')
  const [{ body }] = await sentTo(saving)
  // The ids go in the order of choosing, so the one from the second visit is last. A new rule has
  // an empty id, and one triggered by visitors still carries all seven days.
  expect(body).toMatchObject({
    id: '',
    typeId: 1,
    touchoffType: 0,
    touchoffCount: 40,
    timingTime: 15,
    touchoffDate: '1,2,3,4,5,6,7',
    toiletIds: '101121,101212,101111',
    toiletNames: '',
    announce: 1,
    districtId: 101,
  })

  await at('taskSet')
  await top().getByText('午间清洁').click()
  await expect.element(top().getByRole('spinbutton').first()).toHaveValue('40')
  await top().getByRole('radio', { name: '一次' }).click()
  // Cancelling keeps the trigger and the count of 40. Confirming the same question below empties
  // the choice of restrooms.
  await page.getByRole('button', { name: '取消' }).click()
  await expect.element(top().getByRole('spinbutton').first()).toHaveValue('40')
  await top().getByRole('radio', { name: '一次' }).click()
  await expect.element(page.getByText('切换触发条件，需重新指定厕所')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.element(top().getByText('已选择0个位置')).toBeVisible()
  await button('删除项目').click()
  await page.getByRole('button', { name: '确定' }).click()
  await said('删除成功')
  expect(await ruleNamed('午间清洁')).toBeUndefined()
})

test('a weekly rule without days does not turn into one for every day, nor keeps the minutes of a former trigger', async () => {
  await atServers(world => {
    const rule = world.of<StoredRule[]>('taskRules').find(({ nickName }) => nickName === '早间保洁')!
    Object.assign(rule, { touchoffDate: '', timingTime: 20 })
  })
  await openAtSite('property', `${folder}/taskSet`)
  await top().getByText('早间保洁').click()
  await expect.element(top().getByRole('radio', { name: '每周' })).toBeChecked()
  await top().getByRole('checkbox', { name: '周二' }).click()
  await button('保存').click()
  await said('保存成功')
  // Had the empty days been read as all seven, the click on 周二 would have taken that day out and
  // left the other six. The 20 minutes do not belong to a timed rule and must go out empty.
  expect(await ruleNamed('早间保洁')).toMatchObject({
    touchoffDate: '2',
    touchoffTime: '09:00',
    timingTime: '',
    createId: 2,
  })
})

test('who confirms the restrooms of a rule as they are leaves without a question', async () => {
  await openAtSite('property', `${folder}/taskSet`)
  await top().getByText('早间保洁').click()
  await button('设置').click()
  // Nothing was ticked, so this must not count as a change. If it did, leaving would raise a
  // question and the page would not get back to taskSet.
  await button('确定').click()
  await at('editTaskSet')
  await button('返回').click()
  await at('taskSet')
})

test('a rule keeps its restrooms when the servers say nothing of them, and names no others', async () => {
  await openAtSite('property', `${folder}/taskSet`)
  await top().getByText('早间保洁').click()
  const names = top().getByRole('listitem')
  // The names have to be seen once before; otherwise the empty list further down would prove
  // nothing.
  await eventually(() => expect(names.elements()).not.toHaveLength(0))
  // Asked for the chosen restrooms, the servers answer null. The choice itself still counts, so
  // the number stays above zero, but no name is shown, not even one of the former choice.
  await trouble('/PropertyAssignmentParam/getToiletByIds', { body: { code: 0, data: null } })
  await button('设置').click()
  await top().getByRole('checkbox', { name: '全选' }).click()
  await button('确定').click()
  await at('editTaskSet')
  await eventually(() => expect(names.elements()).toHaveLength(0))
  await expect.element(top().getByText(/^已选择[1-9]\d*个位置$/)).toBeVisible()
})

test('publishing and changing a rule put nothing back that a colleague has changed', async () => {
  const change = (more: Partial<StoredRule>) =>
    atServers((world, more) => {
      Object.assign(
        world.of<StoredRule[]>('taskRules').find(({ nickName }) => nickName === '早间保洁')!,
        more,
      )
    }, more)
  await openAtSite('property', `${folder}/taskSet`)
  const published = top().getByRole('switch', { name: '早间保洁' })
  await expect.element(published).toBeChecked()
  // The page has loaded by now and knows the old hours and restrooms. A switch that sent its own
  // copy would overwrite 07:00 and 101111, yet just announce may change.
  await change({ touchoffTime: '07:00', toiletIds: '101111' })
  await published.click()
  await said('取消发布成功')
  expect(await ruleNamed('早间保洁')).toMatchObject({ touchoffTime: '07:00', toiletIds: '101111', announce: 0 })
  await expect.element(top().getByText(/^07:00至/)).toBeVisible()

  await change({ touchoffType: 0, touchoffCount: 30, timingTime: 20 })
  await top().getByText('早间保洁').click()
  await expect.element(top().getByRole('spinbutton').last()).toHaveValue('20')
  await top().getByRole('radio', { name: '定时' }).click()
  // Confirming the new trigger drops the chosen restrooms, so one has to be picked again before
  // the rule can be saved.
  await page.getByRole('button', { name: '确定' }).click()
  await button('设置').click()
  await top().getByRole('checkbox', { name: 'A座F2-男' }).click()
  await button('确定').click()
  await button('保存').click()
  await said('保存成功')
  // Each timed task would be late after the minutes of the former trigger.
  expect(await ruleNamed('早间保洁')).toMatchObject({ touchoffType: 1, touchoffCount: '', timingTime: '' })
})

test('a rule about cleaners names some of the team', async () => {
  await openAtSite('property', `${folder}/editTaskSet`, { title: '人员巡检', typeId: 21 })
  expect(top().getByRole('radio', { name: '按人流量' }).query()).toBeNull()
  await button('设置').click()
  await expect.element(top().getByText('已分配人数/总人数：0 / 5')).toBeVisible()
  await button('确定').click()
  await said('请选择保洁员后再提交')
  await top().getByRole('checkbox', { name: '黄师傅' }).click()
  await button('确定').click()
  await expect.element(top().getByText('黄师傅(男)')).toBeVisible()
  await button('设置').click()
  await top().getByRole('checkbox', { name: '徐阿姨' }).click()
  await button('确定').click()
  await expect.element(top().getByText('已选择2个保洁员')).toBeVisible()

  // One of them is dismissed.
  await atServers((world, _, { accounts }) => {
    const { userId } = accounts(world).find(({ name }) => name === '徐阿姨')!
    const team = world.of<{ userId: number }[]>('memberships')
    // The cleaner has to be in the team here: with no match findIndex gives -1, and splice would
    // take out the last member.
    team.splice(
      team.findIndex(one => one.userId === userId),
      1,
    )
  })
  // The picker holds the choice against the team of now, drops the one who has gone and says so.
  // Confirming hands back the one who is left.
  await button('设置').click()
  await said('已选择的1项已不存在')
  await button('确定').click()
  await expect.element(top().getByText('已选择1个保洁员')).toBeVisible()
  await top().getByPlaceholder('请输入任务名称').fill('每日巡检')
  await button('保存').click()
  await said('保存成功')
  expect((await sentTo(saving)).at(-1)!.body).toMatchObject({ touchoffType: 1, touchoffCount: '', timingTime: '' })
})

test('a switch shows what the servers hold', async () => {
  await openAtSite('property', `${folder}/taskSet`)
  const published = top().getByRole('switch', { name: '早间保洁' })
  const upkeep = top().getByRole('switch', { name: '更换电池' })
  await expect.element(published).toBeChecked()
  // The refusal must leave the switch on, as the stored rule is still published. Once it is
  // lifted, the same click turns the switch off.
  await trouble(saving, { body: { code: 1, err: '该厕所正在维修' } })
  await published.click()
  await said('该厕所正在维修')
  await expect.element(published).toBeChecked()
  await answered()
  await trouble(saving)
  await published.click()
  await said('取消发布成功')
  await expect.element(published).not.toBeChecked()
  expect(await ruleNamed('早间保洁')).toMatchObject({ announce: 0 })
  await upkeep.click()
  await said('取消发布成功')
  await expect.element(upkeep).not.toBeChecked()

  // A colleague has deleted the rule meanwhile.
  await atServers(world => void world.of<StoredRule[]>('taskRules').splice(0))
  // The list still shows the rule, but the world holds none. The click brings that to light, and
  // the row has to go.
  await published.click()
  await said('该任务设置已被删除')
  await expect.element(published).not.toBeInTheDocument()
})

test('a switch turns, and turns back, before the list comes anew, and so does the next', async () => {
  await openAtSite('property', `${folder}/taskSet`)
  const switches = ['更换电池', '纸道清理'].map(name => top().getByRole('switch', { name }))
  await expect.element(switches[0]).toBeChecked()
  // With the reload of the list held back, a switch has to turn on the answer to its own saving.
  // The second one is turned while that reload is still out, and then the first is turned back
  // from its new state.
  const arrive = holdAnswer('post', '/PropertyAssignmentParam/queryPropertyAssignmentParamList')
  for (const one of switches) {
    await one.click()
    await said('取消发布成功')
    await expect.element(one).not.toBeChecked()
  }
  await switches[0].click()
  await said('发布成功')
  await expect.element(switches[0]).toBeChecked()
  await arrive()
})

test('where devices hang on the wall, no rule is added', async () => {
  await openAtSite('property', `${folder}/taskSet`, { site: { installType: 1 } })
  await button('+ 添加').first().click()
  await said('设备属于厕墙安装，不支持该功能')
  await at('taskSet')
  // The next site's record says nothing of that.
  makeCurrent({ id: 102, districtName: '西湖断桥公园' })
  // The new record has no installType. If the 1 of the former site were carried over, this click
  // would bring the notice again instead of the form.
  await button('+ 添加').first().click()
  await at('editTaskSet')
})
