// Recording where a device hangs, from its site down to its cubicle, and how it is mounted.
import { afterEach, expect, test, vi } from 'vitest'
import { openPage, topPage } from '@/framework/pages'
import { ownValue } from '@/platform/storage'
import { pinia } from '@/store'
import { useOperationStore } from '@/store/modules/operation'
import { answered, atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'

afterEach(() => vi.restoreAllMocks())

const newDevice = 'X1230100005'
/** Opens the form of a dispenser, on a phone that remembers another install. */
async function open(no: string, { last, ...more }: { last?: object; radarFlag?: number; space?: string } = {}) {
  await openApp('/pages/common/aboutUs/aboutUs', 'operation')
  // Has to be written before the form opens, because the form begins from what it finds here.
  ownValue('setUpData').write(last)
  const checkCode = '30019999'
  await atServers(
    (world, { no, checkCode, more }) => {
      world.of<object[]>('deviceLabels').push({ type: 'd2', checkCode, snCode: no })
      // Extra properties such as radarFlag go onto a device that exists already; a test that needs
      // a new one adds it before it calls open.
      Object.assign(
        world.of<{ snCode: string }[]>('devices').find(({ snCode }) => snCode === no)!,
        more,
      )
    },
    { no, checkCode, more },
  )
  openPage('/pages/common/operScan/children/install', { no, checkCode })
}

/** A row of the form, by its title; its picker bears the same. */
const row = (title: string) => page.top().getByText(title, { exact: true }).first()
/**
 * Looks at the whole cell around the title, so a chosen value and a placeholder such as 请选择厕所 are
 * checked alike.
 */
const shows = (title: string, value: string) =>
  eventually(() => expect(row(title).element().closest('.van-cell')).toHaveTextContent(value))

/** Until then a list is on its way, and the rows take no tap. */
const listed = () => expect.element(page.top().getByRole('button', { name: '保存' })).toBeEnabled()
async function pick(title: string, value: string) {
  await listed()
  await row(title).click()
  await page.top().getByRole('button', { name: value, exact: true }).click()
  await page.top().getByRole('button', { name: '确认' }).click()
  // Choosing here can set off loading for the rows below, so the value has to stand before the
  // next pick begins.
  await shows(title, value)
}
async function pickSite(name: string) {
  // Sites are chosen on a page of their own. The form is remembered as an object, so its return is
  // told from a new page of the same path. Whether the site was accepted is left to the caller, as
  // some tests refuse it or hold the answer.
  const form = topPage.value
  await row('物业站点*').click()
  await page.top().getByPlaceholder('输入站点名称关键字').fill(name)
  await page.top().getByRole('button', { name }).click()
  await eventually(() => expect(topPage.value).toBe(form))
}
const save = () => page.top().getByText('保存').click()
const onlineQuestion = page.getByText('已保存设备安装信息，是否立即上线该设备？')
/**
 * Reads the record of the servers, not the screen, and so tells whether an install was really
 * stored.
 */
const stateOf = (snCode: string) =>
  atServers(
    (world, snCode) => world.of<{ snCode: string }[]>('devices').find(device => device.snCode === snCode),
    snCode,
  )

/** What the phone keeps of an install in the second building of the first site. */
const lastInstall = { districtId: 101, buildingId: 1012, floor: 'F2', toiletId: 101222, installMode: 1, poweredType: 0 }

test('a new dispenser is installed in a cubicle and brought online', async () => {
  await open(newDevice)
  await listed()
  await row('楼座*').click()
  await said('请选择物业站点')
  await pickSite('武林广场地铁站')
  await pick('楼座*', 'B座')
  await pick('楼层*', 'F2')
  await pick('厕所*', 'F2女厕')
  await pick('厕位', '3号厕位')
  await pick('厕位类型*', '蹲便')
  await pick('安装方式*', '打孔')
  await pick('安装方位*', '右手位')
  await pick('供电方式*', '电源')
  await save()
  // The value can be measured or typed; without either the form refuses to save. The typed 83
  // travels as artificial, while selfcheck stays blank.
  await said('请采集厕位背景值')
  await page.getByPlaceholder('请输入').fill('83')
  await save()
  await said('安装信息已保存')
  await expect.element(onlineQuestion).toBeVisible()

  const [{ body }] = await sentTo('/maintain/updatePositions')
  // The picks above lead to the same place and mounting as lastInstall, so that object serves as
  // the expected body: 打孔 gives installMode 1, 电源 gives poweredType 0. The floor goes along twice,
  // as F2 and as number 2.
  const place = { ...lastInstall, floorIds: 2, positionsId: 10122203 }
  const cubicle = { wcType: 1, hardwarePosition: 1, selfcheck: '', artificial: '83' }
  expect(body).toEqual({ ...place, ...cubicle, installScenes: 0, snCode: newDevice })
  // Storing the install leaves the device at 2; it turns 1 when the question about going online is
  // confirmed.
  expect(await stateOf(newDevice)).toMatchObject({ online: 2, toiletId: 101222, positionId: 10122203 })

  await page.getByText('确认', { exact: true }).last().click()
  await said('上线成功')
  expect(await stateOf(newDevice)).toMatchObject({ online: 1 })
})

test('an installed dispenser is there to be read until the user wants to change it', async () => {
  await open('X12401101002')
  await shows('厕位', '3号厕位')
  await shows('安装方式*', '打孔')
  // Until 编辑 is tapped the row opens no picker, so B座 must not be offered.
  await row('楼座*').click()
  await expect.element(page.getByRole('button', { name: 'B座' })).not.toBeInTheDocument()
  await page.getByText('编辑').click()
  await expect.element(page.getByText('编辑')).not.toBeInTheDocument()
  await pick('楼座*', 'B座')
  // The floor of before exists here, too; its restroom does not.
  await shows('楼层*', 'F1')
  await shows('厕所*', '请选择厕所')
})

test('the lists of a known place are asked for side by side', async () => {
  const arrive = holdAnswer('get', '/maintain/findAllDistrict')
  await open(newDevice, { last: lastInstall })
  // The cubicles are the last link of the chain from site to cubicle. That they are asked for
  // while the sites are still held shows that no request waits for the one before it.
  await eventually(async () => expect(await sentTo('/maintain/findPositionsByToiletId')).toHaveLength(1))
  await arrive()
  await shows('厕所*', 'F2女厕')
  // The late arrival of the sites must not start the chain a second time.
  expect(await sentTo('/maintain/findPositionsByToiletId')).toHaveLength(1)
})

test('the next dispenser begins where the last one was hung, without its cubicle', async () => {
  // The memory holds a cubicle and its kind on purpose: the place is taken over, the cubicle is
  // not, since the last dispenser hangs there.
  await open(newDevice, { last: { ...lastInstall, positionsId: 10122203, wcType: 1, propertyId: 7 } })
  await shows('厕所*', 'F2女厕')
  await shows('供电方式*', '电源')
  await shows('厕位', '请选择厕位')
  await save()
  // Without a cubicle the form asks whether the device goes on the wall of the restroom. The tap
  // on the text merely waits for that question.
  await page.getByText('当前设备未选择安装厕位,将按安装在厕所厕墙处理').click()
  await page.getByText('确认', { exact: true }).last().click()
  await expect.element(onlineQuestion).toBeVisible()
  expect(await stateOf(newDevice)).not.toHaveProperty('positionId')
  // The company has no row that this test fills; it passes from the memory into the stored
  // install.
  expect(await stateOf(newDevice)).toHaveProperty('mounting.propertyId', 7)
})

test('a dispenser that moves to another site does not take the company of its former one along', async () => {
  // Same memory as in the test before, but the site changes. The company 7 belongs to the old site
  // and must be gone from the stored install.
  await open(newDevice, { last: { ...lastInstall, propertyId: 7 } })
  await shows('厕所*', 'F2女厕')
  await pickSite('西湖断桥公园')
  await pick('楼座*', '主楼')
  await pick('楼层*', 'F1')
  await pick('厕所*', 'F1女厕')
  await save()
  await page.getByText('确认', { exact: true }).last().click()
  await expect.element(onlineQuestion).toBeVisible()
  expect(await stateOf(newDevice)).toMatchObject({ districtId: 102 })
  expect(await stateOf(newDevice)).toHaveProperty('mounting.propertyId', '')
})

test('what the servers refuse leaves the form ready for another try', async () => {
  await open(newDevice, { last: lastInstall })
  await shows('厕所*', 'F2女厕')
  // The question about the missing cubicle and the one about going online share this label; the
  // last in the document is the one meant.
  const confirm = () => page.getByText('确认', { exact: true }).last().click()
  // A refusal without a text falls back to the form's own 绑定失败, whereas 设备离线 further down is shown
  // as the servers sent it.
  await trouble('/maintain/updatePositions', { body: { code: 1, err: '' } })
  await save()
  await confirm()
  await said('绑定失败')
  await trouble('/maintain/updatePositions')
  await trouble('/hardware/command', { body: { code: 1, err: '设备离线' } })
  await save()
  await confirm()
  await expect.element(onlineQuestion).toBeVisible()
  await confirm()
  await said('设备离线')
  // The install itself is stored by now, so the question closes and another try starts from 保存.
  await expect.element(onlineQuestion).not.toBeInTheDocument()
  await trouble('/hardware/command')
  await save()
  await confirm()
  await expect.element(onlineQuestion).toBeVisible()
  await confirm()
  await said('上线成功')
  // One was refused, one was stored but could not go online, and one went through.
  expect(await sentTo('/maintain/updatePositions')).toHaveLength(3)
})

test('who goes back while an install is stored is still asked whether to bring the device online', async () => {
  await open('X12401101002')
  await page.getByText('编辑').click()
  await page.getByPlaceholder('请输入').fill('83')
  const form = topPage.value
  // Keeps the install under way while the user taps back. The form has to stay until the answer is
  // there, or the question about going online would have no page to appear on.
  const arrive = holdAnswer('post', '/maintain/updatePositions')
  await save()
  await page.top().getByLabelText('返回').click()
  await said('正在提交，请稍候')
  await arrive()
  await expect.element(onlineQuestion).toBeVisible()
  expect(topPage.value).toBe(form)
  await page.getByText('取消', { exact: true }).last().click()
  // The wish to leave is not forgotten: once the question is answered, here with 取消, the form
  // closes by itself.
  await eventually(() => expect(topPage.value).not.toBe(form))
})

test('after a lost answer a refused install says that the first one may hold', async () => {
  await open(newDevice, { last: lastInstall })
  await shows('厕所*', 'F2女厕')
  const confirm = () => page.getByText('确认', { exact: true }).last().click()
  await trouble('/maintain/updatePositions', { lost: true })
  await save()
  await confirm()
  // The servers store the install although their answer is lost. Waiting for that makes sure that
  // the refusal set up next meets the second attempt.
  await eventually(async () => expect(await stateOf(newDevice)).toMatchObject({ toiletId: 101222 }))
  await trouble('/maintain/updatePositions', { body: { code: 1, err: '该设备已安装' } })
  await save()
  await confirm()
  // The form remembers that an answer is owing and adds the second sentence to the reason the
  // servers give, so the user does not take the refusal for a failed install.
  await expect.element(page.getByText('该设备已安装。上次提交未收到答复，可能已经成功。')).toBeVisible()
})

test('a dispenser with radar is told how far it senses', async () => {
  await open(newDevice, { last: { ...lastInstall, positionsId: 0 }, radarFlag: 1 })
  await shows('厕所*', 'F2女厕')
  await pick('厕位', '3号厕位')
  await pick('厕位类型*', '蹲便')
  await pick('安装方位*', '右手位')
  await save()
  // With radar the form wants the distance to the partition and no background value. The chosen
  // band is stored by its letter, B for 100-140cm.
  await said('请选择设备与厕位隔板距离')
  await page.getByText('B档（100-140cm）').click()
  await save()
  await expect.element(onlineQuestion).toBeVisible()
  expect(await stateOf(newDevice)).toMatchObject({ space: 'B' })
})

test('a wall model asks for no cubicle', async () => {
  await atServers(world => {
    const all = world.of<Record<string, unknown>[]>('devices')
    // The copy differs in its serial number alone, so it is the number that makes it a wall model.
    // It must exist before open looks it up.
    all.push({ ...all.find(({ snCode }) => snCode === 'X1230100005'), snCode: 'X3230100001' })
  })
  await open('X3230100001', { last: lastInstall })
  await shows('厕所*', 'F2女厕')
  await save()
  // The question follows the tap on 保存 directly: a wall model is not asked about a missing
  // cubicle.
  await expect.element(onlineQuestion).toBeVisible()
  const [{ body }] = await sentTo('/maintain/updatePositions')
  expect(body).toMatchObject({ positionsId: 0, wcType: -1, hardwarePosition: -1 })
})

test('a machine on the wall is of no kind of cubicle, whatever was stored of it', async () => {
  await atServers(world => {
    const machine = world.of<Record<string, unknown>[]>('devices').find(({ snCode }) => snCode === 'X12401101002')!
    // Takes the cubicle away but leaves its kind and side behind. The form must not send those
    // leftovers: without a cubicle both go out as -1.
    Object.assign(machine, { positionId: undefined, mounting: { wcType: 1, hardwarePosition: 0 } })
  })
  await open('X12401101002')
  await page.getByText('编辑').click()
  await save()
  await page.getByText('确认', { exact: true }).last().click()
  await said('安装信息已保存')
  const [{ body }] = await sentTo('/maintain/updatePositions')
  expect(body).toMatchObject({ positionsId: 0, wcType: -1, hardwarePosition: -1, propertyId: '' })
})

test('a refused site leaves the form as it was, and what belongs to an earlier choice never arrives', async () => {
  await open(newDevice, { last: lastInstall })
  await shows('厕所*', 'F2女厕')
  await trouble('/maintain/checkHardBackReFa', { body: { code: 1, err: '设备不能安装在此站点' } })
  // The servers are asked about a site before it takes effect, so after a refusal the old site and
  // all rows below it still stand.
  await pickSite('浙江图书馆')
  await said('设备不能安装在此站点')
  await shows('物业站点*', '武林广场地铁站')
  await shows('厕所*', 'F2女厕')

  await trouble('/maintain/checkHardBackReFa')
  // Holds the buildings of the first site until a second one is chosen. Their late answer must not
  // fill the row, which has to offer 附楼 instead.
  const release = holdAnswer('get', '/maintain/findBuildByDistrictId')
  await pickSite('浙江图书馆')
  await shows('楼座*', '请选择楼座')
  await pickSite('城站火车站')
  await release()
  await answered()
  await row('楼座*').click()
  await expect.element(page.getByRole('button', { name: '附楼' })).toBeVisible()
  // Looking at sites and going through lists stores nothing by itself.
  expect(await sentTo('/maintain/updatePositions')).toEqual([])
})

test.for(['findToiletByBuild', 'checkHardBackReFa'])('an answer of %s that got lost is asked for again', async lost => {
  // Set before the form opens, since both the list of restrooms and the check of the site are
  // asked for while it fills itself from the last install.
  await trouble(`/maintain/${lost}`, { status: 500 })
  await open(newDevice, { last: lastInstall })
  await expect.element(page.getByText('加载失败')).toBeVisible()
  await trouble(`/maintain/${lost}`)
  await page.getByText('重新加载').click()
  await shows('厕所*', 'F2女厕')
})

test('a cubicle whose list got lost is not taken from its device; a new one needs none', async () => {
  const list = '/maintain/findPositionsByToiletId'
  await trouble(list, { status: 500 })
  await open(newDevice, { last: lastInstall })
  await expect.element(page.getByText('加载失败')).toBeVisible()
  // A new device has no cubicle to lose, so the missing list does not stop it and the usual
  // question about the wall appears.
  await save()
  await expect.element(page.getByText('当前设备未选择安装厕位,将按安装在厕所厕墙处理')).toBeVisible()

  await open('X12401101002')
  await page.getByText('编辑').click()
  await expect.element(page.getByText('加载失败')).toBeVisible()
  // This device does hang in a cubicle. Saved without the list, it would be stored as hanging on
  // the wall, so the form refuses until the list has been loaded again.
  await save()
  await said('厕位未加载，请先重新加载')
  await trouble(list)
  await page.getByText('重新加载').click()
  await shows('厕位', '3号厕位')
})

test('nothing is saved before the site chosen last has been looked at', async () => {
  await open(newDevice, { last: lastInstall })
  await shows('厕所*', 'F2女厕')
  const looking = '/maintain/checkHardBackReFa'
  const arrive = holdAnswer('get', looking)
  await pickSite('浙江图书馆')
  // The first check is held and the second gets no answer. When the first arrives, it speaks for a
  // site that is no longer chosen and must not enable 保存.
  await trouble(looking, { silent: true })
  await pickSite('城站火车站')
  await arrive()
  await expect.element(page.top().getByRole('button', { name: '保存' })).toBeDisabled()
})

test('while a chosen site is looked at, the buildings of the former one are not offered', async () => {
  await open(newDevice, { last: lastInstall })
  await shows('厕所*', 'F2女厕')
  const arrive = holdAnswer('get', '/maintain/checkHardBackReFa')
  await pickSite('浙江图书馆')
  // The site may still be refused or accepted, so the row must not open with buildings that would
  // not belong to it.
  await row('楼座*').click()
  await expect.element(page.getByRole('button', { name: 'A座' })).not.toBeInTheDocument()
  await arrive()
  await shows('物业站点*', '浙江图书馆')
})

test('a site that is chosen while the form still fills itself counts', async () => {
  // Slow floors keep the form filling itself while the site is chosen. The old F2 then arrives
  // before the check is answered, and must not undo the choice.
  await trouble('/maintain/findFloorByBuildId', { delay: 2500 })
  await open(newDevice, { last: lastInstall })
  await shows('楼座*', 'B座')
  const release = holdAnswer('get', '/maintain/checkHardBackReFa')
  await pickSite('浙江图书馆')
  await shows('楼层*', 'F2')
  await release()
  await shows('物业站点*', '浙江图书馆')
})

// A row lists what happens at the device and how many milliseconds pass after it, then the text,
// value and button at the end. A device that did not take the command leaves 开始检测; once it was
// taken the button reads 重新检测, with or without a value.
test.for<{ what: string; events: [event: string, after: number][]; ends: string; value: string; button: string }>([
  {
    what: 'measures',
    events: [
      ['the device takes the command', 2500],
      ['the device has measured', 1000],
    ],
    ends: '检测完成',
    value: '86',
    button: '重新检测',
  },
  {
    what: 'never takes the command',
    events: [['', 25_000]],
    ends: '设备网络连接异常或设备故障',
    value: '',
    button: '开始检测',
  },
  {
    what: 'takes the command and measures nothing',
    events: [
      ['the device takes the command', 2500],
      ['', 40_000],
    ],
    ends: '网络通信异常或设备故障，未收到设备检测值',
    value: '',
    button: '重新检测',
  },
])('a device that $what ends its test with "$ends"', async ({ events, ends, value, button }) => {
  await open('X12401101002')
  await shows('厕位', '3号厕位')
  // Done after the form has loaded, which runs on real time. From here on the page's timeouts run
  // out just as far as the loop advances them, so 40 seconds cost no waiting.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await page.getByText('开始检测').click()
  await expect.element(page.getByText('客户端检测指令已下发')).toBeVisible()
  // An install must not be stored while its background value is still being measured.
  await expect.element(page.getByText('保存')).toBeDisabled()
  for (const [event, after] of events) {
    await atServers((world, event) => world.happen(event), event)
    await vi.advanceTimersByTimeAsync(after)
    // Steps that name an event must show progress. Any of the three texts will do, since the page
    // may already have moved on to the next one.
    if (event) await expect.element(page.getByText(/^(设备接收指令成功|设备正在检测中…|检测完成)$/)).toBeVisible()
  }
  await expect.element(page.getByText(ends)).toBeVisible()
  await expect.element(page.getByText(button)).toBeEnabled()
  await expect.element(page.getByPlaceholder('等待检测')).toHaveValue(value)
})

// A floor is tapped in the list or typed. M2 is held but is not a floor of the list, so the input
// is there without a tap; with nothing held, 其它 brings it up.
test.for<[held: string, tap: string, typed: string, picked: string]>([
  ['F2', 'F1', '', 'F1'],
  ['M2', '', 'M3', 'M3'],
  ['', '其它', 'M1', 'M1'],
])('the floor chooser opened with "%s" hands back "%s%s"', async ([held, tap, typed, picked]) => {
  await openApp('/pages/common/aboutUs/aboutUs', 'operation')
  // Kept before the chooser opens, because saving has to lead back to exactly this page.
  const { path } = topPage.value!
  openPage('/pages/common/operScan/children/select', { type: 'floor', floorId: held })
  if (tap) await page.top().getByText(tap, { exact: true }).click()
  if (typed) await page.top().getByPlaceholder('请输入楼座').fill(typed)
  await page.top().getByText('保存').click()
  await eventually(() => expect(topPage.value!.path).toBe(path))
  // The choice is handed back through the store, not through the page; the form that opened the
  // chooser reads it there by scanType.
  expect(useOperationStore(pinia)).toMatchObject({ scanType: 'floor', scanSelect: picked })
})
