import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openPage, relaunch, topPage, userGoesBack } from '@/framework/pages'
import { getStored, store } from '@/platform/storage'
import { holdCode } from '../support/codes'
import { answered, atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'

const folder = 'pages/common/operScan/bluetooth-gateway-control'
const control = `/${folder}/control?snCode=X7230100002`
const top = () => page.top()
const button = (name: string | RegExp) => top().getByRole('button', { name, exact: true })
const serials = () => [...document.querySelectorAll('.page.top .machine-row b')].map(({ textContent }) => textContent)
const at = (path: string) => eventually(() => expect(topPage.value!.path).toBe(path))
const happen = (name: string) => atServers((world, name) => world.happen(name), name)
const joinAtGateway = () => happen('the gateway has joined a machine')
const clock = () => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
/** Lets time pass once something waits for it. */
async function pass(ms: number) {
  await eventually(() => expect(vi.getTimerCount()).toBeGreaterThan(0))
  vi.advanceTimersByTime(ms)
}
const looks = async () => (await sentTo('/foamDevice/detailBySnCode')).length

afterEach(() => void vi.restoreAllMocks())

test('the gateways of a site are narrowed by state, and another site shows its own', async () => {
  await openApp('/pages/common/bluetoothGateWay/index', 'agent')
  await expect.poll(serials).toEqual(['X7230100001', 'X7230100002', 'X7230100003', 'X7230100004'])
  await top().getByText('状态').click()
  await top().getByRole('menuitem', { name: '离线' }).click()
  await expect.poll(serials).toEqual(['X7230100003'])
  await button(/武林广场地铁站/).click()
  await button('西湖断桥公园').click()
  await expect.element(top().getByText('暂无数据')).toBeVisible()
  await top().getByText('状态').click()
  await top().getByRole('menuitem', { name: '全部' }).click()
  await expect.poll(serials).toEqual(['X7230100005'])

  await top().getByAltText('二维码').click()
  await expect.element(page.getByRole('dialog')).toBeVisible()
  userGoesBack()
  expect(topPage.value!.path).toBe('pages/common/bluetoothGateWay/index')
  await button(/X7230100005/).click()
  await at(`${folder}/control`)
})

test('who has no site can look for one, and for gateways, by pulling down', async () => {
  await trouble('/maintain/selectDistricts', { body: { code: 0, data: { rows: [] } } })
  await openApp('/pages/common/bluetoothGateWay/index', 'agent')
  await expect.element(top().getByText('暂无数据')).toBeVisible()
  await Promise.all([...topPage.value!.hooks.pull].map(refresh => refresh()))
  await expect.poll(serials).toContain('X7230100005')
})

test('a gateway is taken offline and its light switched off, as its record then says', async () => {
  await openApp(control, 'agent')
  await eventually(() => expect(getStored('scanGateWay')).toMatchObject({ online: 1 }))
  await button('指示灯').click()
  await trouble('/gateWay/command', { body: { code: 1, err: '设备离线' } })
  await button('关闭指示灯').click()
  await said('设备离线')
  await trouble('/gateWay/command')
  clock()
  await button('指示灯').click()
  await button('关闭指示灯').click()
  await eventually(async () => expect(await happen('the gateway obeys')).toBe(1))
  await said('指令已下发')
  // The next tap must not switch it on again.
  await expect.element(button('关闭指示灯')).not.toBeInTheDocument()
  await pass(3000)
  await button('指示灯').click()
  await expect.element(button('开启指示灯')).toBeVisible()
  expect((await sentTo('/gateWay/command')).map(({ query }) => query.command)).toEqual(['0x002', '0x002'])

  openPage('/pages/common/contract/index')
  await eventually(() => expect(topPage.value!.shown).toBe(true))
  expect(getStored('scanGateWay')).toMatchObject({ snCode: 'X7230100002', pilotStatus: 0 })
  await openApp('/pages/common/contract/index', 'agent')
  expect(getStored('scanGateWay')).toBeUndefined()
})

test.for([
  ['安装录入', 'gateWayInstall'],
  ['设备管理', 'connectFoams'],
])('%s waits for the record that says where the gateway hangs', async ([tile, opens]) => {
  await trouble('/gateWay/detailBySnCode', { status: 500 })
  await openApp(control, 'agent')
  await answered()
  await button(tile).click()
  await answered()
  expect(topPage.value!.path).toBe(`${folder}/control`)
  await trouble('/gateWay/detailBySnCode')
  await button(tile).click()
  await at(`${folder}/${opens}`)
  expect(getStored('scanGateWay')).toHaveProperty('districtId')
})

test('a new gateway is installed and brought online; the next one is offered the same place', async () => {
  await openApp(`/${folder}/control?snCode=X7230100004`, 'agent')
  await button('安装录入').click()
  await button('保存').click()
  await said('请选择站点')
  await top().getByText('请选择站点').click()
  await button('西湖断桥公园').click()
  for (const [level, choice] of [
    ['楼座', '附楼'],
    ['楼层', 'F1'],
    ['厕所', 'F1女厕'],
  ]) {
    // Its list may be on its way.
    await expect.element(button('保存')).toBeEnabled()
    await top().getByText(`请选择${level}`).click()
    await button(choice).click()
    await button('确认').click()
  }
  await button('保存').click()
  await page.getByRole('alertdialog').getByText('确认').click()
  await said('指令已下发')
  await at(`${folder}/control`)
  await expect.element(top().getByText('已下线')).toBeVisible()
  await happen('the gateway obeys')
  await expect.element(top().getByText('使用中')).toBeVisible()
  expect((await sentTo('/gateWay/install')).map(({ body }) => body)).toEqual([
    { districtId: 102, buildingId: 1022, floorName: 'F1', toiletId: 102212, snCode: 'X7230100004', floorIds: 1 },
  ])

  await atServers(world => {
    const [gateway] = world.of<{ toiletId?: number }[]>('gateways')
    delete gateway.toiletId
  })
  relaunch(`/${folder}/control?snCode=X7230100001`)
  await button('安装录入').click()
  await expect.element(top().getByText('F1女厕')).toBeVisible()
})

test('a scanned machine has joined when its record names this gateway, not when the order is accepted', async () => {
  await openApp(control, 'agent')
  await button('设备管理').click()
  await expect.poll(serials).toEqual(['X5A30100003'])
  const hold = await holdCode('X5230100001')
  await button('扫码添加').click()
  await said('扫码内容不符合要求，请扫描正确的泡沫机二维码')
  await hold('X5A30100002')
  const accept = holdAnswer('post', '/foamDeviceConnectGateWay')
  await button('扫码添加').click()
  await at(`${folder}/scanAddFoam`)
  await expect.element(top().getByText('正在组网中，请稍等......')).toBeVisible()
  clock()
  await accept()
  await pass(3000)
  await eventually(async () => expect(await looks()).toBe(2))
  await joinAtGateway()
  await pass(3000)
  await pass(500)
  await said('设备组网成功')
  await at(`${folder}/connectFoams`)
  await expect.poll(serials).toEqual(['X5A30100002', 'X5A30100003'])
})

test('a machine that no look finds at the gateway is said not to have joined, and can be tried again', async () => {
  await openApp(control, 'agent')
  await eventually(() => expect(getStored('scanGateWay')).toMatchObject({ online: 1 }))
  store('scanFoam', { snCode: 'X5A30100001' })
  clock()
  openPage('/pages/common/operScan/bluetooth-gateway-control/scanAddFoam')
  await eventually(async () => expect(await sentTo('/gateWay/foamDeviceConnectGateWay')).toHaveLength(1))
  for (let look = 1; look <= 5; look++) {
    await pass(3000)
    await eventually(async () => expect(await looks()).toBe(look))
  }
  vi.advanceTimersByTime(500)
  await said('设备组网失败')

  await button('组网').click()
  await eventually(async () => expect(await sentTo('/gateWay/foamDeviceConnectGateWay')).toHaveLength(2))
  await answered()
  await joinAtGateway()
  await pass(3000)
  await page.getByRole('alertdialog').getByText('确定').click()
  await at('pages/common/operScan/foam-control/foamInstall')
  expect(getStored('scanGateWay')).toMatchObject({ snCode: 'X7230100002' })
})

test('a machine of another gateway changes over only when the user says so', async () => {
  await openApp('/pages/common/operScan/bluetooth-gateway-control/control?snCode=X7230100001', 'agent')
  store('scanFoam', { snCode: 'X5A30100003', address: 'A座F1残障卫', bluetoothGateWayNo: 'X7230100002' })
  openPage('/pages/common/operScan/bluetooth-gateway-control/scanAddFoam')
  await page.getByRole('alertdialog').getByText('取消').click()
  expect(await sentTo('/gateWay/foamDeviceConnectGateWay')).toHaveLength(0)
  await button('组网').click()
  clock()
  await page.getByRole('alertdialog').getByText('确定').click()
  await pass(3000)
  // Its record still names the other one.
  await eventually(async () => expect(await looks()).toBe(1))
  await joinAtGateway()
  await pass(3000)
  await pass(500)
  await said('设备组网成功')
})

test('who comes back to the machines of a gateway sees also those that take up to 15 seconds to join', async () => {
  const asked = async () => (await sentTo('/gateWay/foamDeviceManage')).length
  await openApp(control, 'agent')
  await eventually(() => expect(getStored('scanGateWay')).toMatchObject({ online: 1 }))
  clock()
  await button('设备管理').click()
  await expect.poll(serials).toEqual(['X5A30100003'])
  const before = await asked()
  for (const look of [1, 2]) {
    await pass(5000)
    await eventually(async () => expect(await asked()).toBe(before + look))
  }
  await atServers(world => {
    const machines = world.of<{ snCode: string; bluetoothGateWayNo?: string }[]>('foamMachines')
    machines.find(({ snCode }) => snCode === 'X5A30100002')!.bluetoothGateWayNo = 'X7230100002'
  })
  await pass(5000)
  await expect.poll(serials).toEqual(['X5A30100002', 'X5A30100003'])
  vi.advanceTimersByTime(15_000)
  await new Promise(requestAnimationFrame)
  expect(await asked()).toBe(before + 3)
})

test('installed machines are ticked and joined together', async () => {
  await openApp(control, 'agent')
  await button('设备管理').click()
  await button('选择安装设备添加').click()
  await expect.poll(serials).toHaveLength(17)
  await expect.element(button('组网')).toBeDisabled()
  await top().getByLabelText('选择X5A30100002').click()
  // A search hides it, and changes nothing.
  await top().getByRole('searchbox').fill('X5230100001')
  await userEvent.keyboard('{Enter}')
  await expect.poll(serials).toEqual(['X5230100001'])
  await expect.element(button('移除X5A30100002')).toBeVisible()
  await top().getByLabelText('选择X5230100001').click()
  await button('组网').click()
  await eventually(async () => expect(await sentTo('/gateWay/foamDeviceConnectGateWay')).toHaveLength(1))
  await joinAtGateway()
  await said('组网指令已下发')
  await at(`${folder}/connectFoams`)
  await expect.poll(serials).toEqual(['X5230100001', 'X5A30100002', 'X5A30100003'])
})

test('a gateway finds machines after some questions, and joins one of them at a time', async () => {
  await openApp(`/${folder}/connectFoams`, 'agent')
  store('scanGateWay', { snCode: 'X7230100002' })
  clock()
  openPage('/pages/common/operScan/bluetooth-gateway-control/addBluetooths', { snCode: 'X7230100002' })
  await expect.element(page.getByText('蓝牙扫描中')).toBeVisible()
  const asked = async () => (await sentTo('/gateWay/getScanFoamDevices')).length
  vi.advanceTimersByTime(5000)
  await eventually(async () => expect(await asked()).toBe(1))
  vi.advanceTimersByTime(26_000)
  await said('搜索停止，未发现蓝牙设备')
  await eventually(async () => expect(await asked()).toBe(6))
  await button('重新搜索').click()
  await expect.element(page.getByText('蓝牙扫描中')).toBeVisible()
  await happen('the gateway has looked around')
  vi.advanceTimersByTime(5000)
  await expect.element(top().getByText('已组网设备')).toBeVisible()
  expect(serials()).toEqual(['X5A30100003'])

  const late = holdAnswer('post', '/gateWay/foamDeviceConnectGateWay')
  await button(/X5A30100002/).click()
  await button(/X5230100001/).click()
  await said('正在连接,请稍后重试')
  await late()
  await said('组网指令已下发')
  expect(await sentTo('/gateWay/foamDeviceConnectGateWay')).toHaveLength(1)
  await pass(3000)
  await eventually(async () => expect(await looks()).toBe(1))
  await joinAtGateway()
  await pass(3000)
  await expect.poll(serials).toEqual(['X5A30100002', 'X5A30100003'])
})
