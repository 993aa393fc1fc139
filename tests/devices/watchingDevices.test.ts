// The live lists of devices by building and floor.
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { overlays } from '@/framework/dialogs'
import { goBack, openPage, topPage } from '@/framework/pages'
import { useCommonStore } from '@/store/modules/common'
import type { Device } from '../../sandbox/devices/devices'
import { atServers, eventually, holdAnswer, page, sentTo, trouble } from '../support/app'
import { openAtSite } from '../support/sites'

afterEach(() => vi.restoreAllMocks())

const devicePage = '/pages/common/device/index'
const floorOf = '/hardware/getFloorToHard'
const top = () => page.top()
const button = (name: string) => top().getByRole('button', { name, exact: true })
const heading = () => top().getByRole('heading', { level: 2 }).first()
/**
 * Reads the document at the moment of the call and does not wait, so callers poll it after a
 * change.
 */
const rows = () => [...document.querySelectorAll<HTMLElement>('.page.top .device')]
/**
 * Takes the serial number out of the text of each row; a row without one makes the test fail here.
 */
const sns = () => rows().map(row => row.textContent!.match(/X\d{8,}/)![0])

/** Holds the polls until the test lets time pass. */
const stopClock = () => vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
/** Lets time pass until the list has looked at its devices once more. */
async function looksAgain() {
  // Each look at the devices asks for the statistics too, so their requests count the looks.
  const looks = async () => (await sentTo('/hardware/getStatisStatus')).length
  const before = await looks()
  await eventually(async () => {
    // Needs stopClock() before the page opens, so that the interval of the list runs on the held
    // clock. Lists that look every 30 seconds take several rounds of this.
    vi.advanceTimersByTime(10_000)
    expect(await looks()).toBeGreaterThan(before)
  })
}
/**
 * Changes a device at the servers behind the back of the page, which learns of it only by its next
 * look. An unknown serial number fails at once.
 */
const change = (snCode: string, fields: Partial<Device>) =>
  atServers(
    (world, { snCode, fields }) =>
      void Object.assign(
        world.of<Device[]>('devices').find(device => device.snCode === snCode)!,
        fields,
      ),
    { snCode, fields },
  )

/**
 * One room with 300 devices, from X1210000000 to X1210000299. Only the names come from the caller,
 * so two answers differ exactly where their names do.
 */
const many = (named: (nth: number) => string) => ({
  body: {
    code: 0,
    data: [
      {
        name: '男厕',
        gender: 0,
        hardwareList: Array.from({ length: 300 }, (_, nth) => ({ snCode: `X12${10_000_000 + nth}`, no: named(nth) })),
      },
    ],
  },
})

test('300 devices refresh where they stand: what is the same is left alone, also a dialog over them', async () => {
  await trouble(
    floorOf,
    many(nth => `${nth}号`),
  )
  stopClock()
  await openAtSite('property', devicePage, { urlType: 'property', site: { supervisorId: 0 } })
  await expect.poll(() => rows().length).toBe(300)
  const scroller = topPage.value!.scroller.value!
  scroller.scrollTo(0, 9000)
  await expect.poll(() => scroller.scrollTop).toBe(9000)
  // Picks a row well inside the window, so that the list has rows both above and below it that
  // could push it away.
  const nth = rows().findIndex(row => row.getBoundingClientRect().top > 300)
  const row = rows()[nth]
  // Measures the very element kept above, rounded so that fractions of a pixel do not count.
  const place = () => Math.round(row.getBoundingClientRect().top)
  row.querySelector<HTMLElement>('.unlock')!.click()
  await expect.element(page.getByRole('button', { name: '网络开锁' })).toBeVisible()
  const before = place()

  const changes: string[] = []
  // For a changed text the target is the text node itself, so its new words are recorded; a row
  // put in or taken out would record the text of its whole container instead.
  const observer = new MutationObserver(records => changes.push(...records.map(({ target }) => target.textContent!)))
  observer.observe(document.querySelector('.page.top .floor-list')!, {
    subtree: true,
    childList: true,
    characterData: true,
  })
  await looksAgain()
  // Gives the page a frame to draw in, so that a late change would still be caught.
  await new Promise(requestAnimationFrame)
  expect(changes).toEqual([])

  await trouble(
    floorOf,
    many(other => (other === nth ? '新名字' : `${other}号`)),
  )
  await looksAgain()
  // The row is the element from before the look. That it gets the new name shows that it was
  // updated and not replaced.
  await expect.poll(() => row.textContent).toContain('新名字')
  expect(changes).toEqual(['新名字'])
  expect(place()).toBe(before)
  await expect.element(page.getByRole('button', { name: '网络开锁' })).toBeVisible()
})

