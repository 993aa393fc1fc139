// A tap belongs to what the finger aimed at, not to what has come under it meanwhile.
import { h, nextTick, ref, type Component } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import StatePopup from '@/components/devices/StatePopup.vue'
import LoadFailed from '@/components/waiting/LoadFailed.vue'
import { Popup } from '@/components/kit'
import RemoveButton from '@/components/forms/RemoveButton.vue'
import LongList from '@/components/lists/LongList.vue'
import SearchFrame from '@/components/search/SearchFrame.vue'
import SiteChooser from '@/components/site/SiteChooser.vue'
import { openLayer, showActionSheet, showModal } from '@/framework/dialogs'
import KorluModel from '@/framework/KorluModel.vue'
import { goBack, openPage, topPage } from '@/framework/pages'
import PurchaseSites from '@/pages/common/purchase/PurchaseSites.vue'
import { ownValue } from '@/platform/storage'
import { page, showInPage, trouble } from '../support/app'
import { tap } from '../support/finger'

const taps = ref(0)
const shown = ref(false)
// Both refs are shared by the whole file, so a count or an open dialog left by one test would
// reach the next.
beforeEach(() => {
  taps.value = 0
  shown.value = false
})
const count = () => void taps.value++
const target = () => h('button', { onClick: count, style: 'width: 100%; height: 300px' }, '确定')
const withOpener = (open: () => unknown, more: Component = () => null) => [
  h('button', { onClick: open, style: 'width: 100%; height: 300px' }, '打开'),
  h(more),
]
const openShown = () => (shown.value = true)

/** How long after it came something is tapped, in milliseconds, and whether it takes the tap. */
const moments = [
  [150, false],
  [300, false],
  [450, true],
] as const

/** Waits until something stands on the screen, and tells in which moment it was painted. */
function arrival<What>(find: () => What | undefined) {
  // Has to be called before the step that brings the thing. Called later, it would find the thing
  // at once and give the time of asking instead of the time of arrival.
  return new Promise<{ what: What; came: number }>(resolve => {
    const observer = new MutationObserver(look)
    observer.observe(document.body, { subtree: true, childList: true, attributes: true })
    function look() {
      const what = find()
      // False counts as not yet there, like undefined, so a plain condition can serve as find.
      if (!what) return
      observer.disconnect()
      // The time is taken in the next animation frame, because a change in the document is not yet
      // on the screen when the observer hears of it.
      requestAnimationFrame(() => resolve({ what, came: performance.now() }))
    }
    // The observer tells only of later changes, so what already stands there has to be looked for
    // once by hand.
    look()
  })
}
const buttonOf = (name: string) => () =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent?.trim() === name)
/** By then everything has stood there for long. */
const later = () => ({ at: performance.now() + 1000 })

// A tap is counted only when the newly come button has taken it: the question must be answered
// with yes, and the choice must return 0, the index of its only entry.
test.for<[what: string, content: Component]>([
  ['a question', () => withOpener(async () => (await showModal({ content: '下线？' })) && count())],
  ['a choice', () => withOpener(async () => (await showActionSheet(['确定'])) === 0 && count())],
  ['a widget over the app', () => withOpener(() => openLayer(target))],
  [
    'a dialog of the page',
    () => withOpener(openShown, () => h(KorluModel, { isShow: shown.value, showBottom: false }, target)),
  ],
  ['a pop-up', () => withOpener(openShown, () => h(Popup, { show: shown.value }, target))],
])('%s that has just come takes no tap', async ([, content]) => {
  await showInPage(content)
  const { what: opener } = await arrival(buttonOf('打开'))
  const arriving = arrival(buttonOf('确定'))
  await tap(opener, later())
  const { what: button, came } = await arriving
  // The count is never set back between the moments, so it has to read 0, 0 and 1. A tap taken too
  // early would show at once.
  for (const [after, taken] of moments) {
    await tap(button, { at: came + after })
    expect(taps.value, `${after} ms after it came`).toBe(Number(taken))
  }
})

test('a question that outlives its page takes taps also while that page gives way to the one below', async () => {
  await showInPage(() => 'below')
  openPage('/pages/common/contract/index')
  await expect.poll(() => topPage.value!.shown).toBe(true)
  const arriving = arrival(buttonOf('确定'))
  void showModal({ content: '现在去绑定?', stays: true }).then(yes => yes && count())
  const { what: button, came } = await arriving
  // The question must be old enough to take taps. What is tested is whether the change of page
  // below it starts its waiting time anew.
  await expect.poll(() => performance.now()).toBeGreaterThan(came + 400)
  goBack()
  // Waits for a single update, so that the tap falls while the page is still giving way.
  await nextTick()
  await tap(button)
  expect(taps.value).toBe(1)
})

