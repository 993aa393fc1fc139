/*
 * Follows the testing of devices from the first scan to shipping, mostly through the running app
 * against the sandbox servers, while inTurn, settle and obstacleIn are also called directly. The
 * app tests pick a record by its detectionState, open its page, and compare what the page shows
 * with what the servers were sent or have kept. The locators below look at the front page and are
 * resolved on use, so one helper serves before and after a change. Faults and held answers have to
 * be set up before the tap whose request they are meant for.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { inTurn, obstacleIn, settle, type Result, type TestGroup } from '@/pages/common/deviceTesting/detection'
import { openPage } from '@/framework/pages'
import { store } from '@/platform/storage'
import { answered, atServers, holdAnswer, openApp, page, said, sentTo, signInAs, trouble } from '../support/app'
import { holdCode, pickFiles, pictureOf } from '../support/codes'
import type { Detection } from '../../sandbox/devices/detections'

const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const text = (words: string) => page.top().getByText(words)
const tab = (name: string) => page.top().getByRole('tab', { name })
const point = (name: string) => page.top().getByRole('listitem', { name })
/**
 * Exact, because 通过 is also part of 不通过 and would otherwise match both buttons of a point.
 */
const mark = (name: string, result = '通过') => point(name).getByRole('button', { name: result, exact: true })
/**
 * Waits until the mark shows as pressed, so it suits only marks that are accepted; a refused one
 * is clicked without it.
 */
async function pass(name: string) {
  await mark(name).click()
  await expect.element(mark(name)).toHaveAttribute('aria-pressed', 'true')
}
/**
 * Searches the whole document and not just the front page, as the choice of the album in takePhoto
 * does.
 */
const confirm = () => page.getByRole('alertdialog').getByRole('button', { name: '确认' }).click()
const photo = () => page.top().getByAltText('照片')
/**
 * Expects pickFiles to have been called before; what was laid out there serves several calls.
 */
async function takePhoto() {
  await page.top().getByLabelText('添加照片').click()
  await page.getByText('从手机相册选择').click()
}

afterEach(() => void vi.restoreAllMocks())

test('a device fresh from the factory is tested point by point, submitted with photos, and shipped', async () => {
  await openApp('/pages/common/deviceTesting/deviceTesting', 'agent')
  await holdCode('https://m.velmora.example/d2/30020001')
  await button('添加检测设备').click()
  await expect.element(text('X1230200001')).toBeVisible()

  await pass('外壳')
  // A plain click instead of pass(), since the servers have no unlocking on record yet and the
  // mark is refused.
  await mark('开锁').click()
  await said('系统未收到设备的开锁记录，请先操作设备')
  await button('提交').click()
  await confirm()
  // Names just the required points that are still open: 外壳 has passed and is missing from the
  // list.
  await said('还有必检项未通过：铭牌与二维码、开锁、纸量检测')

  await button('网络开锁').click()
  await expect.element(text('网络开锁中')).toBeVisible()
  // The notice has to be seen first. Waiting only for its absence would succeed at once, before
  // the unlocking has begun.
  await expect.element(text('网络开锁中')).not.toBeInTheDocument()
  await button('纸量检测').click()
  await expect.element(text('纸量检测中')).toBeVisible()
  await expect.element(text('纸量检测中')).not.toBeInTheDocument()
  for (const name of ['铭牌与二维码', '开锁', '纸量检测']) await pass(name)
  // The third point of this group stays open. It was not in the refusal above, and the submission
  // below goes through without it.
  await expect.element(text('外观检测(2/3)')).toBeVisible()
  await point('开锁').getByText('检测标准').click()
  // The unlocking done above is listed under the standard of its point, together with who did it.
  await expect.element(text('网络开锁（李代理）')).toBeVisible()
  await button('返回').click()
  await button('提交').click()
  await confirm()

  await tab('已检测').click()
  await text('X1230200001').click()
  // After the submission the marks can still be read but no longer changed.
  await expect.element(mark('外壳')).toBeDisabled()
  await text('备注信息').click()
  pickFiles(await pictureOf('装箱'))
  await takePhoto()
  await expect.element(photo()).toBeVisible()
  await page.top().getByPlaceholder('请输入备注信息 (选填)').fill('随车送货')
  await button('去发货').click()
  await confirm()

  // Note and photo are looked up again in the list of shipped devices, so they must have been kept
  // along with the shipping.
  await tab('已发货').click()
  await text('X1230200001').click()
  await text('备注信息').click()
  await expect.element(text('随车送货')).toBeVisible()
  await expect.element(photo()).toBeVisible()
})

