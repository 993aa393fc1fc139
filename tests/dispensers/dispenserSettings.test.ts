// How a dispenser gives out paper, speaks by itself and gets new firmware.
import { expect, test, vi } from 'vitest'
import { pageStack, openNamed, topPage } from '@/framework/pages'
import type { Device } from '../../sandbox/devices/devices'
import type { PaperSettings } from '../../sandbox/devices/dispenserCommands'
import { atServers, eventually, openApp, page, said, sentTo, trouble } from '../support/app'

/**
 * Paths are joined to this folder, and may also climb out of it: the cleaner's '../../cleaning/…'
 * leads to /pages/cleaning/….
 */
const folder = '/pages/common/operScan'
const snCode = 'X1230100001'
/**
 * Looks on the top page alone. The 确认 and 取消 of a question are therefore looked for on the whole
 * page instead.
 */
const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const section = (name: string) => page.top().getByRole('region', { name })
/**
 * The same length or count can be offered for the sensor and for the code, so a section can be
 * passed to say which one is meant.
 */
const choose = (name: string, within = page.top()) => within.getByRole('radio', { name, exact: true }).click()
const chosen = (name: string) => expect.element(page.top().getByRole('radio', { name, exact: true })).toBeChecked()

/** Opens a page from the agent's home, with what the machine has been told before. */
async function openFromHome(path: string, query: Record<string, unknown>, stored?: Partial<PaperSettings>) {
  await openApp('/pages/index/index', 'agent')
  // The function gets its values as an argument instead of taking them from the scope around it.
  // Without stored settings nothing is written, and the machine counts as new. The void keeps the
  // Map that set returns from becoming the answer.
  await atServers(
    (world, { snCode, stored }) => void (stored && world.of<Map<string, object>>('paperSettings').set(snCode, stored)),
    { snCode, stored },
  )
  openNamed(`${folder}/${path}`, query)
}
/**
 * deviceType 0 saves to /hardware/paperSet. The hand towel test passes 1, and its settings go to
 * /hardware/handPaperSet.
 */
const openPaperSet = (stored: Partial<PaperSettings>, deviceType = 0) =>
  openFromHome('children/paperSet', { no: snCode, deviceType }, stored)
const home = () => eventually(() => expect(topPage.value?.path).toBe('pages/index/index'))

test('a new machine learns to give out paper by sensor, with what the refusal brings into sight', async () => {
  const isNew = 'X1230100005'
  await openFromHome('children/paperSet', { no: isNew, deviceType: 0 })
  // The mode is refused as long as it has no length and count, but its section appears. Filling
  // that in does not choose the mode afterwards: saving still asks for one, so it has to be chosen
  // a second time.
  await choose('感应出纸')
  await said('请设定感应出纸长度和次数')
  await choose('50cm', section('感应出纸设定'))
  await choose('2次', section('感应出纸设定'))
  await button('保存').click()
  await said('请选择出纸模式')
  await choose('感应出纸')

  // The first save fails and the form keeps what was entered, so the next press can send the same
  // settings without choosing anything again.
  await trouble('/hardware/paperSet', { status: 500 })
  await button('保存').click()
  await said('网络连接异常，请确保网络良好')
  await trouble('/hardware/paperSet')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await button('保存').click()
  await said('设定成功')
  await home()
  // The failed try is on record too, as the first entry. The second one is the save that went
  // through.
  const [, { body }] = await sentTo('/hardware/paperSet')
  expect(body).toEqual({ mode: 1, senseLength: 50, senseCount: 2, sn: isNew })
})

// Which values matter depends on the mode. A length of 45 is refused for the sensor in mode 1 and
// for the code in mode 3, yet it passes in mode 4, where 80 is too much. Mode 2 does not mind a
// senseLength of 0, and mode 4 does not mind a senseCount of 0.
test.for<{ stored: Partial<PaperSettings>; told?: string; sends?: object }>([
  { stored: { mode: 1, senseLength: 45, senseCount: 1 }, told: '请选择感应出纸长度' },
  { stored: { mode: 3, senseLength: 50, scanLength: 45, senseCount: 1, scanCount: 1 }, told: '请选择扫码出纸长度' },
  { stored: { mode: 4, senseLength: 80 }, told: '请检查输入的出纸长度' },
  { stored: { mode: 4, senseLength: 45, senseCount: 0 }, sends: { mode: 4, senseLength: 45 } },
  {
    stored: { mode: 2, senseLength: 0, scanLength: 60, scanCount: 2 },
    sends: { mode: 2, scanLength: 60, scanCount: 2 },
  },
])('a machine with $stored is saved as it is', async ({ stored, told, sends = {} }) => {
  await openPaperSet(stored)
  // The form has to be in sight before 保存 is pressed, since this test enters nothing that would
  // wait for it.
  await expect.element(page.top().getByText('出纸模式设定')).toBeVisible()
  await button('保存').click()
  await said(told ?? '设定成功')
  const sent = await sentTo('/hardware/paperSet')
  // A machine that is told something must not have sent anything. Otherwise the listed fields have
  // to be there, and others may come with them.
  if (told) expect(sent).toEqual([])
  else expect(sent[0].body).toMatchObject(sends)
})

