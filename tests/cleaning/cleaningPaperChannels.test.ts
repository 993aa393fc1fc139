/*
 * Takes paper channel cleanings through their form: photos before and after for the usual one, a
 * run of the machine and one photo for the light one. The helper open lays the form over another
 * page, so that going back has somewhere to lead; the tests then add photos, leave, return or
 * finish. What counts is the sequence of save requests, whose status is 0 for a cleaning begun and
 * 1 for one ended, and the record at the servers, which may change while the form is open.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { openPage, userGoesBack } from '@/framework/pages'
import { inForeground } from '@/platform/foreground'
import { answered, atServers, openApp, page, said, sentTo, trouble, type people } from '../support/app'
import { pickFiles, pictureOf } from '../support/codes'
import { answerDoubt, lose } from '../support/lostAnswer'
import type { Task } from '../../sandbox/people/tasks'

const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const text = (words: string) => page.top().getByText(words)
const photo = () => page.top().getByAltText('照片')
const save = '/hardwareClearLog/sethardwareClearLog'
const record = { snCode: 'X1230100001', address: 'A座F1男厕' }

async function open(who: keyof typeof people, params: object) {
  await openApp('/pages/common/aboutUs/aboutUs', who)
  openPage('/pages/property/children/index/children/task/cleaningHandle', { ...params })
  // Set up once, before an upload button is tapped; the taps that follow get this picture without
  // further help.
  pickFiles(await pictureOf('纸道'))
}
/**
 * Lays down a cleaning as already begun. Setting the same device again replaces the whole record,
 * so a photo left out the second time is gone.
 */
const begin = (record: object) =>
  atServers((world, record) => void world.of<Map<string, object>>('begunClearings').set('X1230100001', record), record)
afterEach(() => void vi.restoreAllMocks())

test('a cleaner proves with two photos that a channel is clean, which ends the task', async () => {
  const assignment = await atServers(world => {
    const task = world.of<Task[]>('tasks').find(({ typeId, status }) => typeId === 27 && status === 1)!
    return Object.assign(task, { snCode: 'X1230100001' })
  })
  await open('cleaner', { task: { assignment } })
  await expect.element(text('完成纸道清理')).toBeVisible()
  await button('请上传清理前照片').click()
  await expect.element(photo()).toBeVisible()
  // A refused upload leaves 轻触重试 in place of the second photo, and finishing must then be refused
  // in turn.
  await trouble('/hardwareClearLog/hardwareCleanLogPicUpload', { body: { info: '图片过大' } })
  await button('请上传清理后照片').click()
  await expect.element(text('轻触重试')).toBeVisible()
  await button('完成').click()
  await said('请完成拍照上传')
  await trouble('/hardwareClearLog/hardwareCleanLogPicUpload')

  // Who leaves before the end is asked about the second photo, and finds the first one again.
  userGoesBack()
  await page.getByRole('alertdialog').getByRole('button', { name: '离开' }).click()
  // One save so far, that of the first photo; neither the failed second one nor the refused finish
  // added another.
  expect(await sentTo(save)).toHaveLength(1)
  openPage('/pages/property/children/index/children/task/cleaningHandle', { task: { assignment } })
  await expect.element(photo()).toBeVisible()
  await button('请上传清理后照片').click()
  await expect.element(photo().nth(1)).toBeVisible()
  await button('完成').click()
  await said('操作成功')
  const status = await atServers(
    (world, id) => world.of<Task[]>('tasks').find(task => task.id === id)!.status,
    assignment.id,
  )
  expect([2, 3]).toContain(status)
  expect((await sentTo(save)).at(-1)!.body).toMatchObject({ status: 1, assignmentId: assignment.id })
  const looks = await sentTo('/hardwareClearLog/gethardwareClearLog')
  // Every look at the record named the task; a single other id, or no look at all, would make the
  // sets differ.
  expect(new Set(looks.map(({ body }) => body.assignmentId))).toEqual(new Set([assignment.id]))
})

test('who only looks leaves a begun cleaning as it is; a photo is kept before the system may end the app', async () => {
  const begun = { id: 1, beforeCleanPicurl: '/before.jpg', afterCleanPicurl: '', fileNameList: [], memo: '毛刷已换' }
  const held = () =>
    atServers(world =>
      world.of<Map<string, { afterCleanPicurl: string; memo: string }>>('begunClearings').get('X1230100001'),
    )
  await begin(begun)
  await open('property', { parms: record })
  await expect.element(photo()).toBeVisible()
  userGoesBack()
  openPage('/pages/property/children/index/children/task/cleaningHandle', { parms: record })
  await expect.element(photo()).toBeVisible()
  // Opening and closing without a change must leave every field alone, the memo included, which
  // toEqual compares in full.
  expect(await held()).toEqual(begun)

  await button('请上传清理后照片').click()
  await expect.element(photo().nth(1)).toBeVisible()
  inForeground.value = false
  await expect.poll(async () => (await held())?.afterCleanPicurl).toBeTruthy()
  // The save has to carry the memo along: writing the photo alone would wipe what was there.
  expect((await held())?.memo).toBe('毛刷已换')
  expect(await sentTo(save)).toHaveLength(1)
  // Before its answer it would be kept once more when the page closes.
  await answered()
  inForeground.value = true
})