// The site gives its period in seconds, but the list never looks more often than every 10: 5, 3
// and 0 all become 10,000 ms, while 30 becomes 30,000.
test.for([
  { who: 'property', urlType: 'property', districtRefresh: 5, period: 10_000 },
  { who: 'property', urlType: 'property', districtRefresh: 30, period: 30_000 },
  { who: 'property', urlType: 'property', districtRefresh: 0, period: 10_000 },
  { who: 'cleaner', urlType: 'cleaning', districtRefresh: 3, period: 10_000 },
] as const)(
  'paper that somebody draws shows to a $who after $period ms where the site asks for $districtRefresh s',
  async ({ who, urlType, districtRefresh, period }) => {
    stopClock()
    await openAtSite(who, devicePage, { urlType, site: { districtRefresh } })
    await expect.element(top().getByText('62%').first()).toBeVisible()
    expect(await atServers(world => world.happen('paper is drawn'))).toBe(1)
    // Stops two seconds short of the period, when the old value must still stand.
    vi.advanceTimersByTime(period - 2000)
    // Timeouts are not held, so this is real time, in which the answer to a look that came too
    // early would arrive.
    await new Promise(done => setTimeout(done, 100))
    expect(top().getByText('56%').query()).toBeNull()
    vi.advanceTimersByTime(2000)
    await expect.element(top().getByText('56%')).toBeVisible()
  },
)

test('a late answer never puts devices under the heading of another floor, building or state', async () => {
  await openAtSite('property', devicePage, { urlType: 'property' })
  await expect.element(heading()).toHaveTextContent('— A座男厕 —')
  // Remembers a device from the list of all states, to recognize that list should it come back
  // later.
  const first = sns()[0]

  // Holds back the answer for F2; the one for B座, asked for later, overtakes it.
  const late = holdAnswer('get', floorOf)
  await button('F2').click()
  // The old devices go with the tap itself, so they never stand under the floor that was just
  // chosen.
  expect(rows()).toHaveLength(0)
  await top().getByRole('tab', { name: 'B座' }).click()
  await expect.element(heading()).toHaveTextContent('— B座男厕 —')
  const shown = sns()
  await late()
  expect(sns()).toEqual(shown)

  vi.restoreAllMocks()
  // The same race between two states: the held answer belongs to A座 with all devices, and arrives
  // when those short of paper are already shown.
  const later = holdAnswer('get', floorOf)
  await top().getByRole('tab', { name: 'A座' }).click()
  await button('缺纸 15').click()
  await expect.poll(() => rows().length).toBeGreaterThan(0)
  await later()
  expect(sns()).not.toContain(first)
})

