/*
 * Drives the pages that list, set, change and delete the hours without paper as a user would, and
 * checks screen and requests alike. A test opens a page, sometimes after altering the data of the
 * simulated servers, acts by visible labels, then waits for cards, messages or the path of the top
 * page. Recorded requests are compared as whole lists, so that one too many fails as well. A
 * trouble or a held answer has to be set up before the tap that sends the request concerned.
 */
import { expect, test } from 'vitest'
import { openPage, topPage } from '@/framework/pages'
import {
  answered,
  atServers,
  eventually,
  holdAnswer,
  openApp,
  page,
  people,
  said,
  sentTo,
  trouble,
} from '../support/app'

const folder = 'pages/common/separateBumfMachineSet'
const list = `/${folder}/components/paperForbiddenTimeSet`
const top = () => page.top()
/**
 * Reads the titles at this instant and does not wait, so a test polls it for a change and calls it
 * plainly where nothing may have changed.
 */
const cards = () => [...document.querySelectorAll('.page.top .card h2')].map(({ textContent }) => textContent)
/**
 * The path of a page bears no leading slash, unlike the address that openApp takes.
 */
const at = (path: string) => eventually(() => expect(topPage.value!.path).toBe(`${folder}/${path}`))
const button = (name: string) => top().getByRole('button', { name, exact: true })

/** Picks a time by its hour; minutes and seconds stay at none. */
async function pickHour(row: string, hour: string) {
  await top().getByText(row, { exact: true }).click()
  // The same two digits can name a minute or second too; the hours come first.
  await top().getByRole('button', { name: hour, exact: true }).first().click()
  await button('确认').last().click()
}

test('hours for single restrooms are set for all of them at once, changed and deleted', async () => {
  await openApp(`/${folder}/index`, 'agent')
  await top().getByText('出纸禁用时段设置').last().click()
  await expect.poll(cards).toEqual(['A座F1女厕', 'A座F1男厕', '武林广场地铁站'])

  await button('出纸禁用时段设置').click()
  await top().getByText('针对某个卫生间的设备进行设置').click()
  await at('components/toiletTimeSet')
  // Submitting too early is tried twice: without a restroom, then with a start but no end. Neither
  // may reach the servers, which the list of requests below confirms.
  await button('提交').click()
  await said('请请选择卫生间后再进行提交!')
  await top().getByText('请选择卫生间').click()
  // The floor brings its two restrooms and F3男厕 is the third, hence 已选（3）. Without exact, F2 would
  // also match the names of the restrooms on it.
  await top().getByRole('checkbox', { name: 'F2', exact: true }).first().click()
  await top().getByRole('checkbox', { name: 'F3男厕' }).first().click()
  await expect.element(top().getByText('已选（3）')).toBeVisible()
  await button('确定').click()
  await expect.element(top().getByText('已选（3）')).toBeVisible()
  await pickHour('出纸启用用时间', '06')
  await button('提交').click()
  await said('请选择禁用时间后再进行提交!')
  await pickHour('出纸禁用时间', '04')
  await button('提交').click()
  await button('确认').last().click()
  await said('设置成功')
  await at('components/paperForbiddenTimeSet')
  // The three from the start and one for each chosen restroom make six. New ones stand on top in
  // reverse order of their ids: 101131 comes first, 101121 third.
  await expect.poll(cards).toHaveLength(6)
  expect(cards().slice(0, 3)).toEqual(['A座F3男厕', 'A座F2女厕', 'A座F2男厕'])
  // One request carries all three restrooms. The hour of 启用 becomes the start and that of 禁用 the
  // end, and a start later than the end is accepted.
  expect((await sentTo('/paperOutTask/batchToiletTaskAdd')).map(({ body }) => body)).toEqual([
    {
      districtId: 101,
      toiletIdS: [101121, 101122, 101131],
      paperoutStartTime: '06:00:00',
      paperoutEndTime: '04:00:00',
    },
  ])

  // A colleague has moved the end meanwhile, and it stays moved.
  await atServers(world => {
    // The record added last is the one on top of the list, which the test opens next. The form has
    // to show 05:00:00 although the list was loaded before the change.
    world.of<{ paperoutEndTime: string }[]>('periods').at(-1)!.paperoutEndTime = '05:00:00'
  })
  await top().getByText('06:00:00').first().click()
  await at('components/noTimeSet')
  await expect.element(top().getByText('05:00:00')).toBeVisible()
  await pickHour('出纸启用时间', '07')
  await button('保存').click()
  await button('确认').last().click()
  await said('设置成功')
  await at('components/paperForbiddenTimeSet')
  await expect.element(top().getByText('07:00:00')).toBeVisible()
  await expect.element(top().getByText('05:00:00')).toBeVisible()

  await button('删除').first().click()
  // A refused deletion leaves its question open, so the second 确认 below needs no new tap on 删除.
  await trouble('/paperOutTask/delete', { body: { code: 1, err: '设备忙，请稍后重试' } })
  await button('确认').click()
  await said('设备忙，请稍后重试')
  await answered()
  await trouble('/paperOutTask/delete')
  await button('确认').click()
  await said('删除成功')
  await expect.poll(cards).toHaveLength(5)

  await button('删除').first().click()
  const question = page.getByRole('alertdialog')
  await expect.element(question.getByText('A座F2女厕')).toBeVisible()
  // The servers do delete here and just their answer is lost. The card has to go all the same,
  // from five to four, and the question with it.
  await trouble('/paperOutTask/delete', { lost: true })
  await button('确认').click()
  await expect.poll(cards).toHaveLength(4)
  await expect.element(question).not.toBeInTheDocument()
})

