// What agents and operation staff do with the dispenser before them.
import { afterEach, expect, test, vi } from 'vitest'
import { overlays } from '@/framework/dialogs'
import { openPage, topPage } from '@/framework/pages'
import { checkper } from '@/utils/scan'
import type { Device } from '../../sandbox/devices/devices'
import { atServers, eventually, holdAnswer, openApp, page, people, said, sentTo, trouble } from '../support/app'
import { holdCode } from '../support/codes'

afterEach(() => vi.restoreAllMocks())

const folder = 'pages/common/operScan'
/**
 * Tiles are looked up on the top page alone, whereas answer below searches the whole document,
 * where dialogs are found too. The exact match matters: without it 下线 would also match the tile
 * 设备上下线, and a click on two matches fails.
 */
const tile = (name: string) => page.top().getByRole('button', { name, exact: true })
const answer = (name: string) => page.getByRole('button', { name, exact: true }).click()
const shows = (words: string) => expect.element(page.getByText(words)).toBeVisible()

/**
 * Writes straight into the servers' state, past the app. The callback gets snCode and fields as an
 * argument instead of taking them from the scope around it. An unknown snCode makes Object.assign
 * throw on undefined, so a mistyped machine does not go unnoticed.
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
 * Reads what the servers hold, not what the page shows, so a test can tell a carried-out command
 * from one that merely looks done. For an unknown snCode it yields undefined, whatever the
 * assertion says.
 */
const stored = (snCode: string) =>
  atServers((world, snCode) => world.of<Device[]>('devices').find(device => device.snCode === snCode)!, snCode)

/**
 * Takes the check code, such as 30010001, while change and stored want the snCode, such as
 * X1230100001. Anything to be altered at the servers beforehand must come before this call. It
 * returns once the tiles stand, so the next tap finds them.
 */
async function operate(checkCode: string, who: keyof typeof people = 'agent') {
  await openApp(`/${folder}/index?no=${checkCode}`, who)
  await expect.element(tile('网络开锁')).toBeVisible()
}

test('the page of a scanned machine begins with what the scan has found, and keeps one of a store out of service', async () => {
  await change('X1230100001', { online: 2, stored: true })
  await openApp('/pages/common/contract/index', 'agent')
  await checkper({ no: '30010001', type: 'd2' })
  // Held back after the scan and before the page opens, and never let go: the refusal below must
  // therefore rest on what checkper has already brought in.
  holdAnswer('get', '/hardware/scannByCheckCode')
  openPage(`/${folder}/index`, { no: '30010001' })
  await tile('设备上下线').click()
  await said('该设备为备用机，不可上线')
})

test('a machine is taken out of service and put back, and takes in the firmware that it has missed', async () => {
  // Older than the 2.5.4 expected at the end, so that there is an update to take in when the
  // machine is put back.
  await change('X1230100001', { sysversion: '2.1.0' })
  await operate('30010001')
  await tile('设备上下线').click()
  await answer('下线')
  await answer('确认')
  await shows('已下线')
  expect(await stored('X1230100001')).toMatchObject({ online: 2 })

  // The command is carried out but its answer does not arrive. The page must still come to 使用中,
  // and the servers end with online 1.
  await trouble('/hardware/command', { lost: true })
  await tile('设备上下线').click()
  await answer('上线')
  await shows('使用中')
  await shows('该设备正在升级系统版本，约5~10分钟，升级过程中设备会处于离线状态。')
  await answer('我知道了')
  // Lets the installation end at once at the servers instead of waiting out the minutes that the
  // dialog names.
  await atServers(world => world.happen('firmware installed'))
  expect(await stored('X1230100001')).toMatchObject({ online: 1, status: 1, sysversion: '2.5.4' })
})

test('a machine that the servers keep out of service takes in no firmware', async () => {
  await change('X1230100001', { online: 2 })
  await operate('30010001')
  await tile('设备上下线').click()
  // Faked before the tap, so that timers started by it can be wound forward. Only setTimeout is
  // named, which leaves requestAnimationFrame real; otherwise the wait for a frame below would
  // hang.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await trouble('/hardware/command', { body: { code: 1, err: '设备已报废' } })
  await answer('上线')
  await eventually(() => expect(overlays.toast?.text).toBe('设备已报废'))
  // Runs whatever was put off by up to a second and lets a frame pass before looking. Without this
  // an empty list could just mean that the request was still to come.
  vi.advanceTimersByTime(1000)
  await new Promise(requestAnimationFrame)
  expect(await sentTo('/hardware/checkUpgrade')).toEqual([])
})

