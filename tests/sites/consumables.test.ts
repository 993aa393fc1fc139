// How much paper and soap a site has used.
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { goBack, topPage } from '@/framework/pages'
import { paperLine } from '@/pages/common/pager/paperLine'
import {
  buildingsIn,
  columnsOf,
  consumables,
  legends,
  ofType,
  partsOf,
  type Toilet,
} from '@/pages/common/pager/statistics'
import type { Building } from '../../sandbox/sites/places'
import { atServers, eventually, holdAnswer, page, said, sentTo, trouble } from '../support/app'
import { openAtSite } from '../support/sites'

/**
 * The order of `consumables` matters: its first entry is taken for paper and its second for soap.
 */
const [paper, soap] = consumables

test('ids count as numbers, and restrooms of a kind are numbered where there is more than one', () => {
  // The kind may come as a number or as a string, and both have to land in the same group. The 250
  // used by each restroom is what appears as 2.50 in the columns.
  const toilet = (toiletType: number | string, toiletNo: string): Toilet => ({ toiletType, toiletNo, sumPaperUse: 250 })
  // Compared as strings, '10' would stand before '9' and '101' before '7', so these ids show
  // whether the order is numeric. B座 has null for its restrooms and must still be listed.
  const buildings = buildingsIn({
    buildMap: {
      10: { buildName: 'B座', toiletMap: null },
      9: { buildName: 'A座', toiletMap: { 12: toilet(1, '十二'), 7: toilet('1', '七'), 101: toilet(0, '一百零一') } },
    },
  })
  expect(buildings.map(({ buildName }) => buildName)).toEqual(['A座', 'B座'])
  const [building] = buildings
  const columns = (type: number) => columnsOf(ofType(building, legends[type]), legends[type], paper)
  // Restroom 7 comes before 12, so 七 becomes 女卫1 although it is written second and its kind is the
  // string '1'.
  expect(columns(1).map(({ label, value, told }) => [label, value, told[0].text])).toEqual([
    ['女卫1', '2.50', '七'],
    ['女卫2', '2.50', '十二'],
  ])
  // With a single restroom of the kind, the label stays without a number.
  expect(columns(0).map(({ label }) => label)).toEqual(['男卫'])
})

test('thirty names are told in eight lines of three', () => {
  // The names reach the code as one string joined by commas, so they have to be split again before
  // they can be grouped.
  const names = Array.from({ length: 30 }, (_, nth) => `人${nth + 1}`)
  const [{ told }] = columnsOf([{ toiletType: 0, userName: names.join() }], legends[0], soap)
  // Ten entries are one for the colour, eight lines of three names and the closing dots: 8 × 3 =
  // 24, so 人25 to 人30 are left out.
  expect(told).toHaveLength(10)
  expect(told.slice(0, 2)).toEqual([{ text: '', colour: '#97AEF7' }, { text: '人1,人2,人3' }])
  expect(told.slice(-2)).toEqual([{ text: '人22,人23,人24' }, { text: '...' }])
})

test('devices without a place go by their number, and those beyond the palette are grey', () => {
  // Only the first device has a place. The others have an empty string, not a missing field, and
  // that must also fall back to `snCode`.
  const logList = Array.from({ length: 37 }, (_, nth) => ({
    snCode: `X${nth}`,
    positionsName: nth ? '' : '1号',
    foamCount: nth,
  }))
  const parts = partsOf({ toiletType: 0, logList }, soap)
  expect(parts[0]).toMatchObject({ text: '1号; 0次', colour: '#20AEE5' })
  expect(parts.at(-1)).toMatchObject({ text: 'X36; 36次', colour: '#E2E2E2' })
})

// A length of 350 reads as 3.50 metres, while a length of 0 is left out rather than shown as 0.00.
// The state may be a string, and null reads like state 2. Months count from zero in `Date`, so the
// 4 below is May.
test.for([
  [{ state: 0, paperlength: 350 }, '出纸成功 3.50米'],
  [{ state: 0, paperlength: 0 }, '出纸成功'],
  [{ state: '1', paperlength: null }, '出纸失败'],
  [{ state: 2, paperlength: 500 }, '换纸'],
  [{ state: null, paperlength: null }, '换纸'],
] as const)('%o reads %s', ([use, words]) =>
  expect(paperLine({ ...use, createTime: new Date(2026, 4, 1, 9, 5).getTime() })).toBe(`2026-05-01  09:05:00 ${words}`),
)

