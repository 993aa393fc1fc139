// What can be done with a foam machine from the page of its own.
import '../support/android'
import { expect, test, vi } from 'vitest'
import { overlays } from '@/framework/dialogs'
import { openPage, topPage, userGoesBack } from '@/framework/pages'
import { store } from '@/platform/storage'
import { answered, atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { machinesNearby } from '../support/machines'
import { openAtSite } from '../support/sites'

const folder = '/pages/common/operScan/foam-control'
/** Joined to a gateway. */
const joined = 'X5A30100003'
const notInstalled = 'X5A30100001'
interface Machine {
  snCode: string
  [field: string]: unknown
}
const machine = (snCode: string, change: object = {}) =>
  atServers(
    (world, { snCode, change }) =>
      Object.assign(
        world.of<Machine[]>('foamMachines').find(one => one.snCode === snCode)!,
        change,
      ),
    { snCode, change },
  )
const open = (snCode = joined) => openApp(`${folder}/foamControl?snCode=${snCode}`, 'agent')
const tap = (name: string) => page.top().getByRole('button', { name, exact: true }).click()
const countdown = (text: string) => expect.element(page.top().getByRole('status').getByText(text))

test('an agent opens a machine, lets it give soap, and takes it out of service and back', async () => {
  await open()
  const button = page.top().getByRole('button', { name: '网络开锁' })
  await expect.element(button).toBeVisible()
  for (let tap = 0; tap < 2; tap++) (button.element() as HTMLElement).click()
  await countdown('网络开锁中（3）').toBeVisible()
  await said('指令已下发')
  await countdown('网络开锁中').not.toBeInTheDocument()
  await tap('设备出液')
  await said('指令已下发')
  await countdown('设备出液中').not.toBeInTheDocument()
  expect((await sentTo('/foamDevice/command')).map(({ query }) => query.command)).toEqual(['0x001', '0x003'])

  for (const [choice, online] of [
    ['下线', 2],
    ['上线', 1],
  ] as const) {
    await tap('设备上下线')
    await tap(choice)
    await said('指令已下发')
    expect(await machine(joined)).toMatchObject({ online })
    await expect.element(page.top().getByRole('button', { name: choice, exact: true })).not.toBeInTheDocument()
  }
})

test('a machine that was taken out of service is not put back by a second tap, and the choice closes soon', async () => {
  await open()
  await tap('设备上下线')
  const choice = page.top().getByRole('button', { name: '下线', exact: true })
  await expect.element(choice).toBeVisible()
  const button = choice.element() as HTMLElement
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const arrive = holdAnswer('get', '/foamDevice/detailBySnCode')
  button.click()
  await eventually(() => expect(overlays.toast?.text).toBe('指令已下发'))
  button.click()
  vi.advanceTimersByTime(1000)
  await expect.element(choice).not.toBeInTheDocument()
  // The record is still on its way.
  await tap('设备上下线')
  await expect.element(page.top().getByRole('button', { name: /下线$/ }).last()).toBeVisible()
  button.click()
  await arrive()
  await expect.element(page.top().getByRole('button', { name: '上线', exact: true })).toBeVisible()
  expect(await sentTo('/foamDevice/command')).toHaveLength(1)
})

test('the choice also closes after a lost answer: tried again, it would be the opposite', async () => {
  await open()
  await trouble('/foamDevice/command', { lost: true })
  await tap('设备上下线')
  await tap('下线')
  await expect.element(page.top().getByText('已下线')).toBeVisible()
  await expect.element(page.top().getByRole('button', { name: '上线', exact: true })).not.toBeInTheDocument()
})

test.for(['网络开锁', '蓝牙开锁'])('"back" during %s gives that up, not the page', async way => {
  machinesNearby()
  await open()
  await expect.element(page.top().getByText(way)).toBeVisible()
  await trouble('/foamDevice/command', { delay: 1000 })
  await tap(way)
  await countdown(`${way}中`).toBeVisible()
  const here = topPage.value
  userGoesBack()
  await countdown(`${way}中`).not.toBeInTheDocument()
  expect(topPage.value).toBe(here)
})

test('"back" while a machine of a list opens over Bluetooth gives that up, not the list', async () => {
  machinesNearby()
  await openAtSite('property', '/pages/common/device/index', { urlType: 'property' })
  await page.top().getByRole('tab', { name: '泡沫机' }).click()
  await page.top().getByRole('button', { name: '开锁', exact: true }).first().click()
  const choice = page.getByRole('button', { name: '蓝牙开锁' })
  await choice.click()
  const mask = page.getByRole('status').getByText('开锁中')
  await expect.element(mask).toBeVisible()
  const here = topPage.value
  userGoesBack()
  await expect.element(mask).not.toBeInTheDocument()
  expect(topPage.value).toBe(here)
  await choice.click()
  // An iPhone has no other way back.
  await page.getByRole('button', { name: '停止等待' }).click()
  await expect.element(mask).not.toBeInTheDocument()
})

test('a command whose answer is lost covers the page for three seconds, a refused one says why', async () => {
  await open()
  await expect.element(page.top().getByText('网络开锁')).toBeVisible()
  await trouble('/foamDevice/command', { silent: true })
  vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'clearInterval'] })
  await tap('设备出液')
  await countdown('（3）').toBeVisible()
  vi.advanceTimersByTime(3000)
  await countdown('设备出液中').not.toBeInTheDocument()
  await trouble('/foamDevice/command')
  await machine(joined, { runStatus: 0 })
  await tap('网络开锁')
  await said('设备离线')
})

