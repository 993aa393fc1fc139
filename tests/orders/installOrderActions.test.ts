/*
 * Performs what can be done to an install order from its card: audit, dispatch, cooperation and
 * cancelling. Every test begins with start, which finds an order by state on the servers, opens
 * the list in a role and taps the action on the card. The page is then worked like a user would,
 * and the outcome is read from the request sent, the list or the stored order. Some tests change
 * the order on the servers halfway, to see how a page copes with news it has not heard.
 */
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pageStack } from '@/framework/pages'
import { atServers, eventually, openApp, page, sentTo, type people } from '../support/app'

interface Order {
  id: number
  installOrderNo: string
  orderState: number
  cooperateUser: { userId: number; userName: string }[]
  processOut: { operationTheme: number; memo: string; userName: string }[]
}
const [toAudit, toDispatch, working] = [0, 2, 5]
const folder = '/pages/common/workOrder/installWorkOrder'

const text = (label: string) => page.top().getByText(label, { exact: true })
const submit = () => page.top().getByRole('button', { name: '提交' })
const memo = () => page.top().getByRole('textbox')
const confirm = () => page.getByRole('alertdialog').getByText('确定', { exact: true }).click()
const orderIn = (state: number) =>
  atServers((world, state) => world.of<Order[]>('installOrders').find(order => order.orderState === state)!, state)
/**
 * Reads the order anew at every call, so it can be polled until an action has reached the servers.
 */
const stored = (id: number) =>
  atServers((world, id) => world.of<Order[]>('installOrders').find(order => order.id === id)!, id)

/** Opens an action from the first card that offers it; something may happen while the list is there. */
async function start(action: string, state: number, as: keyof typeof people, meanwhile?: (id: number) => unknown) {
  const order = await orderIn(state)
  await openApp(folder, as)
  const button = page.top().getByRole('button', { name: action }).first()
  await expect.element(button).toBeVisible()
  // Runs when the list has loaded and before the card is tapped, so the card is out of date while
  // the page about to open can still learn of the change.
  await meanwhile?.(order.id)
  await button.click()
  // Makes sure that the first card offering the action belongs to the order found above. Values in
  // a query are strings, hence the conversion.
  await eventually(() => expect(pageStack.at(-1)?.query.id).toBe(String(order.id)))
  await expect.element(page.top().getByText(order.installOrderNo)).toBeVisible()
  return order.id
}

test('a rejection needs a reason and goes out once; the list shows the new state', async () => {
  const id = await start('审核', toAudit, 'auditor')
  await expect.element(submit()).toBeDisabled()
  await text('审核驳回').click()
  await submit().click()
  await expect.element(page.getByText('请输入驳回原因', { exact: true })).toBeVisible()
  await memo().fill('数量不对')
  // The reason must survive a change of mind between the two verdicts.
  await text('审核通过').click()
  await expect.element(memo()).toHaveValue('数量不对')
  await text('审核驳回').click()
  // Taps twice without an await in between. One dialog and one request must come of it.
  submit()
    .element()
    .dispatchEvent(new MouseEvent('click', { bubbles: true }))
  submit()
    .element()
    .dispatchEvent(new MouseEvent('click', { bubbles: true }))
  await confirm()
  await expect.element(page.getByText('操作成功')).toBeVisible()
  await expect.element(page.top().getByRole('article').first()).toHaveTextContent('被驳回')
  // The id is a string because it comes from the query of the page, and '0' is the verdict of a
  // rejection.
  expect((await sentTo('/installOrder/audit')).map(({ body }) => body)).toEqual([
    { id: String(id), auditState: '0', memo: '数量不对' },
  ])
})

test('when somebody was faster, the page says so and keeps what was typed', async () => {
  const id = await start('审核', toAudit, 'auditor')
  // Cancels the order behind the back of the open page, so the verdict below meets a state that no
  // longer allows it.
  await atServers(
    (world, id) => void (world.of<Order[]>('installOrders').find(order => order.id === id)!.orderState = 8),
    id,
  )
  await text('审核通过').click()
  await memo().fill('可以安装')
  await submit().click()
  await confirm()
  await expect.element(page.getByText('工单状态已变更，请刷新后重试')).toBeVisible()
  await expect.element(memo()).toHaveValue('可以安装')
  await expect.element(submit()).toBeEnabled()
  // The list below has heard of it.
  history.back()
  // The memo is still unsent, so leaving asks first. The card then shows 已取消 although nothing was
  // achieved from this page.
  await page.getByRole('button', { name: '离开' }).click()
  await expect.element(page.top().getByRole('article').first()).toHaveTextContent('已取消')
})

