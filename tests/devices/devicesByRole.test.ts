// What each role sees of the devices of a site, and does with them.
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { goBack, openPage, pageStack, topPage } from '@/framework/pages'
import { getStored } from '@/platform/storage'
import { useCommonStore } from '@/store/modules/common'
import type { AirDetector } from '../../sandbox/devices/airDetectors'
import type { Device } from '../../sandbox/devices/devices'
import {
  answered,
  atServers,
  eventually,
  holdAnswer,
  openApp,
  page,
  people,
  said,
  sentTo,
  trouble,
} from '../support/app'
import { openAtSite } from '../support/sites'

afterEach(() => vi.restoreAllMocks())

const devicePage = '/pages/common/device/index'
const newDevicePage = '/pages/common/newDevice/index'
/**
 * A function and not a constant, so that each use asks again which page is on top after the test
 * has navigated.
 */
const top = () => page.top()
const button = (name: string) => top().getByRole('button', { name, exact: true })
const heading = () => top().getByRole('heading', { level: 2 }).first()
/**
 * Plain elements read once from the document, without any waiting. While a list may still be
 * loading, wrap the call in expect.poll or eventually.
 */
const rows = () => [...document.querySelectorAll<HTMLElement>('.page.top .device')]
const unlockFirst = () => button('开锁').first().click()
/**
 * Paths in the page stack have no leading slash. It is added here so that the result compares with
 * the form that devicePage and openPage use.
 */
const opened = () => `/${topPage.value!.path}`

/**
 * Gives an empty array when the page shows no tabs at all, which is what the case with a single
 * permitted kind expects.
 */
const kinds = () =>
  [...document.querySelectorAll('.page.top .kinds [role=tab]')].map(({ textContent }) => textContent!.trim())
// The rights and the foamFlag of the site together decide the tabs. With {} and foamFlag 1 all
// three appear; foamFlag 0 takes away the foam machines. With kgFunctionAuth 0 as well only the
// dispensers remain, and for one kind no tabs are drawn, hence the empty list beside the count 77.
// With czjFunctionAuth 0 the dispensers go, so the page begins with the 19 air detectors.
test.for([
  { sees: ['出纸机', '空感器', '泡沫机'], rights: {}, foamFlag: 1 as const, first: '77' },
  { sees: ['出纸机', '空感器'], rights: {}, foamFlag: 0 as const, first: '77' },
  { sees: [], rights: { kgFunctionAuth: 0 }, foamFlag: 0 as const, first: '77' },
  { sees: ['空感器', '泡沫机'], rights: { czjFunctionAuth: 0 }, foamFlag: 1 as const, first: '19' },
])('who may see $sees begins with the first of them', async ({ sees, rights, foamFlag, first }) => {
  // The rights must be stored before the page opens, or its first reading would find the old ones.
  // The callback gets what it needs through the second argument instead of capturing it from the
  // test.
  await atServers(
    (world, { userId, rights }) => void (world.of<Record<number, object>>('deviceRights')[userId] = rights),
    { userId: people.property, rights },
  )
  await openAtSite('property', devicePage, { urlType: 'property', site: { foamFlag } })
  // Waiting for the count comes first, because an unfinished page has no tabs either and would
  // satisfy the case that expects none.
  await expect.element(button(`全部 ${first}`)).toBeVisible()
  await expect.poll(kinds).toEqual(sees)
})

test('cleaners watch the site where they work and need not name it; others look after the current one', async () => {
  await openApp('/pages/cleaning/index', 'cleaner')
  await button('设备').click()
  await expect.element(heading()).toHaveTextContent('— A座F1男厕 —')
  const paths = ['getBJStatisStatus', 'getBJBuildToFloor', 'getBJFloorToHard'].map(name => `/hardware/${name}`)
  for (const path of paths) {
    // Query and body are merged, so the site may be missing from both whichever way the request
    // carries its values. Taking the first request apart also fails the test if none was sent.
    const [{ query, body }] = await sentTo(path)
    expect({ ...query, ...body }).not.toHaveProperty('districtId')
  }
  await top().getByRole('tab', { name: '泡沫机' }).click()
  await expect.element(top().getByText('F1男厕洗手台')).toBeVisible()
  expect((await sentTo('/foamDevice/getBuildToFloor'))[0].body).toEqual({})
})