test('a machine opens over Bluetooth; whoever opens another page has given it up', async () => {
  const phone = machinesNearby({ name: joined, services: { 1800: {}, 1801: {}, FFE0: { FFE1: ['write'] } } })
  await open()
  await expect.element(page.top().getByText('蓝牙开锁')).toBeVisible()
  vi.useFakeTimers()
  phone.isOn = false
  await tap('蓝牙开锁')
  await said('请打开手机蓝牙')
  // Nothing else takes its place.
  expect(overlays.toast).toBeUndefined()

  phone.isOn = true
  await tap('蓝牙开锁')
  await countdown('蓝牙开锁中（10）').toBeVisible()
  await vi.advanceTimersByTimeAsync(3500)
  expect(phone.written).toEqual(['FFE1 with [01:OPEN]'])
  await countdown('蓝牙开锁中').not.toBeInTheDocument()
  vi.advanceTimersByTime(1000)
  await said('开锁成功')

  await tap('蓝牙开锁')
  await vi.advanceTimersByTimeAsync(1000)
  openPage(`${folder}/foamDetail`, { snCode: joined })
  await vi.advanceTimersByTimeAsync(20_000)
  expect(phone.written).toHaveLength(1)
  expect([...phone.links]).toEqual([])
})

test('where the servers fail, a machine from a list still opens to the phone', async () => {
  await openApp('/pages/common/contract/index', 'agent')
  await trouble('/foamDevice/detailBySnCode', { status: 500 })
  store('scanFoam', { snCode: joined })
  openPage(`${folder}/foamControl`, { snCode: joined })
  await tap('蓝牙开锁')
  await countdown('蓝牙开锁中').toBeVisible()
})

test('everybody else reads its record there, and may rename it', async () => {
  await openApp(`${folder}/foamControlForCustomer?snCode=${joined}`, 'property')
  await tap('设备开锁')
  await said('网络开锁指令已下发')
  await expect.element(page.top().getByText('X7230100002')).toBeVisible()
  const rename = async (name: string) => {
    await page.getByPlaceholder('请输入设备名称').fill(name)
    await page.getByText('确认').click()
  }
  await page.top().getByText('F1残障卫洗手台').click()
  await rename('')
  await said('设备名称不能为空')
  await rename('一二三四五六七八九十一二三')
  await said('设备名称不可超过15个字')
  await rename('一二三四五六七八九十&#')
  await said('设置成功')
  await expect.element(page.top().getByText('一二三四五六七八九十&#')).toBeVisible()
})

test('a machine that stands alone tells no levels, and has neither gateway nor records of what it said', async () => {
  await machine(notInstalled, { deviceType: 0, logFlag: false })
  await openApp(`${folder}/foamDetail?snCode=${notInstalled}`, 'agent')
  await expect.element(page.top().getByText('单机版')).toBeVisible()
  expect(page.top().getByText('充足').query()).toBeNull()
  expect(page.top().getByText('蓝牙网关编号：').query()).toBeNull()
  expect(page.top().getByText('设备通信记录').query()).toBeNull()
})