test('a building tapped before those of the new state have come is the one that is shown then', async () => {
  await openAtSite('property', devicePage, { urlType: 'property' })
  await expect.element(heading()).toBeVisible()
  // Holds the buildings of the new state, so the tap on B座 falls on the tabs of the old one.
  const late = holdAnswer('post', '/hardware/getBuildToFloor')
  await button('缺纸 15').click()
  await top().getByRole('tab', { name: 'B座' }).click()
  await late()
  await expect.element(heading()).toHaveTextContent('— B座女厕 —')
  // Just two floors were asked for, the first on opening and B座 in the new state. The building
  // that was in front before is not fetched for the new state in passing.
  expect((await sentTo(floorOf)).map(({ query }) => [query.buildingId, query.paramType])).toEqual([
    ['1011', '0'],
    ['1012', '1'],
  ])

  // It stays in front, wherever it stands among those of another state.
  const data = [9, 8, 1012].map(id => ({ id, name: `${id}号楼`, floors: ['F1'] }))
  // Puts the chosen building last and under another name, so only its id can keep it selected.
  await trouble('/hardware/getBuildToFloor', { body: { code: 0, data } })
  await top()
    .getByRole('button', { name: /^低电量/ })
    .click()
  await expect.element(top().getByRole('tab', { name: '1012号楼' })).toHaveAttribute('aria-selected', 'true')
})

test('a state without devices is not looked at again; the next one is', async () => {
  stopClock()
  await openAtSite('property', devicePage, { urlType: 'property' })
  await expect.element(heading()).toBeVisible()
  // No data at all counts as a state without buildings, not as a failure.
  await trouble('/hardware/getBuildToFloor', { body: { code: 0, data: null } })
  await button('故障 4').click()
  await expect.element(top().getByText('暂无设备')).toBeVisible()
  const asked = async () => (await sentTo(floorOf)).length
  const before = await asked()
  // Three periods pass without a request for a floor, since there is none to ask for.
  vi.advanceTimersByTime(30_000)
  await new Promise(done => setTimeout(done, 100))
  expect(await asked()).toBe(before)

  await trouble('/hardware/getBuildToFloor')
  await button('全部 77').click()
  await expect.poll(() => rows().length).toBeGreaterThan(0)
  // Shows that the looks have started again, and not only that the list was filled once.
  await looksAgain()
})

test('floors tapped during a slow look: the last one holds, at once', async () => {
  stopClock()
  await openAtSite('property', devicePage, { urlType: 'property' })
  await expect.element(heading()).toBeVisible()
  const asked = async () => (await sentTo(floorOf)).length
  const before = await asked()
  const late = holdAnswer('get', floorOf)
  vi.advanceTimersByTime(10_000)
  // Makes sure that the look is under way, with its answer held, before the floors are tapped.
  await expect.poll(asked).toBe(before + 1)
  await button('F2').click()
  await button('F3').click()
  // The floor appears while the slow look is still unanswered, so the tap did not wait for it.
  await expect.poll(() => rows()[0]?.textContent).toContain('F3')
  await late()
  // The late answer belongs to the floor from before the taps and may not replace what is shown.
  expect(rows()[0].textContent).toContain('F3')
  // The building in front leads to its first floor.
  await top().getByRole('tab', { name: 'A座' }).click()
  await expect.element(button('F1')).toHaveAttribute('aria-current', 'true')
  await expect.poll(() => rows()[0]?.textContent).toContain('X1230100001')
})

test('a list under another page rests, and is up to date when the user comes back', async () => {
  stopClock()
  await openAtSite('property', devicePage, { urlType: 'property' })
  await expect.element(heading()).toBeVisible()
  const [first] = sns()
  openPage('/pages/common/aboutUs/aboutUs')
  // Once another page lies on top, the list gives up its timer. Time may pass only after that, or
  // a last look would be counted.
  await expect.poll(() => useCommonStore().timers.length).toBe(0)
  await change(first, { no: '换过名字' })
  const counts = async () => (await sentTo('/hardware/getStatisStatus')).length
  const [asked, counted] = [(await sentTo(floorOf)).length, await counts()]
  // Six periods of the list, none of which may lead to a request.
  vi.advanceTimersByTime(60_000)
  expect(await sentTo(floorOf)).toHaveLength(asked)
  goBack()
  await expect.element(top().getByText('换过名字')).toBeVisible()
  // Coming back costs one look, not one for each period that was missed.
  expect(await counts()).toBe(counted + 1)
  // A second timer beside the first would double the requests with every return.
  expect(useCommonStore().timers).toHaveLength(1)
})

