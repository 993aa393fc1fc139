// Forms that somebody leaves without having sent them.
import { expect, test } from 'vitest'
import { pageStack } from '@/framework/pages'
import { atServers, eventually, openApp, page, trouble } from '../support/app'

const folder = '/pages/common/workOrder/installWorkOrder'
const question = () => page.getByText('已填写的内容尚未提交，确定要离开吗？')
const answer = (words: string) => page.getByRole('alertdialog').getByText(words, { exact: true }).click()
async function fill(label: string, words: string) {
  const name = page.top().getByText(label, { exact: true })
  await expect.element(name).toBeVisible()
  await page.elementLocator(name.element().closest('.van-cell')!.querySelector('input, textarea')!).fill(words)
}

test('"back" asks before it drops several things, and takes a single one along', async () => {
  await openApp(folder, 'agent')
  const open = () => page.top().getByRole('button', { name: '+客户装机申请' }).click()
  await open()
  await fill('客户联系人', '何经理')
  history.back()
  await eventually(() => expect(pageStack.length).toBe(1))

  await open()
  await fill('客户联系人', '何经理')
  await fill('联系人电话', '0571')
  history.back()
  await expect.element(question()).toBeVisible()
  await answer('继续填写')
  await expect.element(question()).not.toBeInTheDocument()
  expect(pageStack.length).toBe(2)
  history.back()
  await answer('离开')
  await eventually(() => expect(pageStack.length).toBe(1))
})

test('what the servers hold was not entered, and what is on its way is not dropped', async () => {
  await atServers(world => {
    const orders = world.of<{ orderState: number; contactMobile?: string }[]>('installOrders')
    orders.find(({ orderState }) => orderState === 9)!.contactMobile = '0571'
  })
  await openApp(folder, 'agent')
  const open = () => page.top().getByRole('button', { name: '修改再提交' }).first().click()
  await open()
  await fill('客户联系人', '何经理')
  history.back()
  await eventually(() => expect(pageStack.length).toBe(1))

  await open()
  await fill('客户联系人', '何经理')
  await fill('项目地址', '博奥路')
  await trouble('/installOrder/tempSave', { delay: 60_000 })
  await page.top().getByRole('button', { name: '暂存' }).click()
  await answer('确定')
  await expect.element(page.top().getByRole('button', { name: '暂存' })).toBeDisabled()
  history.back()
  await eventually(() => expect(pageStack.length).toBe(1))
})