const statistics = '/pages/common/pager/index'
const top = () => page.top()
const tab = (name: string) => top().getByRole('tab', { name })
const chart = (nth: number) => top().getByRole('img').nth(nth)
const open = (who: 'property' | 'agent' = 'property') => openAtSite(who, statistics, { districtId: 101, urlType: who })

test('a touch on a column tells of its restroom, whose machines lead to their use on that day', async () => {
  await open()
  await expect.element(chart(0)).toHaveAccessibleName(/^男卫1 [\d.]+，男卫2/)
  // The accessible name can be there before the drawing is, so the click waits for the canvas that
  // has to receive it.
  await expect.poll(() => chart(0).element().querySelector('canvas')).toBeTruthy()
  await userEvent.click(chart(0), { position: { x: 150, y: 60 } })
  await expect.element(chart(0).getByText('F2-男')).toBeVisible()
  await expect.element(top().getByRole('heading', { name: '设备用纸分析 F2-男' })).toBeVisible()

  const machine = top().getByRole('button', { name: '1号厕位' })
  // The amount is read before the click, because the click leaves this page. It is compared below
  // with the sum of the single uses.
  const used = Number(machine.element().textContent.match(/([\d.]+)米/)![1])
  await machine.click()
  const lines = () => [...top().element().querySelectorAll('ol li')].map(line => line.textContent)
  await expect.poll(() => lines().length).toBeGreaterThan(10)
  const { date } = (await sentTo<{ date: string }>('/property/queryStatisticsPropertyLog'))[0].body
  expect(lines().every(line => line.startsWith(date))).toBe(true)
  // How many pages a day fills differs from day to day.
  await eventually(() => {
    // Each attempt scrolls to the present end, which may bring in another page of lines and move
    // the end further down. The loop stops once the closing words are shown, and only then is the
    // sum complete.
    const scroller = topPage.value!.scroller.value!
    scroller.scrollTo(0, scroller.scrollHeight)
    expect(top().getByText('只有这些数据了').query()).not.toBeNull()
  })
  // Lines without a length, such as a change of paper, add 0. Adding decimals leaves small
  // rounding errors, hence the comparison by closeness.
  const sum = lines().reduce((all, line) => all + Number(line.match(/([\d.]+)米/)?.[1] ?? 0), 0)
  expect(sum).toBeCloseTo(used)
})

test('more than five columns lie side by side and move under the finger', async () => {
  // The nine restrooms are copies of the first, so they share its kind and stand in one chart. A
  // single floor is kept so that no others mix in, and all this happens before the page asks for
  // its data.
  await atServers(world => {
    const [building] = world.of<Map<number, Building[]>>('places').get(101)!
    const [floor] = building.floors
    floor.toilets = Array.from({ length: 9 }, (_, nth) => ({ ...floor.toilets[0], id: 900 + nth, no: `男${nth + 1}` }))
    building.floors = [floor]
  })
  await open()
  await expect.poll(() => chart(0).element().querySelector('canvas')).toBeTruthy()
  const touch = (x: number) => userEvent.click(chart(0), { position: { x, y: 60 } })
  await touch(290)
  await expect.element(top().getByRole('heading', { name: '男5' })).toBeVisible()
  // The finger moves 230 pixels to the left. The same spot that held 男5 before must then hold 男9,
  // the last column.
  await userEvent.dragAndDrop(chart(0), chart(0), {
    sourcePosition: { x: 290, y: 60 },
    targetPosition: { x: 60, y: 60 },
  })
  await touch(290)
  await expect.element(top().getByRole('heading', { name: '男9' })).toBeVisible()
})

