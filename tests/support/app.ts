// Opens the app as its users do, in a phone's window, against servers of the test's own.
import { afterEach, expect, vi } from 'vitest'
import { locators, page } from 'vitest/browser'
import type { App, Component } from 'vue'
import { client } from '@/common/commonRequest'
import { dismissDialogs, overlays } from '@/framework/dialogs'
import { topPage } from '@/framework/pages'
import { startApp } from '@/start'
import { forgetSession } from '@/store/lifecycle'
import { rememberLogin, type AccountType, type SignInReply } from '@/store/session'
import type { Trouble, World } from '../../sandbox/world'
import type * as serverHelpers from './serverHelpers'
import { control } from './world'

declare module 'vitest/browser' {
  interface LocatorSelectors {
    /** The page on top, without those that it covers. */
    top(): import('vitest/browser').Locator
  }
}
locators.extend({ top: () => '.page.top:not(.page-leave-active)' })

type Helpers = typeof serverHelpers

/** Runs a function at the stand-in servers, in this test's world. It must not use anything from outside itself. */
export async function atServers<T, Given = undefined>(
  fn: (world: World, given: Given, helpers: Helpers) => T | Promise<T>,
  given?: Given,
): Promise<T> {
  const body = JSON.stringify({ code: fn.toString(), given })
  const reply = await fetch(`${control}/run`, { method: 'POST', body, headers: { 'Content-Type': 'application/json' } })
  if (!reply.ok) throw new Error(`the function failed at the servers: ${await reply.text()}`)
  return (await reply.json()).answer as T
}

/** The user ids of the stand-ins' accounts by what they do. */
export const people = {
  cleaner: 1,
  property: 2,
  agent: 3,
  operation: 4,
  auditor: 5,
  dispatcher: 6,
  installer: 7,
  propertyStaff: 8,
  /** Of the warehouse. */
  keeper: 9,
  /** A property company's administrator with a single site. */
  oneSite: 23,
} as const
/** One of those, or the user id of somebody whom the test has created. */
type Person = keyof typeof people | number

export async function signInAs(person: Person) {
  const signedIn = await atServers(
    (world, userId, { accounts, accountType, openSession }) => {
      const account = accounts(world).find(account => account.userId === userId)!
      const { uuid } = openSession(world, account, account.mobile)
      const reply = { uuid, userId, userName: account.name, channelNo: account.channelNo }
      return { number: account.mobile, reply, type: accountType(world, account) }
    },
    typeof person === 'number' ? person : people[person],
  )
  return rememberLogin(signedIn.number, signedIn.reply as SignInReply, signedIn.type as AccountType)
}

/** Makes an endpoint behave otherwise than usual; without a way, as usual again. */
export const trouble = (path: string, how: Trouble = {}) =>
  atServers((world, { path, how }) => void (world.trouble[path] = how), { path, how })

/** What arrived at an endpoint, in order. */
export const sentTo = <Body = Record<string, unknown>>(path: string) =>
  atServers((world, path) => world.requests.filter(request => request.path === path), path) as Promise<
    { query: Record<string, string>; body: Body }[]
  >

/** Keeps the next answer of an endpoint back. Returns how to let it arrive. */
export function holdAnswer(method: 'get' | 'post', path: string) {
  let release = () => {}
  const released = new Promise<void>(resolve => (release = resolve))
  const ask = client[method].bind(client)
  let late: Promise<unknown> | undefined
  vi.spyOn(client, method).mockImplementation((url: string, given?: object) => {
    const answer = ask(url, given)
    if (late || !url.endsWith(path)) return answer as never
    return (late = answer.then(reply => released.then(() => reply))) as never
  })
  return async () => {
    await expect.poll(() => !!late).toBe(true)
    release()
    await late
    await new Promise(requestAnimationFrame)
  }
}

/** Waits until a check no longer fails, as long as expect.element does. It leaves a stopped clock alone. */
export const eventually = (check: () => unknown) =>
  expect.poll(async () => [await check()], { interval: 10 }).toBeTruthy()

const waiting = new Set<XMLHttpRequest>()
const { send } = XMLHttpRequest.prototype
XMLHttpRequest.prototype.send = function (body) {
  waiting.add(this)
  this.addEventListener('loadend', () => waiting.delete(this))
  send.call(this, body)
}
/** Waits until the app has all its answers: a page that has been refused something looks anew before it takes the next tap. */
export const answered = () => eventually(() => expect(waiting.size).toBe(0))

/** Waits until the app says something, then lets pages go that close themselves after it. */
export async function said(text: string) {
  await expect.poll(() => (overlays.toast ?? overlays.message)?.text).toBe(text)
  overlays.toast = overlays.message = undefined
  if (vi.isFakeTimers()) vi.advanceTimersByTime(2000)
}

/** The SMS code that a number has just been sent. */
export async function codeSentTo(mobile: string) {
  const newest = () => atServers(world => world.of<{ number: string; code: string }[]>('smsCodes')[0])
  await expect.poll(async () => (await newest())?.number).toBe(mobile)
  return (await newest()).code
}

let app: App | undefined
/** Goes on when a test has stopped the clock. */
const soon = setTimeout

function mount() {
  const root = document.createElement('div')
  root.id = 'app'
  document.body.append(root)
  app = startApp(root)
}
function unmount() {
  app?.unmount()
  document.querySelector('#app')?.remove()
}

/** Starts the app at a page, signed in or not. */
export async function openApp(at = '', as?: Person) {
  closeApp()
  if (as) await signInAs(as)
  history.replaceState(null, '', at ? `#${at}` : location.pathname + location.search)
  mount()
  while (!topPage.value?.shown) await new Promise(resolve => soon(resolve, 5))
}

/** Tries a widget in a page of its own. */
export async function showInPage(content: Component) {
  await openApp('/pages/common/contract/index', 'agent')
  const { component } = topPage.value!
  await eventually(() => expect(component.value).toBeDefined())
  component.value = content
}

/** Starts it anew where it was, as a reload does. */
export function reloadApp() {
  unmount()
  mount()
}

function closeApp() {
  unmount()
  forgetSession()
  dismissDialogs()
  overlays.toast = undefined
  waiting.clear()
}

afterEach(async () => {
  vi.useRealTimers()
  closeApp()
  await fetch(`${control}/end`, { method: 'POST' })
})

export { page }
