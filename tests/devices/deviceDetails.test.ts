// The whole record of a dispenser.
import { h, ref } from 'vue'
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import DeviceDetails from '@/components/deviceDetails/DeviceDetails.vue'
import { goBack, topPage } from '@/framework/pages'
import { getStored } from '@/platform/storage'
import type { Device } from '../../sandbox/devices/devices'
import { atServers, eventually, holdAnswer, page, said, sentTo, showInPage, trouble } from '../support/app'
import { openAtSite } from '../support/sites'

const details = '/pages/common/operScan/children/device/children/deviceList'
const snCode = 'X12401101004'
const top = () => page.top()
const field = () => top().getByPlaceholder('请输入设备名称')
const confirm = () => top().getByRole('button', { name: '确认' }).click()

test('a new name is known in the list below as soon as it is saved', async () => {
  await openAtSite('property', '/pages/common/device/index', { urlType: 'property' })
  await top().getByText(snCode).click()
  await top().getByText('设备名称').click()
  await expect.element(field()).toHaveValue('F1-女01')
  // Chinese signs count double: thirteen of them make 26, above the limit of 24.
  for (const [name, complaint] of [
    ['  ', '设备名称不能为空'],
    ['一二三四五六七八九十一二三', '设备名称不可超过24个字符'],
  ]) {
    await userEvent.fill(field(), name)
    await confirm()
    await said(complaint)
  }
  // What was not saved is nobody's name.
  await top().getByRole('button', { name: '取消' }).click()
  await expect.element(top().getByText('F1-女01')).toBeVisible()
  // Neither the refused names nor the cancelled dialog may have sent anything.
  expect(await sentTo('/hardware/setDiviceName')).toEqual([])

  await top().getByText('设备名称').click()
  // Ten Chinese signs and two plain ones make 22, which fits. The last two would split a form body
  // if they were not encoded.
  await userEvent.fill(field(), '一二三四五六七八九十&=')
  const arrive = holdAnswer('post', '/hardware/setDiviceName')
  await confirm()
  // Nor can it be corrected while it is saved.
  const { x, y } = field().element().getBoundingClientRect()
  // Looks at what lies on the screen just inside the field. As long as the answer is held, that
  // must be something over the dialog, so that no click reaches it.
  await eventually(() => expect(document.elementFromPoint(x + 9, y + 9)?.closest('[role=alertdialog]')).toBeFalsy())
  // The reading of the record is held too, so the new name seen below cannot have come from there.
  const record = holdAnswer('get', '/hardware/detailBySnCode')
  await arrive()
  await said('设置成功')
  await expect.element(top().getByText('一二三四五六七八九十&=')).toBeVisible()
  await record()
  goBack()
  // The list underneath has to show the new name as well.
  await expect.element(top().getByText('一二三四五六七八九十&=')).toBeVisible()
})

test('agents also read when its paper channel was cleaned; one panel is open at a time', async () => {
  await openAtSite('property', details, { snCode })
  await expect.element(top().getByText('设备日志')).toBeVisible()
  // This looks only once, so the page must have been drawn first, which the line before waits for.
  expect(top().getByText('纸道清理记录').query()).toBeNull()

  await openAtSite('agent', details, { snCode })
  await top().getByText('纸道清理记录').click()
  await expect.element(top().getByText('清理纸道碎纸，更换毛刷').first()).toBeVisible()
  expect((await sentTo('/hardwareClearLog/hardwareClearLogList'))[0].body).toEqual({ page: 1, snCode, status: 1 })
  await top().getByText('设备日志').click()
  const scroller = topPage.value!.scroller.value!
  // Each attempt scrolls to the end, which brings in further lines, until all 46 are there.
  await eventually(() => {
    scroller.scrollTo(0, scroller.scrollHeight)
    expect(scroller.querySelectorAll('li')).toHaveLength(46)
  })
  expect(top().getByText('清理纸道碎纸').query()).toBeNull()
  // Pulled down, it begins anew.
  await Promise.all([...topPage.value!.hooks.pull].map(refresh => refresh()))
  // A second request for page 1 shows that the log was begun again and not merely continued.
  await eventually(async () => {
    const first = (await sentTo<{ page: number }>('/hardwareLog/queryByPage')).filter(({ body }) => body.page === 1)
    expect(first).toHaveLength(2)
  })
})

test('a machine that is locked for a penalty is not swapped; another one is handed over whole', async () => {
  // Sets the lock at the servers only. A page that is already open keeps the state it has read, so
  // the tests open it again after each change.
  const lock = (lockMachineState: 0 | 1) =>
    atServers(
      (world, [snCode, lockMachineState]) =>
        void Object.assign(
          world.of<Device[]>('devices').find(device => device.snCode === snCode)!,
          { lockMachineState },
        ),
      [snCode, lockMachineState] as const,
    )
  await lock(1)
  await openAtSite('agent', details, { snCode })
  await top().getByRole('button', { name: '更换备用机' }).click()
  await said('当前设备处于锁机状态，无法进行此操作')
  await lock(0)
  await openAtSite('agent', details, { snCode })
  await top().getByRole('button', { name: '更换备用机' }).click()
  // The site goes along in the address, where its id is text, while the stored device keeps it as
  // a number.
  await expect
    .poll(() => topPage.value)
    .toMatchObject({
      path: 'pages/common/standbyManage/standby-list',
      query: { districtId: '101', districtLabel: '武林广场地铁站' },
    })
  expect(getStored('currentDevice')).toMatchObject({ snCode, districtId: 101 })
})

test('the log of one machine never stands under another', async () => {
  // The serial number is changed in a component that stays mounted, so the log cannot rely on
  // being built anew.
  const shown = ref(snCode)
  await showInPage(() => h(DeviceDetails, { snCode: shown.value }))
  await top().getByText('设备日志').click()
  await expect.poll(() => document.querySelectorAll('.page.top li').length).toBeGreaterThan(0)
  // Set before the switch, so that the second device has no lines at all. Any line still shown
  // would be from the first.
  await trouble('/hardwareLog/queryByPage', { body: { code: 0, rows: null } })
  shown.value = 'X12401101005'
  await expect.element(top().getByText('暂无记录')).toBeVisible()
  await expect.element(top().getByText('X12401101005')).toBeVisible()
  // The new device is asked about from page 1, however far the first log had been read.
  expect((await sentTo('/hardwareLog/queryByPage')).at(-1)!.body).toMatchObject({ page: 1, snCode: 'X12401101005' })
})