test.for([
  { kind: '空感器', path: '/toiletAirQualityDetail/getFloorToDevice' },
  { kind: '泡沫机', path: '/foamDevice/getFloorToHard' },
])("a cleaner's list of the kind $kind is live again when the home comes back", async ({ kind, path }) => {
  // Only intervals are faked, so the test drives the repeated looks while timeouts still run in
  // real time. This has to come before the app opens: an interval started on the real clock would
  // not follow advanceTimersByTime.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await openApp('/pages/cleaning/index', 'cleaner')
  await button('设备').click()
  await top().getByRole('tab', { name: kind }).click()
  await expect.element(heading()).toBeVisible()
  openPage('/pages/common/aboutUs/aboutUs')
  // The covered home must have given up its timer first. Otherwise the looks counted below could
  // come from a timer that never stopped, and would say nothing about the return.
  await expect.poll(() => useCommonStore().timers.length).toBe(0)
  goBack()
  const looks = async () => (await sentTo(path)).length
  const before = await looks()
  await eventually(async () => {
    vi.advanceTimersByTime(5000)
    // One look on coming back is not enough. With 4 requests before, at least 7 are needed, so the
    // interval itself must be running again; each attempt advances it by one period.
    expect(await looks()).toBeGreaterThan(before + 2)
  })
})

test('a cleaner whose rights could not be read sees nothing until they are', async () => {
  // Set before the app opens, so that the very first reading of the rights fails.
  await trouble('/my/getDeviceAuth', { status: 500 })
  await openApp('/pages/cleaning/index', 'cleaner')
  await button('设备').click()
  await expect.element(button('重新加载')).toBeVisible()
  // Nothing may even be asked about devices while the rights are unknown; hiding the answer would
  // not be enough.
  expect(await sentTo('/hardware/getBJStatisStatus')).toEqual([])
  await answered()
  // Without a second argument trouble ends the failure, so the tap on the reload button succeeds.
  await trouble('/my/getDeviceAuth')
  await button('重新加载').click()
  await expect.element(heading()).toBeVisible()
})

const firstDevice = (fields: Partial<Device>) =>
  atServers((world, fields) => {
    // The record is changed in place, so later requests are answered with the new fields. The
    // caller gets a copy that already contains them, to compare with what the page shows or passes
    // on.
    const device = world.of<Device[]>('devices')[0]
    Object.assign(device, fields)
    return { ...device }
  }, fields)

test('a dispenser opens over the network, and asks for its paper where nothing else tells', async () => {
  // With rfidUseFlag 0 the opening ends in a question about the paper; the next test follows the
  // answer to it as far as the request.
  await openAtSite('property', devicePage, { urlType: 'property', site: { supervisorId: 0, rfidUseFlag: 0 } })
  await expect.element(heading()).toBeVisible()
  await unlockFirst()
  // Faked only now, when the page is loaded and the choice of ways to unlock is open. Timers
  // started earlier stay on the real clock and are not moved by the test.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
  await page.getByRole('button', { name: '网络开锁' }).click()
  await eventually(async () => expect(await sentTo('/hardware/command')).toHaveLength(1))
  expect((await sentTo('/hardware/command'))[0].query).toEqual({ snCode: 'X1230100001', command: '0x001' })
  // The servers must report the open lock before the countdown ends, so that the row can show it
  // without waiting for the next regular look.
  await firstDevice({ lockState: 1 })
  // Advancing the clock before the countdown is set would have no effect on it. At least three
  // pending fake timers show that the page has got that far; then 3000 ms lead to the question.
  await expect.poll(() => vi.getTimerCount()).toBeGreaterThan(2)
  vi.advanceTimersByTime(3000)
  await expect.element(page.getByText('请确认您的操作')).toBeVisible()
  // The list need not be waited for.
  await expect.poll(() => rows()[0].querySelector('.lock:not(.shut)')).not.toBeNull()
})

