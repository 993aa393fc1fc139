/*
 * Visits the pages of the page table one after another, except the sign-in page, and checks that
 * each either shows or leaves the stack. The first test uses the normal test servers, once per
 * person. The second swaps the adapter of the shared client, so that requests succeed with useless
 * data. Both finish by reading the servers' error log, which therefore gathers the failures of the
 * whole round.
 */
import { expect, test, vi } from 'vitest'
import { client } from '@/common/commonRequest'
import { pageStack, relaunch, topPage } from '@/framework/pages'
import { pageTable } from '@/pageTable'
import { atServers, eventually, openApp, page, type people } from '../support/app'

/**
 * Keeps only entries whose errorType is 0 or absent; page failures are reported with 0.
 */
const failures = () =>
  atServers(world =>
    world
      .of<{ errorType: number; errorUrl: string; message: string }[]>('errorLog')
      .filter(({ errorType }) => !errorType),
  )

test.for<keyof typeof people>(['agent', 'property'])(
  'every page opens for an %s, whatever its query leaves out',
  { timeout: 120_000 },
  async person => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    await openApp('/pages/common/contract/index', person)
    for (const path of pageTable.keys()) {
      // The sign-in page sends who is signed in home again.
      if (path === 'pages/login/login') continue
      const opened = relaunch(`/${path}`)!
      // Some find that they have nothing to show and lead on.
      const arrived = () => opened.shown || !pageStack.includes(opened)
      await eventually(() => expect(arrived(), path).toBe(true))
      // The title is checked only if the page is still on top and has both a bar and a title.
      if (topPage.value === opened && opened.entry.bar && opened.entry.title)
        expect(page.top().element().textContent).toContain(opened.window.title)
    }
    expect(await failures()).toEqual([])
  },
)

// What servers answer that have nothing, or a record where a list belongs.
test.for<[what: string, data: unknown]>([
  ['nothing', null],
  ['an empty record', {}],
])('no page breaks or waits for ever when the servers answer with %s', { timeout: 180_000 }, async ([, data]) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await openApp('/pages/common/contract/index', 'agent')
  const { adapter } = client.defaults
  client.defaults.adapter = async config => ({
    data: { code: 0, data },
    status: 200,
    statusText: '',
    headers: {},
    config,
  })
  const waiting: string[] = []
  try {
    for (const path of pageTable.keys()) {
      if (path === 'pages/login/login') continue
      const opened = relaunch(`/${path}`)!
      await eventually(() => expect(opened.shown || !pageStack.includes(opened), path).toBe(true))
      const waits = () => page.top().element().textContent.includes('正在加载')
      // Some tell what is wrong and close themselves.
      for (let left = 100; left && waits(); left--) await new Promise(resolve => setTimeout(resolve, 25))
      // The loop above allows 100 pauses of 25 ms, about 2.5 seconds, before a page counts as
      // waiting for ever.
      if (waits()) waiting.push(path)
    }
    const broken = (await failures()).map(({ errorUrl, message }) => `${errorUrl}: ${message}`)
    expect({ broken, waiting }).toEqual({ broken: [], waiting: [] })
  } finally {
    // The client is shared by the module, so the false answers would otherwise outlive this test.
    client.defaults.adapter = adapter
  }
})
