// Machines wait at their sites to take the place of faulty ones.
import { expect, test, vi } from 'vitest'
import { openPage, topPage } from '@/framework/pages'
import { answered, atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { holdCode } from '../support/codes'
import { answerDoubt, lose } from '../support/lostAnswer'

/**
 * The pages of this test live under one folder. The list and the form for adding a machine are
 * opened from it directly, so the tests need not click their way there.
 */
const folder = '/pages/common/standbyManage'
const top = () => page.top()
const text = (words: string) => top().getByText(words, { exact: true })
const card = (serial: string) => top().getByRole('article').filter({ hasText: serial })
/**
 * Waits until the page on top has a path that ends in this name. The slash before it and the end
 * mark after it keep a longer name with the same ending from passing.
 */
const on = (name: string) => eventually(() => expect(topPage.value!.path).toMatch(new RegExp(`/${name}$`)))
/**
 * Reads one device as the servers hold it, not as a page shows it. The serial is handed over
 * beside the callback, and the inner name hides the outer one. An unknown serial gives undefined
 * in spite of the type.
 */
const machine = (serial: string) =>
  atServers(
    (world, serial) =>
      world.of<{ snCode: string; online: number; toiletId?: number }[]>('devices').find(one => one.snCode === serial)!,
    serial,
  )

/**
 * The menu is looked for in the whole document, not in the page on top as the cards are.
 */
const offered = (action: string) => page.getByRole('dialog').getByText(action, { exact: true })
/** A finger rests on a machine until it is asked what is to be done. */
async function press(serial: string) {
  // element() on the next line takes what is there and does not wait, so the card has to be
  // visible first.
  await expect.element(card(serial)).toBeVisible()
  const element = card(serial).element()
  element.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  // The finger is lifted only once the menu is there. The page itself thus decides how long a
  // press must last, and no waiting time is written down here.
  await expect.element(offered('添加备注')).toBeVisible()
  element.dispatchEvent(new PointerEvent('pointerup', { bubbles: true }))
}

test('standbys of a site are found, sent for repair, annotated and deleted; the overview follows', async () => {
  await openApp(`${folder}/index`, 'agent')
  // Three can be used at the start; the last line of this test counts from here.
  await expect.element(card('武林广场地铁站')).toHaveTextContent(/可用 3/)
  await card('武林广场地铁站').click()
  await press('X12901101091')
  // A machine that has not been sent for repair cannot be deleted. Once it has been, the same menu
  // offers it further down.
  await expect.element(offered('删除')).not.toBeInTheDocument()
  await offered('设备返修').click()
  await said('操作成功')
  await expect.element(card('X12901101091')).toHaveTextContent(/返修/)
  // The button on the card opens the same menu without a long press.
  await card('X12901101091').getByLabelText('的操作').click()
  // The note changes at the servers while the menu is already open. The field can show it only if
  // the page asks for the note when it is to be edited; the note known to the list would be out of
  // date.
  await atServers(world => {
    world.of<{ snCode: string; memo: string }[]>('standbys').find(({ snCode }) => snCode === 'X12901101091')!.memo =
      '等'
  })
  await offered('添加备注').click()
  await expect.element(top().getByRole('textbox')).toHaveValue('等')
  await top().getByRole('textbox').fill('等配件')
  await text('提交').click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await expect.element(card('X12901101091').getByText('等配件')).toBeVisible()
  await press('X12901101091')
  await offered('删除').click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await expect.element(card('X12901101091')).not.toBeInTheDocument()
  await top().getByLabelText('返回').click()
  // One of the three has been deleted, so two can be used. The overview has to fetch its numbers
  // again on the way back, as it was opened before the deletion.
  await expect.element(card('武林广场地铁站')).toHaveTextContent(/可用 2.*待添加 2/)
})

test('a standby whose fault is described waits for its check; words out of sight are not said', async () => {
  await openApp(`${folder}/standby-list?districtId=101&districtLabel=武林广场地铁站&operanAuth=true`, 'operation')
  await press('X12901101091')
  await offered('添加问题').click()
  await text('其他').click()
  await top().getByRole('textbox').fill('冒烟')
  // The second click takes the choice back, but the words stay typed. Confirming now must complain
  // of a missing description, since words that are no longer chosen do not count.
  await text('其他').click()
  await text('确认添加').click()
  await said('请输入设备问题描述')
  await top().getByRole('button', { name: '堵死了' }).click()
  await text('确认添加').click()
  await said('添加成功')
  await expect.element(card('X12901101091')).toHaveTextContent(/待检/)
  // The chosen fault ends in a semicolon, and the typed 冒烟 is not in it. The string is compared as
  // a whole, so leftover words would fail here.
  expect((await sentTo('/hardBack/updateRepairProblem'))[0].body).toMatchObject({ problem: '堵死了;' })
})

test('no fault is described where the servers refuse it; a lost answer is asked for again', async () => {
  await openApp(`${folder}/standby-list?districtId=101&districtLabel=武林广场地铁站&operanAuth=true`, 'operation')
  const describe = async () => {
    await press('X12901101091')
    await offered('添加问题').click()
    await on('report-question')
  }
  // The servers answer but refuse. The form opens for a moment, which describe waits for, and then
  // gives way to the list.
  await trouble('/hardBack/createRepairProblem', { body: { code: 1 } })
  await describe()
  await on('standby-list')
  await trouble('/hardBack/createRepairProblem', { lost: true })
  await describe()
  await expect.element(text('重新加载')).toBeVisible()
  await new Promise(resolve => setTimeout(resolve, 1800))
  // Called without a second argument, trouble ends what was set for this path, so the next request
  // is answered normally.
  await trouble('/hardBack/createRepairProblem')
  await text('重新加载').click()
  await expect.element(text('确认添加')).toBeVisible()
})

test('the same text is searched for again when it names a site instead of a machine', async () => {
  await openApp(`${folder}/index`, 'agent')
  await top().getByPlaceholder('输入SN号后4位').fill('1091')
  // The first search must have come back before its kind is changed; otherwise the two requests
  // might not both be made.
  await expect.poll(() => top().getByRole('article').elements().length).toBe(1)
  await text('SN号').click()
  await text('按站点名称').click()
  await expect.element(text('暂无数据')).toBeVisible()
  const asked = await sentTo('/districtHardwareBack/queryDistrictHardwareBackListBySncode')
  // The text moves from snCode to districtName without being typed again. The list is compared
  // whole, so a third request or a body with both keys would fail.
  expect(asked.map(({ body }) => body)).toEqual([{ snCode: '1091' }, { districtName: '1091' }])
})

test('a scanned machine joins the standbys once the servers accept it', async () => {
  await openApp(`${folder}/index`, 'agent')
  openPage(`${folder}/add-standby`, { sitename: '武林广场地铁站', type: 0, siteId: 101 })
  // The code has to be in place before the button is clicked, because the click scans at once.
  holdCode('https://m.velmora.example/d2/31101000')
  await top().getByLabelText('扫描新设备').click()
  await expect.element(text('该设备正在使用中，不能作为备用机')).toBeVisible()
  await expect.element(text('设为备用机')).not.toBeInTheDocument()
  holdCode('https://m.velmora.example/d2/30020001')
  await top().getByLabelText('扫描新设备').click()
  await text('设为备用机').click()
  await said('添加成功')
  // The code ends in 30020001, but the request names the machine by its serial, X1230200001. The
  // site was given as the number 101 and is text here, as values in a query are.
  expect((await sentTo('/hardBack/addHardBack'))[0].query).toMatchObject({ snCode: 'X1230200001', districtId: '101' })
})

test('a machine that has joined the standbys without an answer stands among them', async () => {
  await openApp(`${folder}/standby-list?districtId=101&operanAuth=1`, 'agent')
  // The list must be loaded before the form covers it. The new machine can then appear only if the
  // list is fetched once more.
  await expect.element(text('X12901101091')).toBeVisible()
  openPage(`${folder}/add-standby`, { sitename: '武林广场地铁站', type: 0, siteId: 101 })
  holdCode('https://m.velmora.example/d2/30020001')
  await top().getByLabelText('扫描新设备').click()
  // Set after the scan, so that only the answer to the joining itself is lost.
  await trouble('/hardBack/addHardBack', { lost: true })
  await text('设为备用机').click()
  await said('网络连接异常，请确保网络良好')
  history.back()
  await page.getByRole('button', { name: '离开' }).click()
  // The servers had stored the machine although their answer never came, so the list has to ask
  // them instead of trusting the failure.
  await expect.element(text('X1230200001')).toBeVisible()
})

test('a faulty device changes places with a standby of its kind, also at the second try', async () => {
  const broken = 'X12401101003'
  // This page lies at the bottom of the stack. After the exchange the pages above it are closed,
  // and the test ends on it.
  await openApp('/pages/common/aboutUs/aboutUs', 'agent')
  openPage('/pages/property/children/index/children/device/children/deviceList', { id: 1, snCode: broken })
  await text('更换备用机').click()
  // This standby is of another kind than the broken device, so it is turned down with a message
  // and the list stays open.
  await card('X12901101093').getByRole('button', { name: '更换' }).click()
  await expect.element(page.getByText('请选择厕纸机')).toBeVisible()
  await card('X12901101091').getByRole('button', { name: '更换' }).click()
  await text('不出纸').click()
  // The servers' own words are shown, and the form stays as it was: the second try needs only the
  // same button.
  await trouble('/devicReplace/replaceDevice', { body: { code: 1, err: '设备离线' } })
  await text('确认更换').click()
  await said('设备离线')
  await trouble('/devicReplace/replaceDevice')
  // The clock is faked just before the try that succeeds, so everything earlier runs in real time.
  // Moving it by 3000 ms ends the success message without waiting for it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await text('确认更换').click()
  await expect.element(page.getByText('换机成功')).toBeVisible()
  vi.advanceTimersByTime(3000)
  vi.useRealTimers()
  await on('aboutUs')
  // The servers must have swapped the two: the standby is online now and the broken device is not.
  expect(await machine('X12901101091')).toMatchObject({ online: 1 })
  expect(await machine(broken)).toMatchObject({ online: 0 })
})

test('who leaves before the fault is stored hears that the machine was not exchanged', async () => {
  await openApp('/pages/common/aboutUs/aboutUs', 'agent')
  openPage('/pages/property/children/index/children/device/children/deviceList', { id: 1, snCode: 'X12401101003' })
  await text('更换备用机').click()
  await card('X12901101091').getByRole('button', { name: '更换' }).click()
  await text('不出纸').click()
  // The answer has to be held before the click that asks for it. Calling stored() further down
  // lets it go.
  const stored = holdAnswer('post', '/equipmentRepair/updateRepairProblem')
  // Date is faked as well, so that time measured by the clock passes together with the timers.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  await text('确认更换').click()
  // Going back at once is refused while the request is under way. Only after the ten seconds below
  // does the page offer to be left.
  history.back()
  await said('正在提交，请稍候')
  vi.advanceTimersByTime(10_000)
  await page.getByRole('button', { name: '离开' }).click()
  await on('standby-list')
  // The answer comes when its page is gone. Storing the fault is the step before the exchange, so
  // a late answer must not set the exchange off.
  await stored()
  await said('已取消更换设备X12401101003')
  expect(await sentTo('/devicReplace/replaceDevice')).toEqual([])
})

test('a faulty device that has left without an answer is not replaced again', async () => {
  await atServers(world => {
    const next = world.of<{ snCode: string; status: number }[]>('devices').find(one => one.snCode === 'X12901101092')!
    next.status = 1
  })
  await openApp('/pages/common/aboutUs/aboutUs', 'agent')
  openPage('/pages/property/children/index/children/device/children/deviceList', { id: 1, snCode: 'X12401101003' })
  await text('更换备用机').click()
  await card('X12901101091').getByRole('button', { name: '更换' }).click()
  await text('不出纸').click()
  // With this answer lost too, the app cannot find out what became of the device and has to stay
  // in doubt.
  await trouble('/hardware/detailBySnCode', { lost: true })
  await lose('/devicReplace/replaceDevice', () => text('确认更换').click())
  await answered()
  history.back()
  await on('standby-list')
  // Nobody knows yet that it has gone: the next one is taken only on the word of the user.
  await card('X12901101092').getByRole('button', { name: '更换' }).click()
  await text('不出纸').click()
  await text('确认更换').click()
  // The user does not confirm that the device is still there, so the second machine is not sent
  // and one request remains.
  await answerDoubt('取消')
  expect(await sentTo('/devicReplace/replaceDevice')).toHaveLength(1)
  history.back()
  await on('standby-list')
  // Now the servers can tell. On the way back the device page learns that the device has gone and
  // no longer offers to replace it.
  await trouble('/hardware/detailBySnCode')
  history.back()
  await on('deviceList')
  await expect.element(text('更换备用机')).not.toBeInTheDocument()
})

test('what may be added is asked for again where it got lost', async () => {
  const counts = '/districtHardwareBack/queryDistrictHardwareBackByDistrictId'
  await trouble(counts, { lost: true })
  // The clock must be faked before the page opens, or the timer for asking again would be a real
  // one that the 5000 ms below do not move.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await openApp(`${folder}/standby-list?districtId=101&operanAuth=1`, 'agent')
  // The first request must have failed before the trouble ends, or it might be answered normally
  // and prove nothing.
  await answered()
  await trouble(counts)
  vi.advanceTimersByTime(5000)
  await expect.element(top().getByRole('button', { name: '添加厕纸机' })).toBeEnabled()
})

test('the totals of all sites come with the list that is asked for again', async () => {
  const lost = ['queryDistrictHardwareBackCountByAgentId', 'queryDistrictHardwareBackList'].map(
    name => `/districtHardwareBack/${name}`,
  )
  for (const path of lost) await trouble(path, { lost: true })
  await openApp(`${folder}/index`, 'agent')
  // A dash stands for totals that are not known; a zero would claim that there are no sites.
  await expect.element(text('站点总数：-')).toBeVisible()
  await answered()
  for (const path of lost) await trouble(path)
  // One button fetches both the list and the totals, though they come from two requests.
  await text('重新加载').click()
  await expect.element(top().getByText(/站点总数：\d/)).toBeVisible()
})