test('two dispensers opened one after the other are asked for their paper each, however late the answers', async () => {
  await openAtSite('property', devicePage, { urlType: 'property', site: { supervisorId: 0, rfidUseFlag: 0 } })
  await expect.element(heading()).toBeVisible()
  // Noted before anything is opened, because the forms are later told apart by these numbers. A
  // row without a serial number fails here.
  const serials = rows()
    .slice(0, 2)
    .map(row => row.textContent!.match(/X\d{8,}/)![0])
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
  // Only the first command is held back. The second is answered normally, so the second dispenser
  // reaches its countdown and its question while the first still waits.
  const late = holdAnswer('get', '/hardware/command')
  for (const nth of [0, 1]) {
    await button('开锁').nth(nth).click()
    // With timeouts faked, nothing that waits for one moves on by itself, so the page gets half a
    // second here.
    vi.advanceTimersByTime(500)
    await page.getByRole('button', { name: '网络开锁' }).click()
    await eventually(async () => expect(await sentTo('/hardware/command')).toHaveLength(nth + 1))
    // The countdown waits for the servers' word.
    if (nth) await expect.element(page.getByText('网络开锁中')).toBeVisible()
    else expect(page.getByText('网络开锁中').query()).toBeNull()
    // In the second round this runs the countdown down to the question. In the first round no
    // countdown has begun, so the time passes without one.
    vi.advanceTimersByTime(3000)
  }
  await expect.element(page.getByText(`设备编号：${serials[1]}`)).toBeVisible()
  vi.advanceTimersByTime(500)
  await page.getByRole('radio', { name: '上纸完成，校准纸量（非满卷）' }).click()
  await page.getByLabelText('手动校准').fill('40')
  // The first answer arrives while the form of the second dispenser is open and 40 is typed in.
  // The countdown of the first may run, but its question has to queue behind the open form: the 40
  // stays, and only after confirming does the form for serials[0] appear, without the typed value.
  await late()
  await expect.element(page.getByText('网络开锁中')).toBeVisible()
  vi.advanceTimersByTime(3000)
  await expect.element(page.getByLabelText('手动校准')).toHaveValue('40')
  await page.getByRole('button', { name: '确认' }).click()
  await expect.element(page.getByText(`设备编号：${serials[0]}`)).toBeVisible()
  expect(page.getByLabelText('手动校准').query()).toBeNull()
  // Just one length has been sent, and it belongs to the second dispenser. Had the late answer
  // changed the machine behind the open form, the 40 would have gone to serials[0].
  expect((await sentTo('/hardware/notRfidLenthSet')).map(({ body }) => body)).toEqual([
    { fullFlag: '0', setPaperLength: '40', snCode: serials[1] },
  ])
})

test('a locked dispenser leads to its penalty, whatever its name is made of', async () => {
  // The name consists of characters with a meaning in addresses and JSON. The device travels as
  // JSON inside the query, so if encoding were left out at one step, the & would cut the value
  // short and the + could come back as a space.
  const device = await firstDevice({ lockMachineState: 1, no: '男&女 #1 100%+?"=' })
  await openAtSite('property', devicePage, { urlType: 'property', site: { supervisorId: 0 } })
  await expect.element(top().getByText('已锁定').first()).toBeVisible()
  await unlockFirst()
  await expect.poll(opened).toBe('/pages/common/operScan/lockMechine/lockMechine')
  expect(JSON.parse(topPage.value!.query.detail!)).toMatchObject({ snCode: device.snCode, no: device.no })
})

test('the newer page unlocks without looking at penalties; where an agent taps, the machine itself opens', async () => {
  // The same locked state that leads to the penalty page in the test before. Here it must make no
  // difference.
  await firstDevice({ lockMachineState: 1 })
  await openAtSite('property', newDevicePage, { urlType: 'property', site: { supervisorId: 0 } })
  await unlockFirst()
  await expect.element(page.getByRole('button', { name: '网络开锁' })).toBeVisible()
  for (const path of [devicePage, newDevicePage]) {
    await openAtSite('agent', path, { urlType: 'agent', site: { supervisorId: 0 } })
    await unlockFirst()
    await expect.poll(opened).toBe('/pages/common/operScan/index')
    // Both pages hand the number of the first dispenser on to the scanning page, which is how that
    // page knows the machine.
    expect(topPage.value!.query.no).toBe('30010001')
  }
})

test('on the newer page a building shows at once the floor at which it was left', async () => {
  await openAtSite('property', newDevicePage, { urlType: 'property' })
  await expect.element(heading()).toBeVisible()
  await button('F3').click()
  await expect.poll(() => rows()[0]?.textContent).toContain('F3')
  await top().getByRole('tab', { name: 'B座' }).click()
  await expect.element(heading()).toHaveTextContent('B座')
  // Counted after the heading of B座 stands, so that the request for its floor is included. Going
  // back to A座 must then show F3 from what is already known, with the number of requests
  // unchanged.
  const asked = (await sentTo('/hardware/getFloorToHard')).length
  await top().getByRole('tab', { name: 'A座' }).click()
  await expect.element(button('F3')).toHaveAttribute('aria-current', 'true')
  expect(rows()[0].textContent).toContain('F3')
  expect(await sentTo('/hardware/getFloorToHard')).toHaveLength(asked)
})

