// The frame in which every page lives, tried with small pages of the test's own.
import { createApp, defineComponent, h, onScopeDispose, ref, type Component } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page as browser, userEvent } from 'vitest/browser'
import App from '@/App.vue'
import { asking, useAsked } from '@/composables/asking'
import { onPageHide, onPageShow, onPullDown, onReachBottom, onTitleButton, onUserBack, usePage } from '@/framework/page'
import {
  goBack,
  openNamed as openPage,
  pageStack,
  redirectPage,
  relaunch,
  setUpPages,
  userGoesBack,
} from '@/framework/pages'
import type { PageEntry } from '@/framework/window'
import { eventually } from '../support/app'

/**
 * One list for all small pages, so the tests can check the order of events across pages. It is
 * emptied before each test.
 */
const seen: string[] = []
const log = (text: string) => seen.push(text)
const leaveApp = vi.fn()

/**
 * The keys serve as paths in the page table and as the names by which the loader finds the
 * components.
 */
const pages: Record<string, Component> = {
  home: () => h('p', 'home'),
  life: defineComponent(() => {
    const page = usePage<{ name: string }>()
    onPageShow(() => log(`show ${page.query.name}`))
    onPageHide(() => log(`hide ${page.query.name}`))
    onScopeDispose(() => log(`end ${page.query.name}`))
    const typed = ref('')
    const onInput = (event: Event) => (typed.value = (event.target as HTMLInputElement).value)
    return () => [
      h('input', { 'aria-label': 'note', value: typed.value, onInput }),
      h('div', { style: 'height: 2000px' }, `note: ${typed.value}`),
    ]
  }),
  list: defineComponent(() => {
    onPullDown(async () => {
      log('pull')
      await new Promise<void>(resolve => (finishPull = resolve))
    })
    onReachBottom(() => log('bottom'))
    onTitleButton(() => log('button'))
    return () => h('div', { style: 'height: 2000px' }, 'rows')
  }),
  stubborn: defineComponent(() => {
    // Returning false refuses the user's back, so this page stays open.
    onUserBack(() => false)
    return () => h('p', 'stay')
  }),
  closing: defineComponent(() => {
    // Asks to be closed after two seconds, by which time another page may lie on top.
    usePage().back(1, 2000)
    return () => h('p', 'closes itself')
  }),
  overlay: () => h('p', 'offer'),
  chooser: defineComponent(() => {
    // The start is what the opener passed along, or undefined if nobody asked. The answer adds 9
    // to it, so each reply shows which question it belongs to.
    const { start, answer } = useAsked(pickNumbers)
    return () => h('button', { onClick: () => answer([...(start ?? []), 9]) }, `began with ${start}`)
  }),
}
const pickNumbers = asking<number[]>('/chooser' as never, { key: 'numbers' })
/**
 * Replaced when a pull begins; calling it then ends the refresh.
 */
let finishPull = () => {}

const plain: PageEntry = { title: '', bar: true, bounce: true }
const table = new Map<string, PageEntry>(Object.keys(pages).map(name => [name, { ...plain, title: name }]))
table.set('list', { ...plain, title: 'list', pull: 'app', button: { text: '保存' } })
// No bar and a transparent background make this page an overlay, through which the page below
// stays visible.
table.set('overlay', { ...plain, bar: false, background: 'transparent' })

const paths = () => pageStack.map(page => page.path)
/**
 * Covered pages stay in the document, so the index is the place in the stack: 0 is home and 1 the
 * page opened above it.
 */
const contentOf = (index: number) => document.querySelectorAll('.page .content')[index] as HTMLElement

let app: ReturnType<typeof createApp>
// The order matters: the stack must know its table and loader before relaunch puts home on it, and
// home is there before the app draws.
beforeEach(() => {
  seen.length = 0
  const load = async (path: string) => pages[path]
  // From a page named here, the user's back leaves the app.
  const exits = new Set(['home'])
  setUpPages({ table, home: 'home', exits, load, onMissing: log, onLoadFailed: () => {}, leaveApp })
  relaunch('/home')
  const root = document.body.appendChild(document.createElement('div'))
  root.id = 'app'
  app = createApp(App)
  app.mount(root)
})
afterEach(() => app.unmount())

test('values and records reach the opened page whole, whatever signs they hold', () => {
  const site = { name: '3号楼 & 4%号=楼?#', id: 7 }
  const opened = openPage('/home', { word: 'a+b c/d&e=f%20', site, none: undefined, id: 0 })!
  // Values arrive as texts: a record as JSON, 0 as '0', while an undefined one is left out
  // altogether.
  expect(opened.query).toEqual({ word: 'a+b c/d&e=f%20', site: JSON.stringify(site), id: '0' })
  // A relative path works too, and its query is decoded.
  expect(openPage('./list?x=%E4%B8%AD')!.query).toEqual({ x: '中' })
})