test('the list follows the site that is chosen on a form, and drops restrooms of another one', async () => {
  await openApp(list, 'agent')
  await expect.poll(cards).toHaveLength(3)
  // A floor without restrooms is none itself.
  await atServers(world => {
    const places = world.of<Map<number, { floors: object[] }[]>>('places')
    places.get(101)![0].floors.push({ id: 10119, name: 'F9', toilets: [] })
  })
  // The form is laid over the running list, so that going back shows whether that list took over
  // the site chosen here.
  openPage('/pages/common/separateBumfMachineSet/components/toiletTimeSet', {
    districtInfo: { districtId: 101, districtName: '武林广场地铁站' },
  })
  await top().getByText('请选择卫生间').click()
  await top().getByRole('checkbox', { name: 'A座' }).click()
  await button('确定').click()
  await expect.element(top().getByText('已选（9）')).toBeVisible()
  await top().getByText('武林广场地铁站').click()
  await expect.element(top().getByText('已选站点:')).toBeVisible()
  await button('西湖断桥公园').click()
  // The nine restrooms belong to the former site; keeping them would send ids that do not fit the
  // new one.
  await expect.element(top().getByText('请选择卫生间')).toBeVisible()
  await top().getByRole('button', { name: '返回' }).click()
  // Leaving without a submit has to be confirmed, yet the chosen site still holds for the list
  // below.
  await page.getByRole('alertdialog').getByText('离开', { exact: true }).click()
  await expect.poll(cards).toEqual(['西湖断桥公园'])
  await expect.element(top().getByRole('button', { name: '西湖断桥公园 >' })).toBeVisible()
})

const room = { id: 7, name: '男厕', childNode: [] }
test.for([
  ['one level', [room]],
  ['two levels', [{ id: 1, name: '男厕区', childNode: [room, { id: 8, name: '女厕' }] }]],
])('restrooms can be picked where the tree has %s', async ([, data]) => {
  await trouble('/paperOutTask/queryToiletByDistrict', { body: { code: 0, data } })
  await openApp(`/${folder}/chooseToilet?districtId=101`, 'agent')
  // In the deeper tree 男厕区 contains the same characters, so the name must match exactly.
  await top().getByRole('checkbox', { name: '男厕', exact: true }).click()
  await expect.element(top().getByText('已选（1）')).toBeVisible()
})