test('what could not be fetched can be tried again, step by step', async () => {
  for (const path of ['/hardware/getStatisStatus', '/hardware/getBuildToFloor', floorOf])
    await trouble(path, { status: 500 })
  await openAtSite('property', devicePage, { urlType: 'property' })
  // The list needs all three in this order. Each round mends one, so the next try gets one step
  // further and stops at the following request, until the last round shows the devices.
  for (const path of ['/hardware/getStatisStatus', '/hardware/getBuildToFloor', floorOf]) {
    await expect.element(button('重新加载')).toBeVisible()
    await trouble(path)
    await button('重新加载').click()
  }
  await expect.element(heading()).toBeVisible()
})

test('a floor whose answer was lost comes with the next look, or when the page is pulled down', async () => {
  stopClock()
  await trouble(floorOf, { status: 500 })
  await openAtSite('property', devicePage, { urlType: 'property' })
  await expect.element(button('重新加载')).toBeVisible()
  await trouble(floorOf)
  // Nobody taps 重新加载 here: the regular look itself has to bring the missing floor.
  await looksAgain()
  await expect.poll(() => rows()[0]?.textContent).toContain('X1230100001')
  await trouble(floorOf, { status: 500 })
  await button('F2').click()
  await expect.element(button('重新加载')).toBeVisible()
  await trouble(floorOf)
  // Calls what the page has registered for pulling down, without the gesture itself.
  for (const pull of topPage.value!.hooks.pull) pull()
  await expect.poll(() => rows()[0]?.textContent).toContain('F2')
})

test.for([
  { id: 101, paper: '纸剩余约310次' },
  // Where two generations hang, the servers find the words.
  { id: 105, paper: '纸量充足，剩余约62%' },
])('a look that fails at site $id leaves all as it was, and says nothing', async ({ id, paper }) => {
  stopClock()
  await openAtSite('property', devicePage, { urlType: 'property', id })
  await expect.element(top().getByText(paper).first()).toBeVisible()
  await trouble(floorOf, { status: 500 })
  const looks = async () => (await sentTo(floorOf)).length
  const before = await looks()
  await eventually(async () => {
    vi.advanceTimersByTime(10_000)
    // Waits for two failed looks, so the list must have gone on after the first failure.
    expect(await looks()).toBeGreaterThan(before + 1)
  })
  expect(overlays.toast).toBeUndefined()
  await expect.element(top().getByText(paper).first()).toBeVisible()
})

test('a finger that rests on a name copies it and opens nothing', async () => {
  const copy = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  await openAtSite('property', devicePage, { urlType: 'property' })
  const name = top().getByText('F1-男01')
  await expect.element(name).toBeVisible()
  // Held only now, since the app needs its timeouts to open; from here on the length of the touch
  // is in the hands of the test.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const tag = name.element() as HTMLElement
  tag.dispatchEvent(new PointerEvent('pointerdown'))
  vi.advanceTimersByTime(500)
  tag.dispatchEvent(new PointerEvent('pointerup'))
  // A browser sends a click after the finger is lifted. It is sent by hand here and must not open
  // the device once the name has been copied.
  tag.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
  expect(copy).toHaveBeenCalledWith('F1-男01')
  expect(`/${topPage.value!.path}`).toBe(devicePage)
})

const field = () => top().getByPlaceholder('输入设备号后4位搜索')

