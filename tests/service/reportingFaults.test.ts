// Somebody before a device tells what is wrong with it, and puts another one in its place.
import { afterEach, expect, test, vi } from 'vitest'
import { overlays } from '@/framework/dialogs'
import { openPage, pageStack, topPage, type PageAddress } from '@/framework/pages'
import { pinia } from '@/store'
import { useOperationStore } from '@/store/modules/operation'
import { atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { answerDoubt, lose, loseNetwork } from '../support/lostAnswer'
import { holdCode, pickFiles, pictureOf } from '../support/codes'

// Also gives back the real microphone and network, which some tests replace.
afterEach(() => vi.restoreAllMocks())

const broken = 'X12401101002'
const operScan = '/pages/common/operScan'
const top = page.top()
const parms = { snCode: broken, address: 'A座F1男厕3号' }
const on = (name: string) => eventually(() => expect(topPage.value!.path).toMatch(new RegExp(`/${name}$`)))

/** Something to hear for the microphone. */
function speakInto() {
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async () => {
    const context = new AudioContext()
    const end = context.createMediaStreamDestination()
    const tone = context.createOscillator()
    tone.connect(end)
    tone.start()
    return end.stream
  })
}
/**
 * Sends a single event, so that holding and letting go can be separate steps with something in
 * between.
 */
const press = (button: Element, event: string) => button.dispatchEvent(new PointerEvent(event, { bubbles: true }))

test('a cleaner reports a fault with a picture and a voice note, which the servers then hold', async () => {
  speakInto()
  await openApp(`/pages/cleaning/children/scan/children/fault?no=${broken}`, 'cleaner')
  await top.getByText('纸仓门打不开').click()
  await top.getByText('不出纸').click()
  await top.getByPlaceholder('使用拍照、语音、说明具体问题').fill('早上就这样')
  pickFiles(await pictureOf('1'), await pictureOf('2'))
  await top.getByLabelText('添加照片').click()
  await page.getByText('从手机相册选择').click()
  await expect.element(top.getByText('2/4')).toBeVisible()

  const button = top.getByText('按住说话').element()
  // Down and up follow at once, which is too short for a note. Which of the two hints appears
  // depends on how far the recording had got, so both are accepted.
  press(button, 'pointerdown')
  press(button, 'pointerup')
  await expect.element(top.getByLabelText('播放')).not.toBeInTheDocument()
  await eventually(() => expect(overlays.toast?.text).toMatch(/请按住说话|说话时间太短/))
  press(button, 'pointerdown')
  await expect.element(top.getByText('松开结束')).toBeVisible()
  // Slightly more than a second, so that the note is long enough to be kept; its length is checked
  // at the end.
  await new Promise(resolve => setTimeout(resolve, 1100))
  // The refusal is set up while the button is still held, since the report goes out right after it
  // is let go.
  await trouble('/maintenanceAssignment/addMaintenanceAssignment', { body: { code: 1, err: '请稍后再试' } })
  press(button, 'pointerup')
  // What was spoken has yet to become a file.
  press(top.getByText('确认提交').element(), 'click')
  await said('请稍后再试')
  // The refused report has not cost the user the note; it can still be played.
  await top.getByLabelText('播放').click()
  await expect.element(top.getByLabelText('暂停')).toBeVisible()
  await trouble('/maintenanceAssignment/addMaintenanceAssignment')
  await top.getByText('确认提交').click()
  const voice = expect.stringMatching(/./)
  // Both attempts must carry the voice note, the first one although it was submitted before the
  // file was ready.
  await eventually(async () =>
    expect(await sentTo('/maintenanceAssignment/addMaintenanceAssignment')).toMatchObject(
      Array(2).fill({ body: { voice } }),
    ),
  )

  // What the servers had kept already was not sent again.
  expect(await sentTo('/equipmentRepair/problemImageUpload')).toHaveLength(3)
  const report = await atServers(world => world.of<Record<string, string | string[]>[]>('maintenanceAssignments')[0])
  // Two faults were tapped, and only the second is reported: here a choice takes the place of the
  // one before.
  expect(report).toMatchObject({ snCode: broken, typeContent: '不出纸', memo: '早上就这样', positions: 'A座F1男厕3号' })
  expect(report.pictures).toEqual([expect.stringMatching(/^data:image/), expect.stringMatching(/^data:image/)])
  expect(report.voice).toMatch(/^data:audio\/mpeg/)
  const sound = await (await fetch(report.voice as string)).arrayBuffer()
  // Decoding proves that the file holds real sound, not just a fitting label, and that all of the
  // second is in it.
  expect((await new AudioContext().decodeAudioData(sound)).duration).toBeGreaterThan(1)
})