// The site decides which field is counted and how the line reads. Site 105 is one for which
// fetchAppDeviceMode gives 1; it uses cleanPaperCount, has no ≥ and names its districtId in the
// request. The gap before 卷 is the number field, whose value is not part of the text.
test.for([
  { site: 101, field: 'cleanRfidCount', line: 'F1:未清理已用纸≥ 卷,设备总计4台', more: {} },
  { site: 105, field: 'cleanPaperCount', line: 'F1:未清理已用纸 卷,设备总计4台', more: { districtId: 105 } },
])('an agent finds where used rolls pile up at site $site', async ({ site, field, line, more }) => {
  const statistics = '/hardware/agentCleanRfidStatis'
  await openAtSite('agent', devicePage, { urlType: 'agent', id: site })
  await expect.element(heading()).toBeVisible()
  await button('未清理已用纸').click()
  const least = top().getByRole('spinbutton')
  await expect.element(least).toHaveValue(2)
  await expect.element(top().getByText('设备总计')).toHaveTextContent(line)
  await eventually(async () => expect(await sentTo(statistics)).toHaveLength(2))
  const [first, second] = await sentTo(statistics)
  // The first request sets no least number, the second carries the 2 that the field shows.
  // Buildings are numbered from their site: 105 * 10 + 1 = 1051, which is asked with floor F1 and
  // cleanPaperCount null.
  expect(first.body).toEqual({ buildingId: site * 10 + 1, floor: 'F1', [field]: null, ...more })
  expect(second.body).toMatchObject({ [field]: 2 })
  await expect.poll(() => rows().length).toBeGreaterThan(0)
  const before = rows().length

  // The typed number gets one second on the faked clock to take effect. The real clock returns
  // before the filter is left.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await userEvent.fill(least, '3')
  vi.advanceTimersByTime(1000)
  await expect.poll(() => rows().length).toBeLessThan(before)
  await userEvent.fill(least, '99')
  vi.advanceTimersByTime(1000)
  // A least number that no dispenser reaches gives a total of 0 and keeps the floor in the line.
  await expect.element(top().getByText('设备总计')).toHaveTextContent(/^F1:.*设备总计0台$/)
  vi.useRealTimers()
  // A second tap on a state begins anew.
  await top()
    .getByRole('button', { name: /^全部 \d+$/ })
    .click()
  // The full list is longer than the one filtered by 2, so that filter really left some out.
  // Changing between states must also leave one live timer, not one for each state visited.
  await expect.poll(() => rows().length).toBeGreaterThan(before)
  expect(least.query()).toBeNull()
  expect(useCommonStore().timers).toHaveLength(1)
})

test('a floor never shows the used rolls of another, and who stops filtering stays on the floor they go to', async () => {
  const statistics = '/hardware/agentCleanRfidStatis'
  await openAtSite('agent', devicePage, { urlType: 'agent' })
  await expect.element(heading()).toBeVisible()
  // Holds the count that the first tap asks for. The second tap ends the filter and the user goes
  // to F2 before the count arrives; it must then neither bring the filter back nor move the page
  // to F1.
  const counted = holdAnswer('post', statistics)
  await button('未清理已用纸').click()
  await button('未清理已用纸').click()
  await button('F2').click()
  await expect.poll(() => rows()[0]?.textContent).toContain('F2')
  await counted()
  await answered()
  await expect.element(button('F2')).toHaveAttribute('aria-current', 'true')

  await button('未清理已用纸').click()
  const line = top().getByText('设备总计')
  // Filtering begins at F1 although F2 was open, so the 4 here belongs to F1.
  await expect.element(line).toHaveTextContent('F1:未清理已用纸≥ 卷,设备总计4台')
  // The count for F2 now stays unanswered. The total has to fall back to a dash, because keeping
  // the 4 would show the number of F1 under the name of F2.
  await trouble(statistics, { silent: true })
  await button('F2').click()
  await expect.element(line).toHaveTextContent('F2:未清理已用纸≥ 卷,设备总计-台')
})

const readings = (probes: object[]) =>
  atServers((world, probes) => {
    // Picks the first detector of one restroom and fails if there is none. The returned serial
    // number is what the page receives as airmac.
    const detector = world.of<AirDetector[]>('airDetectors').find(({ toiletId }) => toiletId === 101111)!
    Object.assign(detector, { runState: 2, state: 1, probeOutputList: probes })
    return detector.snCode
  }, probes)

