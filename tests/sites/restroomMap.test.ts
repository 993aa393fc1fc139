// The live map of a site's restrooms.
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { GLOBAL } from '@/common/config'
import {
  chooseBuilding,
  chooseFixedFloor,
  chooseFloor,
  chooseToilet,
  nothingChosen,
  type Step,
} from '@/components/stateMap/selection'
import { goBack, topPage } from '@/framework/pages'
import { inForeground } from '@/platform/foreground'
import { useCleaningStore } from '@/store/modules/cleaning'
import type { Cubicle } from '../../sandbox/sites/occupancy'
import type { Building } from '../../sandbox/sites/places'
import { atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { loseNetwork } from '../support/lostAnswer'
import { openAtSite } from '../support/sites'

// Runs after failed tests too, so a mocked network or clock reading does not leak into the next
// test.
afterEach(() => vi.restoreAllMocks())

/**
 * Called with a label alone, it gives a floor with an empty list of restrooms.
 */
const floor = (label: string, ...genders: (number | string)[]) => ({
  floor: label,
  toilet: genders.map(gender => ({ gender })),
})
/**
 * The gaps are deliberate: F3 has no restrooms, C has null for its floors, and D has a null floor
 * and a null restroom. F4 has its genders as strings, which must match the numbers of other
 * floors.
 */
const buildings = [
  { id: 1, name: 'A', floor: [floor('F1', 0, 1, 0), floor('F2', 1, 3), floor('F3'), floor('F4', '0', '0')] },
  { id: 2, name: 'B', floor: [floor('B1', 3, 0)] },
  { id: 3, name: 'C', floor: null },
  { id: 4, name: 'D', floor: [null, { floor: 'D2', toilet: [null, { gender: 1 }] }] },
  { id: 5, name: 'E', floor: [floor('E1', 0), floor('E2', 2), floor('E3', 1), floor('E4', 0)] },
]
/**
 * `first` is the first restroom of A, and `fourth` the second one on its fourth floor. Floors and
 * restrooms are held as indexes from zero, the building also by its id.
 */
const first = { ...nothingChosen, buildingId: 1, label: 'F1' }
const fourth = { ...first, floor: 3, label: 'F4', toilet: 1 }

// The steps are worked out while this table is built, and they share `buildings`, `first` and
// `fourth`, so a choosing function must return a new selection and never alter what it is given.
// For example, going from F1 to F4 finds two restrooms of kind '0' and takes the last, index 1,
// whereas the fixed plan takes index 0. From floor index 3, B has too few floors and opens at 0,
// but E has four and stays at 3.
test.for<[what: string, step: Step, then: object]>([
  [
    'the first building opens with its first restroom',
    chooseBuilding(buildings, nothingChosen, 0),
    { selection: first, asks: true, status: true },
  ],
  [
    'a lower building opens on its first floor',
    chooseBuilding(buildings, fourth, 1),
    { selection: { ...nothingChosen, building: 1, buildingId: 2, label: 'B1', type: '3' }, asks: true, status: true },
  ],
  [
    'a building as high stays on the storey',
    chooseBuilding(buildings, fourth, 4),
    { selection: { ...fourth, building: 4, buildingId: 5, label: 'E4', toilet: 0 }, asks: true, status: true },
  ],
  [
    'a building without floors keeps the former label',
    chooseBuilding(buildings, fourth, 2),
    { selection: { ...fourth, building: 2, buildingId: 3 }, asks: true, status: true },
  ],
  [
    'a floor that is missing ends the refreshing',
    chooseBuilding(buildings, first, 3),
    { selection: { ...first, building: 3, buildingId: 4 }, asks: false, status: false },
  ],
  [
    'another floor keeps the kind, with the last restroom of it',
    chooseFloor(buildings, first, 3),
    { selection: fourth, asks: true },
  ],
  [
    'a floor without that kind begins with its first restroom',
    chooseFloor(buildings, first, 1),
    { selection: { ...first, floor: 1, label: 'F2', type: '1' }, asks: true },
  ],
  [
    'a floor without restrooms has nothing to ask for',
    chooseFloor(buildings, first, 2),
    { selection: { ...first, floor: 2, label: 'F3' }, asks: false },
  ],
  [
    'a restroom that the servers left empty is none',
    chooseFloor(buildings, { ...first, building: 3, buildingId: 4 }, 1),
    { selection: { ...first, building: 3, buildingId: 4, floor: 1, label: 'D2', type: '1' }, asks: true },
  ],
  [
    'a restroom brings its kind',
    chooseToilet(buildings, first, 1),
    { selection: { ...first, toilet: 1, type: '1' }, asks: true },
  ],
  [
    'on a fixed plan another floor begins with its first restroom',
    chooseFixedFloor(buildings, { ...first, toilet: 1, type: '1' }, 3),
    { selection: { ...fourth, toilet: 0 }, asks: true },
  ],
])('%s', ([, step, then]) => expect(step).toEqual(then))

const home = '/pages/cleaning/index'
const statePage = '/pages/property/children/index/children/state'
const top = () => page.top()
const tab = (name: string) => top().getByRole('tab', { name, exact: true })
const floorButton = (name: string) => top().getByRole('button', { name, exact: true })
/**
 * Gives the labels in document order, so a comparison checks the arrangement of the cubicles as
 * well as their states.
 */
const cubicles = () => [...top().element().querySelectorAll('ol > li')].map(cell => cell.getAttribute('aria-label'))
const heading = (name: string) => expect.element(top().getByRole('heading', { name })).toBeVisible()

/** A site without a web page of its own, where all cubicles are free. */
beforeEach(() =>
  atServers(world => {
    // The list is emptied in place, because replacing it would not reach those who already hold
    // it.
    world.of<number[]>('sitesWithPage').splice(0)
    // An `isClean` of 0 means clean: it is what reads as 已清洁 below.
    for (const cubicle of world.of<Cubicle[]>('cubicles')) Object.assign(cubicle, { serviceStatus: 0, isClean: 0 })
  }),
)
const comeIn = (order: number) =>
  atServers((world, order) => {
    // The position id ends in the cubicle's order, so `comeIn(2)` occupies 10111102. The order is
    // handed over as an argument instead of being captured from outside.
    const positionId = 10111100 + order
    world.of<Cubicle[]>('cubicles').find(cubicle => cubicle.positionId === positionId)!.serviceStatus = 1
  }, order)
/**
 * On this floor 04 stands before 03; the order is that of the layout, not of the numbers.
 */
const allFree = ['01 空闲 已清洁', '02 空闲 已清洁', '04 空闲 已清洁', '03 空闲 已清洁']

test('a cleaner sees people come and go, on the floor in front', async () => {
  await openApp(home, 'cleaner')
  await expect.poll(cubicles).toEqual(allFree)
  const happen = (event: string) => atServers((world, event) => world.happen(event), event)
  // An arrival sent before the page listens is lost, so each attempt sends another until one
  // shows.
  await eventually(async () => {
    // Once the home listens, each arrival is told.
    await happen('somebody comes')
    expect(cubicles().join()).toContain('使用中')
  })
  // Coming and leaving are repeated together, since a cubicle reads 未清洁 only once somebody has
  // left it.
  await eventually(async () => {
    await happen('somebody comes')
    await happen('and leaves')
    expect(cubicles().join()).toContain('未清洁')
  })

  await floorButton('F2').click()
  await heading('F2-男')
  await tab('女厕').click()
  await heading('F2-女')
  await expect.poll(() => cubicles().length).toBe(5)
})

test('a finger that pulls beyond the end of a floor comes to the next one, and back', async () => {
  await openAtSite('property', statePage)
  await heading('F1-男')
  const map = top().element().querySelector('.state-map')!
  const scroller = topPage.value!.scroller.value!
  // A negative distance means the finger moves up, which counts only at the lower end of the
  // floor; a positive one needs the upper end. So the page is first scrolled to the matching end.
  // With -120 the touch runs from 400 to 280 and leads to the next floor.
  const pull = (by: number) => {
    scroller.scrollTo(0, by < 0 ? scroller.scrollHeight : 0)
    for (const [type, clientY] of [
      ['touchstart', 400],
      ['touchend', 400 + by],
    ] as const) {
      const touches = [new Touch({ identifier: 1, target: map, clientX: 200, clientY })]
      map.dispatchEvent(new TouchEvent(type, { touches, changedTouches: touches, bubbles: true }))
    }
  }
  pull(-120)
  await heading('F2-男')
  pull(120)
  await heading('F1-男')
})

test("another floor's restrooms never stand in for those that could not be fetched", async () => {
  await openApp(home, 'cleaner')
  await heading('F1-男')
  await trouble('/toilet/detailPosition', { status: 500 })
  // Nor do live messages help out.
  await atServers((world, _, { dropSockets }) => dropSockets(world))
  await floorButton('F2').click()
  // The former floor has to vanish even though nothing has come to take its place.
  await eventually(() => expect(top().getByText('F1-男').query()).toBeNull())
  await trouble('/toilet/detailPosition')
  // Nothing is pressed after the failure is lifted, so the page must have asked again by itself.
  await heading('F2-男')
})

test('restrooms of the company that builds all to one plan have their fixed places', async () => {
  // They show also where nobody comes or goes, and no live message arrives.
  const { socketSrc } = GLOBAL
  // The address is shared by the whole module, so it is put back even when the test fails.
  onTestFinished(() => void (GLOBAL.socketSrc = socketSrc))
  GLOBAL.socketSrc += '/refused'
  await atServers(world => {
    // This property id is what puts the site on the fixed plan, so it has to be set before the
    // page opens.
    world.of<{ propertyId: number }[]>('sites')[0].propertyId = 5
    const women = world.of<Map<number, Building[]>>('places').get(101)![0].floors[0].toilets[1]
    // Twenty cubicles are more than the plan has places for: 7 along the wall and 8 across the
    // aisle make 15, and 16 to 20 are not shown.
    women.positions = Array.from({ length: 20 }, (_, nth) => ({ id: nth, order: nth + 1, wcType: 0 }))
  })
  await openApp(home, 'cleaner')
  const orders = () => cubicles().map(cell => parseInt(cell!))
  await tab('女厕').click()
  const wall = [1, 2, 3, 4, 5, 6, 7]
  // The far side runs backwards, so that 15 follows directly on 7.
  const acrossTheAisle = [15, 14, 13, 12, 11, 10, 9, 8]
  await expect.poll(orders).toEqual([...wall, ...acrossTheAisle])
  expect(tab('残障卫').query()).toBeNull()
  await floorButton('F3').click()
  await expect.poll(orders).toEqual([1, 2, 3, 4])
  // A message may tell of counts alone.
  useCleaningStore().changeStateData({ command: '0x001', data1: [{ key: '使用中', value: 77 }] })
  // The message carried no cubicles; the count must change while the cubicles shown before stay as
  // they are.
  await expect.element(top().getByText('77')).toBeVisible()
  expect(orders()).toEqual([1, 2, 3, 4])
})

test('a refusal is told with its reason, and can be tried again', async () => {
  await trouble('/property/detailPosition', { body: { code: 1, err: '设备正在维护' } })
  await openAtSite('property', statePage)
  await said('设备正在维护')
  // The failure is lifted before the button is pressed, so the retry can succeed.
  await trouble('/property/detailPosition')
  await floorButton('重新加载').click()
  await heading('F1-男')
})

test('a floor can be chosen while another is still on its way', async () => {
  await openAtSite('property', statePage)
  await heading('F1-男')
  // Holds the answer for F2, which is asked for first, while the one for F3 passes.
  const late = holdAnswer('post', '/property/detailPosition')
  await floorButton('F2').click()
  await floorButton('F3').click()
  await heading('F3-男')
  await late()
  // The answer for F2 has now arrived, after the floor was left, and must not take the place of
  // F3.
  await heading('F3-男')
  vi.restoreAllMocks()
})

test('a manager sees the map follow every five seconds while it is in front', async () => {
  // Only intervals are faked. Timeouts stay real, because the waiting in `expect.poll` depends on
  // time passing.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await openAtSite('property', statePage)
  await expect.poll(cubicles).toEqual(allFree)
  // The change is made at the servers alone; the map can learn of it only at the next look, after
  // 5000 milliseconds.
  await comeIn(2)
  vi.advanceTimersByTime(5000)
  await expect.poll(cubicles).toEqual([allFree[0], '02 使用中 已清洁', ...allFree.slice(2)])
  const looks = async () => (await sentTo('/property/detailPosition')).length
  const before = await looks()
  goBack()
  // Twenty seconds would hold four more looks if the interval outlived the page being in front.
  vi.advanceTimersByTime(20_000)
  expect(await looks()).toBe(before)
})

test('without a network the map says since when it stands still, until the servers are heard again', async () => {
  // The clock is faked too, since the notice names a time. The 2 stands for March, and 23:50 is
  // close enough to midnight for the next morning to be another day.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'], now: new Date(2026, 2, 1, 23, 50) })
  await openAtSite('property', statePage)
  await heading('F1-男')
  const notice = (since: string) => top().getByText(`网络已断开，以下为${since}的情况`)
  expect(top().getByText('网络已断开').query()).toBeNull()
  loseNetwork()
  // The event is sent by hand, as cutting the requests does not make the browser announce that it
  // is offline.
  dispatchEvent(new Event('offline'))
  await expect.element(notice('23:50')).toBeVisible()
  // The phone is taken up again in the morning.
  inForeground.value = false
  // After midnight the bare 23:50 would be ambiguous, so the notice must now name the date as
  // well.
  vi.setSystemTime(new Date(2026, 2, 2, 8, 20))
  // Watchers run once per tick. Without this pause, going to false and back to true would look
  // like no change at all.
  await nextTick()
  inForeground.value = true
  await expect.element(notice('2026-03-01 23:50')).toBeVisible()
  vi.restoreAllMocks()
  // No event tells of the network's return; the next regular look succeeds and thereby removes the
  // notice.
  vi.advanceTimersByTime(5000)
  await expect.element(notice('2026-03-01 23:50')).not.toBeInTheDocument()
})

test('who goes on to the second restroom of a kind is led to its card', async () => {
  await atServers(world => {
    // The women's restroom becomes a second one of kind 0 but keeps its name, so F1-女 is found
    // below under the second 男厕 tab.
    world.of<Map<number, Building[]>>('places').get(101)![0].floors[0].toilets[1].gender = 0
  })
  await openAtSite('property', statePage)
  await heading('F1-女')
  const scroller = topPage.value!.scroller.value!
  // The second card is in the page but further down, so the scrolling must come from the touch on
  // its tab.
  expect(scroller.scrollTop).toBe(0)
  await tab('男厕').nth(1).click()
  await expect.poll(() => scroller.scrollTop).toBeGreaterThan(100)
})

test('bad air leads to its detector, and agents to its history', async () => {
  await openAtSite('agent', statePage, { site: { airState: 0 } as object })
  await tab('残障卫').click()
  await top().getByRole('button', { name: '超标' }).click()
  await expect
    .poll(() => topPage.value)
    .toMatchObject({ path: 'pages/common/device/index', query: { urlType: 'agent' } })
  // The detector's id has to be read before going back, because `topPage` then holds another page.
  // The history opened below must carry the same id.
  const { airmac } = topPage.value!.query
  goBack()
  await top().getByText('34.9℃').click()
  await expect
    .poll(() => topPage.value)
    .toMatchObject({
      path: 'pages/common/airDetection',
      query: { airmac, nameList: 'temp,hum,odour,smoke,ammonia' },
    })
})

test("a site's own page takes the place of the map", async () => {
  // The list was emptied before this test, so 101 is the only site with a page of its own.
  await atServers(world => void world.of<number[]>('sitesWithPage').push(101))
  await openAtSite('property', statePage)
  const frame = top().getByTitle('场所状态')
  await expect.element(frame).toBeVisible()
  const shown = new URL((frame.element() as HTMLIFrameElement).src).searchParams
  expect(shown.get('level')).toBe('property')
  expect(shown.get('_')).toMatch(/^\d{13}$/)
  // With the frame in place, the map's own request for states must not be sent at all.
  expect(await sentTo('/property/statisToiletStatus')).toEqual([])
})