test('a site without dispensers for paper counts its soap; agents read the log as the servers write it', async () => {
  await trouble('/property/getConsumableTypeByDistrictId', { body: { code: 0, data: 1 } })
  await open('agent')
  // The pattern refuses a total of 0, so it waits for real data. Only after that does the absence
  // of the paper tab on the next line mean anything.
  await expect.element(top().getByText(/^总使用次数：[1-9]\d*次$/)).toBeVisible()
  expect(tab('大盘纸').query()).toBeNull()
  await top().getByRole('button', { name: 'F1男厕洗手台' }).click()
  await expect.element(top().getByText('出液成功').first()).toBeVisible()
  expect(topPage.value!.path).toBe('pages/common/pager/foamDetail')
  goBack()
})

test('who turns to the soap before it is known what the site has stays there', async () => {
  // The answer is held back before the page opens, so that the choice of soap comes first and the
  // answer second.
  const arrive = holdAnswer('get', '/property/getConsumableTypeByDistrictId')
  await open()
  await tab('洗手液').click()
  const total = top().getByText(/^总使用次数：[1-9]\d*次$/)
  await expect.element(total).toBeVisible()
  await arrive()
  await expect.element(total).toBeVisible()
  // One request in all: the late answer must neither switch back to paper nor fetch the soap
  // again.
  expect(await sentTo('/property/queryStatisticsPropertyLog')).toHaveLength(1)
})

test('a log that could not be refreshed says why, and keeps its lines', async () => {
  await openAtSite('property', '/pages/common/pager/detail', { itemId: 'X1230100001', nowDate: '2026-05-01' })
  const line = top().getByText('出纸成功').first()
  await expect.element(line).toBeVisible()
  // The failure is set up only after the first lines are shown, so it strikes the refresh and not
  // the first load.
  await trouble('/AppLog/queryPaperUseLogBySncode', { body: { code: 1, err: '日志正在整理' } })
  const { value: content } = topPage.value!.scroller
  // Pressing at 100 and letting go at 260 pulls the content down by 160 pixels, which asks for a
  // refresh.
  for (const [type, clientY] of [
    ['mousedown', 100],
    ['mousemove', 180],
    ['mousemove', 260],
    ['mouseup', 260],
  ] as const)
    content!.dispatchEvent(new MouseEvent(type, { clientY, bubbles: true, cancelable: true }))
  await said('日志正在整理')
  await expect.element(line).toBeVisible()
})

test.for([0, 1])('a day that nobody has counted is empty (code %i), and another can be chosen', async code => {
  await trouble('/property/queryStatisticsPropertyLog', { body: { code, data: null } })
  await open()
  await said('当前时间数据不可查')
  await expect.element(top().getByText('暂无数据')).toBeVisible()
  // Called without an answer, `trouble` lifts the failure, and the touch on the tab then fetches
  // the day anew.
  await trouble('/property/queryStatisticsPropertyLog')
  await tab('大盘纸').click()
  await expect.element(chart(0)).toBeVisible()
})

test('what a site has used shows whatever code it comes with', async () => {
  // The data arrives as a JSON string inside the answer and has to be parsed. The total is shown
  // in whole metres, so 1234 becomes 12, and a null list must not hide it.
  const data = JSON.stringify({ sumPaperUse: 1234, list: null })
  await trouble('/property/queryStatisticsPropertyLog', { body: { code: 7, data } })
  await open()
  await expect.element(top().getByText('总用纸量：12米')).toBeVisible()
})

test('a site without buildings has used nothing, and asks for none of their restrooms', async () => {
  // The spy has to be in place before the page opens, since errors while loading are what it
  // listens for.
  const failures = vi.spyOn(console, 'error')
  await openAtSite('agent', statistics, { id: 144, districtId: 144, urlType: 'agent' })
  await expect.element(top().getByText('暂无厕所信息')).toBeVisible()
  expect(failures).not.toHaveBeenCalled()
  failures.mockRestore()
})

test("a restroom's row leads to its use on the day of the table", async () => {
  await openAtSite('property', '/pages/common/pager/toiletPaper', { today: '2026-05-01' })
  await top().getByRole('row', { name: '女厕' }).click()
  await expect
    .element(
      top()
        .getByText(/^2026-05-01 .*出纸成功/)
        .first(),
    )
    .toBeVisible()
})
