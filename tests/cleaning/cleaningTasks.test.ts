/*
 * Runs the task pages of managers and cleaners in a browser against simulated servers, from the
 * rule that makes a task to its appraisal. A test signs in through openAtSite or openApp, acts on
 * the page on top, then checks what is shown, what was sent, or what atServers reads from the
 * stored world. Answers are changed with trouble or kept back with holdAnswer before the click
 * that asks for them, so the order of these calls matters. Two table tests at the head check the
 * time line and the buttons of a single task on their own.
 */
import { h } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { remaining, type Task, type TaskRow } from '@/components/tasks/task'
import TaskItem from '@/components/tasks/TaskItem.vue'
import { goBack, openPage, topPage } from '@/framework/pages'
import { store } from '@/platform/storage'
import { usePropertyStore } from '@/store/modules/property'
import type { Rule, Task as StoredTask } from '../../sandbox/people/tasks'
import {
  answered,
  atServers,
  eventually,
  holdAnswer,
  openApp,
  page,
  said,
  sentTo,
  showInPage,
  trouble,
} from '../support/app'
import { openAtSite } from '../support/sites'

const folder = '/pages/property/children/index/children/task'
const top = () => page.top()
const button = (name: string) => top().getByRole('button', { name, exact: true })
const card = (text: string) => top().getByRole('article').filter({ hasText: text })
/**
 * Counts the cards of this moment without waiting, so it is polled, or read inside eventually,
 * wherever rows may still be on their way.
 */
const cards = () => top().getByRole('article').elements().length
const tab = (name: string) => top().getByRole('tab', { name })
const stored = (title: string) =>
  atServers((world, title) => world.of<StoredTask[]>('tasks').find(task => task.title === title), title)

afterEach(() => void vi.restoreAllMocks())

/**
 * The site is opened on another page first, so that taskObj is in the store before the list opens.
 * Waiting for 10 cards, the first page of rows, lets a test act on a loaded list at once.
 */
async function openList(who: 'property' | 'agent', more: object = {}) {
  await openAtSite(who, '/pages/common/aboutUs/aboutUs')
  store('taskObj', { districtId: 101, type: who, ...more })
  openPage(`${folder}/index`)
  await expect.poll(cards).toBe(10)
}

const task = (more: Partial<Task>) => ({ typeId: 1, status: 1, onTime: 600, createTime: 0, ...more }) as Task

// The figures fit one second being taken off before the minutes are made. 3600 becomes 3599, which
// is 59.98 minutes: 59 when floored, 60 when rounded, and not yet an hour. 150 becomes 149, or
// 2.48 minutes, so both give 02. With 1 nothing is left, and the task is overdue just as with 0.
test.for<[onTime: number, floor: string, round: string]>([
  [1, '已超时00分', '已超时00分'],
  [0, '已超时00分', '已超时00分'],
  [90, '剩余时间01分', '剩余时间01分'],
  [150, '剩余时间02分', '剩余时间02分'],
  [3600, '剩余时间59分', '剩余时间60分'],
  [3661, '剩余时间01时01分', '剩余时间01时01分'],
  [-7500, '已超时02时05分', '已超时02时05分'],
])('with %s seconds left a task to do says "%s", to its cleaner "%s"', ([onTime, floor, round]) =>
  expect([remaining(task({ onTime })), remaining(task({ onTime }), Math.round)]).toEqual([floor, round]),
)

test.for<[viewer: 'property' | 'agent' | 'cleaner', Partial<Task>, buttons: string[]]>([
  ['property', {}, ['完成']],
  ['agent', {}, ['撤销']],
  ['cleaner', {}, ['完成']],
  ['property', { typeId: 8 }, ['撤销']],
  ['cleaner', { typeId: 9 }, []],
  ['property', { typeId: 27 }, ['撤销', '完成']],
  ['agent', { typeId: 27 }, ['撤销', '完成']],
  ['property', { status: 2 }, ['评价']],
  ['agent', { status: 3 }, ['评价']],
  ['property', { status: 2, typeId: 27 }, []],
  ['cleaner', { status: 2 }, []],
  ['agent', { status: 5 }, []],
])('%s, looking at %o, may do %o', async ([type, more, buttons]) => {
  const item: TaskRow = { assignment: task({ targetName: '一号', ...more }), assignmentTypeContent: '清洁' }
  await showInPage(() => h(TaskItem, { item, type }))
  // The buttons below are read at once, so the card has to be there first; otherwise the cases
  // that expect no buttons would pass on an empty page.
  await expect.element(card('一号')).toBeVisible()
  expect(
    card('一号')
      .getByRole('button')
      .elements()
      .map(({ textContent }) => textContent),
  ).toEqual(buttons)
})

