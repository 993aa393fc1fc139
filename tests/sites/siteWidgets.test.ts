// Widgets about sites and days that several pages show.
import { h, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import DateCell from '@/components/dates/DateCell.vue'
import StatisticsDay from '@/components/dates/StatisticsDay.vue'
import TabSwiper from '@/components/lists/TabSwiper.vue'
import FloorToilets from '@/components/site/FloorToilets.vue'
import { holdAnswer, page, said, showInPage, trouble } from '../support/app'

/**
 * Months count from 0, so this is noon on 1 March 2024. The day before is 29 February, which a
 * fixed month length would miss.
 */
const leapDay = new Date(2024, 2, 1, 12)

// Just an answer of 0 leads to yesterday. With 1, with null and after a failed request it is today
// that is shown.
test.for([
  { answer: { body: { code: 0, data: 0 } }, day: '2024-02-29' },
  { answer: { body: { code: 0, data: 1 } }, day: '2024-03-01' },
  { answer: { body: { code: 0, data: null } }, day: '2024-03-01' },
  { answer: { status: 500 }, day: '2024-03-01' },
])('after the answer $answer the statistics of $day are shown', async ({ answer, day }) => {
  // Faking Date alone fixes the day while timers go on running, which the polling below depends
  // on.
  vi.useFakeTimers({ toFake: ['Date'], now: leapDay })
  await trouble('/district/checkTodayStatisticsLog', answer)
  const heard: string[] = []
  await showInPage(() => h(StatisticsDay, { nowDate: '2024-01-01', onGetDate: (day: string) => heard.push(day) }))
  // The list must hold exactly one day, so the nowDate passed in may not be reported before the
  // answer.
  await expect.poll(() => heard).toEqual([day])
  await expect.element(page.top().getByText(day)).toBeVisible()
})

test('statistics of today are still to come', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: leapDay })
  const heard: string[] = []
  await showInPage(() => h(StatisticsDay, { onGetDate: (day: string) => heard.push(day) }))
  const pickMarch = async () => {
    await page.top().getByText('2024-02-29').click()
    // Both wheels can contain the same number. The months come first, so first() takes March and
    // last() below the day.
    await page.getByRole('button', { name: '03', exact: true }).first().click()
    await page.getByRole('button', { name: '01', exact: true }).last().click()
    await page.getByRole('button', { name: '确认' }).click()
  }
  await pickMarch()
  // The refused day is not reported, and the cell goes on showing 2024-02-29, which the second
  // pick needs for its first tap.
  await said('暂不支持当日数据查询，可于次日查询')
  expect(heard).toEqual(['2024-02-29'])

  // A day later 1 March is in the past, so the very same pick is accepted.
  vi.setSystemTime(new Date(2024, 2, 2))
  await pickMarch()
  await expect.poll(() => heard).toEqual(['2024-02-29', '2024-03-01'])
})

test('the day that somebody has picked stays when the servers answer late, and today can be picked again', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: leapDay })
  await trouble('/district/checkTodayStatisticsLog', { body: { code: 0, data: 1 } })
  // The question stays open while 20 February is picked. When its answer arrives, it may not move
  // the day, but it does allow today, which the last pick uses.
  const arrive = holdAnswer('get', '/district/checkTodayStatisticsLog')
  const heard: string[] = []
  await showInPage(() => h(StatisticsDay, { onGetDate: (day: string) => heard.push(day) }))
  const pick = async (month: string, day: string) => {
    await page.top().getByRole('button', { name: '日期' }).click()
    await page.getByRole('button', { name: month, exact: true }).first().click()
    await page.getByRole('button', { name: day, exact: true }).last().click()
    await page.getByRole('button', { name: '确认' }).click()
  }
  await pick('02', '20')
  await expect.poll(() => heard).toEqual(['2024-02-20'])
  await arrive()
  expect(heard).toEqual(['2024-02-20'])
  await pick('03', '01')
  await expect.poll(() => heard).toEqual(['2024-02-20', '2024-03-01'])
})

test('wheels begin with what is chosen, not with what was cancelled', async () => {
  const date = ref('2024-02-20')
  await showInPage(() =>
    h(DateCell, { title: '日期', modelValue: date.value, 'onUpdate:modelValue': day => (date.value = day!) }),
  )
  const open = () => page.top().getByRole('button', { name: '日期' }).click()
  await open()
  await page.getByRole('button', { name: '21', exact: true }).click()
  await page.getByRole('button', { name: '取消' }).click()
  // The wheels have to be gone before they are opened again, otherwise the next tap could meet the
  // ones that are closing.
  await expect.element(page.getByRole('button', { name: '确认' })).not.toBeInTheDocument()
  await open()
  // Confirming without turning anything gives back 20; 21 would mean that the cancelled choice had
  // been kept.
  await page.getByRole('button', { name: '确认' }).click()
  await expect.element(page.getByRole('button', { name: '确认' })).not.toBeInTheDocument()
  expect(date.value).toBe('2024-02-20')
})

test('a finger that rests on a restroom is no tap', async () => {
  const heard: unknown[] = []
  // The second restroom has no userCount, and its button is expected to say 0 人.
  const toilets = [{ toiletName: 'F1男厕', gender: 0, userCount: 2 }, { toiletName: 'F1女厕' }]
  await showInPage(() =>
    h(FloorToilets, {
      floor: { floor: 'F1', toilets },
      buildIndex: 3,
      onGetToilet: ({ index, buildIndex }) => heard.push(['tap', index, buildIndex]),
      onGetmangeer: ({ toilet }) => heard.push(['press', toilet.toiletName]),
    }),
  )
  const second = page.top().getByRole('button', { name: /F1女厕.*0 人/ })
  await second.click()
  // The timers are faked after the real click, so that the press can be lengthened by hand without
  // disturbing it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const button = second.element() as HTMLElement
  button.dispatchEvent(new PointerEvent('pointerdown'))
  vi.advanceTimersByTime(500)
  button.dispatchEvent(new PointerEvent('pointerup'))
  // A browser sends a click after the finger is lifted, too. It is imitated here and must not be
  // heard as a second tap.
  button.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
  expect(heard).toEqual([
    ['tap', 1, 3],
    ['press', 'F1女厕'],
  ])
})

test('the tab in front is in sight, however many there are; hidden ones keep their number', async () => {
  const current = ref(1)
  const tapped = vi.fn()
  // !nth is true for 0 alone, so just the first tab is hidden.
  const tabArr = Array.from({ length: 12 }, (_, nth) => ({ name: `${nth}号楼`, hidden: !nth }))
  await showInPage(() => h(TabSwiper, { tabArr, current: current.value, onGetTabIndex: tapped }))
  const tab = (name: string) => page.top().getByRole('tab', { name, exact: true })
  expect(tab('0号楼').query()).toBeNull()
  await tab('1号楼').click()
  // The index is the place in tabArr. Counted among the visible tabs it would be 0, and the page
  // would choose the wrong building.
  expect(tapped).toHaveBeenCalledWith({ index: 1, item: tabArr[1] })
  current.value = 11
  // Tab 11 is the last of twelve and lies far to the right, so the row has to scroll until its
  // right edge is within 375 points; polling leaves it the time.
  await expect.poll(() => Math.round(tab('11号楼').element().getBoundingClientRect().right)).toBeLessThanOrEqual(375)
})