// The stored count of 0 makes the page refuse 感应出纸 in both rows. Once the count is given, the
// machine of mode 1 is already in the wanted mode and saves. The one of mode 4 has left its own
// mode without entering another, so it must choose again.
test.for([
  { mode: 4, says: '请选择出纸模式' },
  { mode: 1, says: '设定成功' },
])('who makes the settings that 感应出纸 wanted, on a machine of mode $mode, reads $says', async ({ mode, says }) => {
  await openPaperSet({ mode, senseLength: 40, senseCount: 0 })
  await choose('感应出纸')
  await said('请设定感应出纸长度和次数')
  await choose('2次')
  await button('保存').click()
  await said(says)
})

test('a cleaner gets the three modes with their lengths; what else is stored is not theirs to send', async () => {
  // Mode 4 is not among the three modes offered here, so the first 提交 finds none chosen. The
  // sensor's length of 45 is refused as well, while 60 and 2 let the code mode pass at once.
  const stored = { mode: 4, senseLength: 45, senseCount: 1, scanLength: 60, scanCount: 2 }
  await openFromHome('../../cleaning/children/scan/children/paperSet', { no: snCode }, stored)
  await expect.element(section('扫码出纸设定')).toBeVisible()
  await button('提交').click()
  await said('请选择出纸模式')
  await choose('感应出纸')
  await said('请设定感应出纸长度和次数')
  await choose('扫码出纸')
  await button('提交').click()
  await home()
  const [{ body }] = await sentTo('/hardware/paperSet')
  // senseLength 45 stays out of what is sent, though the senseCount stored beside it goes along.
  expect(body).toEqual({ mode: 2, scanLength: 60, scanCount: 2, senseCount: 1, sn: snCode })
})

test('hand towels keep within the range that the servers name', async () => {
  await openPaperSet({ mode: 4, senseLength: 60 }, 1)
  await chosen('自动出纸')
  const length = page.top().getByRole('spinbutton', { name: '出纸长度' })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Too long, empty and not a whole number: all three get the same answer, and the field keeps
  // what was typed instead of correcting it.
  for (const typed of ['80', '', '60.5']) {
    await length.fill(typed)
    await button('保存').click()
    await said('请检查输入的出纸长度')
    await expect.element(length).toHaveValue(typed)
  }
  // 75 is the upper end, so the plus button leaves it alone and the minus button makes it 74,
  // which is the length sent below.
  await length.fill('75')
  await button('增加出纸长度').click()
  await expect.element(length).toHaveValue('75')
  await button('减少出纸长度').click()
  await expect.element(length).toHaveValue('74')
  await button('保存').click()
  // The count is asked for after the length has passed. The stored settings hold none, and hand
  // towels need one in mode 4 too.
  await said('请选择出纸次数')
  await choose('1次')
  await button('保存').click()
  await said('设定成功')
  expect((await sentTo('/hardware/handPaperSet'))[0].body).toEqual({
    mode: 4,
    senseLength: 74,
    senseCount: 1,
    sn: snCode,
  })
})

test('a timer is set for one machine, or for all of its site', async () => {
  async function open() {
    // A colleague has set it since the machine was scanned.
    await atServers(world => {
      const machine = world.of<Device[]>('devices').find(({ checkCode }) => checkCode === '30010001')!
      Object.assign(machine, { timerVoiceTiming: 5, timerVoiceFlag: 1 })
    })
    // The record handed to the page is older than the servers' and says the opposite: 15 minutes
    // and off. Had the page believed it, one click on the switch would turn the timer on, and the
    // saves below would send flag 1 instead of 0.
    const old = { snCode, districtId: 101, timerVoiceTiming: 15, timerVoiceFlag: 0 }
    await openFromHome('paper-device/timedVoicePlaySetting', { checkCode: '30010001', parms: old })
  }
  await open()
  // While the timer is on, empty minutes are refused before the question is asked, so no dialog
  // may be open afterwards.
  await page.top().getByRole('spinbutton').fill('')
  await button('将上述设置应用于此站点所有设备').click()
  await said('请输入设定时长(分)')
  expect(page.getByRole('alertdialog').query()).toBeNull()
  // What is off keeps its minutes, and does without.
  for (const [name, minutes, sent] of [
    ['保存', '5', { timerVoiceTiming: 5 }],
    ['将上述设置应用于此站点所有设备', '', { districtId: 101 }],
    ['将上述设置应用于此站点所有设备', '99', { districtId: 101 }],
  ] as const) {
    await open()
    await page.top().getByRole('spinbutton').fill(minutes)
    await page.top().getByRole('switch').click()
    await button(name).click()
    await page.getByRole('button', { name: '确认' }).click()
    await said('操作成功')
    // The newest save is the one of this round, whether or not earlier ones are still on record.
    const { body } = (await sentTo('/hardware/timerVoiceSet')).at(-1)!
    expect(body).toEqual({ snCode, timerVoiceFlag: 0, ...sent })
  }
})

