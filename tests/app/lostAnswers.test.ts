// The servers have done what a form asked for, and the phone hears nothing of it.
import { expect, test } from 'vitest'
import { notSent } from '@/common/commonRequest'
import { service } from '@/common/services'
import { sendRecord } from '@/components/records/sendRecord'
import { openPage, pageStack, topPage } from '@/framework/pages'
import { store } from '@/platform/storage'
import { atServers, eventually, openApp, page, sentTo, trouble, type people } from '../support/app'
import { holdCode } from '../support/codes'
import { answerDoubt, lose } from '../support/lostAnswer'

/**
 * Made once, before any page is open, so it has to find the top page anew at each use.
 */
const top = page.top()
/**
 * Without the exact match, '确定' would also find '确定更换'.
 */
const press = (name: string) => top.getByRole('button', { name, exact: true }).click()
/**
 * Looks only inside the dialog, since a form's own button may carry the same name, as '确定' does on
 * the invoice form.
 */
const answer = (name: string) => page.getByRole('alertdialog').getByRole('button', { name, exact: true }).click()
const fill = (hint: string, value: string) => top.getByPlaceholder(hint).fill(value)
/**
 * The name travels as an argument instead of being captured; the other callbacks given to
 * atServers here use nothing from around them either.
 */
const count = (records: string) => atServers((world, records) => world.of<object[]>(records).length, records)
const under = '/pages/common/contract/index'
const closed = () => eventually(() => expect(`/${topPage.value!.path}`).toBe(under))

/**
 * Filling in and sending are separate steps, so that a test can send the same open form several
 * times.
 */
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
    // This form asks for confirmation before it sends, so each sending takes two clicks.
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
      // Brings the servers' record in line with the handleState of 1 that the page is opened with.
      await atServers(world => void (world.of<{ handleState: number }[]>('userReports')[0].handleState = 1))
      // The report reaches the page through storage, not through the query, so it has to be stored
      // before the page opens.
      store('currentReport', report as never)
      openPage('/pages/common/userUpload/reply', { handleState: 1 })
      await top.getByRole('textbox').fill('已补纸')
    },
    send: () => press('确认'),
  },
])('$what is sent twice only on the word of the user, whatever was corrected meanwhile', async test => {
  const { as, path, records, begin, send } = test
  await openApp(under, as)
  // Counts are compared with this start, since the servers may already hold such records. From N,
  // the lost sending makes N + 1, the cancelled one adds nothing, and the confirmed one makes N +
  // 2.
  const before = await count(records)
  await begin()
  await lose(path, send)
  // The content now differs from what was sent, and the doubt must still be raised: a corrected
  // form is no new record.
  await top.getByRole('textbox').last().fill('更正后的内容')
  await send()
  await answerDoubt('取消')
  expect(await count(records)).toBe(before + 1)

  await send()
  await answerDoubt('再次提交')
  await closed()
  expect(await count(records)).toBe(before + 2)
})

test('neither a note on another report nor a reply to the same repeats a note whose answer was lost', async () => {
  const path = '/report/insertHandleOrReplyByReportId'
  await openApp(under, 'property')
  // Object.assign changes the servers' own records and also returns them, so both sides have the
  // state 1.
  const reports = await atServers(world =>
    world.of<{ id: number; handleState: number }[]>('userReports').map(one => Object.assign(one, { handleState: 1 })),
  )
  async function write(what: 'resolve' | 'reply', nth: number) {
    store('currentReport', reports[nth] as never)
    openPage(`/pages/common/userUpload/${what}`, { handleState: 1 })
    await top.getByRole('textbox').fill('已补纸')
    await press('确认')
  }
  await lose(path, () => write('resolve', 0))
  // Nobody answers a doubt here. If one were raised, the request would not go out and the count
  // would stay at 1.
  await write('resolve', 1)
  await eventually(async () => expect(await sentTo(path)).toHaveLength(2))
  await write('reply', 0)
  await eventually(async () => expect(await sentTo(path)).toHaveLength(3))
})

