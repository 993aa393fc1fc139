// Scans of contracts go with their customer, to somebody who approves them.
import { expect, test } from 'vitest'
import { openPage, pageStack } from '@/framework/pages'
import { addPicture } from '../support/album'
import { atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { pickFiles, pictureOf } from '../support/codes'

const details = '/pages/agent/children/customer/children/customerDetails'
/**
 * Takes whichever page lies on top at the moment of the call, as the tests open several pages over
 * each other.
 */
const top = () => page.top()
const text = (words: string) => top().getByText(words, { exact: true })
const confirm = () => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
/**
 * Reads the contracts that the servers hold. The tests take the last entry as the one just added.
 */
const contracts = () =>
  atServers(world => world.of<{ id: number; state: number; auditMemo: string }[]>('imageContracts'))

test('an agent collects scans and submits them once all are there; a colleague rejects them with a reason', async () => {
  await openApp(`${details}?type=1&propertyId=3`, 'agent')
  const add = text('+ 添加合同')
  await expect.element(add).toBeVisible()
  // Both clicks are made on the element itself, one right after the other, so the second comes
  // before any answer to the first. Only one contract may come of them.
  for (let tap = 0; tap < 2; tap++) (add.element() as HTMLElement).click()
  await text('提交审核').click()
  expect(await sentTo('/contract/addContract')).toHaveLength(1)
  await said('上传图片不能为空')
  // A refused upload leaves its picture on the page with a label to try again, and while that
  // label stands the contract cannot be submitted.
  await trouble('/contract/contractImageUpload', { body: { err: '图片太大' } })
  pickFiles(await pictureOf('1'))
  await addPicture()
  await expect.element(text('轻触重试')).toBeVisible()
  await text('提交审核').click()
  await said('该合同还有未上传成功的图片')
  // The servers do what they are asked, though nobody hears of it.
  await trouble('/contract/contractImageUpload', { lost: true })
  await text('轻触重试').click()
  // Counting starts at 0, so this waits for a second picture.
  await expect.element(top().getByAltText('照片').nth(1)).toBeVisible()
  await expect.element(text('轻触重试')).not.toBeInTheDocument()
  // Nor does one go along that is about to be gone.
  const arrive = holdAnswer('get', '/contract/deleteContractImage')
  await top().getByLabelText('删除照片').first().click()
  await confirm()
  // The deletion is confirmed but its answer is held back, so submitting is refused with the same
  // words as for a failed upload, and no request goes out.
  await text('提交审核').click()
  await said('该合同还有未上传成功的图片')
  expect(await sentTo('/contract/submitAudit')).toEqual([])
  await arrive()
  await said('图片删除成功')
  await trouble('/contract/contractImageUpload')
  await addPicture()
  await expect.element(top().getByAltText('照片').nth(1)).toBeVisible()
  // The answer to the submission is lost as well, yet the page has to arrive at the waiting state.
  await trouble('/contract/submitAudit', { lost: true })
  await text('提交审核').click()
  await expect.element(text('等待审核')).toBeVisible()
  // The colleague opens this very contract by its id further down.
  const { id } = (await contracts()).at(-1)!

  // Some other page has to lie underneath, so that going back from the contract has somewhere to
  // lead.
  await openApp('/pages/common/aboutUs/aboutUs', 'auditor')
  openPage(details, { type: 3, id, state: 0 })
  await text('审核不通过').click()
  // This reason is typed and then cancelled. After the page is opened again, confirming at once
  // must complain of an empty reason, which it would not do if the text had been kept.
  await page.getByRole('alertdialog').getByRole('textbox').fill('缺少')
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  // Nothing of it is left to be asked about.
  history.back()
  // Going back through the history takes effect later, so the next page is opened only when a
  // single page is left.
  await eventually(() => expect(pageStack.length).toBe(1))
  openPage(details, { type: 3, id, state: 0 })
  await text('审核不通过').click()
  await confirm()
  await said('审核未通过原因不能为空')
  await page.getByRole('alertdialog').getByRole('textbox').fill('缺少盖章页')
  await confirm()
  await said('审核提交成功')
  expect((await contracts()).at(-1)).toMatchObject({ state: 3, auditMemo: '缺少盖章页' })
  // The verdict goes out as 0 while the record ends up with state 3. The id is compared as text.
  // As the first request already has the full reason, the empty attempt sent none.
  expect((await sentTo('/submitAudit'))[0].body).toEqual({ auditState: 0, memo: '缺少盖章页', recordId: String(id) })
})

test('a contract that was added shows, also when the others cannot be read again', async () => {
  await openApp(`${details}?type=1&propertyId=3`, 'agent')
  await expect.element(text('+ 添加合同')).toBeVisible()
  // The fault is set only after the page has been read once, so it hits the reading that follows
  // the adding.
  await trouble('/customerManagement/getPropertyInfo', { body: { code: 1, err: '系统繁忙' } })
  await text('+ 添加合同').click()
  await expect.element(text('提交审核')).toBeVisible()
})
