// How a site wants its devices shown.
import { expect, test } from 'vitest'
import { fetchAppDeviceMode } from '@/utils/deviceMode'
import { openApp, sentTo, trouble } from '../support/app'

const path = '/hardware/getAppDeviceMode'

test('whoever asks for the same site at the same time shares the answer; later ones ask again', async () => {
  await openApp('/pages/common/repair/index', 'agent')
  // Every fifth site has dispensers of two generations.
  expect(await Promise.all([fetchAppDeviceMode(105), fetchAppDeviceMode('105'), fetchAppDeviceMode(104)])).toEqual([
    1, 1, 0,
  ])
  expect(await fetchAppDeviceMode('')).toBe(0)
  await trouble(path, { status: 500 })
  expect(await fetchAppDeviceMode(105)).toBe(0)
  expect(await sentTo(path)).toHaveLength(3)
})
