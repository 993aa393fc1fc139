/*
 * Checks which failures reach the servers' error log and which are only told to the user. Reports
 * are read back from the servers' world, so the tests see what was really sent, including the
 * masked password.
 */
import { expect, test, vi } from 'vitest'
import { placeName, reportPageFailure } from '@/common/failures'
import { atServers, eventually, openApp, page, said, trouble } from '../support/app'

const reports = () => atServers(world => world.of<Record<string, unknown>[]>('errorLog'))

test('a failure inside a page is reported with its page and place; a failed request is not reported again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await openApp('/pages/common/contract/index', 'agent')
  // Hides the imported page inside this test; reporting needs just an address.
  const page = { address: 'pages/common/repair/index?password=x&id=1' }
  // Neither undefined nor a bare number leaves an entry, so the one report found below stems from
  // the Error.
  reportPageFailure(undefined, page, 'mounted hook')
  reportPageFailure(104, page, 'mounted hook')
  // Vue's production build names the place by a link with a code, which placeName turns into
  // words; other places stay as they are.
  reportPageFailure(new Error('no rows'), page, 'https://vuejs.org/error-reference/#runtime-5')
  await eventually(async () => expect(await reports()).toHaveLength(1))
  const [report] = await reports()
  expect(report).toMatchObject({
    errorType: 0,
    errorUrl: 'pages/common/repair/index?password=***&id=1',
    message: 'no rows(native event handler)',
  })
  expect(report).not.toHaveProperty('errorNo')
  expect(placeName('render function')).toBe('render function')
})

test('what the servers refuse is told to the user and not reported', async () => {
  const refusals = [
    { body: { code: 1, err: '消息已删除' }, told: '消息已删除' },
    { body: '<html>502</html>', told: '失败' },
  ]
  for (const { body, told } of refusals) {
    await trouble('/my/lookMessage', { body })
    await openApp('/pages/common/notice/newsDetails?id=1&headTitle=通知', 'agent')
    await expect.element(page.top().getByText('通知')).toBeVisible()
    await said(told)
  }
  expect(await reports()).toEqual([])
})
