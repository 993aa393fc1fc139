/*
 * Drives the pages of an air detector in the running app against sandbox servers, and checks both
 * what the user is told and what the servers hold afterwards. Most tests open the control page by
 * the number on a label, put the stored record or the next answers into some state, and then click
 * through the panels. The page does not hear of changes made directly to the records, so it is
 * opened again after them. Where waiting matters, only the timeouts are faked, and that has to
 * happen before the page sets the one in question.
 */
import { expect, test, vi } from 'vitest'
import { openPage, relaunch, topPage } from '@/framework/pages'
import { makeCurrent } from '@/store/lifecycle'
import type { AirDetector } from '../../sandbox/devices/airDetectors'
import { holdCode } from '../support/codes'
import { answered, atServers, eventually, openApp, page, said, sentTo, trouble } from '../support/app'

const folder = 'pages/common/operScan/air-control'
/**
 * Starts the app anew on the control page. Calling it again is how a test makes the page read a
 * record that was changed underneath.
 */
const control = (no = '40010001') => openApp(`/${folder}/air-control?no=${no}&type=a1`, 'agent')
const top = () => page.top()
const button = (name: string) => top().getByRole('button', { name, exact: true })
const at = (path: string) => eventually(() => expect(topPage.value!.path).toBe(`${folder}/${path}`))
/**
 * Looks a detector up by its serial number, which is handed to the callback as an argument of its
 * own. Without one, it is the detector whose label reads 40010001.
 */
const detector = (snCode = 'X4230100001') =>
  atServers((world, snCode) => world.of<AirDetector[]>('airDetectors').find(one => one.snCode === snCode)!, snCode)
/**
 * Writes into the first detector, the one that control opens when it is given no number.
 */
const change = (fields: Partial<AirDetector>) =>
  atServers((world, fields) => void Object.assign(world.of<AirDetector[]>('airDetectors')[0], fields), fields)

test('a detector is muted and taken out of service; while it is locked it stays in', async () => {
  await control()
  await button('静音模式').click()
  await trouble('/toiletAirQualityDetail/muteSet', { body: { code: 1, err: '设备忙' } })
  await button('开启静音模式').click()
  await said('设备忙')
  await answered()
  await trouble('/toiletAirQualityDetail/muteSet')
  await button('开启静音模式').click()
  await said('操作成功')
  // The refused attempt left the panel usable, and the second one is stored.
  expect(await detector()).toMatchObject({ muteFlag: 1 })
  await answered()
  await button('静音模式').click()
  // The panel now offers the opposite, so the page knows of the new state.
  await expect.element(button('关闭静音模式')).toBeVisible()

  await change({ lockMachineState: 1 })
  await control()
  await button('设备上下线').click()
  await button('下线').click()
  await said('当前设备处于锁机状态，无法进行此操作')
  // The lock is lifted at the servers only, so the page must be opened again to learn of it.
  await change({ lockMachineState: 0 })
  await control()
  await button('设备上下线').click()
  await button('下线').click()
  await page.getByRole('alertdialog').getByText('确认').click()
  await said('设备下线成功')
  await button('设备上下线').click()
  await expect.element(button('上线')).toBeVisible()
})

test('a detector in hand stays there when the servers refuse to read it anew', async () => {
  await openApp('/pages/common/contract/index', 'agent')
  // The control page is opened over another one, so that losing the detector would have somewhere
  // to fall back to.
  openPage(`/${folder}/air-control`, { no: '40010001' })
  await button('环境监测').click()
  // The fault is set while the monitoring page lies on top, so that it meets the reading caused by
  // the return.
  await trouble('/hardware/scannByCheckCode', { body: { code: 1, err: '系统繁忙' } })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await button('返回').click()
  await said('系统繁忙')
  // The panel can still be opened, which shows that the page kept the detector it had.
  await button('静音模式').click()
  await expect.element(button('开启静音模式')).toBeVisible()
})

