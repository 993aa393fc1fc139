// Cleaners and property managers before a dispenser, and what its reader tells about the roll they load.
import { expect, test, vi } from 'vitest'
import { openPage, topPage } from '@/framework/pages'
import { checkper } from '@/utils/scan'
import type { Device } from '../../sandbox/devices/devices'
import { answered, atServers, eventually, openApp, page, people, said, sentTo, trouble } from '../support/app'

const button = (name: string | RegExp) => page.top().getByRole('button', { name, exact: true })
const shows = (words: string) => expect.element(page.getByText(words)).toBeVisible()
const hides = (words: string) => eventually(() => expect(page.getByText(words).query()).toBeNull())

/**
 * Pushes a message as the machine's reader sends it, and answers how many were listening: 1 with
 * the page connected, 0 without. Type 0 tells of a new roll, 1 brings its reading in data, and 2
 * and 9 report a roll that is known.
 */
const hears = (type: number, data?: number) =>
  atServers(
    (world, message, { push }) =>
      push(world, { command: '0x010', data1: JSON.stringify(message) }, { snCode: 'X1230100001' }),
    { type, data },
  )
async function stand(who: keyof typeof people = 'cleaner') {
  // As after a scan.
  await openApp('/pages/common/contract/index', who)
  await checkper({ no: '30010001', type: 'd2' })
  openPage('/pages/property/children/operScan/index', { no: '30010001', type: 'd2' })
  await expect.element(button('设备开锁')).toBeVisible()
}
/** The same, with the machine's reader on the line and the clock stopped. */
async function listen() {
  await stand()
  // The line to the servers takes a while, so the message is repeated until somebody hears it.
  // Type 9 suits this, as it leaves a toast and no dialog behind.
  await eventually(async () => expect(await hears(9)).toBe(1))
  await said('纸已识别')
  // The clock stops after the connection stands. Intervals are stopped too, because the dialog
  // counts its seconds down.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
}

test('the dialog follows the reader, and closes by itself a minute after the last reading', async () => {
  await listen()
  await hears(0)
  await shows('检测到上纸,正在等待出纸识别...')
  await hears(1, 7.5)
  await shows('识别纸成功')
  await shows('7.5')
  // 20 of the 60 seconds pass and 40 are left. The second reading sets the count back to 60, so it
  // takes 59 seconds to reach 1 and one more to close. Closing by itself saves nothing.
  vi.advanceTimersByTime(20_000)
  await expect.element(button('确定(40)s')).toBeVisible()
  await hears(1, 8.5)
  await shows('8.5')
  await expect.element(button('确定(60)s')).toBeVisible()
  vi.advanceTimersByTime(59_000)
  await expect.element(button('确定(1)s')).toBeVisible()
  vi.advanceTimersByTime(1000)
  await hides('识别纸成功')
  expect(await sentTo('/hardware/rfidLenthSet')).toEqual([])
})

test('what the machine has read is confirmed as it is', async () => {
  await listen()
  await hears(1, 7.5)
  await button('确定(60)s').click()
  await said('保存成功')
  // setPaperLength is empty because nobody measured by hand. The reading goes in checkPaperLength.
  expect((await sentTo('/hardware/rfidLenthSet'))[0].body).toMatchObject({ checkPaperLength: 7.5, setPaperLength: '' })
})

test('rolls are heard of, too, where the right to correct paper got lost at first', async () => {
  // The answer about the user's rights is lost, and without it the page does not listen. Once the
  // trouble is lifted, the 5000 ms let the page ask again, and the push then finds its listener.
  await trouble('/app/accountType', { lost: true })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await stand()
  await answered()
  await trouble('/app/accountType')
  vi.advanceTimersByTime(5000)
  await eventually(async () => expect(await hears(9)).toBe(1))
})