test('two people at one record keep the photos of both, and "unfinished" never overtakes the end', async () => {
  const look = '/hardwareClearLog/gethardwareClearLog'
  // The first look finds no record, so the form opens empty. The colleague's photo is laid down
  // afterwards, and both saves must carry it, which takes a new look before writing.
  await trouble(look, { body: { code: 0, data: { id: '' } } })
  await open('property', { parms: record })
  await expect.element(button('请上传清理后照片')).toBeVisible()
  await trouble(look)
  await begin({ id: 7, beforeCleanPicurl: '/colleague.jpg' })
  // The delay of 500 ms keeps the save of status 0 out while 完成 is tapped. The save of status 1
  // has to come after it: in the other order the record would end as unfinished.
  await trouble(save, { delay: 500 })
  await button('请上传清理后照片').click()
  await expect.element(photo().nth(1)).toBeVisible()
  await button('完成').click()
  await said('操作成功')
  expect((await sentTo(save)).map(({ body }) => [body.status, body.beforeCleanPicurl])).toEqual([
    [0, '/colleague.jpg'],
    [1, '/colleague.jpg'],
  ])
})

test('a cleaning does not end without the photo that a colleague has just deleted', async () => {
  await begin({ id: 7, beforeCleanPicurl: '/before.jpg', afterCleanPicurl: '/after.jpg' })
  await open('property', { parms: record })
  await expect.element(photo().nth(1)).toBeVisible()
  // The form still shows both photos while the servers hold just the second; finishing must go by
  // the servers.
  await begin({ id: 7, afterCleanPicurl: '/after.jpg' })
  await button('完成').click()
  await said('请完成拍照上传')
  await expect.element(button('请上传清理前照片')).toBeVisible()
  expect(await sentTo(save)).toEqual([])
})

test('who goes back before a photo is stored is asked', async () => {
  await open('property', { parms: record })
  await trouble(save, { status: 500 })
  await button('请上传清理前照片').click()
  await expect.element(photo()).toBeVisible()
  // The photo is on the screen but not stored, which is why leaving raises a question.
  await said('网络连接异常，请确保网络良好')
  userGoesBack()
  await page.getByRole('alertdialog').getByRole('button', { name: '继续填写' }).click()
  // The next one takes it along.
  await trouble(save)
  await button('请上传清理后照片').click()
  await expect.element(photo().nth(1)).toBeVisible()
  await expect.poll(async () => (await sentTo(save)).at(-1)!.body.beforeCleanPicurl).toBeTruthy()
})

test('a light cleaning needs the full run of the machine and a photo', async () => {
  await open('agent', { parms: record, cleanType: 1 })
  await expect.element(text('A座F1男厕')).toBeVisible()
  await button('完成').click()
  await page.getByRole('alertdialog').getByText('确认').click()
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await trouble('/hardware/paperClean', { body: { code: 1, err: '' } })
  await button('确认').click()
  await said('设备离线')
  await trouble('/hardware/paperClean')
  await button('确认').click()
  await said('设备开始自转清理')
  // The run takes 8 seconds: after 7000 ms one second is left, and after 1000 more 完成 can be used.
  vi.advanceTimersByTime(7000)
  await expect.element(text('设备将自转清理1s')).toBeVisible()
  vi.advanceTimersByTime(1000)
  await button('完成').click()
  await said('请上传清机图片')
  await button('请上传清理照片').click()
  await expect.element(photo()).toBeVisible()
  // A second one would stand beside it.
  await lose(save, () => button('完成').click())
  // A trip to the background must not send the doubtful save by itself: the count below is still 1
  // until the user agrees to submit again.
  inForeground.value = false
  await nextTick()
  inForeground.value = true
  await button('完成').click()
  await answerDoubt('取消')
  expect(await sentTo(save)).toHaveLength(1)
  await button('完成').click()
  await answerDoubt('再次提交')
  await said('操作成功')
  const [{ body }] = await sentTo<{ fileNameList: string[] }>(save)
  expect(body).toMatchObject({ type: 1, status: 1, snCode: 'X1230100001' })
  expect(body.fileNameList).toHaveLength(1)
})

test.for([
  { who: 'agent', answer: '操作成功' },
  { who: 'property', answer: '请完成拍照上传' },
] as const)('without photos only an agent finishes, who insists ($who)', async ({ who, answer }) => {
  await open(who, { parms: record })
  if (who === 'agent') await page.getByRole('alertdialog').getByText('知道了').click()
  await expect.element(button('请上传清理前照片')).toBeVisible()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Pressed and not released: holding the button for 500 ms is how an agent insists, and
  // setTimeout is faked so that this time passes at once.
  button('完成')
    .element()
    .dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  vi.advanceTimersByTime(500)
  await said(answer)
})
