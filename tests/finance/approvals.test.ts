// Who decides on applications, and what waits for them.
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openPage, topPage, userGoesBack } from '@/framework/pages'
import { atServers, eventually, openApp, page, said, sentTo, trouble } from '../support/app'

const text = (words: string | RegExp) => page.top().getByText(words, { exact: true })
const button = (name: string | RegExp) => page.top().getByRole('button', { name, exact: true })
const agents = ['浙江洁云设备服务有限公司', '上海净界科技有限公司']
/**
 * Waits until the path of the top page ends in the given words, so both a folder's index and a
 * page's bare name will do.
 */
const at = (path: string) => eventually(() => expect(topPage.value!.path).toMatch(new RegExp(`${path}$`)))

test('people of several companies can be put in charge; nobody is put out by accident', async () => {
  await openApp('/pages/index/index', 'agent')
  // The page is opened directly below, without a wait, so the account with its company must be in
  // storage first.
  await eventually(() => expect(localStorage.getItem('accountInfo')).toContain(agents[0]))
  openPage('/pages/common/paymentManage/workFlowSet')
  await button('移除冯财务').click()
  // With 冯财务 gone nobody is left for finance, and such a workflow cannot be submitted.
  await expect.element(button('提交')).toBeDisabled()
  await button('添加财务人员办理').click()
  await text('孙审核').click()
  await page.top().getByPlaceholder(/搜索/).fill('师傅')
  await userEvent.keyboard('{Enter}')
  await eventually(async () => expect((await sentTo('/agentUser/queryList')).at(-1)!.body.name).toBe('师傅'))
  await button(agents[0]).click()
  await text(agents[1]).click()
  await at('userList')
  // Turning to the second company keeps the name that was searched for. 孙审核, chosen under the
  // first company, must outlast both the search and this change.
  await eventually(async () =>
    expect((await sentTo('/agentUser/queryList')).at(-1)!.body).toEqual({ agentId: 2, name: '师傅' }),
  )
  await text('钱师傅').click()
  await button('提交').click()
  await at('workFlowSet')
  await page.top().getByRole('switch').click()
  // Unsaved changes hold the user back with a question. After the successful submit further down,
  // the same step leaves without one.
  userGoesBack()
  await page.getByRole('alertdialog').getByText('继续填写').click()
  // A refusal must not lose the edits, since the second submit sends them without anything being
  // entered again.
  await trouble('/workFlowSet/update', { body: { code: 1, err: '系统繁忙' } })
  await button('提交').click()
  await said('系统繁忙')
  await trouble('/workFlowSet/update')
  await button('提交').click()
  await said('操作成功')
  userGoesBack()
  await at('index')
  const [kept] = await atServers(world =>
    world.of<{ id: number; departAuditSwitch: number; financeUser: { userName: string }[] }[]>('workflows'),
  )
  // Both chosen people are kept though they come from different companies, the one chosen last
  // standing first.
  expect(kept).toMatchObject({
    id: 71,
    departAuditSwitch: 0,
    financeUser: [{ userName: '钱师傅' }, { userName: '孙审核' }],
  })
})

test('under the name of one company nobody changes the people of another', async () => {
  await openApp('/pages/index/index', 'agent')
  await eventually(() => expect(localStorage.getItem('accountInfo')).toContain(agents[0]))
  openPage('/pages/common/paymentManage/workFlowSet')
  await expect.element(text('冯财务')).toBeVisible()
  await button('移除李代理').click()
  // The people of the second company cannot be loaded. The page must then show none rather than
  // keep those of the first, and must not allow a submit.
  await trouble('/workFlowSet/getWorkFlowByAgentId', { body: { code: 1, err: '系统繁忙' } })
  // The first answer keeps both the company and the edit, so the second round can start from the
  // same button. The second answer gives up the edit and changes the company.
  for (const answer of ['继续填写', '放弃']) {
    await expect.element(text('冯财务')).toBeVisible()
    await button(agents[0]).click()
    await text(agents[1]).click()
    await page.getByRole('alertdialog').getByText(answer, { exact: true }).click()
  }
  await expect.element(button(agents[1])).toBeVisible()
  await expect.element(button('重新加载')).toBeVisible()
  expect(text('冯财务').query()).toBeNull()
  await expect.element(button('提交')).toBeDisabled()
  await trouble('/workFlowSet/getWorkFlowByAgentId')
  await button('重新加载').click()
  await button('提交').click()
  await said('操作成功')
  // One update in all, and for company 2: the removal of 李代理 was never sent for company 1.
  expect((await sentTo('/workFlowSet/update')).map(({ body }) => body.agentId)).toEqual([2])
})

