// Lists of devices that are not live floors: one site's dispensers in a row, battery faults, any device by its number.
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { overlays } from '@/framework/dialogs'
import { goBack, openPage, topPage } from '@/framework/pages'
import type { Device } from '../../sandbox/devices/devices'
import { atServers, eventually, holdAnswer, page, said, sentTo, trouble } from '../support/app'
import { openAtSite } from '../support/sites'

const top = () => page.top()
const button = (name: string) => top().getByRole('button', { name, exact: true })
/**
 * Searches the text of the whole top page. match gives null when nothing is found, so the empty
 * array lets a poll on the length continue instead of failing.
 */
const sns = () => document.querySelector('.page.top')!.textContent!.match(/X1\d{9,10}/g) ?? []
/**
 * Reaching the end of the page's own scroller is what makes the list load its next page.
 */
const toBottom = () => {
  const scroller = topPage.value!.scroller.value!
  scroller.scrollTo(0, scroller.scrollHeight)
}

const propertyList = '/pages/property/children/index/children/device/index'
const asked = async () => (await sentTo('/property/hardwareList')).map(({ body }) => body)

test('without a network the dispensers in a row say since when they stand still', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await openAtSite('property', propertyList)
  await expect.poll(() => sns().length).toBe(10)
  // Only the event is sent; requests still get through. So the next look, five seconds later,
  // succeeds and takes the notice away.
  dispatchEvent(new Event('offline'))
  const notice = top().getByText('网络已断开')
  await expect.element(notice).toBeVisible()
  vi.advanceTimersByTime(5000)
  await expect.element(notice).not.toBeInTheDocument()
})

test('a manager narrows the dispensers to a building, a floor, a restroom', async () => {
  await openAtSite('property', propertyList)
  await expect.poll(() => sns().length).toBe(10)
  // The choices depend on each other: a floor needs a building, and a restroom needs both. Asking
  // too early gives a hint instead of a list.
  await button('楼层').click()
  await said('请先选择详细楼座')
  await button('厕所').click()
  await said('请先选择楼座、楼层')
  for (const [title, choice] of [
    ['楼座', 'B座'],
    ['楼层', 'F2'],
    ['厕所', 'F2女厕'],
  ]) {
    await button(title).click()
    await button(choice).click()
    // A button takes the name of what was chosen. Waiting until the old title is gone makes sure
    // that the choice has arrived before the next one, which depends on it, is opened.
    await expect.element(button(title)).not.toBeInTheDocument()
  }
  await expect.poll(() => sns().length).toBe(5)
  // On a busy machine the list may have been looked at again since.
  expect((await asked()).find(({ toiletId }) => toiletId)).toEqual({
    page: 1,
    rows: 10,
    sidx: 'id',
    sord: 'asc',
    districtId: 101,
    buildingId: 1012,
    floor: 'F2',
    toiletId: 101222,
    refresh: 0,
  })
  // Another building has floors of its own.
  await button('B座').click()
  // Giving up the building also drops the floor and the restroom below it. The title 楼层 returns,
  // and the request no longer has a buildingId.
  await button('全部楼座').click()
  await expect.element(button('楼层')).toBeVisible()
  await expect.poll(() => sns().length).toBe(10)
  expect((await asked()).at(-1)).not.toHaveProperty('buildingId')
})

test('all that the user has scrolled to is looked at again every five seconds', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await openAtSite('property', propertyList)
  await expect.poll(() => sns().length).toBe(10)
  toBottom()
  await expect.poll(() => sns().length).toBe(20)
  const before = sns()
  vi.advanceTimersByTime(5000)
  // A repeated look is marked with refresh 1, while requests made by the user carry 0. It reaches
  // up to page 2 because 20 dispensers are loaded, and must leave all of them in place.
  await eventually(async () => expect((await asked()).at(-1)).toMatchObject({ page: 2, refresh: 1 }))
  expect(sns()).toEqual(before)
  // And when the user has read the details of one.
  await top().getByText(before[0]!).click()
  await expect.poll(() => topPage.value!.shown && topPage.value!.path).toContain('children/deviceList')
  const looks = (await asked()).length
  goBack()
  // The clock is not advanced here: coming back starts a look by itself.
  await eventually(async () => expect(await asked()).toHaveLength(looks + 1))
  // A look that the user did not ask for fails quietly. The offer to reload appears, but no
  // message pops up and the 20 dispensers stay.
  await trouble('/property/hardwareList', { status: 500 })
  await eventually(() => {
    vi.advanceTimersByTime(5000)
    expect(top().getByText('重新加载').query()).not.toBeNull()
  })
  expect(overlays.toast).toBeUndefined()
  expect(sns()).toEqual(before)
})

