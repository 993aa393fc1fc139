/*
 * Enters batteries by serial number, by hand or by scan, and sends their inspection as one batch.
 * Each number is looked up at the servers before its panel appears, and much here turns on what
 * happens while that answer is out. Answers are held back or lost on purpose, and the requests
 * that were sent are then counted. A held answer has to be set up before the number is entered,
 * and released after the step that should wait for it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { openPage, topPage } from '@/framework/pages'
import { eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { barcode, holdCode } from '../support/codes'

afterEach(() => void vi.restoreAllMocks())

const list = '/pages/common/safeCheck/index'
const newOne = '/pages/common/safeCheck/addSafeCheck'
const top = () => page.top()
const serial = () => top().getByPlaceholder('请手动输入或扫码录入SN号')
const confirm = () => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
/**
 * Each entered battery has one such button, so their number is the number of batteries in the
 * batch.
 */
const panels = () => top().getByRole('button', { name: '移除' })

/**
 * Filling the field starts no lookup; that takes the Enter key. The event is sent to the element
 * itself and bubbles, so that a listener further up hears it too.
 */
async function enter(snCode: string) {
  await serial().fill(snCode)
  serial()
    .element()
    .dispatchEvent(new KeyboardEvent('keypress', { key: 'Enter', bubbles: true }))
}

test('a batch is inspected and heads the list; what a major inspection needs is asked of all batteries', async () => {
  await openApp(list, 'agent')
  await top().getByText('+电池检查记录').click()
  await enter('DC24139')
  await panels().click()
  await expect.element(panels()).not.toBeInTheDocument()
  // A battery that was removed may be entered again; it must not count as a duplicate.
  await enter('DC24139')
  await expect.element(panels()).toBeVisible()
  await enter('DC24100')
  // This battery brings a notice that has to be acknowledged, and it joins the batch all the same.
  await page.getByText('知道了').click()
  await expect.poll(() => panels().elements().length).toBe(2)
  await enter('NOBODY')
  await said('电池SN号不存在')
  // An unknown number stays in the field, where it can be corrected.
  await expect.element(serial()).toHaveValue('NOBODY')

  await top().getByText('项目名称').click()
  await top().getByText('1933老场坊').click()
  await expect.element(top().getByText('1933老场坊')).toBeVisible()

  // The battery entered last stands first, so the first of these fields belongs to DC24100, as the
  // body below confirms.
  await top().getByPlaceholder('请输入', { exact: true }).nth(0).fill('21')
  await top().getByRole('button', { name: '大保养' }).click()
  await confirm()
  // DC24100 has its resistance, DC24139 has none, and one gap is enough to refuse a major
  // inspection. The minor one passes, with an empty text for the gap.
  await said('电池内阻不能为空')
  const add = '/batteryInspection/add'
  await top().getByRole('button', { name: '小保养' }).click()
  await confirm()
  await eventually(() => expect(topPage.value?.path).toBe(list.slice(1)))
  // The first request ever sent is looked at. Its checkType 0 shows that the refused major
  // inspection had not gone out before it.
  const [{ body }] = await sentTo(add)
  expect(body).toMatchObject({
    checkType: 0,
    districtId: 120,
    batterinspections: [
      { snCode: 'DC24100', checkRecord3: '21', checkRecord1: 0, productionDate: '2024-01-12' },
      { snCode: 'DC24139', checkRecord3: '' },
    ],
  })
  await expect.element(top().getByRole('article').first()).toHaveTextContent(/DC24100.*1933老场坊/)
})

test('a number that is still being looked up is not entered twice', async () => {
  await openApp(newOne, 'agent')
  const arrive = holdAnswer('get', '/batteryInspection/checkSnCode')
  await enter('DC24139')
  // The first lookup has no answer yet, so no panel exists that could give the duplicate away; the
  // page has to remember what it is asking for.
  await enter('DC24139')
  await said('已存在，不可重复添加')
  await arrive()
  await expect.element(panels()).toBeVisible()
  expect(await sentTo('/batteryInspection/checkSnCode')).toHaveLength(1)
})

test('an inspection waits for the battery entered last, and is not sent without it in silence', async () => {
  await openApp(list, 'agent')
  openPage(newOne, { parms: { districtId: 102, districtName: '西湖断桥公园' } })
  await enter('DC24139')
  await expect.element(panels()).toBeVisible()
  async function finish() {
    await top().getByRole('button', { name: '小保养' }).click()
    await confirm()
  }
  // The inspection is confirmed while the lookup is still out, and only then does the answer
  // arrive. A page that did not wait would send the batch without this battery.
  async function finishWith(snCode: string) {
    const arrive = holdAnswer('get', '/batteryInspection/checkSnCode')
    await enter(snCode)
    await finish()
    await arrive()
    vi.restoreAllMocks()
  }
  await finishWith('NOBODY')
  await said('电池SN号不存在')

  // The answer is lost after half a second, so the confirmation again comes first. Nobody knows
  // now whether the battery exists, and the user is asked by its number.
  await trouble('/batteryInspection/checkSnCode', { lost: true, delay: 500 })
  await enter('DC24100')
  await finish()
  await expect.element(page.getByText('DC24100没有收到答复，请核对。确定仍要提交吗？')).toBeVisible()
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  await trouble('/batteryInspection/checkSnCode')
  await finishWith('DC24100')
  await page.getByText('知道了').click()
  await eventually(() => expect(topPage.value?.path).toBe(list.slice(1)))
  const sent = await sentTo<{ batterinspections: object[] }>('/batteryInspection/add')
  // Three attempts lead to a single request: the unknown number stopped the first, the user the
  // second. The batch has the battery entered last in front.
  expect(sent.map(({ body }) => body.batterinspections)).toMatchObject([[{ snCode: 'DC24100' }, { snCode: 'DC24139' }]])
})

test('a barcode is a number as it reads', async () => {
  await openApp(newOne, 'agent')
  // DC24139 exists, DC/24139 does not. The refusal shows that the slash was neither dropped nor
  // taken as a place to cut, as it might be in an address.
  await holdCode('DC/24139', barcode)
  await top().getByLabelText('扫码').click()
  await said('电池SN号不存在')
  await expect.element(serial()).toHaveValue('DC/24139')
})

test('a scanned device brings its site, a scanned battery its search', async () => {
  await openApp('/pages/common/operScan/index?no=30010001', 'agent')
  await top().getByText('电池安全检查').click()
  await expect.element(top().getByText('武林广场地铁站')).toBeVisible()
  // Nothing goes to a site that the user can't see.
  openPage(newOne, { parms: { districtId: 102 } })
  await top().getByRole('button', { name: '小保养' }).click()
  await confirm()
  await said('项目名称不能为空')
  openPage('/pages/common/safeCheck/safeCheckSearch', { name: 'DC24105' })
  await expect.element(top().getByText('共有1条记录')).toBeVisible()
  await top().getByRole('article').click()
  await expect.element(top().getByText('检查人员')).toBeVisible()
})