test('a detector vibrates once in a while, and only when it is connected', async () => {
  await control()
  await button('设备震动').click()
  const dialog = page.getByRole('alertdialog')
  await expect.element(dialog.getByText('设备将持续震动 3 秒')).toBeVisible()
  // The timeouts are replaced before the start, so that the countdown is set on the fake clock and
  // moves only when the test says so.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await dialog.getByText('开始').click()
  // The clock may be moved only once the countdown is waiting on it. Moving it earlier would pass
  // unnoticed and shift all the steps below.
  await eventually(() => expect(vi.getTimerCount()).toBe(1))
  // Each step lets one second pass and clicks the counting button. After five steps it reads 1,
  // and the sixth second brings the start back. None of these clicks may send a request.
  for (const left of [5, 4, 3, 2, 1]) {
    vi.advanceTimersByTime(1000)
    await dialog.getByText(`${left}秒后点击`).click()
  }
  vi.advanceTimersByTime(1000)
  await expect.element(dialog.getByText('开始')).toBeVisible()
  expect(await sentTo('/toiletAirQualityDetail/shock')).toHaveLength(1)
  // The real timeouts have to be back before the app is opened again, or whatever waits on one
  // would stand still.
  vi.useRealTimers()

  await change({ runState: 0 })
  await control()
  await button('设备语音').click()
  await said('设备离线')
  // The detector is connected again here, since being offline would be told instead of the missing
  // voice.
  await change({ runState: 1, voiceFlag: 0 })
  await control()
  await button('设备语音').click()
  await said('设备不支持语音')
})

test('a new detector is installed and brought online, then takes the place of another', async () => {
  await control('40010002')
  await button('设备上下线').click()
  await expect.element(button('尚未安装录入,请先安装录入信息')).toBeVisible()
  // Opens the page afresh, which clears away the panel with the notice.
  await control('40010002')
  await button('安装录入').click()
  await at('install')
  await top().getByText('请选择物业站点').click()
  await button('武林广场地铁站').click()
  // The levels go from the building down to the cubicle and have to be chosen in this order, each
  // confirmed before the next is opened.
  for (const [level, choice] of [
    ['楼座', 'A座'],
    ['楼层', 'F2'],
    ['厕所', 'F2女厕'],
    ['厕位', '2号厕位'],
  ]) {
    // Its list may be on its way.
    await expect.element(button('保存')).toBeEnabled()
    await top().getByText(`请选择${level}`).click()
    await button(choice).click()
    await button('确认').click()
  }
  await button('保存').click()
  await page.getByRole('alertdialog').getByText('确认').click()
  await said('设备上线成功')
  await at('air-control')
  // The restroom picked by name has arrived as its id, and confirming the question after saving
  // brought the detector online.
  expect(await detector('X4230100002')).toMatchObject({ online: 1, toiletId: 101122 })

  // The scanner will read this code, whose last part is the number of the third detector.
  await holdCode('https://m.velmora.example/a1/40010003')
  await button('扫码换机').click()
  await button('扫描新设备').click()
  await expect.element(top().getByText('X4230100003')).toBeVisible()
  await button('更换').click()
  await said('换机成功')
  // The new detector takes over the restroom and the service, and the old one goes offline.
  expect(await detector('X4230100003')).toMatchObject({ online: 1, toiletId: 101122 })
  expect(await detector('X4230100002')).toMatchObject({ online: 0 })

  // The next install begins in the same restroom, without the cubicle.
  relaunch(`/${folder}/air-control?no=40010002&type=a1`)
  await button('安装录入').click()
  await expect.element(top().getByText('F2女厕')).toBeVisible()
  await expect.element(top().getByText('请选择厕位')).toBeVisible()
  // Saving without a cubicle is allowed and sends 0 for it. Declining the question that follows
  // does not take back the install request.
  await button('保存').click()
  await page.getByRole('alertdialog').getByText('取消').click()
  expect((await sentTo('/maintain/installAirToilet')).at(-1)!.body).toMatchObject({ positionsId: 0 })
})

