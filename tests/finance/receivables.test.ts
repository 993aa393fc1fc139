// What is chosen for an invoice application.
import { beforeEach, expect, test } from 'vitest'
import { pinia } from '@/store'
import { useAccountReceivableStore } from '@/store/modules/accountReceivable'

/**
 * Both tests share this one store instance, so what one test chooses would reach the next if it
 * were not cleared.
 */
const chosen = useAccountReceivableStore(pinia)
const line = (taxTotalPrice: number, check = false) => ({ taxTotalPrice, check })
const first = { id: 1, receivableNo: 'YA', orderNo: 'A', orderDetails: [line(10), line(20)] }
const second = { id: 2, receivableNo: 'YB', orderNo: 'B', orderDetails: [line(30)] }
/**
 * The list comes in the store's order, so comparing amounts also checks that each receivable keeps
 * its place.
 */
const amounts = () => chosen.checkOrderList.map(({ taxTotalPrice }) => taxTotalPrice)

beforeEach(() => {
  chosen.clearOrderCheck()
  chosen.updateOrderCheck({ ...first, boolean: true })
  chosen.updateOrderCheck({ ...second, boolean: true })
})

test('a receivable is chosen whole, in part or not at all, and keeps its place', () => {
  expect(amounts()).toEqual([10, 20, 30])
  chosen.updateOrderItemCheck({ ...first, orderDetails: [line(10), line(20, true)] })
  expect(amounts()).toEqual([20, 30])
  // The id is text here and a number before. Both must mean the same receivable, or 10 and 20
  // would be added a second time.
  chosen.updateOrderCheck({ ...first, id: '1', boolean: true })
  expect(amounts()).toEqual([10, 20, 30])
  // Neither line of this receivable is ticked, so it leaves the choice altogether instead of
  // staying empty.
  chosen.updateOrderItemCheck(first)
  expect(chosen.checkReceivables.map(({ id }) => id)).toEqual([2])
  chosen.updateOrderCheck({ ...first, boolean: false })
  expect(amounts()).toEqual([30])
})

test('marks that a page has not handed over yet change nothing', () => {
  const ticked = { ...second, orderDetails: [line(30, true)] }
  chosen.updateOrderItemCheck(ticked)
  // The object was already handed over, yet changing it afterwards must not reach the store.
  ticked.orderDetails[0].check = false
  expect(first.orderDetails[0].check).toBe(false)
  expect(amounts()).toEqual([10, 20, 30])
})
