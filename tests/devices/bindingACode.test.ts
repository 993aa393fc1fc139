// A label that nobody has used yet gets its device.
import { expect, test } from 'vitest'
import { openApp, page, said, sentTo } from '../support/app'
import { holdCode } from '../support/codes'

test('a blank label is bound to a device whose serial number the servers accept', async () => {
  // The first code belongs to a device that already has a label. The returned function puts
  // another code before the scanner.
  const hold = await holdCode('X1230100001')
  await openApp('/pages/common/operScan/children/bindQrcode?no=30010005&type=d2', 'operation')
  await page.getByText('扫一扫').click()
  await said('该SN号已绑定二维码')
  // After the refusal there must be nothing left to confirm.
  await expect.element(page.getByText('确认绑定')).not.toBeInTheDocument()

  await hold('X1230100005')
  await page.getByText('扫一扫').click()
  await expect.element(page.getByText('SN二维码：X1230100005')).toBeVisible()
  await page.getByText('确认绑定').click()
  await said('绑定成功')
  // The serial number comes from the scan, the label number and the type from the address of the
  // page.
  const [{ body }] = await sentTo('/hardware/bindingCheckCode')
  expect(body).toEqual({ snCode: 'X1230100005', checkCode: '30010005', type: 'd2' })
})