test('a refused timer leaves the question open for another try', async () => {
  // A districtId of 0 means that the machine has no site, so the button for the whole site must be
  // missing. That is checked after 保存 is in sight, because query() does not wait for the page.
  const unplaced = { snCode: 'X1230100004', districtId: 0 }
  await trouble('/hardware/scannByCheckCode', { body: { code: 0, data: unplaced } })
  await openFromHome('paper-device/timedPaperOutSetting', { checkCode: '30010004' })
  await expect.element(button('保存')).toBeVisible()
  expect(button('将上述设置应用于此站点所有设备').query()).toBeNull()
  await trouble('/hardware/timerPaperOutSet', { body: { code: 1, err: '设备忙' } })
  await button('保存').click()
  await said('请输入设定时长(分)')
  const minutes = page.top().getByRole('spinbutton').first()
  await minutes.fill('999')
  // Two clicks bring the switch back to where it was. The flag of 1 sent at the end shows that it
  // stood on from the start, and it must be on here for the 999 minutes to be refused.
  for (let times = 0; times < 2; times++) await page.top().getByRole('switch').click()
  await button('保存').click()
  await said('设定时长(分)应为1-60的整数')
  await minutes.fill('1')
  await button('保存').click()
  await said('请输入定时出纸长度(CM)')
  // The first step up from an empty field lands on 10, the lowest length allowed, and not on 1.
  await button('增加定时出纸长度(CM)').click()
  await button('保存').click()
  await page.getByRole('button', { name: '确认' }).click()
  await said('设备忙')
  await trouble('/hardware/timerPaperOutSet')
  // 保存 is not pressed again: the question is still open after the refusal, and confirming it
  // repeats the request.
  await page.getByRole('button', { name: '确认' }).click()
  await said('操作成功')
  // The record does not say whether the timer is on: what the user has seen is saved.
  const [{ body }] = await sentTo('/hardware/timerPaperOutSet')
  expect(body).toMatchObject({ timerPaperoutFlag: 1, timerPaperoutTiming: 1, timerPaperoutLength: 10 })
})

test('a timer does not go on with numbers that no machine takes, also when they come with its record', async () => {
  // The zeros are harmless while the timer is off. Once it is switched on they are checked like
  // typed numbers, the minutes first and then the length. One step up makes them 1 and 10, the
  // lower ends of 1-60 and 10-75.
  const data = { snCode, districtId: 101, timerPaperoutFlag: 0, timerPaperoutTiming: 0, timerPaperoutLength: 0 }
  await trouble('/hardware/scannByCheckCode', { body: { code: 0, data } })
  await openFromHome('paper-device/timedPaperOutSetting', { checkCode: '30010001' })
  await page.top().getByRole('switch').click()
  await button('将上述设置应用于此站点所有设备').click()
  await said('设定时长(分)应为1-60的整数')
  await button('增加设定时长(分)').click()
  await button('保存').click()
  await said('定时出纸长度(CM)应为10-75的整数')
  await button('增加定时出纸长度(CM)').click()
  await button('保存').click()
  await page.getByRole('button', { name: '确认' }).click()
  await said('操作成功')
})

test('firmware is sent once the user means it', async () => {
  const parms = { snCode, deviceType: 0, sysversion: '2.4.1' }
  await openFromHome('ota-update', { parms })
  await page.top().getByRole('button', { name: '升级' }).first().click()
  // Declining the question must leave the servers without any request. The second round takes the
  // same path and confirms it.
  await page.getByRole('button', { name: '取消' }).click()
  expect(await sentTo('/ota/upgrade')).toEqual([])
  await page.top().getByRole('button', { name: '升级' }).first().click()
  await page.getByRole('button', { name: '确认' }).click()
  await said('指令下发成功，请保持设备不要断电，约两分钟后可查看升级结果')
  // The command has just been passed on at this point. The version changes when the machine has
  // installed it, so the test lets that happen before it looks at the record.
  await atServers(world => world.happen('firmware installed'))
  const device = await atServers(
    (world, snCode) => world.of<Device[]>('devices').find(one => one.snCode === snCode),
    snCode,
  )
  expect(device).toMatchObject({ sysversion: '2.5.4', status: 1 })
  // Home and the firmware page: sending the command does not close the page.
  expect(pageStack).toHaveLength(2)
})

test('the log shows one kind at a time', async () => {
  await openFromHome('children/actionLog', { snCode })
  await expect.element(page.getByText('共43条')).toBeVisible()
  await choose('报警日志')
  // Waiting for the new total comes first. The absence of 网络开锁 is looked up at once, and would be
  // judged on the old list of 43 otherwise.
  await expect.element(page.getByText('共3条')).toBeVisible()
  expect(page.getByText('网络开锁').query()).toBeNull()
  await choose('备用机操作日志')
  await expect.element(page.getByText('暂无记录')).toBeVisible()
})
