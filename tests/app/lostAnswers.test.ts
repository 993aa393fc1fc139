// The servers have done what a form asked for, and the phone hears nothing of it.
import { expect, test } from 'vitest'
import { openPage, topPage } from '@/framework/pages'
import { store } from '@/platform/storage'
import { atServers, eventually, openApp, page, trouble, type people } from '../support/app'

const top = page.top()
const press = (name: string) => top.getByRole('button', { name, exact: true }).click()
const answer = (name: string) => page.getByRole('alertdialog').getByRole('button', { name, exact: true }).click()
const fill = (hint: string, value: string) => top.getByPlaceholder(hint).fill(value)
const count = (records: string) => atServers((world, records) => world.of<object[]>(records).length, records)
const under = '/pages/common/contract/index'
const closed = () => eventually(() => expect(`/${topPage.value!.path}`).toBe(under))

interface Case {
  what: string
  as: keyof typeof people
  path: string
  /** Opens the form and fills it in. */
  begin(): Promise<unknown>
  send(): Promise<unknown>
}

test.for<Case & { records: string }>([
  {
    what: 'an address',
    as: 'agent',
    path: '/mallShippingAddress/addOrUpdate',
    records: 'addresses',
    async begin() {
      openPage('/pages/common/order/setAddress', { type: 'add' })
      await fill('请填写收货人姓名', '安安')
      await fill('请填写手机号码', '13800000000')
      await top.getByText('所属地区').click()
      await top.getByRole('button', { name: '确认' }).click()
      await fill('请填写楼牌号', '文三路一号')
    },
    send: () => press('保存'),
  },
  {
    what: 'what is printed on invoices',
    as: 'agent',
    path: '/invoiceInfo/addOrUpdate',
    records: 'titles',
    async begin() {
      const customerId = await atServers(world => world.of<{ id: number }[]>('invoiceCustomers')[0].id)
      openPage('/pages/common/paymentManage/invoiceApplication/addInvoiceInfo', { customerId, type: 1 })
      await fill('请输入开票名称', '西湖物业')
      await fill('请输入纳税人识别号', '91330100')
    },
    async send() {
      await press('确定')
      await answer('确定')
    },
  },
  {
    what: "a reply to a restroom's user",
    as: 'property',
    path: '/report/insertHandleOrReplyByReportId',
    records: 'reportEntries',
    async begin() {
      const report = await atServers(world => world.of<{ id: number; handleState: number }[]>('userReports')[0])
      await atServers(world => void (world.of<{ handleState: number }[]>('userReports')[0].handleState = 1))
      store('currentReport', report as never)
      openPage('/pages/common/userUpload/reply', { handleState: 1 })
      await top.getByRole('textbox').fill('已补纸')
    },
    send: () => press('确认'),
  },
])('$what is there once', async ({ as, path, records, begin, send }) => {
  await openApp(under, as)
  const before = await count(records)
  await begin()
  await trouble(path, { lost: true })
  await send()
  await expect.element(page.getByText('内容已提交成功，无需再次提交')).toBeVisible()
  await answer('知道了')
  await closed()
  expect(await count(records)).toBe(before + 1)
})