test('no look takes the place of the dispensers that the user waits for', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await openAtSite('property', propertyList)
  await expect.poll(() => sns().length).toBe(10)
  const before = (await asked()).length
  // The sorting request is already on its way when the failure is set, so the failure would strike
  // a look sent in the meantime. Five seconds pass with the answer still held, and the sorted
  // dispensers must arrive all the same.
  const arrive = holdAnswer('post', '/property/hardwareList')
  await button('排序').click()
  await button('电量从低到高排序').click()
  await eventually(async () => expect(await asked()).toHaveLength(before + 1))
  await trouble('/property/hardwareList', { status: 500 })
  vi.advanceTimersByTime(5000)
  await arrive()
  await expect.poll(() => sns().length).toBe(10)
})

test('battery faults lead from the site to the machine', async () => {
  await openAtSite('agent', '/pages/common/powerFaultDevice/siteList')
  await expect.element(top().getByText('站点总数：44')).toBeVisible()
  const site = top().getByRole('button', { name: '浙江图书馆' })
  await expect.element(site).toHaveTextContent('浙江图书馆(0)')
  await userEvent.fill(top().getByPlaceholder('输入站点名称关键字'), '武林')
  await expect.element(site).not.toBeInTheDocument()
  await top().getByText('武林广场地铁站').click()
  await expect.poll(() => topPage.value!.window.title).toBe('武林广场地铁站')
  // Searching by the last four digits: 1012 finds X12401101012. The machine is then opened by the
  // number on its label, 31101012, which differs from the serial number.
  await userEvent.fill(top().getByPlaceholder('设备编号后4位'), '1012')
  await expect.poll(sns).toEqual(['X12401101012'])
  await expect.element(top().getByText('共有1条记录')).toBeVisible()
  expect((await sentTo('/battery/selectHardwareWithBattery')).at(-1)!.body).toMatchObject({ districtId: 101 })
  await top().getByText('X12401101012').click()
  await expect
    .poll(() => topPage.value)
    .toMatchObject({
      path: 'pages/common/operScan/index',
      query: { no: '31101012' },
    })
  // Who comes back sees what has happened there meanwhile.
  await atServers(world => {
    for (const device of world.of<Device[]>('devices')) device.status = 1
  })
  // All devices have been set to status 1 meanwhile. Each page on the way back must read its data
  // again: the machine now shows as online, and the count of the site falls to 0.
  goBack()
  await expect.element(top().getByText('在线')).toBeVisible()
  goBack()
  await expect.element(top().getByText('武林广场地铁站(0)')).toBeVisible()
})

test('a machine without a label opens no other in its place', async () => {
  // A proper machine is opened first, so that there is an earlier number which the page without
  // one could wrongly take over.
  await openAtSite('agent', '/pages/common/operScan/index', { no: '31101001' })
  await expect.element(button('网络开锁')).toBeVisible()
  goBack()
  openPage('/pages/common/operScan/index', { no: null })
  await expect.element(top().getByText('请先扫描设备二维码')).toBeVisible()
  expect(button('网络开锁').query()).toBeNull()
  const asked = await sentTo('/hardware/scannByCheckCode')
  // As a set, because the first machine may be asked for more than once. What matters is that no
  // other code was sent, not even the missing one turned into text.
  expect(new Set(asked.map(({ query }) => query.checkCode))).toEqual(new Set(['31101001']))
})

/**
 * Without a leading slash, as the page stack stores its paths.
 */
const operScan = 'pages/common/operScan'
// Dispensers and air detectors are passed on by label number and type, foam machines by serial
// number. For a foam machine the role also decides the page: agents and customers have different
// controls.
test.for([
  { kind: '分纸器', who: 'agent', path: `${operScan}/index`, query: { no: '31101001', type: 'd2' } },
  { kind: '空感器', who: 'agent', path: `${operScan}/air-control/air-control`, query: { no: '41101001', type: 'a1' } },
  { kind: '泡沫机', who: 'agent', path: `${operScan}/foam-control/foamControl`, query: { snCode: 'X52401101001' } },
  { kind: '泡沫机', who: 'property', path: `${operScan}/foam-control/foamControlForCustomer`, query: {} },
] as const)('a $kind found by its last digits opens for an $who', async ({ kind, who, path, query }) => {
  await openAtSite(who, '/pages/common/devicesForAgent/index')
  const field = top().getByPlaceholder('输入设备编号后4位或完整设备编号搜索')
  // Three digits are too few for the search and send no request of their own. The pasted text with
  // its trailing blank is trimmed, so the one request carries 01001.
  await userEvent.fill(field, '001')
  // As it comes from a message.
  await userEvent.fill(field, '01001 ')
  await top().getByText(kind).first().click()
  await expect.poll(() => topPage.value).toMatchObject({ path, query })
  expect((await sentTo('/device/findDeviceBySnCode')).map(({ query }) => query)).toEqual([{ snCode: '01001' }])
})