test('covered pages keep what was typed, their size and their place, and hear when they are shown again', async () => {
  openPage('/life', { name: 'A' })
  await userEvent.fill(browser.top().getByLabelText('note'), 'kept')
  contentOf(1).scrollTop = 500
  openPage('/life', { name: 'B' })
  await eventually(() => expect(seen).toEqual(['show A', 'hide A', 'show B']))
  // The covered page must keep its layout. With display: none its height and scroll position would
  // fall to 0.
  expect(contentOf(1).scrollHeight).toBeGreaterThan(1900)
  goBack()
  await expect.element(browser.top().getByText('note: kept')).toBeInTheDocument()
  expect(contentOf(1).scrollTop).toBe(500)
  // Skips the three entries checked above. The closed page ends before the one below hears that it
  // is shown.
  await eventually(() => expect(seen.slice(3)).toEqual(['end B', 'show A']))
})

test('going back stops at the first page, and a page that closes itself later takes no other page with it', async () => {
  // Only setTimeout is faked, so the two seconds pass at once while other clocks run on.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  openPage('/closing')
  await eventually(() => expect(document.body.textContent).toContain('closes itself'))
  openPage('/list')
  vi.advanceTimersByTime(2000)
  // The closing page lay under the list and removed just itself, not the page on top.
  expect(paths()).toEqual(['home', 'list'])
  redirectPage('/life' as never, { name: 'C' })
  expect(paths()).toEqual(['home', 'life'])
  // Five steps are more than the stack holds; the first page stays.
  goBack(5)
  expect(paths()).toEqual(['home'])
  // Opened by its address, a page has no other below it.
  relaunch('/list')
  // With nothing below the list, going back leads to home instead of emptying the stack.
  goBack(2)
  expect(paths()).toEqual(['home'])
})

test("the user's back may be refused, closes a page, and leaves the app from its home", async () => {
  openPage('/stubborn')
  await browser.top().getByLabelText('返回').click()
  expect(paths()).toEqual(['home', 'stubborn'])
  // Relaunching drops the page that refuses to close, and with it its refusal.
  relaunch('/list')
  await browser.top().getByLabelText('返回').click()
  expect(paths()).toEqual(['home'])
  userGoesBack()
  expect(leaveApp).toHaveBeenCalled()
})

test('pulling down refreshes until the page is done; the bottom and the title button are told once', async () => {
  openPage('/list')
  await browser.top().getByText('保存').click()
  const content = contentOf(1)
  // The gesture is made of mouse events. From 100 to 180 is 80 pixels, too short to refresh; 260
  // makes it 160, enough once released.
  const touch = (type: string, clientY: number) =>
    content.dispatchEvent(new MouseEvent(type, { clientY, bubbles: true, cancelable: true }))
  touch('mousedown', 100)
  touch('mousemove', 180)
  await expect.element(browser.getByText('下拉可以刷新')).toBeVisible()
  touch('mousemove', 260)
  await expect.element(browser.getByText('释放立即刷新')).toBeVisible()
  touch('mouseup', 260)
  await expect.element(browser.getByText('正在刷新')).toBeVisible()
  // The notice stays until the page's own promise resolves, not for a fixed time.
  finishPull()
  await expect.element(browser.getByText('正在刷新')).not.toBeInTheDocument()
  // Beyond what can be scrolled, so the browser stops at the very bottom.
  content.scrollTop = 1990
  await eventually(() => expect(seen).toEqual(['button', 'pull', 'bottom']))
})

test('under an overlay page the page below stays in sight', async () => {
  openPage('/list')
  openPage('/overlay')
  await expect.element(browser.getByText('offer')).toBeVisible()
  await expect.element(browser.getByText('rows')).toBeVisible()
  openPage('/list')
  await eventually(() => expect(getComputedStyle(contentOf(0)).visibility).toBe('hidden'))
})

test('each opener gets the answer to its own question, and those who go back or are gone get none', async () => {
  const chooser = (start: string) => browser.getByRole('button', { name: `began with ${start}`, exact: true })
  const answer = (start: string) => chooser(start).click()
  // Not awaited: the question stays open while other pages and a second chooser come on top.
  const first = pickNumbers([1])
  await expect.element(chooser('1')).toBeVisible()
  openPage('/list')
  const second = pickNumbers([2])
  await answer('2')
  expect(await second).toEqual([2, 9])
  // Only the answered chooser has closed; the first still waits under the list.
  expect(paths()).toEqual(['home', 'chooser', 'list'])

  const third = pickNumbers([3])
  userGoesBack()
  expect(await third).toBeUndefined()
  // Closes the list, which brings the first chooser back on top with its question still open.
  userGoesBack()
  await answer('1')
  expect(await first).toEqual([1, 9])

  const last = pickNumbers([4])
  // Relaunching removes the chooser without an answer, and its opener must hear of that instead of
  // waiting for ever.
  relaunch('/home')
  expect(await last).toBeUndefined()
})

test('a chooser may be replaced, or answered from above; what was stored for another page is not its beginning', async () => {
  const asked = pickNumbers([1])
  // The list takes the chooser's place in the stack, and the open question passes to that place.
  redirectPage('/list' as never)
  // Same key, but stored for another path, so the chooser opened next must begin with undefined
  // and not with 'all'.
  localStorage.setItem('numbers', '{"path":"/list","start":"all"}')
  openPage('/chooser')
  await browser.getByRole('button', { name: 'began with undefined' }).click()
  expect(await asked).toEqual([9])
  // The answer closes the chooser on top and also the list that had replaced the first one.
  expect(paths()).toEqual(['home'])
})
