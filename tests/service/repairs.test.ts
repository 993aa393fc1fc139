// Faults of a device are recorded, dealt with and looked up.
import { afterEach, expect, test, vi } from 'vitest'
import { topPage } from '@/framework/pages'
import { addPicture, fillAlbum } from '../support/album'
import { answered, atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'

const device = 'X12401101003'
const records = `/pages/common/repair/index?snCode=${device}`
const top = () => page.top()
const text = (words: string) => top().getByText(words, { exact: true })
const cards = () => top().getByRole('article')
/**
 * The name is matched at the end of the path after a slash, so part of a page's name is not
 * enough.
 */
const on = (name: string) => eventually(() => expect(topPage.value!.path).toMatch(new RegExp(`/${name}$`)))
/**
 * Reads what the servers hold, not what the page shows, so drafts that the user never sees are
 * found too. The device goes in as an argument of the callback.
 */
const stored = () =>
  atServers(
    (world, device) =>
      world.of<{ id: number; snCode: string; problem: string }[]>('problems').filter(({ snCode }) => snCode === device),
    device,
  )

afterEach(() => vi.restoreAllMocks())

/**
 * Records a fault from the list and ends there again, with two choices ticked and words for the
 * second. The "&" in the words has to survive the way to the servers, which a later test compares.
 */
async function addFault() {
  await text('+ 添加故障现象').click()
  await text('请选择').click()
  await text('不出纸').click()
  await text('其他').click()
  await top().getByPlaceholder('请输入问题描述').fill('有异响 & 冒烟')
  await top().getByLabelText('返回').click()
  await expect.element(text('已选择2项')).toBeVisible()
  await text('保存').click()
  await said('保存成功')
  await on('index')
}

test('a fault is recorded, dealt with and corrected; a part is booked once', async () => {
  await openApp(records, 'agent')
  await addFault()
  await cards().click()
  await text('+ 添加故障点和处理措施').click()
  await text('保存').click()
  await said('请输入处理记录')
  await top().getByRole('textbox').fill('更换机芯')
  await text('更换备件名称').click()
  await text('机芯').click()
  await text('确定').click()
  await text('保存').click()
  await said('请输入新机芯编号')
  await top().getByPlaceholder('请录入新机芯编号').fill('JX-778')
  // The same part, looked at again, keeps its number.
  await text('更换备件名称').click()
  await expect.element(text('机芯')).toBeVisible()
  await text('确定').click()
  await expect.element(top().getByPlaceholder('请录入新机芯编号')).toHaveValue('JX-778')
  // The log of parts has no say in whether the repair is stored.
  await trouble('/accessory/addAccessoryUseLog', { body: { code: 1, err: '备件库存不足' } })
  // The page below is kept from learning of the new record: its next request fails, and the one
  // after that is held. Timers stand still meanwhile, so what the page does some time after saving
  // waits until both are arranged.
  await trouble('/equipmentRepair/getEquipmentRepairById', { status: 500 })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await text('保存').click()
  await expect.element(page.getByText('保存成功')).toBeVisible()
  // The failing request has to be over before the trouble is lifted, or it would succeed after
  // all.
  await answered()
  await trouble('/equipmentRepair/getEquipmentRepairById')
  const arrive = holdAnswer('get', '/equipmentRepair/getEquipmentRepairById')
  // Moves the clock past the pause after saving, and the page returns to the record, whose new
  // answer is still held.
  vi.advanceTimersByTime(3000)
  vi.useRealTimers()
  await on('repair-record-detail')
  // The page below does not know of it yet: a fault gets one handling all the same.
  await text('+ 添加故障点和处理措施').click()
  await arrive()
  await expect.element(text('更换机芯')).toBeVisible()
  // The button was tapped twice, before the repair and again on the outdated page, yet only one
  // record was created.
  expect(await sentTo('/equipmentRepair/createRepairRecord')).toHaveLength(1)

  // Another text leaves the part and its number as they are, and what a colleague has marked meanwhile.
  await atServers(world => {
    // A change made behind the page's back: the state becomes 2 at the servers while the app may
    // still remember another.
    world.of<{ memo?: string; state: number }[]>('repairResolves').find(({ memo }) => memo === '更换机芯')!.state = 2
  })
  await top()
    .getByText(/^处理:/)
    .last()
    .click()
  await expect.element(top().getByRole('textbox')).toHaveValue('更换机芯')
  await top().getByRole('textbox').fill('更换机芯，测试100%正常')
  await text('保存').click()
  // The first update came from the first saving, so the one that is meant here is the second.
  await expect.poll(async () => (await sentTo('/equipmentRepair/updateRepairRecord')).length).toBe(2)
  const [, { body }] = await sentTo('/equipmentRepair/updateRepairRecord')
  // Only the text was changed. The state 2 must come from the servers' record and not from memory,
  // the part and its number must go along untouched, and the "%" must arrive as written.
  expect(body).toMatchObject({ memo: '更换机芯，测试100%正常', state: 2, accessoryId: 1, chipCode: 'JX-778' })
  // The second saving has the same part and books nothing more, although the servers refused the
  // first booking.
  expect(await sentTo('/accessory/addAccessoryUseLog')).toHaveLength(1)

  await top().getByLabelText('的操作').click()
  await page.getByRole('dialog').getByText('删除', { exact: true }).click()
  await said('删除成功')
  await expect.element(text('+ 添加故障点和处理措施')).toBeVisible()
})

test('who goes back without a choice leaves no record behind, and finds no former choice the next time', async () => {
  await openApp(records, 'agent')
  await addFault()
  await text('+ 添加故障现象').click()
  await expect.element(text('请选择')).toBeVisible()
  // Opening the page already creates a record at the servers: one from the stored fault and one
  // empty draft make two. Going back has to delete the draft and no other.
  expect(await stored()).toHaveLength(2)
  await top().getByLabelText('返回').click()
  await expect.poll(async () => (await stored()).length).toBe(1)
  expect((await stored())[0].problem).toBe('有异响 & 冒烟')
})

test('what is half said of a repair goes only when the user says so, and waits for its photos', async () => {
  await openApp(records, 'agent')
  await addFault()
  await cards().click()
  await text('+ 添加故障点和处理措施').click()
  fillAlbum()
  // A minute is longer than the test takes, so the photo stays on its way throughout.
  await trouble('/equipmentRepair/repairRecordImageUpload', { delay: 60_000 })
  await addPicture()
  await expect.element(top().getByRole('status', { name: '正在上传' })).toBeVisible()
  const answer = (words: string) => page.getByRole('alertdialog').getByRole('button', { name: words }).click()
  await top().getByLabelText('返回').click()
  await answer('继续填写')
  // Staying on the page must not delete the draft in advance.
  expect(await sentTo('/equipmentRepair/deleteRepairRecord')).toEqual([])
  await top().getByRole('textbox').fill('更换机芯')
  await text('保存').click()
  await said('图片上传中请稍后在试')
  expect(await sentTo('/equipmentRepair/updateRepairRecord')).toEqual([])

  // With the text gone, the unfinished photo alone is reason enough to ask before leaving.
  await top().getByRole('textbox').fill('')
  await top().getByLabelText('返回').click()
  await answer('离开')
  await on('repair-record-detail')
  // The one deletion is that of the draft, sent after the user chose to leave.
  await expect.poll(() => sentTo('/equipmentRepair/deleteRepairRecord')).toHaveLength(1)
})

test('photos of a fault and of its repair go only when the user says so', async () => {
  fillAlbum()
  await openApp(records, 'agent')
  // Adds a photo and nothing else, then goes back and agrees to lose it. The photo must be visible
  // first, or there would be nothing to ask about.
  const leave = async () => {
    await addPicture()
    await expect.element(top().getByAltText('照片')).toBeVisible()
    await top().getByLabelText('返回').click()
    await page.getByRole('alertdialog').getByRole('button', { name: '离开' }).click()
  }
  await text('+ 添加故障现象').click()
  await leave()
  // The draft of the fault goes together with its photo.
  await expect.poll(stored).toEqual([])

  await addFault()
  await cards().click()
  // Deleting takes a second, so the page below reads the record while it still exists.
  await trouble('/equipmentRepair/deleteRepairRecord', { delay: 1000 })
  await text('+ 添加故障点和处理措施').click()
  await leave()
  // The page below has looked before the record was gone.
  await expect.element(text('+ 添加故障点和处理措施')).not.toBeInTheDocument()
  await expect.element(text('+ 添加故障点和处理措施')).toBeVisible()
})

test('a fault gets one handling, though nobody has heard of its beginning', async () => {
  await openApp(records, 'agent')
  await addFault()
  await cards().click()
  // The record is created at the servers, but the page never hears of it.
  await trouble('/equipmentRepair/createRepairRecord', { lost: true })
  // The page must have loaded before its reads are made to fail, or the button would not be there
  // to tap.
  await expect.element(text('+ 添加故障点和处理措施')).toBeVisible()
  // With reads failing as well, the page can't find the record by looking again at once.
  await trouble('/equipmentRepair/getEquipmentRepairById', { status: 500 })
  await text('+ 添加故障点和处理措施').click()
  await expect.poll(() => sentTo('/equipmentRepair/createRepairRecord')).toHaveLength(1)
  await answered()
  await trouble('/equipmentRepair/getEquipmentRepairById')
  // Now reads work again, and the second tap has to find the existing record. Creating another
  // would give the fault two handlings.
  await text('+ 添加故障点和处理措施').click()
  await expect.element(text('+ 添加故障点和处理措施')).not.toBeInTheDocument()
  await top().getByRole('heading', { name: /^WX/ }).click()
  await top().getByRole('textbox').fill('更换机芯')
  await text('保存').click()
  await said('保存成功')
  // One creation in spite of two taps; what the user then wrote went into that same record.
  expect(await sentTo('/equipmentRepair/createRepairRecord')).toHaveLength(1)
  expect((await sentTo('/equipmentRepair/updateRepairRecord'))[0].body.state).toBe(1)
})

test('a repair is deleted after a question, and stays when the servers refuse', async () => {
  await openApp(records, 'agent')
  await addFault()
  await cards().click()
  const confirm = () => page.getByRole('alertdialog').getByText('确认', { exact: true }).click()
  // The answer itself comes through here; it is its code 1 that refuses, and its text is shown to
  // the user.
  await trouble('/equipmentRepair/deleteProblemDesc', { body: { code: 1, err: '已在维修中' } })
  await text('删除').click()
  await confirm()
  await said('已在维修中')
  // The question stands there still.
  await answered()
  await trouble('/equipmentRepair/deleteProblemDesc')
  // The same question is confirmed a second time, without "删除" being tapped again.
  await confirm()
  await said('删除成功')
  await on('index')
  await expect.element(text('暂无数据')).toBeVisible()
})

test('kinds of faults that arrive after their page has gone take no choice away', async () => {
  await openApp(records, 'agent')
  await text('+ 添加故障现象').click()
  // The kinds asked for by the first visit are held while the user leaves, comes back and makes a
  // choice on the second visit.
  const arrive = holdAnswer('get', '/equipmentRepair/getFaultSortLevel')
  await text('请选择').click()
  await on('selectFault')
  await top().getByLabelText('返回').click()
  await text('请选择').click()
  await text('不出纸').click()
  await top().getByLabelText('返回').click()
  // The answer for the page that has gone arrives last. If it still filled the shared choice, the
  // tick of the second visit would be lost and the count would not be 1.
  await arrive()
  await expect.element(text('已选择1项')).toBeVisible()
})

test('repairs of all sites are found by state and by the end of a serial number, and only read', async () => {
  await openApp('/pages/common/repair/repair-mange', 'agent')
  await expect.element(top().getByRole('tab', { name: '待维修(2)' })).toBeVisible()
  await text('全部站点 >').click()
  await text('1933老场坊').click()
  // This site has no open repairs, so the count falls from 2 to 0 and returns with "all sites".
  await expect.element(top().getByRole('tab', { name: '待维修(0)' })).toBeVisible()
  await text('1933老场坊 >').click()
  await text('全部站点').click()
  await expect.element(top().getByRole('tab', { name: '待维修(2)' })).toBeVisible()
  await expect.poll(() => cards().elements().length).toBe(2)
  // The serial number is taken from a card, so the search fits whatever the servers hold.
  const serial = cards().first().getByRole('heading').element().textContent!.trim()
  // Three characters are refused with a hint; four are searched for and leave one of the two
  // cards.
  await top().getByPlaceholder('输入设备SN号后4位').fill(serial.slice(-3))
  await said('请输入设备SN号后4位')
  await top().getByPlaceholder('输入设备SN号后4位').fill(serial.slice(-4))
  await expect.poll(() => cards().elements().length).toBe(1)
  await top().getByRole('tab', { name: '已修复(2)' }).click()
  // The search stays in force when the tab changes: the tab counts two, but the single card is
  // that of the same device.
  await expect.element(cards()).toHaveTextContent(serial)
  await top().getByRole('tab', { name: '待维修(2)' }).click()
  await cards().click()
  await expect.element(text('故障现象描述')).toBeVisible()
  // A repair opened from here can be looked at but not deleted, unlike one opened from the list of
  // its device.
  await expect.element(text('删除')).not.toBeInTheDocument()
})
