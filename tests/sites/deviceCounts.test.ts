/*
 * Follows an agent through the device statistics: a city is found by search, turns out to have no
 * devices, and is exchanged for all cities again. The cards are read as rendered text, while
 * `asked` lists the names sent to the servers, so what is shown and what is requested are checked
 * separately.
 */
import { expect, test } from 'vitest'
import { page as browser, userEvent } from 'vitest/browser'
import { eventually, openApp, page, sentTo, trouble } from '../support/app'

const top = page.top()
const cards = () => [...document.querySelectorAll<HTMLElement>('.page.top .card')].map(card => card.innerText)
const asked = async (by: string) =>
  (await sentTo(`/statisticAuthority/getHardwareCountBy${by}`)).map(({ body }) => body.name)

test('devices are counted by city and by company, and a city without any can be changed again', async () => {
  await openApp('/pages/common/dataStatistics/deviceData', 'agent')
  await eventually(() => expect(cards().every(text => text.includes('设备总数：'))).toBe(true))
  const choose = async (city: string) => {
    // The pattern also fits 全部城市, so the button is found whether one city or all of them are
    // chosen.
    await top.getByRole('button', { name: /市$/ }).first().click()
    await top.getByRole('button', { name: city, exact: true }).click()
  }
  await top.getByRole('button', { name: '全部城市' }).click()
  await userEvent.fill(top.getByPlaceholder('请选择城市名称搜索'), '海')
  await userEvent.keyboard('{Enter}')
  await expect.element(top.getByText('北京市')).not.toBeInTheDocument()
  expect(top.getByText('全部城市').query()).toBeNull()
  // The empty count is set before the city is chosen, so only that choice meets it.
  await trouble('/statisticAuthority/getHardwareCountByArea', {
    body: { code: 0, data: { totalCount: 0, countList: [] } },
  })
  await top.getByRole('button', { name: '上海市' }).click()
  await expect.element(browser.getByText('暂无数据')).toBeVisible()
  await trouble('/statisticAuthority/getHardwareCountByArea')
  await choose('全部城市')
  await eventually(() => expect(cards()[0]).toContain('杭州市'))
  // All are asked for without a name; another city leaves the companies alone.
  expect(await asked('Area')).toEqual([undefined, '上海市', undefined])
  expect(await asked('Agent')).toEqual([undefined])
})
