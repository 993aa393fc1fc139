// What the forms of marketing customers and expense bills make of what is entered.
import { expect, test } from 'vitest'
import type { MallOrder } from '@/pages/common/marketingExpenses/bill/bill'
import { hasLine, lineCount, toggleLine } from '@/pages/common/marketingExpenses/bill/orders'
import { emptyCustomer, missing, type Customer } from '@/pages/common/marketingExpenses/customers/application'

/**
 * The name serves as the number, too. Without a second argument moneyOrRate is undefined, like a
 * commission that was never entered.
 */
const good = (spuName: string, moneyOrRate?: string | number) => ({ spuName, spuNo: spuName, moneyOrRate })
/**
 * A customer with nothing missing, so each row below spoils just what it is about. The changes
 * come last and win over these values.
 */
const customer = (more: Partial<Customer>): Customer => ({
  ...emptyCustomer(),
  districtId: 101,
  marketingMethod: 1,
  marketingProportion: '5.00',
  deductMethod: 0,
  deductProportion: '0.00',
  ...more,
})
const byPiece = (...spuDetails: Customer['spuDetails'] & object) => customer({ marketingMethod: 0, spuDetails })

// The message expected comes first, then the customers of one application. The order of the checks
// counts before that of the customers: in the second row the missing site of the second customer
// is told, not the first one's missing deduction. A deduction of 500 passes with method 1 but is
// too much with method 0, and 皂 at 0 is named before 刷, which has none.
test.each<[string | undefined, ...Customer[]]>([
  [undefined, customer({}), byPiece(good('纸', '2.50'))],
  ['请选择客户名称', customer({ deductMethod: '' }), customer({ districtId: '' })],
  ['请选择方式', customer({ marketingMethod: null })],
  ['请输入提成比例', customer({ marketingProportion: null })],
  ['请选择扣除方式', customer({ deductMethod: '', marketingMethod: 0 })],
  ['请输入扣除费率或金额', customer({ deductProportion: null })],
  [undefined, customer({ deductMethod: 1, deductProportion: 500 })],
  ['扣除费率不能大于100%', customer({ deductMethod: 0, deductProportion: 500 })],
  ['请设置商品', byPiece(), customer({})],
  ['请设置商品', customer({ marketingMethod: 0, spuDetails: null })],
  ['【皂】提成不能为空', byPiece(good('纸')), byPiece(good('袋', 1), good('皂', 0), good('刷'))],
])('an application is told: %s', (message, ...customers) => {
  // missing gives pairs of a condition and a message; the first pair that holds is what the user
  // is told. If none holds, the result is undefined, as the first row expects.
  expect(missing(customers).find(([, told]) => told)?.[1]).toBe(message)
})

test('lines of orders are chosen one by one, and an order without any is none', () => {
  const order = (orderNoMGO: string, ...ids: number[]): MallOrder => ({
    orderNoMGO,
    orderDetailOutputList: ids.map(id => ({ id })),
  })
  const [a, b] = [order('A', 1, 2), order('B', 3)]
  const line = (id: number | string) => ({ id })
  let chosen = [order('A', 1)]
  for (const [listed, id] of [
    [a, 2],
    [b, 3],
    [a, '1'],
  ] as const)
    chosen = toggleLine(chosen, listed, line(id))
  expect(chosen).toEqual([order('A', 2), b])
  expect([lineCount(chosen), hasLine(chosen, a, line('2')), hasLine(chosen, a, line(1))]).toEqual([2, true, false])
  expect(toggleLine(chosen, a, line(2))).toEqual([b])
  // The listed order is the one on display; choosing must work on copies and leave it as it was.
  expect(a).toEqual(order('A', 1, 2))
})