test('a machine that a gateway has joined is installed near it and brought online', async () => {
  await open(notInstalled)
  await expect.element(page.top().getByText('安装录入')).toBeVisible()
  store('scanGateWay', { snCode: '', districtId: 101, buildingId: 1011, floorName: 'F1', toiletId: 101113 })
  openPage(`${folder}/foamInstall`, { snCode: notInstalled, deviceType: 1 })
  await eventually(() => expect(page.top().getByText('F1残障卫').query()).toBeVisible())
  await page.top().getByText('D档（7cm）').click()
  await tap('保存')
  await said('安装信息已保存')
  await page.getByText('确认', { exact: true }).click()
  await said('指令已下发')
  expect(await machine(notInstalled)).toMatchObject({ toiletId: 101113, deviceType: 1, handSensing: 'D', online: 1 })
  const [{ body }] = await sentTo('/foamDevice/install')
  expect(body).toMatchObject({ floorName: 'F1', space: 'D', floorIds: 1, snCode: notInstalled })
  await eventually(() => expect(topPage.value?.path).toContain('foamControl'))
})

/** Opens a page from the control page, as its buttons do. */
async function openFrom(snCode: string, button: string) {
  await open(snCode)
  await tap(button)
  await eventually(() => expect(topPage.value?.path).not.toContain('foamControl'))
}
const field = (name: string) => page.top().getByRole('spinbutton', { name, exact: true })

test('limits are whole numbers, and the servers say how high the first may be', async () => {
  await trouble('/foamDevice/transudateCounterSetMax', { body: { code: 1, err: '暂无上限' } })
  await openFrom(joined, '参数设置')
  await said('暂无上限')
  // As long as nobody has told the limit, there is none.
  await field('最大出液次数').fill('5000')
  await tap('增加最大出液次数')
  await expect.element(field('最大出液次数')).toHaveValue('5001')

  await trouble('/foamDevice/transudateCounterSetMax')
  await openFrom(joined, '参数设置')
  await expect.element(field('最大出液次数')).toBeVisible()
  await answered()
  for (const [typed, told] of [
    ['12.2', '最大出液次数应为0-3000的整数'],
    ['4000', '最大出液次数应为0-3000的整数'],
    ['', '请输入最大出液次数'],
  ]) {
    await field('最大出液次数').fill(typed)
    await tap('网络设定')
    await said(told)
  }
  expect(await sentTo('/foamDevice/networkParamsSet')).toEqual([])
  await field('最大出液次数').fill('3000')
  await tap('增加最大出液次数')
  await tap('减少较低次数')
  await tap('网络设定')
  await said('参数设定指令下发成功')
  expect(await machine(joined)).toMatchObject({ inductionCountSet: 3000, oneLowerInductionCountSet: 1399 })
})

test.for([
  { refuses: false, told: '参数设定指令下发成功', recorded: 1 },
  { refuses: true, told: '指令下发失败，请重新尝试', recorded: 0 },
])('a machine that stands alone has its limits before the servers do: $told', async ({ refuses, told, recorded }) => {
  const phone = machinesNearby({ name: joined, services: { 1800: {}, 1801: {}, FFE0: { FFE1: ['write'] } } })
  if (refuses)
    phone.before.write = () => {
      throw new Error('refused')
    }
  await machine(joined, { deviceType: 0 })
  await openFrom(joined, '参数设置')
  await expect.element(page.top().getByText('蓝牙设定')).toBeVisible()
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('蓝牙设定')
  await vi.advanceTimersByTimeAsync(1500)
  userGoesBack()
  await vi.advanceTimersByTimeAsync(1000)
  await said(told)
  expect(await sentTo('/foamDevice/bluetoothParamsSet')).toHaveLength(recorded)
  expect(phone.written).toEqual(refuses ? [] : ['FFE1 with [08:2000,0]', 'FFE1 with [10:1800,5400]'])
})

