/*
 * Checks how the log of an install order is told, first through stepOf alone and then on the
 * detail page. The table pairs an entry with the exact rows expected, so a row too many fails as
 * surely as one too few. The page test opens an order by its number, without an id, and follows a
 * transfer to the warehouse, where the total on the page is compared with a sum taken from the
 * servers.
 */
import { expect, test } from 'vitest'
import { pageStack } from '@/framework/pages'
import type { ProcessEntry } from '@/pages/common/workOrder/installWorkOrder/orderRecord'
import { stepOf } from '@/pages/common/workOrder/installWorkOrder/processLog'
import { atServers, eventually, openApp, page } from '../support/app'

/**
 * Holds the details of a courier and of a person at once. The sendMode decides which of them show:
 * 0 gives company and tracking number, 1 gives name and phone, and the other pair must stay
 * hidden.
 */
const express = { sendMode: 0, logisticsName: '顺丰', logisticsOrderNo: 'SF1', deliverName: '冯', deliverNumber: '139' }
/**
 * Rows are written as label, space, value. An empty reason therefore ends in a space, and the
 * remark for goods not needed begins with one, having no label. For theme 3 the auditState picks
 * the telling: null and 1 are goods given out, 0 a refusal, 2 nothing to send, and an unknown 7
 * yields no rows. Of the warehouse types 1, 4 and 5, the last gets no row.
 */
const cases: [string, Partial<ProcessEntry>, string[]][] = [
  ['an application tells its applicant only', { operationTheme: 0, memo: 'x' }, ['操作人员 钱']],
  ['a memo shows when there is one', { operationTheme: 1, memo: '好' }, ['操作人员 钱', '备注 好']],
  ['a rejection has a reason, even an empty one', { operationTheme: 10, memo: '' }, ['操作人员 钱', '驳回原因 ']],
  [
    'goods given out by a courier, with the orders of the warehouse',
    {
      operationTheme: 3,
      auditState: null,
      orderToExpressOutput: express,
      deliveryOrderNo: 'SH1',
      installToOutWarehouses: [1, 4, 5].map(outWarehouseType => ({
        outWarehouseType,
        orderNo: `N${outWarehouseType}`,
      })),
    },
    [
      '操作人员 钱',
      '出库单号 N1',
      '划转单号 N4',
      '配送方式 第三方配送',
      '快递公司 顺丰',
      '快递单号 SF1',
      '送货工单 SH1',
    ],
  ],
  [
    'goods given out by hand, without orders of their own',
    {
      operationTheme: 3,
      auditState: 1,
      orderToExpressOutput: { ...express, sendMode: 1 },
      installToOutWarehouses: null,
    },
    ['操作人员 钱', '配送方式 自行配送', '派送人员 冯', '派送人员手机号 139'],
  ],
  [
    'goods refused',
    { operationTheme: 3, auditState: 0, memo: '缺货', orderToExpressOutput: express },
    ['操作人员 钱', '办理方式 驳回', '驳回原因 缺货'],
  ],
  [
    'no goods needed',
    { operationTheme: 3, auditState: 2, memo: '客户自备' },
    ['操作人员 钱', '办理方式 无需配发货', ' 客户自备'],
  ],
  ['an outcome nobody knows', { operationTheme: 3, auditState: 7, memo: 'x' }, []],
  [
    'returns by courier',
    { operationTheme: 14, orderToExpressOutput: express, pickupOrderNo: 'QH1' },
    ['操作人员 钱', '取回方式 第三方取回', '快递公司 顺丰', '快递单号 SF1', '取货工单 QH1'],
  ],
  [
    'returns by hand',
    { operationTheme: 14, orderToExpressOutput: { sendMode: 1 } },
    ['操作人员 钱', '取回方式 自行取回'],
  ],
  ['a copy to somebody has its head alone', { operationTheme: 12, memo: 'x' }, []],
]
test.each(cases)('the log of an install order: %s', (_, entry, rows) => {
  // The name is added to every entry, yet the cases that expect an empty list show that it does
  // not bring a row by itself.
  const step = stepOf({ userName: '钱', ...entry } as ProcessEntry)
  expect(step.rows.map(([label, value]) => `${label} ${value}`)).toEqual(rows)
})

test('an order opened by its number alone shows its devices, its sale and its log, and leads to the warehouse', async () => {
  const { installOrderNo, mallOrderNo } = await atServers(world => {
    const orders = world.of<{ installOrderNo: string; mallOrderNo: string; orderState: number }[]>('installOrders')
    // Needs an order with a sale linked to it, or the panels about the sale would have nothing to
    // show.
    return orders.find(order => order.mallOrderNo && order.orderState === 7)!
  })
  await openApp(`/pages/common/workOrder/installWorkOrder/workOrderDetail?installOrderNo=${installOrderNo}`, 'agent')
  const text = (label: string) => page.top().getByText(label, { exact: true })
  await expect.element(text(`订单编号：${mallOrderNo}`)).toBeVisible()
  for (const panel of ['设备信息', '销售订单物料信息', '销售订单其他信息', '作业人员'])
    await expect.element(text(panel)).toBeVisible()

  // A step folds and unfolds at its head.
  await expect.element(text('送货人员')).toBeVisible()
  // The name is matched in part, as the head of a step may hold more words than its title.
  await page.top().getByRole('button', { name: '送货', exact: false }).first().click()
  await expect.element(text('送货人员')).not.toBeInTheDocument()

  // querySelectorAll takes what is there at this moment and does not wait, so the log has to be on
  // the page already, as the checks above have made sure.
  const row = page.top().element().querySelectorAll('.info-row')
  const transfer = [...row].find(({ textContent }) => textContent?.startsWith('划转单号'))!
  transfer.querySelector('button')!.click()
  await eventually(() => expect(pageStack.at(-1)?.window.title).toBe('划转单详情'))
  await expect.element(text('杭州前置仓')).toBeVisible()
  // The number comes from the page just opened, so the sum belongs to the very transfer on show.
  const items = await atServers(
    (world, orderNo) =>
      world
        .of<{ orderNo: string; warehouseOutDetailS: { allocationCount: number }[] }[]>('warehouseOrders')
        .find(order => order.orderNo === orderNo)!.warehouseOutDetailS,
    pageStack.at(-1)!.query.orderNo!,
  )
  // The heading counts pieces, not lines: two lines of 2 and 3 would read 划转单物品(5).
  const total = items.reduce((sum, { allocationCount }) => sum + allocationCount, 0)
  await expect.element(text(`划转单物品(${total})`)).toBeVisible()
})