const offline = '设备离线，请确保在线后重试'
const locked = '当前设备处于锁机状态，无法进行此操作'
// A row changes the machine by its fields, taps the names in order and expects the words after the
// last tap. The order tells when a refusal comes: a stored machine is refused at 设备上下线 itself, a
// locked one only once 下线 is chosen.
test.for<{ when: string; is?: Partial<Device>; taps: string[]; told: string }>([
  { when: 'without a connection', is: { status: 3 }, taps: ['OTA升级'], told: offline },
  { when: 'without a connection', is: { status: 3 }, taps: ['出纸禁用/启用'], told: offline },
  { when: 'without a connection', is: { status: 3 }, taps: ['测试出纸'], told: '设备离线' },
  { when: 'locked for a penalty', is: { lockMachineState: 1 }, taps: ['扫码换机'], told: locked },
  { when: 'locked for a penalty', is: { lockMachineState: 1 }, taps: ['设备上下线', '下线'], told: locked },
  {
    when: 'in a store',
    is: { online: 2, stored: true },
    taps: ['安装录入'],
    told: '该设备为备用机，请先出库再安装',
  },
  { when: 'in a store', is: { online: 2, stored: true }, taps: ['设备上下线'], told: '该设备为备用机，不可上线' },
])('a machine $when refuses $taps', async ({ is = {}, taps, told }) => {
  await change('X1230100001', is)
  await operate('30010001')
  // Uses answer and not tile, because a later tap of a row may lie in the dialog that the first
  // one opened.
  for (const name of taps) await answer(name)
  await said(told)
  expect(topPage.value?.path).toBe(`${folder}/index`)
})

test('who may neither calibrate paper nor set its output is told so', async () => {
  // Done before the app opens for this person. The grants of the account are replaced as a whole,
  // not added to, and the two tiles then refuse in different words.
  await atServers((world, userId) => {
    const account = world.of<{ userId: number; rfidFlag: number }[]>('accounts').find(one => one.userId === userId)!
    account.rfidFlag = 0
    world.of<Record<number, object>>('grants')[userId] = { 101: [1] }
  }, people.agent)
  await operate('30010001')
  await tile('纸量校准').click()
  await said('暂无权限')
  await tile('出纸设定').click()
  await said('暂未开启该项权限，请联系管理员开通后重试。')
})

test('paper comes out of the machine whose label is scanned, and a label changes no command', async () => {
  const hold = await holdCode('https://m.velmora.example/d2/30010004&command=0x001')
  await operate('30010001', 'operation')
  await tile('扫码出纸').click()
  await said('出纸失败')
  await hold('https://m.velmora.example/d2/30010001')
  await tile('扫码出纸').click()
  await said('设备已出纸')
  // Whatever follows the last slash of the label goes out as the snCode, so the tail
  // &command=0x001 stays part of that value and the command remains 0x005. The machine whose page
  // is open does not matter: the first request names 30010004.
  expect((await sentTo('/hardware/command')).map(({ query }) => query)).toEqual([
    { snCode: '30010004&command=0x001', command: '0x005' },
    { snCode: '30010001', command: '0x005' },
  ])
})

test('a switch that was refused can be thrown again, and back', async () => {
  await operate('30010001')
  await trouble('/hardware/setPaperOutMode', { body: { code: 1, err: '设备忙' } })
  // The first round meets the refusal and the second succeeds, because the trouble is lifted at
  // the end of the round. Lifting it again after the second changes nothing.
  for (const told of ['设备忙', '操作成功']) {
    await tile('出纸禁用/启用').click()
    await answer('禁用')
    await answer('确认')
    await said(told)
    await trouble('/hardware/setPaperOutMode')
  }
  await shows('出纸已禁用')
  await tile('出纸禁用/启用').click()
  // Turning the output on asks for no confirmation, unlike turning it off above.
  await answer('启用')
  await said('操作成功')
  expect(await stored('X1230100001')).toMatchObject({ paperOutState: 1 })

  await trouble('/hardware/projectModelSet', { status: 500 })
  await tile('工程模式').click()
  await answer('开启工程模式')
  await said('网络连接异常，请确保网络良好')
  await trouble('/hardware/projectModelSet')
  // The tile is not tapped again: after a failed request the dialog must still be open for another
  // try.
  await answer('开启工程模式')
  await eventually(async () => expect(await stored('X1230100001')).toMatchObject({ projectModel: 1 }))
  await trouble('/hardware/projectModelSet', { lost: true })
  await tile('工程模式').click()
  await answer('关闭工程模式')
  // The two dots demand two characters before 工程模式. This matches 开启工程模式 and 关闭工程模式 in the dialog
  // but not the tile, which stays on the page.
  await expect.element(page.getByRole('button', { name: /..工程模式/ })).not.toBeInTheDocument()
  await eventually(async () => expect(await stored('X1230100001')).toMatchObject({ projectModel: 0 }))
})