test('who taps "back" twice goes back once, and a page that has just opened stays', async () => {
  await showInPage(() => 'first')
  const first = topPage.value
  const second = openPage('/pages/common/contract/index')
  const back = async () => {
    const button = page.top().getByRole('button', { name: '返回' })
    await expect.element(button).toBeVisible()
    return button.element()
  }
  await expect.poll(() => topPage.value!.shown).toBe(true)

  // Three pages in the document mean that the third has come, even if it is still sliding in. Its
  // waiting time is counted from there.
  const opening = arrival(() => document.querySelectorAll('.page').length === 3)
  const third = openPage('/pages/common/contract/index')
  const { came: opened } = await opening
  for (const ms of [150, 300]) await tap(await back(), { at: opened + ms })
  expect(topPage.value).toBe(third)

  await expect.poll(() => topPage.value!.shown).toBe(true)
  const returning = arrival(() => topPage.value === second)
  await tap(await back(), later())
  const { came } = await returning
  // The taps at 150 and 300 ms belong to the "back" that has already been carried out, so the
  // second page stays. The one at 450 ms is meant for it and leads to the first.
  for (const [ms, taken] of moments) {
    await tap(await back(), { at: came + ms })
    expect(topPage.value, `${ms} ms after it came`).toBe(taken ? first : second)
  }
})

test('a row that has just taken the place of another takes no tap, a button beside the list does', async () => {
  const tasks = ref(['旧任务'])
  const taken = ref<string[]>([])
  const button = (name: string) => h('button', { onClick: () => taken.value.push(name), class: 'card' }, name)
  const row = { default: ({ row }: { row: string }) => button(row) }
  await showInPage(() => [button('筛选'), h(LongList<string>, { rows: tasks.value, keyOf: row => row }, row)])
  const { what: filter, came: opened } = await arrival(buttonOf('筛选'))
  // Filter and list must have stood there for long, so that only the new row is young when the
  // taps come.
  await expect.poll(() => performance.now()).toBeGreaterThan(opened + 1000)
  const arriving = arrival(buttonOf('新任务'))
  // The new task goes in front and pushes the old one down, so another row now stands where the
  // finger was aiming.
  tasks.value = ['新任务', '旧任务']
  const { what: first, came } = await arriving
  for (const [after] of moments) {
    await tap(first, { at: came + after })
    await tap(filter, { at: came + after })
  }
  // The filter takes its tap at 150, 300 and 450 ms, the new row only at 450 ms. There the row is
  // tapped first, which puts it before the last filter entry.
  expect(taken.value).toEqual(['筛选', '筛选', '新任务', '筛选'])
})

test.for<[who: string, sites: Component, path: string]>([
  ['who buys', PurchaseSites, '/mallGoodsOrder/selectDistrict'],
  ['who looks at a site', SiteChooser, '/siteSurvey/selectDistricts'],
])('%s picks no site that has just come between those on the screen', async ([, sites, path]) => {
  const send = (...names: string[]) => {
    // Fifteen sites come first, fourteen of one city and one of another, while records says 16.
    // One is thus left to be fetched by scrolling.
    const rows = names.map(name => ({ id: name, districtName: name, key: name, value: name }))
    return trouble(path, { body: { code: 0, data: { records: 16, rows } } })
  }
  await send(...Array.from({ length: 14 }, (_, nth) => `北京${nth}`), '成都')
  await showInPage(() => h(sites, { onChoose: count }))
  const { what: last, came: opened } = await arrival(buttonOf('成都'))
  await expect.poll(() => performance.now()).toBeGreaterThan(opened + 1000)
  // The next answer has to be laid ready before the scrolling below asks for it.
  await send('北京南站')
  const arriving = arrival(buttonOf('北京南站'))
  last.closest('.up-below, .content')!.scrollTo(0, 9999)
  const { what: site, came } = await arriving
  for (const [after, taken] of moments) {
    await tap(site, { at: came + after })
    expect(taps.value, `${after} ms after it came`).toBe(Number(taken))
  }
})