test('a fault whose answer was lost is not reported twice unasked', async () => {
  await openApp(`/pages/property/children/operScan/children/fault?no=${broken}`, 'property')
  await top.getByText('不出纸').click()
  const submit = () => top.getByText('确认提交').click()
  const add = '/maintenanceAssignment/addMaintenanceAssignment'
  // The report is sent but its answer gets lost, so the app can't know whether the servers have
  // it.
  await lose(add, submit)
  await submit()
  // The mask of the form lies below the question.
  await answerDoubt('取消')
  // The second submission led to a question, and declining it sent nothing.
  expect(await sentTo(add)).toHaveLength(1)
  // That of another device is another one.
  openPage('/pages/property/children/operScan/children/fault', { no: 'X12401101003' })
  await top.getByText('不出纸').click()
  await submit()
  // The doubt belongs to the first device alone: this report goes out without a question and is
  // the second in all.
  await eventually(async () => expect(await sentTo(add)).toHaveLength(2))
})

// Each listed fault adds its phrase with a semicolon, so "出" and "堵" give "出不了纸了;堵死了;". "其他" adds
// no phrase but opens the field for words, which come last even when it was tapped first. Words of
// nothing but spaces count as none, and the form is refused.
test.for<[choices: string[], words: string, description: string]>([
  [['出', '堵'], '', '出不了纸了;堵死了;'],
  [['其他', '切'], '刀片钝了', '切不了纸了;刀片钝了'],
  [['其他'], '盖子裂了', '盖子裂了'],
  [['其他'], '  ', ''],
])('the choices %o with the words "%s" describe a fault as "%s"', async ([choices, words, description]) => {
  await openApp('/pages/common/aboutUs/aboutUs', 'operation')
  openPage(`${operScan}/report-question`, { parms })
  for (const choice of choices) await top.getByText(choice, { exact: true }).click()
  if (words) await top.getByPlaceholder('请输入设备问题描述').fill(words)
  await top.getByText('下一步').click()
  if (!description) return said('请输入设备问题描述')
  await on('device-replace')
  // The next page gets the fault as JSON in its address, together with the serial number of the
  // device.
  expect(JSON.parse(topPage.value!.query.problemData!)).toMatchObject({ problem: description, snCode: broken })
})

test('pictures that are on their way, or have failed, are not left behind unasked', async () => {
  await openApp('/pages/common/aboutUs/aboutUs', 'operation')
  openPage(`${operScan}/report-question`, { parms })
  await top.getByText('其他', { exact: true }).click()
  await top.getByPlaceholder('请输入设备问题描述').fill('盖子裂了')
  pickFiles(await pictureOf('1'))
  // One upload serves for both cases: for a second it is on its way, then it fails.
  await trouble('/equipmentRepair/problemImageUpload', { delay: 1000, status: 500 })
  await top.getByLabelText('添加照片').click()
  await page.getByText('从手机相册选择').click()
  await expect.element(top.getByRole('status', { name: '正在上传' })).toBeVisible()
  await top.getByText('下一步').click()
  // While the picture is on its way there is no choice; the user has to wait.
  await said('图片上传中请稍后在试')
  await expect.element(top.getByText('轻触重试')).toBeVisible()
  await top.getByText('下一步').click()
  // Once it has failed, the user decides: declining stays on the page, where a retry is possible,
  // and agreeing goes on without the picture.
  await page.getByRole('alertdialog').getByText('取消').click()
  await on('report-question')
  await top.getByText('下一步').click()
  await page.getByRole('alertdialog').getByText('确定', { exact: true }).click()
  await on('device-replace')
})

test('a device that hangs nowhere cannot be replaced', async () => {
  await openApp('/pages/common/aboutUs/aboutUs', 'operation')
  openPage(`${operScan}/report-question`, { parms: { snCode: 'X1230100005' } })
  await said('该设备无安装信息，无法被更换')
  await on('aboutUs')
  // The page had created its record on opening, so closing itself has to take that record away
  // again.
  await expect.poll(() => sentTo('/equipmentRepair/deleteProblemDesc')).toHaveLength(1)
})

const standbys = '/pages/common/standbyManage'
const standby = { type: 'only', params: { snCode: 'X12901101091', districtId: 101 } }
const problems = () => atServers(world => world.of<Record<'problem' | 'faultSortIds', string>[]>('problems'))

