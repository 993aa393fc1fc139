/*
 * Switches devices, changes floor and site and lets time pass in the overview of smart spaces,
 * then compares what the front page shows with the requests that went out. Answers are spoiled,
 * held back or replaced beforehand, so the order matters: a disturbance is set before the tap or
 * the tick that it is meant for. Requests pile up during a test, hence the counts that are taken
 * before a step and compared after it.
 */
import { expect, test, vi } from 'vitest'
import { goBack, topPage } from '@/framework/pages'
import { getStored } from '@/platform/storage'
import { answered, eventually, holdAnswer, page, said, sentTo, trouble } from '../support/app'
import { openAtSite } from '../support/sites'

const overview = '/pages/common/smartSpace/index'
const top = () => page.top()
const button = (name: string) => top().getByRole('button', { name, exact: true })
/**
 * Reads the names afresh from the page in front at each call, so it can be handed to a poll as it
 * is.
 */
const spaces = () => [...document.querySelectorAll('.page.top .space strong')].map(({ textContent }) => textContent)

test('a light that was switched is on in the overview, too; one that refuses turns back', async () => {
  await openAtSite('property', overview)
  await button('F1男厕').click()
  const lamp = top().getByRole('switch', { name: '镜前灯' })
  await expect.element(lamp).toHaveAttribute('aria-checked', 'false')
  await lamp.click()
  await expect.element(lamp).toHaveAttribute('aria-checked', 'true')
  await expect.poll(async () => (await sentTo('/kevra/kevraDevControl')).length).toBe(1)
  // The first command has to be answered before trouble is set, or the refusal might hit that one
  // instead of the second.
  await answered()

  await trouble('/kevra/kevraDevControl', { body: { code: 1, err: '设备离线' } })
  await lamp.click()
  await said('设备离线')
  await expect.element(lamp).toHaveAttribute('aria-checked', 'true')

  const light = top().getByRole('switch', { name: '照明灯' })
  await expect.element(light).toHaveAttribute('aria-checked', 'true')
  // Without an answer the light may well have been switched, so it stays as the user put it,
  // unlike after the refusal above.
  await trouble('/kevra/kevraDevControl', { lost: true })
  await light.click()
  await said('网络连接异常，请确保网络良好')
  await expect.element(light).toHaveAttribute('aria-checked', 'false')
  await answered()
  await trouble('/kevra/kevraDevControl')
  await light.click()
  await expect.element(light).toHaveAttribute('aria-checked', 'true')
  goBack()
  // The first device of this space tells nobody how it is.
  await expect.poll(() => document.querySelectorAll('.page.top .space:first-child .on').length).toBe(3)
})

test('spaces belong to the floor that is chosen; where there is none, nothing of the former site stays', async () => {
  await openAtSite('property', overview)
  await button('F3').click()
  await expect.poll(spaces).toEqual(['F3男厕', 'F3女厕'])
  await top().getByRole('tab', { name: '地下通道' }).click()
  await expect.poll(spaces).toHaveLength(3)

  await top().getByRole('tab', { name: 'A座' }).click()
  await button('F3').click()
  await button('武林广场地铁站').click()
  await button('西湖断桥公园').click()
  await expect.poll(() => topPage.value!.path).toBe(overview.slice(1))
  // The park has no third floor.
  await expect.element(top().getByText('暂无数据')).toBeVisible()
  expect(spaces()).toEqual([])
  expect(getStored('checkSite')).toMatchObject({ site: { id: 102 } })
  // The requests so far are counted, so that the comparison below covers the new ones: exactly
  // one, and with site and building of the park instead of the former ones.
  const asked = (await sentTo('/kevra/kevraGroupList')).length
  await button('F1').click()
  await expect.poll(spaces).toHaveLength(3)
  expect((await sentTo('/kevra/kevraGroupList')).slice(asked).map(({ body }) => body)).toEqual([
    { floor: 'F1', districtId: 102, buildingId: 1021 },
  ])
})

test('spaces are looked at every five seconds while they are in sight', async () => {
  // The interval has to be faked before the page opens, otherwise it would start on the real
  // clock.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await openAtSite('property', overview)
  await expect.poll(spaces).toHaveLength(3)

  // A floor that has just been chosen has its time.
  vi.advanceTimersByTime(4000)
  const before = (await sentTo('/kevra/kevraGroupList')).length
  const arrive = holdAnswer('post', '/kevra/kevraGroupList')
  await button('F3').click()
  await eventually(async () => expect(await sentTo('/kevra/kevraGroupList')).toHaveLength(before + 1))
  await trouble('/kevra/kevraGroupList', { status: 500 })
  // Eight seconds have passed since the opening but four since F3 was chosen. Had the interval not
  // begun anew with that choice, a look would have come at five seconds and met the failure.
  vi.advanceTimersByTime(4000)
  await arrive()
  await expect.poll(spaces).toEqual(['F3男厕', 'F3女厕'])

  await trouble('/kevra/kevraGroupList', {
    body: { code: 0, data: [{ netId: 1, scenesName: '新空间', devList: null }] },
  })
  vi.advanceTimersByTime(5000)
  await expect.poll(spaces).toEqual(['新空间'])
})

test('a space is opened by its own number, whatever it is called', async () => {
  // The name holds characters with a meaning in an address, and even a netId of its own. Passed on
  // unescaped, it would cut the title short or open space 9 instead of 101111.
  const scenesName = '男&女 #1 100%+?netId=9&netId=9'
  await trouble('/kevra/kevraGroupList', { body: { code: 0, data: [{ netId: 101111, scenesName, devList: null }] } })
  await openAtSite('property', overview)
  await button(scenesName).click()
  await expect.element(top().getByRole('switch', { name: '镜前灯' })).toBeVisible()
  expect(topPage.value!.window.title).toBe(scenesName)
  expect(topPage.value!.query.netId).toBe('101111')
})
