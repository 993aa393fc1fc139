// One dispenser from its blank label to its next penalty, in the hands of all who meet it.
import { expect, test } from 'vitest'
import { topPage } from '@/framework/pages'
import { ownValue } from '@/platform/storage'
import { pinia } from '@/store'
import { useCommonStore } from '@/store/modules/common'
import type { Device } from '../../sandbox/devices/devices'
import { atServers, eventually, openApp, page, people, said } from '../support/app'
import { holdCode } from '../support/codes'

const snCode = 'X1230100005'
const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const shows = (words: string) => expect.element(page.top().getByText(words, { exact: true }).first()).toBeVisible()
/**
 * Matches 确认 as well as 确定, and nothing longer, so 确认绑定 is not taken for a confirmation.
 */
const confirm = () => page.getByRole('button', { name: /^确[认定]$/ }).click()
const arrivesAt = (path: string) => eventually(() => expect(topPage.value?.path).toBe(path))

/** Somebody scans the label from their home. */
async function scan(who: keyof typeof people) {
  await openApp(who === 'cleaner' ? '/pages/cleaning/index' : '/pages/index/index', who)
  // The right to scan arrives some time after the home page, and the press on 扫码 has to wait for
  // it. Property managers first put off a notice.
  if (who !== 'cleaner') await eventually(() => expect(useCommonStore(pinia).scanPer).toBe(true))
  if (who === 'property') await page.getByText('稍后再看').click()
  await button('扫码').click()
}

// The app is opened anew for every scan, which takes longer than a usual test may.
test('a dispenser is bound, installed, used, locked and taken down', { timeout: 120_000 }, async () => {
  const hold = await holdCode('https://m.velmora.example/d2/30010005')
  await scan('operation')
  await confirm()
  await arrivesAt('pages/common/operScan/children/bindQrcode')
  // Two codes are needed for binding: the label was read on the way here, and now the serial
  // number of the machine is held up. Afterwards the label returns, as later scans read that.
  await hold(snCode)
  await button('扫一扫').click()
  await button('确认绑定').click()
  await said('绑定成功')

  await hold('https://m.velmora.example/d2/30010005')
  await scan('operation')
  await shows('未安装')
  await button('设备上下线').click()
  await page.getByText('尚未安装录入,请先安装录入信息').click()
  // The choices for the installation are stored instead of being made by hand. The form then shows
  // them as A座 and 电源, and it can be saved.
  ownValue('setUpData').write({
    propertyId: 1,
    districtId: 101,
    buildingId: 1011,
    floor: 'F1',
    toiletId: 101111,
    installMode: 1,
    poweredType: 0,
  })
  await button('安装录入').click()
  await shows('A座')
  await shows('电源')
  await page.top().getByText('保存').click()
  // Saving asks twice, one question after the other.
  await confirm()
  await confirm()
  await said('上线成功')
  await arrivesAt('pages/common/operScan/index')
  await shows('使用中')

  await scan('cleaner')
  await arrivesAt('pages/property/children/operScan/index')
  await button('设备出纸').click()
  await said('设备已出纸')

  // The lock is set in the servers' own data. The same state then reads 非法用纸 to the property
  // manager and 已锁机 to the agent.
  await atServers((world, snCode) => {
    world.of<Device[]>('devices').find(device => device.snCode === snCode)!.lockMachineState = 1
  }, snCode)
  await scan('property')
  await shows('非法用纸！')
  await scan('agent')
  await shows('已锁机')
  // The machine is taken down after the penalty has been paid, in a fresh scan that shows the new
  // state.
  await atServers(world => world.happen('penalty paid elsewhere'))

  await scan('agent')
  await button('设备上下线').click()
  await button('下线').click()
  await confirm()
  await said('下线成功')
  await shows('已下线')
})