test('two quick taps open one camera', async () => {
  await operate('30010001')
  // Both clicks go to the element itself, with nothing awaited between them, so the second comes
  // before the page can react to the first. Awaited clicks of a locator would leave it time.
  const scan = tile('扫码出纸').element() as HTMLElement
  scan.click()
  scan.click()
  // Going back once must be enough. Had the second tap opened another camera, its hint would still
  // be there.
  await page.getByRole('button', { name: '返回' }).last().click()
  await shows('使用中')
  await expect.element(page.getByText('将设备二维码放入框内')).not.toBeInTheDocument()
})

test('who has opened a machine that cannot recognise its paper says what was loaded', async () => {
  await operate('31103000')
  await tile('网络开锁').click()
  await shows('网络开锁中(3)')
  await shows('我已更换新的满卷纸')
  await expect.element(tile('提交')).toBeDisabled()
  await page.getByRole('radio', { name: '上纸完成' }).click()
  await answer('提交')
  await said('请输入手动校准数值')
  await page.getByLabelText('手动校准').fill('0.8')
  await answer('提交')
  await said('手动校准应为不小于1的数字')
  await page.getByLabelText('手动校准').fill('55')
  await answer('提交')
  await said('操作成功')
  expect(page.getByText('我已更换新的满卷纸').query()).toBeNull()
  // The servers keep 50 as the percentage for the 55 that was typed, together with the mark that
  // it was calibrated by hand.
  expect(await stored('X12401103000')).toMatchObject({ paperPercent: 50, calibratFlag: 1 })
})

test('a refusal ends the waiting for a machine at once, a lost answer lets the user try again', async () => {
  await change('X12401103000', { status: 3 })
  await operate('31103000')
  // With the clock standing still, the countdown cannot run out by itself, so the end of the
  // waiting can come only from the refusal.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
  await tile('网络开锁').click()
  await said('设备离线')
  expect(page.getByText('网络开锁中').query()).toBeNull()

  await trouble('/hardware/command', { status: 500 })
  await tile('网络开锁').click()
  await said('网络连接异常，请确保网络良好')
  await trouble('/hardware/command')
  await change('X12401103000', { status: 1 })
  await tile('网络开锁').click()
  // The refused command, the failed one and this one make three. Time is moved on only once the
  // last is out.
  await eventually(async () => expect(await sentTo('/hardware/command')).toHaveLength(3))
  // Moves on one second per attempt instead of all at once, since a timer may be started only
  // after an answer has been dealt with in between.
  await eventually(() => {
    vi.advanceTimersByTime(1000)
    expect(page.getByText('请确认您的操作').query()).not.toBeNull()
  })
})

test('a machine that cleans itself cannot be stopped, and its dialog closes when it is done', async () => {
  await operate('30010001')
  await tile('自转清理').click()
  const seconds = page.getByRole('textbox', { name: '秒数' })
  for (const typed of ['0', '99999']) {
    await seconds.fill(typed)
    await answer('确认')
    await said('秒数应为1-99的整数')
  }
  // An empty field is no error, unlike 0 and 99999: it goes out as 10 seconds, as the request
  // below shows.
  await seconds.fill('')
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await answer('确认')
  // Which takes two seconds.
  await said('设备开始自转清理')
  expect((await sentTo('/hardware/paperClean'))[0].query).toEqual({ snCode: 'X1230100001', times: '10' })
  // Of the 10 seconds two are gone and seven more leave 1. The next tick closes the dialog, and 取消
  // must not do so before.
  vi.advanceTimersByTime(7000)
  await expect.element(seconds).toHaveValue('1')
  await answer('取消')
  await expect.element(seconds).toBeVisible()
  vi.advanceTimersByTime(1000)
  await eventually(() => expect(seconds.query()).toBeNull())
})

test.for([
  { who: 'agent', tap: '扫码换机', opens: 'report-question-foragent', query: { deviceType: 'd2' } },
  { who: 'operation', tap: '扫码换机', opens: 'report-question', query: { deviceType: 'd2' } },
  { who: 'operation', tap: '安装录入', opens: 'children/install', query: { deviceType: '0' } },
] as const)('$who opens $opens with the machine in hand', async ({ who, tap, opens, query }) => {
  // These characters have a meaning in a query. Unescaped, the & would cut the value short and the
  // % would spoil its decoding.
  await change('X1230100001', { no: '1&2#3%' })
  await operate('30010001', who)
  await tile(tap).click()
  await eventually(() => expect(topPage.value?.path).toBe(`${folder}/${opens}`))
  // The no of the query is the snCode, while the no inside parms is the one from the record. The
  // two must not be confused.
  expect(topPage.value?.query).toMatchObject({ no: 'X1230100001', ...query })
  expect(JSON.parse(topPage.value?.query.parms ?? '')).toMatchObject({ snCode: 'X1230100001', no: '1&2#3%' })
})