test('a mark that takes things out of a list takes one, however quickly it is tapped', async () => {
  const left = ref(['甲', '乙', '丙'])
  const mark = (name: string) =>
    h(
      'p',
      { key: name },
      h(RemoveButton, { name, onClick: () => (left.value = left.value.filter(one => one !== name)) }),
    )
  await showInPage(() => left.value.map(mark))
  const { came } = await arrival(() => document.querySelector('[aria-label=移除甲]') ?? undefined)
  await expect.poll(() => performance.now()).toBeGreaterThan(came + 400)
  // Looks the mark up anew each time, since after a removal the first mark belongs to another
  // name.
  const first = () => document.querySelector('[aria-label^=移除]')!
  await tap(first())
  const gone = performance.now()
  // At 200 ms the finger still means the mark that has gone, so 乙 stays. At 600 ms the tap is
  // meant for 乙 and removes it.
  await tap(first(), { at: gone + 200 })
  expect(left.value).toEqual(['乙', '丙'])
  await tap(first(), { at: gone + 600 })
  expect(left.value).toEqual(['丙'])
})

const search = (props: object) => {
  // The word has to be in the stored history before the frame is built, which then offers it as a
  // button.
  ownValue<string[]>('tried').write(['纸'])
  return h(SearchFrame, { hint: '', historyKey: 'tried', ...props }, target)
}
test.for<[what: string, content: Component]>([
  ['重新加载', () => (shown.value ? target() : h(LoadFailed, { onRetry: openShown }))],
  ['纸', () => search({})],
  ['共有3条记录', () => search({ modelValue: '纸', count: 3 })],
])('%s gives way to something else, which takes no second tap', async ([name, content]) => {
  await showInPage(content)
  const { what: button } = await arrival(buttonOf(name))
  // The place is measured before the tap, because the button may be gone afterwards.
  const { x, y, width, height } = button.getBoundingClientRect()
  let gone = 0
  window.addEventListener('click', () => (gone = performance.now()), { once: true })
  await tap(button, later())
  const below = document.elementFromPoint(x + width / 2, y + height / 2)!
  expect(below).toHaveTextContent('确定')
  const place = below.getBoundingClientRect()
  // The distance from the centre of what lies below to the point where the finger was. If that
  // point is at 100 and the new element reaches from 0 to 360, across is 100 - 180 = -80.
  const there = {
    across: x + width / 2 - place.left - place.width / 2,
    down: y + height / 2 - place.top - place.height / 2,
  }
  for (const [after, taken] of moments) {
    await tap(below, { ...there, at: gone + after })
    expect(taps.value, `${after} ms after it came`).toBe(Number(taken))
  }
})

test('a second tap on the button that closed a dialog is lost, one elsewhere on the page is not', async () => {
  shown.value = true
  await showInPage(() => [
    h('div', { onClick: count, style: 'height: 600px' }, 'page'),
    h(KorluModel, { isShow: shown.value, onConfirm: () => (shown.value = false) }),
  ])
  const { what: button, came } = await arrival(buttonOf('取消'))
  const { x, y } = button.getBoundingClientRect()
  await expect.poll(() => performance.now()).toBeGreaterThan(came + 400)
  await tap(button)
  const below = document.elementFromPoint(x + 5, y + 5)!
  expect(below).toHaveTextContent('page')
  const closed = performance.now()
  const { left, top, width, height } = below.getBoundingClientRect()
  // A point inside the place where the button stood, given as the distance from the centre of the
  // page's block.
  const there = { across: x + 40 - left - width / 2, down: y + 20 - top - height / 2 }
  await tap(below, { ...there, at: closed + 200 })
  expect(taps.value).toBe(0)
  // Only 250 ms have passed, but this tap lands 200 px higher. What is lost depends on the place
  // as well as on the time, so the rest of the page answers at once.
  await tap(below, { ...there, down: there.down - 200, at: closed + 250 })
  expect(taps.value).toBe(1)
})

test('a button that turns into its opposite takes no second tap; its pop-up shows the same until it is gone', async () => {
  const on = ref(false)
  let turned = 0
  const turn = () => {
    count()
    on.value = !on.value
    // Taken within the tap's own handler, so the moments below count from the turn itself. The
    // button stays the same element and only its text changes.
    turned = performance.now()
  }
  shown.value = true
  await showInPage(() => h(StatePopup, { show: shown.value, text: on.value ? '关闭' : '开启', onTap: turn }))
  const { what: button } = await arrival(buttonOf('开启'))
  await tap(button, later())
  await tap(button, { at: turned + 300 })
  expect(taps.value).toBe(1)
  await tap(button, { at: turned + 450 })
  expect(taps.value).toBe(2)

  // Closing and changing the text happen in one update. The pop-up must go on showing 开启 while it
  // disappears, and takes over 关闭 only when it is opened again.
  shown.value = false
  on.value = true
  await nextTick()
  expect(button).toHaveTextContent('开启')
  shown.value = true
  await expect.element(button).toHaveTextContent('关闭')
})