test('a company for which nobody decides yet gets somebody', async () => {
  await openApp('/pages/index/index', 'agent')
  await eventually(() => expect(localStorage.getItem('accountInfo')).toContain(agents[0]))
  await trouble('/workFlowSet/getWorkFlowByAgentId', { body: { code: 0, data: null } })
  openPage('/pages/common/paymentManage/workFlowSet')
  await button('添加财务人员办理').click()
  await text('孙审核').click()
  // This button belongs to the list of people and only takes over the choice. The one further
  // down, on the workflow page, sends it.
  await button('提交').click()
  await at('workFlowSet')
  userGoesBack()
  await page.getByRole('alertdialog').getByText('继续填写').click()
  await button('提交').click()
  await said('操作成功')
  const [{ body }] = await sentTo('/workFlowSet/update')
  // The servers gave no workflow to start from, so the company and the switch in the request must
  // come from the page itself.
  expect(body).toMatchObject({ agentId: 1, departAuditSwitch: 0, financeUser: [{ userName: '孙审核' }] })
})

test('only who manages workflows finds them', async () => {
  await openApp('/pages/common/paymentManage/index', 'auditor')
  // Waits for a neighbouring entry first. Otherwise the missing one could just not have been drawn
  // yet.
  await expect.element(page.top().getByText('开票管理')).toBeVisible()
  expect(text('工作流管理').query()).toBeNull()
  await openApp('/pages/common/paymentManage/index', 'agent')
  await expect.element(text('工作流管理')).toBeVisible()
})

/**
 * The access path ends in id=, to which the id of the row is added. Fields in more come last and
 * so replace the ones above, as the path of the ninth row does.
 */
const item = (id: number, state: number, more = {}) => ({
  ...{ id, state, flowName: `第${id}件`, createTime: '2026-03-01  08:00:00', readFlag: 0 },
  accessPath: '/pages/common/paymentManage/invoiceManage/invoiceDetail?id=',
  ...more,
})

test('an inbox tells how far each thing has come, and opens nothing but pages of the app', async () => {
  const open = vi.spyOn(window, 'open')
  const rows = [0, 1, 2, 3, 4, 5, 6, 7].map(state => item(state + 1, state))
  rows.push(item(9, 0, { accessPath: 'javascript:alert(1)//' }))
  // Whatever code comes beside an empty list.
  await trouble('/myHandle', { body: { code: 1, rows: [] } })
  await openApp('/pages/common/handle/handle', 'auditor')
  await expect.element(page.top().getByText('暂无数据').first()).toBeVisible()
  await trouble('/myHandle', { body: { rows } })
  // A count over 999 is cut to 999+, and a count of 0 leaves the bare name of the tab, which the
  // exact match proves.
  await trouble('/getMyMarks', { body: { code: 0, data: { toBeProcessed: 1000, makeaCopyFor: 0 } } })
  await openApp('/pages/common/handle/handle', 'auditor')
  await expect.element(page.top().getByRole('tab', { name: '待处理(999+)' })).toBeVisible()
  await expect.element(page.top().getByRole('tab', { name: '抄送我', exact: true })).toBeVisible()
  const states = () =>
    [...document.querySelectorAll('.page.top .handle-item > span')].map(({ textContent }) => textContent)
  // Builds the words for states 1 to 6 in order: odd ones are passes, even ones refusals, so state
  // 3 gives 2次审核通过. State 0 is still waiting and state 7 has no words.
  const passes = [1, 2, 3].flatMap(nth => [`${nth}次审核通过`, `${nth}次审核不通过`])
  await eventually(() => expect(states()).toEqual(['待审核', ...passes, '', '待审核']))

  await button(/^第9件/).click()
  await said('该功能暂未开放')
  expect(open).not.toHaveBeenCalled()
  await button(/^第1件/).click()
  await at('invoiceDetail')
  // The state of the row is handed on beside its id, although the access path names only the id.
  expect(topPage.value!.query).toEqual({ id: '1', state: '0' })
})
