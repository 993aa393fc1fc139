/*
 * Opens the pages of the table one after another in a single running app, without any query, once
 * for each of two people. A page counts as arrived when it is shown or has left the stack by
 * leading elsewhere, and a shown one with a titled bar must display its window's title. Errors are
 * judged at the end, from the log that the servers gathered meanwhile.
 */
import { expect, test, vi } from 'vitest'
import { pageStack, relaunch } from '@/framework/pages'
import { pageTable } from '@/pageTable'
import { atServers, eventually, openApp, page, type people } from './support/app'

/**
 * Keeps entries whose errorType is 0 or absent; other types do not fail the test.
 */
const failures = () =>
  atServers(world =>
    world
      .of<{ errorType: number; errorUrl: string; message: string }[]>('errorLog')
      .filter(({ errorType }) => !errorType),
  )

test.for<keyof typeof people>(['agent', 'property'])(
  'each of the 407 pages opens for an %s, whatever its query leaves out',
  { timeout: 120_000 },
  async person => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    await openApp('/pages/common/contract/index', person)
    expect(pageTable.size).toBe(407)
    for (const path of pageTable.keys()) {
      // The sign-in page sends who is signed in home again.
      if (path === 'pages/login/login') continue
      const opened = relaunch(`/${path}`)!
      // Some find that they have nothing to show and lead on.
      const arrived = () => opened.shown || !pageStack.includes(opened)
      // The path goes along as the message, so that a failure in this long loop names its page.
      await eventually(() => expect(arrived(), path).toBe(true))
      if (opened.shown && opened.entry.bar && opened.entry.title)
        expect(page.top().element().textContent).toContain(opened.window.title)
    }
    expect(await failures()).toEqual([])
  },
)