test('a test is submitted as it was marked last, and who comes back to it finds it closed', async () => {
  // Sets the record up at the servers before the app opens, with all six points passed, so that a
  // single mark decides about the submission.
  const id = await atServers(world => {
    const record = world.of<Detection[]>('detections').find(({ detectionState }) => detectionState === 0)!
    record.results = { 1: 1, 2: 1, 3: 1, 4: 1, 5: 1, 6: 1 }
    return record.id
  })
  await openApp('/pages/common/deviceTesting/deviceTesting', 'agent')
  // This page gets its record through the storage and not through its address, so the id must be
  // there before the page opens.
  store('scanRecordingId', id)
  openPage('/pages/common/deviceTesting/initTestingList')
  await text('外观检测(3/3)').click()
  // Keeps the mark on its way while 提交 is tapped. A submission that went by the state before it
  // would find all six points passed, and the refusal would never come.
  const arrive = holdAnswer('post', '/detection/setDetectionPointState')
  await mark('外壳', '不通过').click()
  await button('提交').click()
  await arrive()
  await said('还有未检测完成项目,请全部完成后再提交!')
  await pass('外壳')
  await button('提交').click()
  await expect.element(tab('已检测')).toBeVisible()
  // The test page still lies under the lists. Coming back must show it closed, not as it was left.
  await button('返回').click()
  await expect.element(text('外观检测(3/3)')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
})

test('a test that the servers know further on than the page is shown as it is, and can be ended', async () => {
  const id = await atServers(world => {
    const record = world.of<Detection[]>('detections').find(({ detectionState }) => detectionState === 0)!
    // Only point 3 is open, so a single mark completes the first group.
    record.results = { 1: 1, 2: 1, 3: 0, 4: 1, 5: 1, 6: 1 }
    return record.id
  })
  await openApp('/pages/common/deviceTesting/deviceTesting', 'agent')
  store('scanRecordingId', id)
  openPage('/pages/common/deviceTesting/initTestingList')
  // The answer is lost, what was done is not.
  await trouble('/detection/setDetectionPointState', { lost: true })
  // nth counts from 0, so this is the third point, the one set to 0 above.
  const point = page.top().getByRole('listitem').nth(2)
  await point.getByRole('button', { name: '通过', exact: true }).click()
  // No answer has told the page that the mark was kept; the full count can only come from asking
  // the servers again.
  await expect.element(text('外观检测(3/3)')).toBeVisible()
  await trouble('/detection/checkDetectionRecording', { lost: true })
  // No confirm() follows, because this page submits without a question, unlike
  // deviceTesting/index.
  await button('提交').click()
  await expect.element(button('提交')).not.toBeInTheDocument()

  openPage('/pages/common/deviceTesting/index', { detailId: id })
  await trouble('/detection/sendDetectionRecording', { lost: true })
  await button('去发货').click()
  await confirm()
  await expect.element(button('去发货')).not.toBeInTheDocument()
})

test('of two marks on a point the last one holds, however late the answers', async () => {
  const id = await atServers(
    world => world.of<Detection[]>('detections').find(({ detectionState }) => detectionState === 0)!.id,
  )
  await openApp(`/pages/common/deviceTesting/index?detailId=${id}`, 'agent')
  const setting = '/detection/setDetectionPointState'
  // The delay keeps the first mark unanswered while the second is tapped.
  await trouble(setting, { delay: 200 })
  const [passed, failed] = ['通过', '不通过'].map(name => point('外壳').getByRole('button', { name, exact: true }))
  const sent = async () => (await sentTo<{ resultState: number }>(setting)).map(({ body }) => body.resultState)
  await passed.click()
  await failed.click()
  await expect.element(failed).toHaveAttribute('aria-pressed', 'true')
  await expect.element(passed).toHaveAttribute('aria-pressed', 'false')
  // 1 stands for 通过 and 2 for 不通过; they arrive in the order of the taps.
  expect(await sent()).toEqual([1, 2])
  const arrive = holdAnswer('post', setting)
  // While the first of these waits for its answer, the other two line up behind it. Once it
  // arrives they follow one by one, which makes 1, 2, 1 after the earlier 1, 2: none is dropped or
  // overtaken.
  for (const mark of [passed, failed, passed]) await mark.click()
  await arrive()
  await answered()
  expect(await sent()).toEqual([1, 2, 1, 2, 1])
})

test('a test does not end without a mark that got lost, unless its tester says so', async () => {
  const id = await atServers(
    world => world.of<Detection[]>('detections').find(({ detectionState }) => detectionState === 0)!.id,
  )
  await openApp(`/pages/common/deviceTesting/index?detailId=${id}`, 'agent')
  const setting = '/detection/setDetectionPointState'
  // The servers hear of the first, and not of the second.
  await trouble(setting, { lost: true })
  await pass('外壳')
  await trouble(setting, { status: 500 })
  await mark('铭牌与二维码', '不通过').click()
  // The loss must have reached the page before the submission, or there would be nothing to warn
  // about.
  await answered()
  await button('提交').click()
  await confirm()
  // No 、 may stand before the name, so only one point is listed: the servers did keep the mark on
  // 外壳, and it needs no check although its answer was lost too.
  await expect.element(page.getByText(/^[^、]*铭牌与二维码没有收到答复，请核对。确定仍要提交吗？$/)).toBeVisible()
})

test('marks that got lost together share one look, and it begins after they were lost', async () => {
  const look = vi.fn(() => Promise.resolve())
  const lookAgain = inTurn(look)
  const first = lookAgain()
  // Lets the first look begin, so that the calls below find it already under way.
  await Promise.resolve()
  expect(look).toHaveBeenCalledTimes(1)
  // The three later calls may not join the first look, which began before them and could miss
  // their loss. They share a second one, so there are 2 looks and not 4.
  await Promise.all([first, lookAgain(), lookAgain(), lookAgain()])
  expect(look).toHaveBeenCalledTimes(2)
})

test('a mark that waits behind another does not go out in the name of the next user', async () => {
  const id = await atServers(
    world => world.of<Detection[]>('detections').find(({ detectionState }) => detectionState === 0)!.id,
  )
  await openApp(`/pages/common/deviceTesting/index?detailId=${id}`, 'agent')
  const setting = '/detection/setDetectionPointState'
  const arrive = holdAnswer('post', setting)
  // Only the first mark is sent; the second waits for its answer, which is held.
  for (const result of ['通过', '不通过']) await mark('外壳', result).click()
  await signInAs('installer')
  await arrive()
  await answered()
  // The list ends with the first mark: the waiting 2 is given up once somebody else has signed in.
  expect((await sentTo<{ resultState: number }>(setting)).map(({ body }) => body.resultState)).toEqual([1])
})

test('a photo counts as stored only when the servers have kept it', async () => {
  const id = await atServers(
    world => world.of<Detection[]>('detections').find(({ detectionState }) => detectionState === 1)!.id,
  )
  await openApp(`/pages/common/deviceTesting/index?detailId=${id}`, 'agent')
  await text('备注信息').click()
  pickFiles(await pictureOf('正面'))
  const upload = '/detection/detectionPicUpload'
  // An upload can fail in two ways, by an error code within the answer or by the status of the
  // answer itself. Both must leave a photo to be tried again, not one that looks stored.
  for (const refusal of [{ body: { code: 1, err: '图片过大' } }, { status: 500 }]) {
    await trouble(upload, refusal)
    await takePhoto()
    await expect.element(text('轻触重试')).toBeVisible()
    expect(photo().length).toBe(0)
    // Removes the failed photo, since its 轻触重试 would otherwise satisfy the check in the next
    // round.
    await page.top().getByLabelText('删除照片').click()
    await page.getByRole('alertdialog').getByText('确定').click()
    await expect.element(text('轻触重试')).not.toBeInTheDocument()
  }
  await trouble(upload)
  await takePhoto()
  await expect.element(photo()).toBeVisible()
  // Folding the section neither loses it nor asks for it again.
  await text('备注信息').click()
  await text('备注信息').click()
  await page.top().getByLabelText('删除照片').click()
  await page.getByRole('alertdialog').getByText('确定').click()
  await said('删除成功')
  expect(photo().length).toBe(0)
  // Asks the record itself, because an empty section alone does not prove that the servers have
  // deleted the photo. The id is handed over as an argument.
  expect(
    await atServers((world, id) => world.of<Detection[]>('detections').find(one => one.id === id)!.picList, id),
  ).toEqual([])
})

test('tests are found by serial number, and deleted before they are shipped', async () => {
  await openApp('/pages/common/deviceTesting/deviceTesting', 'agent')
  await expect.element(text('X1230300001')).toBeVisible()
  await button('X1230300001的操作').click()
  await page.getByRole('dialog').getByText('删除', { exact: true }).click()
  await confirm()
  await said('已成功删除!')
  await expect.element(text('X1230300001')).not.toBeInTheDocument()

  await button('请输入设备编号搜索').click()
  const field = page.top().getByPlaceholder('请输入设备编号搜索')
  await field.fill('X1230300001')
  await expect.element(text('暂无相关纪录,请输入正确编号!')).toBeVisible()
  await field.fill('X1230300171')
  await button('已发货').click()
  await expect.element(text('功能检测(3/3)')).toBeVisible()
  // Takes the last request, the one that follows the change to 已发货: the serial number is still
  // part of it, and the newest tests come first.
  const [, { body }] = (await sentTo('/detection/queryDetectionRecording')).slice(-2)
  expect(body).toMatchObject({ snCode: 'X1230300171', sidx: 'createTime', sord: 'desc', page: 1, rows: 10 })
})

/**
 * Builds a group whose counts fit its points: groupOf([1, 1], [0, 2]) has a totalCount of 2 and a
 * passCount of 1. The position of a point serves as both of its ids.
 */
const groupOf = (...points: [necessaryState: 0 | 1, resultState: Result][]): TestGroup => ({
  detectionType: '外观检测',
  totalCount: points.length,
  passCount: points.filter(([, resultState]) => resultState === 1).length,
  pointList: points.map(([necessaryState, resultState], detailId) => ({
    detailId,
    detectionPointId: detailId,
    detectionPoint: '',
    detectionStandard: '',
    detectionMethod: '',
    necessaryState,
    resultState,
  })),
})

// The group always holds one more point that has passed, so the count is 1 plus the point in
// question. From 1 to 1 it stays at 2 instead of rising to 3, and from 0 to 2 it stays at 1
// instead of falling.
test.for<[from: Result, to: Result, passCount: number]>([
  [0, 1, 2],
  [2, 1, 2],
  [1, 1, 2],
  [1, 0, 1],
  [1, 2, 1],
  [0, 2, 1],
])('a point that goes from %i to %i leaves %i passed', ([from, to, passCount]) => {
  const group = groupOf([1, 1], [1, from])
  settle(group, group.pointList![1], to)
  // settle changes the group in place. The empty object accepts the first point as it is, but the
  // list must still have two.
  expect(group).toMatchObject({ passCount, pointList: [{}, { resultState: to }] })
})

test('only finished groups hold a submission up; the servers judge the others', () => {
  // What the servers count can differ from what they ask for.
  const finished = (group: TestGroup) => ({ ...group, passCount: group.totalCount })
  // Nothing has passed here, 0 of 2, so the group is not finished and the page lets the submission
  // go to the servers.
  expect(obstacleIn([groupOf([1, 2], [1, 0])])).toBeUndefined()
  // Points that are not required hold nothing up, whether untested or failed.
  expect(obstacleIn([finished(groupOf([1, 1], [0, 0], [0, 2]))])).toBeUndefined()
  expect(obstacleIn([finished(groupOf([1, 0]))])).toBe('有未检测的检测项，不能进行提交')
  // With both obstacles present the failed point is reported, although the untested one comes
  // first.
  expect(obstacleIn([finished(groupOf([1, 0])), finished(groupOf([1, 2]))])).toBe('有必检检测未通过，请重新进行检测')
})