test('a manager writes a rule, a cleaner sees its task at once and does it, the manager appraises it', async () => {
  await openAtSite('property', `${folder}/editTaskSet`, { title: '公共区域清洁', typeId: 3 })
  await top().getByPlaceholder('请输入任务名称').fill('雨天拖地')
  await button('设置').click()
  await top().getByRole('checkbox', { name: 'A座F1-男' }).click()
  await button('确定').click()
  await top().getByRole('checkbox', { name: '是否立即发布' }).click()
  await button('保存').click()
  await said('保存成功')
  expect(await atServers(world => world.of<Rule[]>('taskRules').at(-1))).toMatchObject({ nickName: '雨天拖地' })

  await openApp('/pages/cleaning/index?page=task', 'cleaner')
  // The older tasks have to be loaded before the rule comes due. Otherwise the new one could come
  // with the first rows, and not with the notice that is clicked below.
  await expect.poll(cards).toBeGreaterThan(5)
  await atServers(world => world.happen('a rule comes due'))
  await top().getByRole('button', { name: '有新任务生成，请点击或下拉刷新' }).click()
  // A locator is looked up anew whenever it is used, so this one still works after the visit to
  // the details. It goes by the kind of task, which other cards may share, hence first().
  const mine = card('公共区域清洁').first()
  await mine.getByText('剩余时间30分').click()
  await eventually(() => expect(topPage.value?.path).toBe(`${folder}/taskDetail`.slice(1)))
  goBack()
  await expect.poll(cards).toBeGreaterThan(5)
  await mine.getByRole('button', { name: '完成' }).click()
  await expect.element(page.getByRole('alertdialog').getByText('A座F1男厕 雨天拖地 公共区域清洁')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await said('已完成')
  expect(await stored('雨天拖地')).toMatchObject({ status: 2, finishName: '陈保洁' })

  await openList('property')
  await tab('按时完成').click()
  await card('雨天拖地').getByRole('button', { name: '评价' }).click()
  await top().getByPlaceholder('对任务完成情况做出评价').fill('地面干爽')
  await button('确认提交').click()
  await said('提交成功')
  await eventually(() => expect(`/${topPage.value!.path}`).toBe(`${folder}/index`))
  await card('雨天拖地').getByText('已评价').click()
  for (const text of ['A座F1男厕', '定时触发', '地面干爽'])
    await expect.element(top().getByText(text, { exact: true })).toBeVisible()
})

test('the list of a site goes on where rows have gone, and stays current', async () => {
  await openList('agent')
  await expect.element(tab('待完成')).toHaveTextContent('(14)')
  const first = top().getByRole('article').first()

  // A refusal is code 1 with its reason in err; the reason is shown and the row stays. Calling
  // trouble with the path alone lifts it again, so the second try goes through.
  await trouble('/assignment/deleteAssignment', { body: { code: 1, err: '该任务已结束' } })
  await first.getByRole('button', { name: '撤销' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await said('该任务已结束')
  expect(cards()).toBe(10)
  await answered()
  await trouble('/assignment/deleteAssignment')
  await first.getByRole('button', { name: '撤销' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await said('撤销成功')
  await expect.element(tab('待完成')).toHaveTextContent('(13)')
  await expect.element(tab('已撤销')).toHaveTextContent('(3)')

  // The list may still be looked at anew, and end a row further down.
  await eventually(() => {
    // Scrolling is repeated on every try, as the last card changes when rows are added. One of 14
    // tasks is revoked, so 13 must appear. Joining the 9 rows left to those after the tenth would
    // skip one and end at 12.
    top().getByRole('article').last().element().scrollIntoView()
    expect(cards()).toBe(13)
  })
  await expect.element(top().getByText('到底了')).toBeInTheDocument()
})

test('a revoked task goes before the list comes anew', async () => {
  await openList('agent')
  // With the reload held back, the fall from 10 to 9 can only come from the page taking the row
  // out itself. Once arrive lets the answer through, the next open task fills the place.
  const arrive = holdAnswer('post', '/assignment/queryAssignmentByProperty')
  await button('撤销').first().click()
  await page.getByRole('button', { name: '确定' }).click()
  await said('撤销成功')
  await expect.poll(cards).toBe(9)
  await arrive()
  await expect.poll(cards).toBe(10)
})

test('an empty record among the tasks leaves the others in sight', async () => {
  const assignment = task({ id: 7, title: '擦镜子', onTime: null })
  // The first row has no assignment at all and must not break the list. In the second, an onTime
  // of null reads like zero seconds: overdue by 00 minutes.
  await trouble('/assignment/queryAssignment', {
    body: { code: 0, total: 2, rows: [{}, { assignment, assignmentTypeContent: '擦镜子' }] },
  })
  await openApp('/pages/cleaning/index?page=task', 'cleaner')
  await expect.element(card('擦镜子').getByText('已超时00分')).toBeVisible()
  await button('完成').click()
  await trouble('/assignment/finishAssignment', { body: { code: 0 } })
  await trouble('/assignment/queryAssignment', { body: { code: 0, total: 0, rows: [] } })
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await expect.element(card('擦镜子')).not.toBeInTheDocument()
})

test('a task whose codes come as text can be done, and its record goes back as it came', async () => {
  const old = {
    ...task({ id: 7, title: '擦镜子', createTime: 1000 }),
    status: '1',
    typeId: '1',
    no: '12',
    deviceType: '-1',
  }
  await trouble('/assignment/queryAssignment', {
    body: { code: 0, total: 1, rows: [{ assignment: old, assignmentTypeContent: '擦镜子' }] },
  })
  await openApp('/pages/cleaning/index?page=task', 'cleaner')
  await button('完成').click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await eventually(async () => {
    const [{ body }] = await sentTo<TaskRow>('/assignment/finishAssignment')
    // The codes must go back as text, not as numbers. Just onTime differs: 600 less one second is
    // 599, the same second as in the table of times above.
    expect(body.assignment).toEqual({ ...old, onTime: 599 })
  })
})

test('while one task is being finished, others can be, too; the same one is sent once', async () => {
  const rows = [7, 8].map(id => ({
    assignment: task({ id, title: `擦镜子${id}` }),
    assignmentTypeContent: `擦镜子${id}`,
  }))
  // Fixes what the list answers from now on, so the test has to keep it in step by hand: both
  // tasks, then 7 alone, then none.
  const hold = (left: typeof rows) =>
    trouble('/assignment/queryAssignment', { body: { code: 0, total: left.length, rows: left } })
  await hold(rows)
  await trouble('/assignment/finishAssignment', { body: { code: 0 } })
  await openApp('/pages/cleaning/index?page=task', 'cleaner')
  // Holds back a single answer: task 7 is sent first and waits for late, while the request for
  // task 8 is answered at once.
  const late = holdAnswer('post', '/assignment/finishAssignment')
  const done = (id: number) => card(`擦镜子${id}`).getByRole('button', { name: '完成' })
  const yes = () => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await done(7).click()
  await yes()
  await expect.element(done(7)).toBeDisabled()
  await done(8).click()
  await hold(rows.slice(0, 1))
  await yes()
  await expect.element(card('擦镜子8')).not.toBeInTheDocument()
  await expect.element(card('擦镜子7')).toBeVisible()
  await hold([])
  await late()
  await expect.element(card('擦镜子7')).not.toBeInTheDocument()
  const sent = await sentTo<TaskRow>('/assignment/finishAssignment')
  expect(sent.map(({ body }) => body.assignment.id)).toEqual([7, 8])
  vi.restoreAllMocks()
})

test('the list reloads each minute with all that is there', async () => {
  // The interval is faked before the page opens, because one started earlier would be real.
  // Timeouts stay real, so whatever waits with them goes on.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await openList('property')
  // The task is put in without touching the page, so it can only appear through the reload after
  // 60,000 milliseconds. Its own id and title follow the spread and replace the copied ones.
  await atServers(
    world =>
      void world
        .of<StoredTask[]>('tasks')
        .unshift({ ...world.of<StoredTask[]>('tasks')[0], id: 1, title: '临时保洁', createTime: Date.now() }),
  )
  vi.advanceTimersByTime(60_000)
  await expect.element(card('临时保洁')).toBeVisible()
})

test('what the list can be narrowed by is asked for again where it got lost', async () => {
  const asked = ['/assignment/queryBuildingByDistrictId', '/assignment/getAssignmentType']
  for (const path of asked) await trouble(path, { lost: true })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await openList('property')
  // The lost requests must have ended before time moves on, or the timer for the next try might
  // not be set yet. The paths are mended first, so that this try succeeds.
  await answered()
  for (const path of asked) await trouble(path)
  vi.advanceTimersByTime(5000)
  for (const name of ['楼座', '任务类'])
    await expect.element(top().getByRole('button', { name })).toHaveAttribute('tabindex')
})

test('buildings offer their floors, and these their restrooms; each choice narrows the list', async () => {
  await openList('property')
  // Not exact, and looked up by changing names: a chip shows what is chosen, so 楼座 becomes B座,
  // then A座,B座, and 楼座 again after the reset.
  const chip = (name: string) => top().getByRole('button', { name })
  await expect.element(chip('楼层')).not.toHaveAttribute('tabindex')
  await chip('楼座').click()
  await top().getByRole('checkbox', { name: 'B座' }).click()
  await expect.element(chip('楼层')).toHaveAttribute('tabindex')
  await chip('楼层').click()
  await top().getByRole('checkbox', { name: 'F1' }).click()
  await top().getByRole('checkbox', { name: 'F2' }).click()
  await chip('B座').click()
  await top().getByRole('checkbox', { name: 'A座' }).click()
  await expect.element(chip('F1,F2')).toBeVisible()
  await button('确定').click()
  const latest = async () => (await sentTo('/assignment/queryAssignmentByProperty')).at(-1)!.body
  await eventually(async () =>
    expect(await latest()).toMatchObject({ buildingIds: ['1011', '1012'], floors: ['F1', 'F2'], toiletIds: [] }),
  )
  // A sheet that is left counts as it stands.
  await chip('A座,B座').click()
  // No confirming click follows; pressing the chip ends the sheet, and the reset counts. Without a
  // building the floors are dropped too, and their chip can no longer be used.
  await button('重置').click()
  await chip('楼座').click()
  await eventually(async () => expect(await latest()).toMatchObject({ buildingIds: [], floors: [] }))
  await expect.element(chip('楼层')).not.toHaveAttribute('tabindex')
})

test('a cleaner declares a task for a device of the restroom that they have chosen last', async () => {
  // The home knows the site.
  await openApp('/pages/cleaning/index', 'cleaner')
  await eventually(() => expect(usePropertyStore().siteId).toBeTruthy())
  openPage('/pages/cleaning/children/task/children/declare')
  const pick = async (row: string, choice: string) => {
    await top().getByText(row, { exact: true }).first().click()
    await top().getByRole('button', { name: choice }).first().click()
    await button('确认').click()
  }
  await pick('厕所', 'A座F2男厕')
  await pick('任务项目', '厕位消毒')
  await pick('厕位', 'X1')
  // That was meant for the restroom.
  await button('提交').click()
  await said('请选择任务项目')
  // The page remembers one kind of work for the restroom and another for a device in it. Choosing
  // X1 therefore asked for the work anew. When the restroom changes, X1 is dropped and 厕位消毒 shows
  // again, until another device brings back 纸道清理.
  await pick('任务项目', '纸道清理')
  await pick('厕所', 'A座F1女厕')
  await expect.element(top().getByText('请选择厕位')).toBeVisible()
  await button('提交').click()
  await said('请选择任务对象')
  // What is to be done survives a corrected place.
  await expect.element(top().getByText('厕位消毒')).toBeVisible()
  await pick('厕位', 'X1')
  await expect.element(top().getByText('纸道清理')).toBeVisible()

  const declaring = '/assignment/insertAssignment'
  await trouble(declaring, { body: { code: 1, err: '该设备已有任务' } })
  await button('提交').click()
  await said('该设备已有任务')
  await trouble(declaring)
  await button('提交').click()
  await eventually(() =>
    expect(topPage.value).toMatchObject({ path: 'pages/cleaning/index', query: { type: 'declare' } }),
  )
  await expect.element(card('A座F1女厕').first().getByText('纸道清理')).toBeVisible()
  // The refused request was sent as well, so the accepted one is the second. Its toiletId must
  // belong to the restroom chosen last.
  const [, sent] = await sentTo(declaring)
  expect(sent.body).toMatchObject({ toiletId: 101112 })
})
