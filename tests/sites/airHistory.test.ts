// What an air detector has measured.
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import EPicker from '@/components/dates/EPicker.vue'
import { quantitiesNamed } from '@/pages/common/airDetection/quantities'
import { answered, openApp, page, said, sentTo, showInPage, trouble } from '../support/app'

const polyline = '/toiletAirQualityDetail/queryPolyline'
const top = () => page.top()
const button = (name: string) => top().getByRole('button', { name })
const open = (names = 'temp,hum') => openApp(`/pages/common/airDetection?airmac=X4230100001&nameList=${names}`, 'agent')
/**
 * The bodies in the order in which they were sent. Paging by hour, switching tabs and refused
 * moments are all judged by this list.
 */
const asked = async () => (await sentTo<{ queryTime: string; type: number }>(polyline)).map(({ body }) => body)

// The tabs keep the order of the names. Pm10 and pm10 differ only in case and share one tab, and a
// name that is not known gets none.
test.for([
  ['hum,temp', ['湿度', '温度']],
  ['Pm10,pm10,other', ['PM10']],
])('the probes %s have the tabs %o', ([names, tabs]) =>
  expect(quantitiesNamed(names as string).map(({ name }) => name)).toEqual(tabs),
)

test('a touched point tells its moment and value; each quantity is asked for by itself', async () => {
  await open()
  const chart = top().getByRole('img')
  // The image role is there before the curve is drawn, and a click before that would touch
  // nothing.
  await expect.poll(() => chart.element().querySelector('canvas')).toBeTruthy()
  await userEvent.click(chart, { position: { x: 150, y: 100 } })
  await expect.element(chart.getByText(/^\d\d-\d\d \d\d:\d\d 温度:\d+(\.\d)?$/)).toBeVisible()
  await top().getByRole('tab', { name: '湿度' }).click()
  await expect.element(chart).toHaveAccessibleName(/^湿度/)
  // The second quantity is fetched only when its tab is opened, so there are two requests with one
  // type each.
  expect((await asked()).map(({ type }) => type)).toEqual([0, 1])
})

test('the moment goes back by an hour, across a leap day, and never beyond now', async () => {
  // Months count from zero, so this is the first of March, 00:30. Only Date is faked; timers go on
  // running.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 2, 1, 0, 30) })
  await open()
  await button('前一小时').click()
  await expect.element(button('2024-02-29 23:30')).toBeVisible()
  // At 00:31 the step from 23:30 to 00:30 lies in the past and is allowed. The next one would
  // reach 01:30, so it sends nothing, and three requests remain.
  vi.setSystemTime(new Date(2024, 2, 1, 0, 31))
  await button('后一小时').click()
  await expect.element(button('2024-03-01 00:30')).toBeVisible()
  await button('后一小时').click()
  const moments = (await asked()).map(({ queryTime }) => queryTime)
  expect(moments).toEqual(['2024-03-01 00:30:00', '2024-02-29 23:30:00', '2024-03-01 00:30:00'])
})

test('a moment to come is refused, and the wheels stand at the present one again', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 2, 1, 0, 30) })
  await open()
  const wheel = (text: string) => page.getByRole('button', { name: text, exact: true })
  await button('2024-03-01 00:30').click()
  // Only the year is turned, which gives a moment one year ahead of the faked clock.
  await wheel('2025年').click()
  await wheel('确认').click()
  await said('暂不可查')
  await button('2024-03-01 00:30').click()
  await expect.element(wheel('2024年')).toHaveClass('van-picker-column__item--selected')
  expect(await asked()).toHaveLength(1)
})

test('the picker knows how long each month is', async () => {
  const picked = ref('')
  await showInPage(() =>
    h(
      EPicker,
      { mode: 'date', defaultValue: '2024-01-31', onBtnConfirm: ({ selectTime }) => (picked.value = selectTime) },
      () => '选择',
    ),
  )
  await button('选择').click()
  await page.getByRole('button', { name: '02月' }).click()
  await page.getByRole('button', { name: '确认' }).click()
  // The 31st does not exist in February, so the day falls back to the last one, the 29th in the
  // leap year 2024.
  await expect.poll(() => picked.value).toBe('2024-02-29')
})

test('a moment without data says so and leaves the curve; a lost answer can be asked for again', async () => {
  await trouble(polyline, { status: 500 })
  await open()
  // The trouble still stands, so this try fails as well and the button has to be there once more.
  await button('重新加载').click()
  await answered()
  await trouble(polyline)
  await button('重新加载').click()
  await expect.element(top().getByRole('img')).toBeVisible()
  // Code 0 with an empty list is a proper answer, not a failure: a message appears, and the curve
  // drawn before stays.
  await trouble(polyline, { body: { code: 0, data: { datePolylineData: [] } } })
  await button('前一小时').click()
  await said('当前时段无数据')
  await expect.element(top().getByRole('img')).toBeVisible()
})