test('what the servers do not know of a machine is neither shown nor written into it', async () => {
  const unknown = { inductionCount: null, inductionCountSet: null, runStatus: null, bluetoothGateWayConnectState: null }
  await machine(joined, { deviceType: 0, ...unknown })
  await openFrom(joined, '设备详情')
  await expect.element(page.top().getByText('蓝牙网关状态：')).toBeVisible()
  for (const text of ['离线', '未连接']) expect(page.top().getByText(text).query()).toBeNull()
  await openFrom(joined, '参数设置')
  await tap('蓝牙设定')
  await said('请输入最大出液次数')
  await openFrom(joined, '出液设定')
  await tap('保存')
  await eventually(async () => expect(await sentTo('/foamDevice/transudateSet')).toHaveLength(1))
  expect((await sentTo('/foamDevice/transudateSet'))[0].body).toEqual({ snCode: joined })
})

test('how often it gives soap is set, and read again when the form opens anew', async () => {
  await openFrom(joined, '出液设定')
  await page.top().getByRole('radio', { name: '2次' }).click()
  await tap('保存')
  await said('出液次数设定成功')
  await eventually(() => expect(topPage.value?.path).toContain('foamControl'))
  await tap('出液设定')
  await expect.element(page.top().getByRole('radio', { name: '2次' })).toBeChecked()
  // A colleague sets it meanwhile.
  userGoesBack()
  await eventually(() => expect(topPage.value?.path).toContain('foamControl'))
  await machine(joined, { inductionCount: 1 })
  await tap('出液设定')
  await expect.element(page.top().getByRole('radio', { name: '1次' })).toBeChecked()
})

test('a link that broke is mended, and the machine leaves its gateway', async () => {
  await machine(joined, { bluetoothGateWayConnectState: 0 })
  await openFrom(joined, '蓝牙网关')
  await expect.element(page.top().getByText('未连接')).toBeVisible()
  // The page looks again by itself, after a moment that is not to come here.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('重连')
  await said('操作成功')
  // Accepted is not yet connected.
  await expect.element(page.top().getByText('未连接')).toBeVisible()
  await answered()
  await atServers(world => world.happen('the gateway hears the machine again'))
  await tap('重连')
  await expect.element(page.top().getByText('已连接')).toBeVisible()
  expect(page.top().getByText('重连').query()).toBeNull()
  await tap('移除')
  await expect.element(page.top().getByText('暂无数据')).toBeVisible()
  await said('操作成功')
  await eventually(() => expect(topPage.value?.path).toContain('foamControl'))
})

test('a machine that reaches its gateway a moment later shows so without another tap', async () => {
  await machine(joined, { bluetoothGateWayConnectState: 0 })
  await openFrom(joined, '蓝牙网关')
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await tap('重连')
  await eventually(() => expect(overlays.toast?.text).toBe('操作成功'))
  await answered()
  await atServers(world => world.happen('the gateway hears the machine again'))
  const remove = page.top().getByRole('button', { name: '移除' }).element()
  const { left } = remove.getBoundingClientRect()
  vi.advanceTimersByTime(3000)
  await expect.element(page.top().getByText('已连接')).toBeVisible()
  // It takes no tap that was meant for 重连.
  expect(remove.getBoundingClientRect().left).toBe(left)
})

test('a machine that has left its gateway without an answer stands without it', async () => {
  await openFrom(joined, '蓝牙网关')
  await trouble('/foamDevice/remove', { lost: true })
  await tap('移除')
  await expect.element(page.top().getByText('暂无数据')).toBeVisible()
})

test('what a machine said can be searched for by the kinds that it knows', async () => {
  await openApp(`${folder}/communication?snCode=${joined}`, 'agent')
  await expect.element(page.top().getByText('共68条')).toBeVisible()
  await page.top().getByText('日志筛选').click()
  expect(page.top().getByText('网关上线').query()).toBeNull()
  await tap('设备心跳')
  await tap('读取配置')
  await tap('确定')
  await eventually(async () => {
    const logType = (await sentTo('/foamDevice/logByPage')).map(({ body }) => body.logType)
    expect(logType).toEqual([[], [117, 21]])
  })
  await expect.element(page.top().getByText('下行').first()).toBeVisible()
})