// Rows without the last member differ in what the record is about, such as its site or customer,
// so the other form is sent at once. Where isCorrection is set, the differing field could be a
// mended mistake, so the user is asked as long as the page is the same.
test.for<[what: string, one: object, other: object, isCorrection?: boolean]>([
  ['application', { districtId: 101 }, { districtId: 102 }],
  ['contract', { propertyId: 7 }, { propertyId: 8 }],
  ['title', { customerId: 7 }, { customerId: 8 }],
  ['task', { snCode: 'X1' }, { snCode: 'X2' }],
  ['address', { reveiveNumber: '13800000000' }, { reveiveNumber: '13900000000' }, true],
  ['inspection', { batterinspections: [{ snCode: 'DC1' }] }, { batterinspections: [{ snCode: 'DC2' }] }, true],
  ['proposal', { marketingCustomers: [{ districtId: 101 }] }, { marketingCustomers: [{ districtId: 102 }] }, true],
])(
  'the next %s is about something else, and repeats none whose answer was lost',
  async ([, one, other, isCorrection]) => {
    // All rows go through the address service; what matters is the shape of the form given to
    // sendRecord, not which service carries it.
    const path = '/mallShippingAddress/addOrUpdate'
    await openApp(under, 'agent')
    const send = (form: object) => sendRecord(service.order.addOrUpdate, form)
    async function isAskedAbout(form: object) {
      // The expectation is attached before the dialog is answered, so the rejection finds a
      // handler, and awaited afterwards, because sending waits for that answer.
      const sent = expect(send(form)).rejects.toBe(notSent)
      await answerDoubt('取消')
      await sent
    }
    // A 504 leaves open whether the servers did the work, so it counts as a lost answer and not as
    // a refusal.
    await trouble(path, { status: 504 })
    await expect(send(one)).rejects.toBeUndefined()
    await answer('知道了')
    await trouble(path, { body: { code: 0, data: null } })
    // What was sent from this page may have been corrected since.
    if (isCorrection) await isAskedAbout(other)
    else await send(other)
    // A new page ends the presumption that a different form is a correction, but the doubt about
    // the first form stays.
    openPage(under)
    await isAskedAbout(one)
    openPage(under)
    await send(other)
    // The first sending and the last always go out, which makes 2. The other form adds a third
    // only where it was not held up as a possible correction; cancelled ones never left.
    expect(await sentTo(path)).toHaveLength(isCorrection ? 2 : 3)
  },
)

// The reason is what the servers answer to the second sending, after the first has already taken
// effect.
test.for<Case & { reason: string }>([
  {
    what: 'an account',
    as: 'agent',
    path: '/agent/addPermissions',
    reason: '该手机号已注册',
    async begin() {
      openPage('/pages/agent/children/mine/children/authManage/auth')
      await fill('请输入登录手机号', '13911112222')
      await top.getByRole('checkbox', { name: '扫码', exact: true }).click()
      await fill('输入使用者身份信息或岗位名称(例：维修人员、采购等)', '维修人员')
    },
    send: () => press('保存'),
  },
  {
    what: 'the audit of a work order',
    as: 'auditor',
    path: '/installOrder/audit',
    reason: '工单状态已变更，请刷新后重试',
    async begin() {
      // Picks an order whose state is 0. The first audit changes that state, and so the second is
      // refused.
      const id = await atServers(
        world => world.of<{ id: number; orderState: number }[]>('installOrders').find(one => one.orderState === 0)!.id,
      )
      openPage('/pages/common/workOrder/installWorkOrder/workOrderAudit', { id })
      await top.getByText('审核驳回').click()
      await top.getByRole('textbox').fill('数量不对')
    },
    async send() {
      await press('提交')
      await answer('确定')
    },
  },
  {
    what: 'a machine in the place of a standby',
    as: 'agent',
    path: '/hardBack/replaceHardBack',
    reason: '该设备不能作为备用机',
    async begin() {
      const standby = await atServers(world => world.of<{ id: number; snCode: string }[]>('standbys')[0])
      openPage('/pages/common/standbyManage/standby-replace', { device: { ...standby, districtId: 101 } })
      // The code has to be in place before the tap that starts scanning.
      holdCode('https://m.velmora.example/d2/30020001')
      await top.getByLabelText('扫描新设备').click()
    },
    send: () => press('确定更换'),
  },
])('who sends $what again, and is refused, is told that it may be there', async ({ as, path, reason, begin, send }) => {
  await openApp(under, as)
  await begin()
  await trouble(path, { lost: true })
  await send()
  await expect.element(page.getByText('网络连接异常，请确保网络良好')).toBeVisible()
  // Ends the trouble, so the second sending gets a real answer.
  await trouble(path)
  history.back()
  await expect.element(page.getByText('提交没有收到答复，可能已经成功，确定要离开吗？')).toBeVisible()
  await answer('继续填写')
  // No doubt is raised before this sending. The warning comes with the refusal instead, joined to
  // the servers' own reason.
  await send()
  await expect.element(page.getByText(`${reason}。上次提交未收到答复，可能已经成功。`)).toBeVisible()
  await answer('知道了')
  // The refusal leaves the form open above the page it was opened from.
  expect(pageStack).toHaveLength(2)
  expect(await sentTo(path)).toHaveLength(2)
})

// Two forms for the same customer are opened in turn. The first loses its answer and is left; the
// second is stopped at the doubt, so nothing of it has gone out.
test('a form that was not sent is not said to be, whatever became of an older one', async () => {
  await openApp(under, 'agent')
  const customerId = await atServers(world => world.of<{ id: number }[]>('invoiceCustomers')[0].id)
  async function send() {
    openPage('/pages/common/paymentManage/invoiceApplication/addInvoiceInfo', { customerId, type: 1 })
    await fill('请输入开票名称', '西湖物业')
    await fill('请输入纳税人识别号', '91330100')
    await press('确定')
    await answer('确定')
  }
  await lose('/invoiceInfo/addOrUpdate', send)
  history.back()
  await answer('离开')
  // The browser goes back with a delay, so the next form may open only once this one has closed.
  await closed()
  await send()
  await answerDoubt('取消')
  history.back()
  // The text speaks of content not yet submitted, not of a missing answer, which would belong to
  // the older form.
  await expect.element(page.getByText('已填写的内容尚未提交，确定要离开吗？')).toBeVisible()
})