test('a detector takes another name of at most twelve Chinese signs', async () => {
  await openApp(`/${folder}/airDetail?no=X4230100001&deviceType=a1`, 'agent')
  await top().getByText('F1-男空感').click()
  const name = page.getByPlaceholder('请输入设备名称')
  // These are thirteen signs, one too many. The dialog stays open after the refusal, so the same
  // field can be filled again with twelve.
  await name.fill('一二三四五六七八九十一二三')
  await page.getByRole('alertdialog').getByText('确认').click()
  await said('设备名称不可超过15个字')
  await name.fill('一二三四五六七八九十一二')
  await page.getByRole('alertdialog').getByText('确认').click()
  await said('设置成功')
  await expect.element(top().getByText('一二三四五六七八九十一二')).toBeVisible()
  await button('空感器设备操作').click()
  await at('air-control')
  // The page was opened by serial number, but hands on the number of the label, which the control
  // page works with.
  expect(topPage.value!.query).toEqual({ no: '40010001', type: 'a1' })
})

const rules = '/toiletAirQualityDetail/airqualityTaskFinishParams'
test('alarm values lead the values at which a task is done, for one detector or for all of the site', async () => {
  // A value that does not follow from the alarm value, to show that the page displays what is
  // stored until the alarm value is changed.
  await atServers(world => void (world.of<AirDetector[]>('airDetectors')[0].settings.pm10Finish = 77))
  await control()
  await trouble(rules, { status: 500 })
  await button('参数设置').click()
  await expect.element(top().getByText('加载失败')).toBeVisible()
  await trouble(rules)
  await button('重新加载').click()
  // The fourth quantity is the first one by which a task may end.
  const alarm = top().getByPlaceholder('请输入报警值').nth(2)
  // The messages below name PM10 for both of these fields, so they belong to the same quantity.
  const finish = top().getByPlaceholder('请输入任务完成值').first()
  await expect.element(finish).toHaveValue('77')
  await alarm.fill('50')
  // The value for finishing follows at 80 percent of the alarm value: 50 gives 40, and the stored
  // 77 is replaced.
  await expect.element(finish).toHaveValue('40')
  await finish.fill('')
  await button('将上述设置应用于此站点所有已安装设备').click()
  await said('PM10:任务完成值不能为空')
  await finish.fill('60')
  await button('保存').click()
  await said('任务完成值应小于报警值')
  // The refused value stays as it was typed and is not set back to 40.
  await expect.element(finish).toHaveValue('60')
  for (const [typed, told] of [
    ['', 'PM10:报警值不能为空'],
    ['1,5', '报警值应为数字'],
  ]) {
    await alarm.fill(typed)
    await button('保存').click()
    await said(told)
  }
  // Sets the finishing value anew as well: 80 percent of 26 is 20.8, which is what the request
  // must hold at the end.
  await alarm.fill('26')
  // Nobody sees when a task about this one is done.
  await top().getByPlaceholder('请输入报警值').last().fill('0.07')

  // The site at home is another one.
  makeCurrent({ id: 105, districtName: '浙江图书馆' })
  await button('将上述设置应用于此站点所有已安装设备').click()
  // The question names a detector of the site where this one hangs, whatever site is current at
  // home.
  await expect.element(page.getByRole('alertdialog').getByText('A座F1男厕')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await said('操作成功')
  // Makes a pair for each detector: whether it is online at site 101, and whether it has the new
  // value. The two must agree everywhere, so none there is missed and none elsewhere is touched.
  const others = await atServers(world =>
    world
      .of<AirDetector[]>('airDetectors')
      .map(({ districtId, online, settings }) => [districtId === 101 && !!online, settings.pm10 === 26]),
  )
  expect(others.every(([here, changed]) => here === changed)).toBe(true)
  const [{ body }] = await sentTo('/toiletAirQualityDetail/updateSet')
  // The last quantity has no field for finishing, so its value goes out as 0.
  expect(body).toMatchObject({ pm10Finish: 20.8, formaldehyde: 0.07, formaldehydeFinish: 0 })
})

test('values can be set for all of the site also where its name got lost at first', async () => {
  await control()
  // The values themselves can be read, but the answer about the installation is lost, so the page
  // opens without the button for the whole site.
  await trouble('/maintain/getInstall', { lost: true })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await button('参数设置').click()
  await expect.element(button('保存')).toBeVisible()
  await answered()
  await trouble('/maintain/getInstall')
  // The fault is gone by now. Moving the clock on lets the page ask again without a real wait of
  // five seconds.
  vi.advanceTimersByTime(5000)
  await expect.element(button('将上述设置应用于此站点所有已安装设备')).toBeVisible()
})

test('a value at which a task is done is not refused where the servers have set it, only where it was typed', async () => {
  // A share of 100 percent makes the finishing value equal to the alarm value, so 50 gives 50.
  await trouble(rules, { body: { code: 0, data: [{ checkItem: 'pm10', finishPersent: 100, appUpdateFlag: 1 }] } })
  await control()
  await button('参数设置').click()
  const finish = top().getByPlaceholder('请输入任务完成值').first()
  await top().getByPlaceholder('请输入报警值').nth(2).fill('50')
  await expect.element(finish).toHaveValue('50')
  // One above the alarm value is refused. Going back to 50, which is what the share yields, is
  // accepted although it is not below the alarm value.
  await finish.fill('51')
  await button('保存').click()
  await said('任务完成值应小于报警值')
  await finish.fill('50')
  await button('保存').click()
  await said('操作成功')
})

test('fields that are only looked at keep what the servers hold', async () => {
  await atServers(world => {
    // An alarm value of 0 with 9 for finishing cannot come from a share, so any recalculation
    // would show.
    Object.assign(world.of<AirDetector[]>('airDetectors')[0].settings, { pm10: 0, pm10Finish: 9 })
  })
  await control()
  await button('参数设置').click()
  const alarm = top().getByPlaceholder('请输入报警值').nth(2)
  const finish = top().getByPlaceholder('请输入任务完成值').first()
  // Moves the focus to and fro, so that both fields are entered and left without typing.
  await alarm.click()
  await finish.click()
  await alarm.click()
  await expect.element(alarm).toHaveValue('0')
  await expect.element(finish).toHaveValue('9')
})

test('a missing alarm value is told before the whole site is asked about', async () => {
  // The cast is needed because the type allows no null here, while this test is about a value that
  // is missing.
  await atServers(world => void (world.of<AirDetector[]>('airDetectors')[0].settings.temp = null as never))
  await control()
  await button('参数设置').click()
  await button('将上述设置应用于此站点所有已安装设备').click()
  await said('温度:报警值不能为空')
  // This looks just once, without waiting, so it has to come after the message has been seen.
  expect(page.getByRole('alertdialog').query()).toBeNull()
})

test('what nobody touches goes back to the servers as it came, also what they would not take from a user', async () => {
  // Two missing values, and a finishing value that equals its alarm value, which is refused when a
  // user types it.
  const stored = { hydrogensulfideCheck: null, hydrogensulfideFinish: null, pm10: 30, pm10Finish: 30 } as never
  await atServers((world, stored) => {
    Object.assign(world.of<AirDetector[]>('airDetectors')[0].settings, stored)
  }, stored)
  await control()
  // Who may not know how one value follows from another can set them all the same.
  await trouble(rules, { body: { code: 1, err: '无权限' } })
  await button('参数设置').click()
  // Waits for the stored values to be on the page before saving. The quantity without a value
  // shows as switched off.
  await expect.element(top().getByRole('switch').nth(8)).not.toBeChecked()
  await button('保存').click()
  await said('操作成功')
  expect((await sentTo('/toiletAirQualityDetail/updateSet'))[0].body).toMatchObject(stored)
})

test('the air at the sites changes by itself, past detectors that have not measured yet', async () => {
  const turns = await atServers(world => {
    const all = world.of<{ districtId: number; probeOutputList: unknown[] }[]>('airDetectors')
    const here = all.filter(({ districtId }) => districtId === 101)
    // If every detector had measured, the test would prove nothing about those that have not, so
    // it stops instead.
    if (here.every(({ probeOutputList }) => probeOutputList.length)) throw new Error('all have measured')
    // The change is made as many times as the site has detectors, so a turn spent on one without
    // measurements would show.
    return here.map(() => world.happen('the air changes'))
  })
  // The set folds equal results into one, so every single turn must have returned 1.
  expect(new Set(turns)).toEqual(new Set([1]))
})
