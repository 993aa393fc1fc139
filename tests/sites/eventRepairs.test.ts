// What visitors of a site declare is mended, cancelled or rated.
import { expect, test } from 'vitest'
import { topPage } from '@/framework/pages'
import { eventually, page, said, sentTo } from '../support/app'
import { pickFiles, pictureOf } from '../support/codes'
import { openAtSite } from '../support/sites'

const list = '/pages/common/tavoRepairs/index'
const top = () => page.top()
const text = (words: string) => top().getByText(words, { exact: true })
const order = (name: string) => top().getByRole('article').filter({ hasText: name })
const tab = (name: string) => expect.element(top().getByRole('tab', { name })).toBeVisible()
/**
 * The path of the top page has no leading slash, so one is added before comparing.
 */
const atList = () => eventually(() => expect(`/${topPage.value?.path}`).toBe(list))

test('a cleaner mends what was declared, with a picture; the counts follow', async () => {
  await openAtSite('cleaner', list)
  await tab('未处理(2)')
  await order('水龙头漏水').click()
  await text('完工').click()
  // Sending without a description is refused with a message and leaves the form open, so the test
  // can go on filling it in.
  await text('提交').click()
  await said('请输入处理说明!')
  await top().getByRole('textbox').fill('已换垫圈')
  // The file is made ready before the picker is opened, as the picker takes it from there.
  pickFiles(await pictureOf('1'))
  await top().getByLabelText('添加照片').click()
  await page.getByText('从手机相册选择').click()
  await expect.element(top().getByAltText('照片')).toBeVisible()
  await text('提交').click()
  await atList()
  await tab('未处理(1)')
  const [{ body }] = await sentTo('/eventRepair/complete')
  // The picture is sent as the id of an uploaded file, not as its content.
  expect(body).toMatchObject({ memo: '已换垫圈', fileList: [{ fileId: expect.any(Number) }] })
  await order('水龙头漏水').click()
  await expect.element(text('已换垫圈')).toBeVisible()
  await expect.element(text('完工')).not.toBeInTheDocument()
})

test('a manager cancels with a reason, and rates what was mended; their staff only mend', async () => {
  await openAtSite('property', list)
  await order('灯不亮').click()
  await text('取消').click()
  await text('提交').click()
  // Two checks come in turn: first a reason is needed, and then the reason 其他 needs words of its
  // own.
  await said('请选择取消理由!')
  await text('取消理由').click()
  await top().getByRole('button', { name: '其他' }).click()
  await text('提交').click()
  await said('请输入说明后再提交!')
  await top().getByRole('textbox').fill('灯已报废')
  await text('提交').click()
  await atList()
  await order('门锁损坏').click()
  await text('满意度评价').click()
  await text('提交').click()
  await said('评价成功')
  await atList()
  // Nothing was chosen or written before sending, so these are the defaults: level 5 and an empty
  // memo.
  expect((await sentTo('/eventRepair/evaluate'))[0].body).toMatchObject({ appraiseLevel: 5, memo: '' })

  await openAtSite('propertyStaff', list)
  await order('水龙头漏水').click()
  // Waiting for 完工 first makes sure the order is loaded; before that, 取消 would be absent for
  // anyone.
  await expect.element(text('完工')).toBeVisible()
  await expect.element(text('取消')).not.toBeInTheDocument()
})