test('a dispatcher picks the day and the staff', async () => {
  const id = await start('调度', toDispatch, 'dispatcher')
  await text('去调度').click()
  // What is missing is told one at a time, the day before the staff.
  await submit().click()
  await expect.element(page.getByText('请选择装机日期')).toBeVisible()
  await text('装机日期').click()
  await text('确认').click()
  await submit().click()
  await expect.element(page.getByText('请选择运维人员')).toBeVisible()

  await text('运维人员').click()
  await expect.element(submit()).toBeDisabled()
  await text('周调度').click()
  await text('吴安装').click()
  await submit().click()
  // The latest choice stands first.
  await expect.element(text('吴安装,周调度')).toBeVisible()
  await text('运维人员').click()
  // Tapping a chosen name again takes it out, which leaves 吴安装 alone.
  await text('周调度').click()
  // Who was picked stays in sight when the list shows others.
  await page.top().getByRole('searchbox').fill('周调度')
  await userEvent.keyboard('{Enter}')
  await page.top().getByLabelText('移除吴安装').click()
  await expect.element(submit()).toBeDisabled()
  // Going back gives up the changes made in the picker, so both names are on the form as they were
  // submitted before.
  await page.top().getByLabelText('返回').click()
  await expect.element(text('吴安装,周调度')).toBeVisible()
  await submit().click()
  await confirm()
  await eventually(async () => expect((await stored(id)).orderState).toBe(3))
  const [{ body }] = await sentTo('/installOrder/dispatch')
  // Arrays must agree in length here, so the empty object stands for a second person whose details
  // do not matter. The number 7 in first place is 吴安装, the latest choice.
  expect(body).toMatchObject({ auditState: '1', memo: '', cooperateUser: [], maintenanceUser: [{ userId: 7 }, {}] })
})

test('who works on an order chooses anew who helps, beside those whom others have just chosen', async () => {
  // The helper is added after the list has loaded, so only a page that fetches the order itself
  // can know of 新来的.
  await start('装机协同', working, 'installer', id =>
    atServers((world, id) => {
      const [order] = world.of<Order[]>('installOrders').filter(order => order.id === id)
      order.cooperateUser = [{ userId: 8, userName: '新来的' }]
    }, id),
  )
  await expect.element(text('吴安装')).toBeVisible()
  await text('协同人员').click()
  await expect.element(page.top().getByRole('checkbox', { name: '赵运维' })).not.toBeChecked()
  await text('赵运维').click()
  // The first tap closes the picker, the second sends the page.
  await submit().click()
  await submit().click()
  await confirm()
  // The newly chosen helper comes first and 新来的 is kept behind. Sending the choice alone would
  // wipe out what somebody else had just added.
  await eventually(async () =>
    expect((await sentTo('/installOrder/installAndCooperate'))[0].body).toMatchObject({
      maintenanceUser: [{ userName: '吴安装' }],
      cooperateUser: [{ userName: '赵运维', mobile: '13800000004' }, { userName: '新来的' }],
    }),
  )
})

test('an application is given up for one of the reasons, or for another that must be told', async () => {
  const id = await start('取消', toAudit, 'agent')
  await expect.element(submit()).toBeDisabled()
  await text('客户取消安装').click()
  await expect.element(submit()).toBeEnabled()
  // A ready-made reason is enough by itself; this one blocks 提交 until the memo has words.
  await text('其他原因').click()
  await expect.element(submit()).toBeDisabled()
  await memo().fill('站点关闭')
  await submit().click()
  await expect.element(page.getByText('取消后数据将不可恢复，您确定要取消申请吗？')).toBeVisible()
  await confirm()
  await eventually(async () => expect((await stored(id)).orderState).toBe(8))
  // The log grows at its end, so the last entry is the one that this cancelling wrote.
  expect((await stored(id)).processOut.at(-1)).toMatchObject({ operationTheme: 11, memo: '站点关闭' })
})