test('an air detector opened from the state map is looked for at once and leads to its history', async () => {
  // Three sorts of reading: one over its limit, which gets the mark 超标, a normal one, and one
  // without a value. The last still counts as a probe and appears in the nameList passed to the
  // history.
  const airmac = await readings([
    { name: 'temp', icon: 'icon-wendu', value: 23.5, exceedStandard: true },
    { name: 'hum', icon: 'icon-shifdu', value: 40 },
    { name: 'pm2d5', icon: 'icon-pm2', value: null },
  ])
  await openAtSite('agent', devicePage, { urlType: 'agent', airmac })
  await expect.poll(() => rows().length).toBe(1)
  await expect.element(top().getByRole('listitem').first()).toHaveTextContent('超标 23.5℃')
  await expect.element(top().getByRole('listitem').nth(1)).toHaveTextContent('40%')
  await top().getByRole('listitem').first().click()
  await expect.poll(opened).toBe('/pages/common/airDetection')
  expect(topPage.value!.query).toEqual({ airmac, nameList: 'temp,hum,pm2d5' })
})

test('the same detector is at fault in the home of its cleaner, and offline for its manager', async () => {
  // readings sets runState 2 and state 1 for both halves of the test. The same record is shown as
  // 故障 to the cleaner and as 离线 to the manager, so the difference comes from the page and not from
  // the data.
  await readings([{ name: 'temp', icon: 'icon-wendu', value: 23.5 }])
  const mark = () => document.querySelector('.page.top .mark title, .page.top .mark[title]')?.getAttribute('title')
  await openApp('/pages/cleaning/index', 'cleaner')
  await button('设备').click()
  await top().getByRole('tab', { name: '空感器' }).click()
  await expect.poll(mark).toBe('故障')
  // For the cleaner a tap on the reading leaves the home where it is; for the manager the same tap
  // opens the history.
  await top().getByText('23.5℃').click()
  expect(opened()).toBe('/pages/cleaning/index')
  await openAtSite('property', devicePage, { urlType: 'property' })
  await top().getByRole('tab', { name: '空感器' }).click()
  await expect.poll(mark).toBe('离线')
  await top().getByText('23.5℃').click()
  await expect.poll(opened).toBe('/pages/common/airDetection')
})

test('in the home of the cleaner a floor that is refused is empty until the next look', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const [counts, floor] = ['/hardware/getBJStatisStatus', '/hardware/getBJFloorToHard']
  await openApp('/pages/cleaning/index', 'cleaner')
  await button('设备').click()
  await expect.element(heading()).toBeVisible()
  // Advances until one more request for the counts has gone out. The counts are watched and not
  // the floor, since the floor is what gets refused.
  const look = async () => {
    const before = (await sentTo(counts)).length
    await eventually(async () => {
      vi.advanceTimersByTime(5000)
      expect((await sentTo(counts)).length).toBeGreaterThan(before)
    })
  }
  // The refusal comes as an ordinary answer with a code and no data. The devices shown before must
  // disappear, and the next look that succeeds brings them back without a tap.
  await trouble(floor, { body: { code: 4, data: null } })
  await look()
  await expect.element(top().getByText('暂无设备')).toBeVisible()
  await trouble(floor)
  await look()
  await expect.element(heading()).toBeVisible()
})

test('foam machines: users choose how to open one, agents go to its controls', async () => {
  await openAtSite('property', devicePage, { urlType: 'property' })
  await top().getByRole('tab', { name: '泡沫机' }).click()
  await unlockFirst()
  const byNetwork = page.getByRole('button', { name: '网络开锁' })
  await byNetwork.click()
  await said('指令已下发')
  await trouble('/foamDevice/command', { body: { code: 1, err: '设备忙' } })
  // The same button is tapped again without reopening anything, so the choice stays open after a
  // command has been sent. A refusal shows the reason given by the servers.
  await byNetwork.click()
  await said('设备忙')

  await openAtSite('agent', devicePage, { urlType: 'agent' })
  await top().getByRole('tab', { name: '泡沫机' }).click()
  await unlockFirst()
  await expect.poll(opened).toBe('/pages/common/operScan/foam-control/foamControl')
  // The machine is passed on twice, in storage and in the query, and both must name the same one.
  // The length of the stack shows that the controls were opened only once.
  expect(getStored('scanFoam')).toMatchObject({ snCode: topPage.value!.query.snCode })
  expect(pageStack).toHaveLength(3)
})