// A row with one tap is left from the form itself. The row with three goes on to the exchange
// page, where the third entry is not tapped but names the button to wait for.
test.for<[who: 'operation' | 'agent', page: PageAddress, query: object, taps: string[]]>([
  ['operation', `${operScan}/report-question`, { parms }, ['出']],
  ['operation', `${operScan}/report-question`, { parms }, ['出', '下一步', '扫描新设备']],
  ['agent', `${operScan}/report-question-foragent`, { parms }, ['卡纸']],
  ['operation', `${standbys}/report-question`, standby, ['出']],
  ['agent', `${standbys}/report-question-foragent`, standby, ['卡纸']],
])(
  'for the role %s, leaving %s before the fault is stored leaves no record behind',
  async ([who, path, query, taps]) => {
    await openApp('/pages/common/aboutUs/aboutUs', who)
    // Taken before the page opens, since opening it already creates a record.
    const before = await problems()
    openPage(path, { ...query })
    for (const tap of taps.slice(0, 2)) await top.getByText(tap, { exact: true }).click()
    if (taps[2]) await expect.element(top.getByLabelText(taps[2])).toBeVisible()
    // One more than before: the draft exists at the servers, so its disappearance below means
    // something.
    expect(await problems()).toHaveLength(before.length + 1)
    await top.getByLabelText('返回').click()
    // What was said on a page that has gone can't be ticked again here.
    if (taps[2]) await page.getByRole('button', { name: '离开' }).click()
    // The whole list is compared, so a deletion that hit another record would be noticed too. It
    // is asked for repeatedly, because the deletion goes out only after the page is left.
    await expect.poll(problems).toEqual(before)
  },
)

test('a fault that never went out leaves no record behind', async () => {
  await openApp('/pages/common/aboutUs/aboutUs', 'operation')
  const before = await problems()
  openPage(`${standbys}/report-question`, standby)
  await top.getByText('出', { exact: true }).click()
  // The request never leaves the phone, so the servers can't have stored the fault and the draft
  // may go.
  loseNetwork()
  await top.getByText('确认添加').click()
  await said('网络连接异常，请确保网络良好')
  // The network has to be back before the page is left, or the deletion could not reach the
  // servers either.
  vi.restoreAllMocks()
  await top.getByLabelText('返回').click()
  await expect.poll(problems).toEqual(before)
})

test('who leaves before the record has come leaves none behind either', async () => {
  await openApp('/pages/common/aboutUs/aboutUs', 'operation')
  const before = await problems()
  // The servers create the record, as the count shows, but the page does not learn its number
  // before it is left.
  const arrive = holdAnswer('get', '/devicReplace/createRepairProblem')
  openPage(`${operScan}/report-question`, { parms })
  await expect.poll(async () => (await problems()).length).toBe(before.length + 1)
  await top.getByLabelText('返回').click()
  await on('aboutUs')
  // The late answer brings the number of the record after all, and the page, though gone, still
  // has to delete it.
  await arrive()
  await expect.poll(problems).toEqual(before)
})

test('a fault that was stored with a lost answer stays when its page is left', async () => {
  await openApp('/pages/common/aboutUs/aboutUs', 'operation')
  openPage(`${standbys}/report-question`, standby)
  await top.getByText('出', { exact: true }).click()
  // Here the servers do get the fault and only the answer is lost. The user sees the same message
  // as without a network, but the record may be complete and must not be deleted.
  await trouble('/hardBack/updateRepairProblem', { lost: true })
  await top.getByText('确认添加').click()
  await said('网络连接异常，请确保网络良好')
  await top.getByLabelText('返回').click()
  await on('aboutUs')
  // Leaving sent no deletion, and the record at the head of the list has the fault that was
  // ticked.
  expect(await sentTo('/equipmentRepair/deleteProblemDesc')).toEqual([])
  expect((await problems())[0].problem).toBe('出不了纸了;')
})

