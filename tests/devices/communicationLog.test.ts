/*
 * Opens the communication log of one device and checks how it is paged, filtered and kept when a
 * request fails. The tests compare the lines on the page with the latest request the sandbox
 * received. Both settle some time after a click, so they are polled.
 */
import { expect, test } from 'vitest'
import { atServers, eventually, openApp, page, trouble } from '../support/app'

const lines = () => document.querySelectorAll('.page.top tbody tr')
/**
 * The latest request of any kind, so a test has to wait until the one it means has arrived.
 */
const asked = () => atServers(world => world.requests.at(-1)?.body)

test('the log is filtered by kind and leafed through by page', async () => {
  await openApp('/pages/common/communication/communication?snCode=X1230100001', 'agent')
  await expect.poll(lines).toHaveLength(30)
  await expect.element(page.top().getByText('共64条')).toBeVisible()
  await page.top().getByText('下一页').click()
  // The numbering runs on across the pages: with 30 lines each, the second begins at 31, and of 64
  // lines the third holds 4.
  await eventually(() => expect(lines()[0].textContent).toMatch(/^31/))
  await page.top().getByLabelText('页码').fill('3')
  await eventually(() => expect(lines()).toHaveLength(4))

  await page.top().getByText('日志筛选').click()
  await page.top().getByRole('button', { name: '锁状态' }).click()
  await page.top().getByRole('button', { name: 'RFID事件' }).click()
  // The marks count once they are confirmed.
  await page.top().getByText('上一页').click()
  await eventually(async () => expect(await asked()).toMatchObject({ logType: '', page: 2 }))
  await page.top().getByRole('button', { name: '确定' }).click()
  // The two kinds go out joined by a comma, and a new filter starts again at page 1.
  await eventually(async () => expect(await asked()).toMatchObject({ logType: '2,7', page: 1, snCode: 'X1230100001' }))

  // Empties the list in place, then asks again with the same filter.
  await atServers(world => void (world.of<unknown[]>('socketLog').length = 0))
  await page.top().getByRole('button', { name: '确定' }).click()
  await expect.element(page.top().getByText('暂无通信记录')).toBeVisible()
})

test('a page that is refused does not pass for an empty one, and can be asked for again', async () => {
  await openApp('/pages/common/communication/communication?snCode=X1230100001', 'agent')
  await expect.poll(lines).toHaveLength(30)
  await trouble('/hardwareLog/socketLogByPage', { body: { code: 1, err: '您没有该设备的权限' } })
  await page.top().getByText('下一页').click()
  await expect.element(page.getByText('您没有该设备的权限')).toBeVisible()
  // The lines of the first page stay while the second is refused. Asking again then brings the
  // second page, not the first.
  expect(lines()).toHaveLength(30)
  await trouble('/hardwareLog/socketLogByPage')
  await page.top().getByText('重新加载').click()
  await eventually(() => expect(lines()[0].textContent).toMatch(/^31/))
})