test('a filter waits until it is applied; a late answer to the former one is dropped', async () => {
  await openApp(list, 'agent')
  await expect.poll(cards).toHaveLength(3)
  const filter = top().getByRole('button', { name: '筛选' })
  await filter.click()
  await top().getByRole('radio', { name: '按站点' }).click()
  // Closing the filter by its own button applies nothing; the three cards stay.
  await filter.click()
  expect(cards()).toHaveLength(3)
  await filter.click()
  await trouble('/paperOutTask/listByPage', { delay: 400 })
  await button('确定').click()
  // The delay must hit the request for sites. Lifting it before that request, the second after the
  // first load, has gone out would let it be answered at once.
  await eventually(async () => expect(await sentTo('/paperOutTask/listByPage')).toHaveLength(2))
  await trouble('/paperOutTask/listByPage')
  await filter.click()
  await top().getByRole('radio', { name: '按卫生间' }).click()
  await button('确定').click()
  await expect.poll(cards).toEqual(['A座F1女厕', 'A座F1男厕'])
  // Waits longer than the delay of 400 ms, so the answer for sites has come by now and would have
  // replaced the two restrooms.
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(cards()).toHaveLength(2)
  await filter.click()
  await button('重置').click()
  await expect.poll(cards).toHaveLength(3)
  // The same kind again begins the list anew.
  await filter.click()
  await button('确定').click()
  // Sites are asked for with type 0, which ?? keeps; with || it would read as 'any'.
  const asked = async () =>
    (await sentTo<{ type?: number }>('/paperOutTask/listByPage')).map(({ body }) => body.type ?? 'any')
  await expect.poll(asked).toEqual(['any', 0, 1, 'any', 'any'])
})

test('who has one site is offered no other, who has none can set nothing', async () => {
  await openApp(list, 'oneSite')
  await expect.element(top().getByRole('heading', { name: '出纸禁用时段设置' })).toBeVisible()
  await button('出纸禁用时段设置').click()
  await top().getByText('针对站点所有的设备进行设置').click()
  // With several sites this tap opens a choice, as in the test above; here the user stays on the
  // form.
  await top().getByText('灵隐景区').click()
  await at('components/siteTimeSet')

  await atServers(
    (world, userId) => void (world.of<Record<number, number[]>>('siteRights')[userId] = []),
    people.oneSite,
  )
  // Counted before the app opens anew, since the requests of the first visit stay on record.
  const before = (await sentTo('/paperOutTask/listByPage')).length
  await openApp(list, 'oneSite')
  await expect.element(top().getByText('暂无记录')).toBeVisible()
  await expect.element(button('出纸禁用时段设置')).toBeDisabled()
  expect(await sentTo('/paperOutTask/listByPage')).toHaveLength(before)
})

test('hours on the last page can be changed, and those that are gone are not there', async () => {
  await atServers(world => {
    const periods = world.of<{ id: number; districtId: number }[]>('periods')
    // With the three from the start this makes 45 records, or three pages of 20. New ones are
    // listed first, so id 1 lies on the third page; id 99 is missed only after all three were
    // read.
    for (let id = 1; id <= 42; id++) periods.push({ ...periods[0], id })
  })
  await openApp(`/${folder}/components/noTimeSet?id=1&districtId=101`, 'agent')
  await expect.element(top().getByText('武林广场地铁站')).toBeVisible()
  await openApp(`/${folder}/components/noTimeSet?id=99&districtId=101`, 'agent')
  await expect.element(top().getByText('重新加载')).toBeVisible()
  expect((await sentTo<{ page: number }>('/paperOutTask/listByPage')).map(({ body }) => body.page)).toEqual([
    1, 2, 3, 1, 2, 3,
  ])
})

test('deleted hours go at once, however long the list takes to come anew', async () => {
  await openApp(list, 'agent')
  await expect.poll(cards).toHaveLength(3)
  await button('删除').first().click()
  // Held before the deletion is confirmed, so the card can vanish only by the page's own doing,
  // not through a fresh list.
  const arrive = holdAnswer('post', '/paperOutTask/listByPage')
  await button('确认').click()
  await expect.poll(cards).toEqual(['A座F1男厕', '武林广场地铁站'])
  await arrive()
  expect(cards()).toHaveLength(2)
})

test('no hours are left out below those that were deleted', async () => {
  await atServers(world => {
    const periods = world.of<{ id: number; districtId: number }[]>('periods')
    for (let id = 1; id <= 22; id++) periods.push({ ...periods[0], id })
  })
  await openApp(list, 'agent')
  await expect.poll(cards).toHaveLength(20)
  await button('删除').first().click()
  await button('确认').click()
  await said('删除成功')
  // The list may still be looked at anew, and end a row further down.
  await eventually(() => {
    document.querySelector('.page.top .content')!.scrollTo(0, 10_000)
    // Of 25 records 24 remain. Going on with page 2 after the deletion would start at the 21st of
    // the shortened list and skip one: 19 cards left plus 4 make 23.
    expect(cards()).toHaveLength(24)
  })
})