test('a device is found by its last four digits, half a second after the last of them', async () => {
  await openAtSite('property', devicePage, { urlType: 'property' })
  await expect.element(heading()).toBeVisible()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await userEvent.fill(field(), '101')
  // Three digits are too few: the full half second passes without a request.
  vi.advanceTimersByTime(500)
  await userEvent.fill(field(), '1010')
  // One millisecond short of the half second. The next input starts the wait anew, so 1010 is
  // never asked for.
  vi.advanceTimersByTime(499)
  await userEvent.fill(field(), '101003')
  vi.advanceTimersByTime(500)
  await eventually(() => expect(sns()).toEqual(['X12401101003']))
  // Of three inputs only the last led to a request.
  expect((await sentTo('/hardware/getSimpleHardInfo')).map(({ query }) => query)).toEqual([
    { districtId: '101', snCode: '101003' },
  ])

  // A late answer does not open results that the user has left.
  const late = holdAnswer('get', '/hardware/getSimpleHardInfo')
  await userEvent.fill(field(), '1010031')
  vi.advanceTimersByTime(500)
  // The request for 1010031 is out when the field is emptied, and with that the user is back at
  // the floors.
  await userEvent.fill(field(), '')
  vi.advanceTimersByTime(500)
  await expect.element(heading()).toBeVisible()
  // Now the answer comes, and the floors must stay in view.
  await late()
  await expect.element(heading()).toBeVisible()
})

test('the emptiest batteries come first, five by five, to the last', async () => {
  await openAtSite('property', devicePage, { urlType: 'property', id: 103 })
  // Cuts the two characters before the number off the label; parseInt ignores what follows the
  // digits.
  const power = () => rows().map(row => parseInt(row.querySelector('.battery')!.getAttribute('aria-label')!.slice(2)))
  await button('按电量排序').click()
  await expect.element(field()).toBeDisabled()
  await expect.poll(() => rows().length).toBe(5)
  const scroller = topPage.value!.scroller.value!
  // Each try scrolls to the end, which fetches the next five, until the list says that there are
  // no more.
  await eventually(() => {
    scroller.scrollTo(0, scroller.scrollHeight)
    expect(top().getByText('没有更多了').query()).not.toBeNull()
  })
  // Sorts a copy, since sort works in place, and compares it with the order on the page.
  expect(power()).toEqual([...power()].sort((one, other) => one - other))
  const { length } = await sentTo('/hardware/queryHardware')
  // Neither a repeated page nor an empty one at the end: 12 devices would take 3 requests, 10
  // would take 2.
  expect(length).toBe(Math.ceil(rows().length / 5))
  await button('按电量排序').click()
  await expect.element(heading()).toBeVisible()
})

test('whoever looks at another state finds all devices by their floors again', async () => {
  await openAtSite('property', devicePage, { urlType: 'property' })
  await expect.element(heading()).toBeVisible()
  await button('按电量排序').click()
  await expect.element(heading()).not.toBeInTheDocument()
  await button('故障 4').click()
  await expect.element(heading()).toBeVisible()
  await button('全部 77').click()
  // Looking at another state has ended the sorting for good; it does not come back with 全部.
  await expect.element(button('按电量排序')).toHaveAttribute('aria-pressed', 'false')
  await expect.element(heading()).toBeVisible()
})

test('a second tap on a state finds the devices that have come since', async () => {
  await openAtSite('property', devicePage, { urlType: 'property' })
  await expect.element(heading()).toBeVisible()
  await trouble('/hardware/getBuildToFloor', { body: { code: 0, data: [] } })
  await button('故障 4').click()
  await expect.element(top().getByText('暂无设备')).toBeVisible()
  await trouble('/hardware/getBuildToFloor')
  // The state is already chosen, but its list was empty, so the tap asks for the buildings again.
  await button('故障 4').click()
  await expect.element(heading()).toBeVisible()
  // Where devices hang nothing is asked again, and the floor stays.
  const before = (await sentTo('/hardware/getBuildToFloor')).length
  await button('故障 4').click()
  await expect.element(heading()).toBeVisible()
  expect(await sentTo('/hardware/getBuildToFloor')).toHaveLength(before)
})
