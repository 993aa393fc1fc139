// Faults of devices, as agents and operation staff follow them until they are mended.
import { expect, test } from 'vitest'
import { topPage } from '@/framework/pages'
import type { MaintenanceAssignment } from '../../sandbox/sites/faults'
import { answered, atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { openAtSite } from '../support/sites'

const update = '/maintenanceAssignment/updateMaintenanceAssignment'
const list = '/maintenanceAssignment/queryMaintenanceAssignmentByAgent'
const cards = () => [...document.querySelectorAll<HTMLElement>('.page.top .card')]
const confirm = () => page.getByRole('button', { name: '确定' }).click()
/**
 * Reads the record at the servers, so that a stored change can be told from one that is merely
 * displayed. In the records 5 means mended and 0 open. An unknown id fails.
 */
const statusOf = (id: number) =>
  atServers(
    (world, id) => world.of<MaintenanceAssignment[]>('maintenanceAssignments').find(fault => fault.id === id)!.status,
    id,
  )
const asked = async () => (await sentTo(list)).map(({ body }) => [body.page, body.status])

test('an agent narrows the faults of their site, and a refused change does not show as done', async () => {
  await openAtSite('agent', '/pages/agent/children/index/children/fault/index')
  const top = page.top()
  await eventually(() => expect(cards().length).toBeGreaterThan(9))
  // Both states are ticked at first, so this tap takes the mended faults away and leaves the open
  // ones.
  await top.getByRole('checkbox', { name: '已解决' }).click()
  await eventually(() => expect(cards().every(card => card.textContent.includes('待解决'))).toBe(true))
  await top.getByRole('checkbox', { name: '待解决' }).click()
  await top.getByRole('checkbox', { name: '已解决' }).click()
  // Each change of the filter begins again at page 1. The list is asked for mended faults with
  // status 1, although the records themselves hold 5.
  await eventually(async () => expect((await asked()).at(-1)).toEqual([1, 1]))
  await top.getByRole('checkbox', { name: '待解决' }).click()

  const first = top.getByRole('button', { name: '待解决', exact: true }).first()
  await trouble(update, { body: { code: 1, err: '' } })
  await first.click()
  await confirm()
  await said('标记失败')
  // After the refusal the button must still offer the old state; the card may change only when the
  // servers have agreed.
  await expect.element(first).toBeVisible()
  expect(cards()[0].textContent).toContain('待解决')
  await trouble(update, {})
  await first.click()
  await confirm()
  await said('标记成功')
  await eventually(() => expect(cards()[0].textContent).toContain('已解决'))
  expect(await statusOf(5000)).toBe(5)
  // It was not mended after all.
  await top.getByRole('button', { name: '已解决', exact: true }).first().click()
  await expect.element(page.getByText('标记为“待解决”?')).toBeVisible()
  await confirm()
  await said('标记成功')
  expect(await statusOf(5000)).toBe(0)
})

test('a second fault is marked while the first is still on its way', async () => {
  await openAtSite('agent', '/pages/agent/children/index/children/fault/index')
  // The locator is evaluated anew at each use. The first card keeps its label while its answer is
  // held, so nth(1) is still the second card; had the label changed already, it would be the
  // third.
  const marks = page.top().getByRole('button', { name: '待解决', exact: true })
  const release = holdAnswer('post', update)
  for (const nth of [0, 1]) {
    await marks.nth(nth).click()
    await confirm()
  }
  await eventually(() => expect(cards()[1].textContent).toContain('已解决'))
  await release()
  await eventually(() => expect(cards()[0].textContent).toContain('已解决'))
})

test('what operation staff have mended leaves their list, and a mended fault stays so', async () => {
  await atServers(world => {
    const faults = world.of<MaintenanceAssignment[]>('maintenanceAssignments')
    // Keeps the first fault and replaces all the others with one mended copy of the second. That
    // leaves one open fault and one with id 9 and status 5.
    faults.splice(1, faults.length, { ...faults[1], id: 9, status: 5 })
  })
  await openApp('/pages/index/index', 'operation')
  const mark = page.top().getByRole('button', { name: '待解决', exact: true })
  // Here the servers give a reason, and that text is shown to the user. The fault stays in the
  // list.
  await trouble(update, { body: { code: 1, err: '已派单' } })
  await mark.click()
  await confirm()
  await said('已派单')
  expect(cards()).toHaveLength(1)
  await answered()
  await trouble(update, {})
  await mark.click()
  await confirm()
  await said('标记成功')
  await expect.element(page.top().getByText('暂无故障')).toBeVisible()

  await page.top().getByRole('tab', { name: '已解决' }).click()
  // The fault just mended and the one with id 9.
  await eventually(() => expect(cards()).toHaveLength(2))
  await page.top().getByRole('button', { name: '已解决', exact: true }).first().click()
  // Operation staff cannot reopen a mended fault: the tap does not even ask for confirmation.
  expect(document.querySelector('[role=alertdialog]')).toBeNull()
  await page.top().getByText('X1230100001').first().click()
  await eventually(() =>
    expect(topPage.value).toMatchObject({
      path: 'pages/common/device/children/deviceList',
      query: { snCode: 'X1230100001' },
    }),
  )
})