test('an agent names the faults, and puts another device into the place of the broken one', async () => {
  // A device with a label that waits in the store room.
  await atServers(world => {
    // The device and its label have to point to each other: the check code goes to the device, the
    // serial number to the label.
    const spare = world.of<Record<string, unknown>[]>('devices').find(({ snCode }) => snCode === 'X1230100005')!
    spare.checkCode = '30010005'
    world.of<Record<string, unknown>[]>('deviceLabels').find(({ checkCode }) => checkCode === '30010005')!.snCode =
      spare.snCode
  })
  // First the camera sees the label of a device that is in use; the function returned here later
  // holds up another code.
  const hold = await holdCode('https://m.velmora.example/d2/30010001')
  await openApp('/pages/common/aboutUs/aboutUs', 'agent')
  // A page in between, so that the end can show how far the exchange goes back.
  openPage('/pages/common/systemSetting/index')
  openPage(`${operScan}/report-question-foragent`, { parms })
  await top.getByText('下一步').click()
  await said('请选择故障现象')
  await top.getByText('卡纸').click()
  await top.getByText('其他').click()
  await top.getByPlaceholder('请输入问题描述').fill('有异响')
  await expect.element(top.getByLabelText('已选择的问题')).toHaveTextContent('卡纸其他')
  await top.getByText('下一步').click()
  await on('device-replace')

  await top.getByLabelText('扫描新设备').click()
  // A device in use is refused at the scan, and another one can be scanned right away.
  await expect.element(top.getByText('该设备正在使用中，不能用于更换')).toBeVisible()
  await hold('https://m.velmora.example/d2/30010005')
  await top.getByLabelText('扫描新设备').click()
  await expect.element(top.getByText('X1230100005')).toBeVisible()

  // A refused exchange forgets nothing.
  await trouble('/devicReplace/replaceDevice', { body: { code: 1, err: '设备离线' } })
  await top.getByText('更换', { exact: true }).click()
  await said('设备离线')
  await trouble('/devicReplace/replaceDevice')
  await top.getByText('更换', { exact: true }).click()
  await said('换机成功')
  const told = await sentTo('/equipmentRepair/updateRepairProblem')
  // Both attempts sent the fault, with the same content: the user's words as the problem, the
  // chosen kind by its number. Had the refusal cleared the choices, the second would be empty.
  expect(told.map(({ body }) => body)).toEqual(
    Array(2).fill(expect.objectContaining({ problem: '有异响', faultSortIds: '13', snCode: broken })),
  )
  const [old, spare] = await atServers(world =>
    ['X12401101002', 'X1230100005'].map(serial =>
      world.of<Record<string, unknown>[]>('devices').find(({ snCode }) => snCode === serial),
    ),
  )
  // The broken device goes offline, and the other comes online at the place where it hung.
  expect(old).toMatchObject({ online: 0 })
  expect(spare).toMatchObject({ online: 1, toiletId: 101111 })
  // Exchange, form and settings are all closed, and the page from the start is left.
  await eventually(() => expect(pageStack).toHaveLength(1))
  // The count of faults in the store is back at zero, so the next report starts without old
  // choices.
  expect(useOperationStore(pinia).faultCount).toBe(0)
})

test('a changed part is recorded with its reason and, where it bears one, its number', async () => {
  await openApp('/pages/common/aboutUs/aboutUs', 'operation')
  openPage(`${operScan}/changeParts/index`, { no: 'X1230100001' })
  await top.getByText('更换原因').click()
  await top.getByText('人为损坏').click()
  // A second reason replaces the first: the request has one changeType, and the log shows "质量问题".
  await top.getByText('质量问题').click()
  await top.getByText('确定').click()
  await top.getByText('更换备件名称').click()
  await top.getByRole('button', { name: '机芯' }).click()
  await top.getByText('更换完成').click()
  // This part bears a number, so the change can't be completed without it.
  await said('请输入新机芯编号')
  await top.getByPlaceholder('请录入新机芯编号').fill('JX-7')
  await top.getByText('更换完成').click()
  await expect.element(page.getByText('确定更换“机芯”吗？')).toBeVisible()
  await page.getByText('确定', { exact: true }).click()
  await said('更换成功')
  const [{ body }] = await sentTo('/accessory/addAccessoryUseLog')
  // Compared in full, so a further field in the request would fail here.
  expect(body).toEqual({
    accessoryId: 1,
    accessoryName: '机芯',
    codeStatus: true,
    snCode: 'X1230100001',
    memo: '',
    changeType: 3,
    chipCode: 'JX-7',
  })
  await on('aboutUs')
  openPage(`${operScan}/changeParts/log`, { snCode: 'X1230100001' })
  await expect.element(top.getByText('更换原因：质量问题').first()).toBeVisible()
})

test('cleaners clock in and out once a day, and never before it is known whether they have', async () => {
  // Without an answer the page can't tell whether the cleaner has clocked in, so it offers a
  // reload and no button to clock in.
  await trouble('/my/getDuty', { status: 500 })
  await openApp(`/pages/cleaning/children/scan/punchClock?snCode=${broken}`, 'cleaner')
  await expect.element(top.getByText('加载失败')).toBeVisible()
  await expect.element(top.getByText('上班打卡')).not.toBeInTheDocument()
  await trouble('/my/getDuty')
  await top.getByText('重新加载').click()
  // The servers note the start of work, but the answer is lost and the user sees an error.
  await trouble('/my/addDuty', { lost: true })
  await top.getByText('上班打卡').click()
  await said('网络连接异常，请确保网络良好')
  await trouble('/my/addDuty')
  await expect.element(top.getByText('A座F1男厕3号')).toBeVisible()
  // The page has found out that the start was noted after all and now offers the end of work.
  // Offering the start again would record it twice.
  await top.getByText('下班打卡').click()
  // Clocking out is confirmed in a dialog first; the start above went out at a tap.
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await said('打卡成功！')
  await expect.element(top.getByText('已完成')).toBeVisible()
  // Exactly one start and one end were sent, the start in spite of its lost answer.
  expect((await sentTo('/my/addDuty')).map(({ body }) => body.action)).toEqual(['on', 'off'])
})
