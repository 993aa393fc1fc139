/*
 * Drives a site's list of user reports in the browser, from handling and answering a report to
 * opening its machine, and checks two pure helpers at the end. The tests shape the servers' world
 * through makeNew or trouble, tap what is on the top page, then compare what the screen says with
 * what sentTo finds at the endpoints. Reports are made new before openAtSite, so that the list
 * already loads them that way. Where a test stops the clock, it has to advance it by hand.
 */
import { expect, test, vi } from 'vitest'
import { goBack, pageStack, topPage } from '@/framework/pages'
import { monthsFrom, plain } from '@/pages/common/userUpload/report'
import { atServers, eventually, page, said, sentTo, trouble } from '../support/app'
import { openAtSite } from '../support/sites'

const list = '/pages/common/userUpload/userUpload'
const card = (nth = 0) => page.top().getByRole('article').nth(nth)
/**
 * Without exact, a name matches as a part too: 开锁 would also find 同意协议并开锁.
 */
const button = (name: string) => page.top().getByRole('button', { name, exact: true })

test('a report is handled, then answered; the lists follow', async () => {
  await openAtSite('property', list)
  await expect.element(card()).toBeVisible()
  // Read now, since the card leaves this list once handled; the text finds the same report under
  // the other tab.
  const serial = card().getByText(/^SN:/).element().textContent!
  await card().getByText('回复用户').click()
  await said('该问题尚未得到处理，不能回复')
  await card().getByText('处理完成').click()
  // Two quick taps must still send a single request, which is counted below.
  await button('确认').dblClick()
  await said('处理成功')
  await eventually(() => expect(`/${topPage.value?.path}`).toBe(list))
  expect(await sentTo('/report/insertHandleOrReplyByReportId')).toHaveLength(1)
  await expect.element(page.top().getByText(serial)).not.toBeInTheDocument()

  await page.top().getByRole('tab', { name: '已处理' }).click()
  // A locator searches anew at each use, so it still finds the card after the way to the replies
  // and back.
  const handled = page.top().getByRole('article').filter({ hasText: serial })
  // Whatever code comes beside an empty list.
  await trouble('/report/queryHandleOrReplyByReportId', { body: { code: 1, rows: [] } })
  await handled.getByText('未回复').click()
  await expect.element(page.top().getByText('暂无出回复记录，请添加')).toBeVisible()
  await trouble('/report/queryHandleOrReplyByReportId')
  await button('+添加').click()
  await page.top().getByRole('textbox').fill('  ')
  await expect.element(button('确认')).toBeDisabled()
  await page.top().getByRole('textbox').fill('已补纸，感谢反馈')
  await button('确认').click()
  await expect.element(page.top().getByText('已补纸，感谢反馈')).toBeVisible()
  await button('返回').click()
  await expect.element(handled.getByText('查看回复>')).toBeVisible()
})

/** The list is one of this month. */
const makeNew = (change = {}) =>
  atServers((world, change) => {
    // This function travels to the servers as source text, so the change must come in as an
    // argument. createTime stands last and wins over one in the change.
    const now = { ...change, createTime: Date.now() }
    for (const report of world.of<object[]>('userReports')) Object.assign(report, now)
  }, change)

test('an urgent report opens its machine, whether it names a problem or not, and tells how that ended', async () => {
  await makeNew({ context: null })
  await openAtSite('property', list)
  // The agreement is there before the first tap.
  await eventually(async () => expect(await sentTo('/userProtocol/getContent')).toHaveLength(1))
  const urgent = page.top().getByRole('article').filter({ hasText: '用户紧急上报' }).first()
  await urgent.getByRole('button', { name: '开锁', exact: true }).click()
  await expect.element(page.getByText('按键开锁仅在用户上报当日有效。')).toBeVisible()
  // The finger scrolls its text, not the list behind it.
  expect(topPage.value!.window.pull).toBeUndefined()
  // Only these two stop; Date and animation frames go on. The page and the dialog have opened in
  // real time by then.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await page.getByText('同意协议并开锁').click()
  await expect.element(page.getByText('下达开锁指令成功')).toBeVisible()
  await atServers(world => world.happen('unlocked'))
  vi.advanceTimersByTime(1500)
  await expect.element(page.getByText('开锁中')).toBeVisible()
  vi.advanceTimersByTime(10_000)
  await expect.element(page.getByText('开锁成功')).toBeVisible()
})

test('who leaves while a machine is being opened hears whether that one has', async () => {
  await makeNew()
  await openAtSite('property', list)
  await button('开锁').first().click()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await page.getByText('同意协议并开锁').click()
  await expect.element(page.getByText('下达开锁指令成功')).toBeVisible()
  await atServers(world => world.happen('unlocked'))
  goBack()
  // The 1500 and 10,000 ms of the test before in one go. The async form lets promises settle
  // between timers, so timers set after an answer can run too.
  await vi.advanceTimersByTimeAsync(11_500)
  await expect.element(page.getByText(/^X\d+：开锁成功$/)).toBeVisible()
})

test('a machine can be opened while another is being opened', async () => {
  await makeNew()
  await openAtSite('property', list)
  const open = button('开锁')
  const agree = () => page.getByText('同意协议并开锁').click()
  await trouble('/hardware/command', { silent: true })
  for (const nth of [0, 1]) {
    await open.nth(nth).click()
    await agree()
    await expect.element(open.nth(nth)).toBeDisabled()
  }
  await eventually(async () => expect(await sentTo('/hardware/command')).toHaveLength(2))
})

test('what was reported last month is found there; what belongs to the former month goes at once', async () => {
  await openAtSite('property', list)
  await expect.element(card()).toBeVisible()
  await trouble('/report/listByPage', { delay: 300 })
  await button('上个月').click()
  // Looks once, without retrying: the old cards must be gone before the delayed answer comes.
  expect(page.top().getByRole('article').elements()).toHaveLength(0)
  await button('上个月').click()
  await expect.poll(async () => (await sentTo('/report/listByPage')).length).toBe(2)
  expect(pageStack.length).toBe(2)
})

test('months go over the turn of the year', () => {
  // Months count from 1 to 12, so one before 1 is 12 of the year before, never 0.
  expect(monthsFrom({ year: 2027, month: 1 }, -1)).toEqual({ year: 2026, month: 12 })
  expect(monthsFrom({ year: 2026, month: 12 }, 1)).toEqual({ year: 2027, month: 1 })
})

test('an agreement loses its looks, not its text', () => {
  // The P becomes lower case and swaps its attributes for one class, STRONG goes but leaves its 2,
  // and pre keeps its style.
  expect(plain('<P class="a" style="color:red">1<STRONG>2</STRONG></P><pre style="x">3</pre>')).toBe(
    '<p class="pection">12</P><pre style="x">3</pre>',
  )
})