test('a reading is heard below another page, and no older record takes its place', async () => {
  await listen()
  await button('打卡').click()
  await expect.element(button('打卡')).not.toBeInTheDocument()
  // The dispenser page lies below the one for clocking in, and still has to count as a listener.
  expect(await hears(1, 7.5)).toBe(1)
  await button('返回').click()
  await shows('识别纸成功')
  // The page may fetch its record on return. Waiting for those answers first shows that 7.5
  // outlasts them.
  await answered()
  await shows('7.5')
})

test('a reading ends a correction by hand, and a known roll ends both', async () => {
  await listen()
  await button('纸量校准').click()
  await expect.element(button('保存')).toBeVisible()
  // The reader goes before the hand: the form for the correction closes, and its 保存 with it. Type
  // 2 then closes the reader's dialog as well.
  await hears(0)
  await shows('检测到上纸,正在等待出纸识别...')
  expect(button('保存').query()).toBeNull()
  await hears(2)
  await said('纸已识别')
  await hides('检测到上纸,正在等待出纸识别...')
})

test('what the user has measured takes the place of what the machine believed', async () => {
  await stand('property')
  await button('纸量校准').click()
  await shows('5.2')
  // Both entries are refused with the form left open, so the next value can be typed straight
  // away.
  for (const [typed, told] of [
    ['', '请输入手动校准数值'],
    ['-5', '手动校准应为不小于0的数字'],
  ]) {
    await page.getByLabelText('手动校准').fill(typed)
    await button('保存').click()
    await said(told)
  }
  await page.getByLabelText('手动校准').fill('64')
  await button('保存').click()
  await said('保存成功')
  // The old value goes along with the new one, which stays the text that was typed. Opened again,
  // the form shows the 64 as 6.4, in the unit of the 5.2 before.
  expect((await sentTo('/hardware/rfidLenthSet'))[0].body).toEqual({
    checkPaperLength: 5.2,
    setPaperLength: '64',
    sn: 'X1230100001',
  })
  await button('纸量校准').click()
  await shows('6.4')
})

test('without the right to correct paper nothing is heard of it', async () => {
  // The right is taken away before the page opens. The button then refuses, and the push reaches 0
  // listeners instead of 1.
  await atServers((world, userId) => {
    world.of<{ userId: number; rfidFlag: number }[]>('accounts').find(one => one.userId === userId)!.rfidFlag = 0
  }, people.cleaner)
  await stand()
  await button('纸量校准').click()
  await said('暂无权限')
  expect(await hears(0)).toBe(0)
})

test('the machine gives out paper by its check code and opens by its serial number', async () => {
  await stand()
  await button('设备出纸').click()
  await said('设备已出纸')
  await button('设备开锁').click()
  await shows('网络开锁中(3)')
  await eventually(async () => expect(await sentTo('/hardware/command')).toHaveLength(2))
  // Both commands use the parameter snCode, but the first fills it with the check code and the
  // second with the serial number. Swapping them would address the machine by the wrong number.
  expect((await sentTo('/hardware/command')).map(({ query }) => query)).toEqual([
    { snCode: '30010001', command: '0x005' },
    { snCode: 'X1230100001', command: '0x001' },
  ])
  await atServers(world => world.happen('unlocked'))
  const [{ lockState }] = await atServers(world => world.of<Device[]>('devices'))
  expect(lockState).toBe(1)
})

test('cleaners clock in at the machine, for points where the site gives them; property managers do not', async () => {
  await stand('property')
  // stand() has waited for 设备开锁, so the buttons are there and a missing 打卡 means something.
  expect(button('打卡').query()).toBeNull()
  await stand()
  await shows('打卡+5积分')
  await button('打卡').click()
  await eventually(() =>
    expect(topPage.value?.address).toBe('pages/cleaning/children/scan/punchClock?snCode=X1230100001'),
  )
})

test('a machine of another site tells the user why it shows nothing', async () => {
  await openApp('/pages/property/children/operScan/index?no=30010004&type=d2', 'cleaner')
  await shows('当前设备不在您的管理范围，请与管理员联系')
})
