// Lists of records whose pages have a part in the question, with filters of every sort.
import { computed, defineComponent, h, nextTick, ref, watch, type Component } from 'vue'
import { expect, test, vi } from 'vitest'
import NumberRange from '@/components/filters/NumberRange.vue'
import type { Query } from '@/components/filters/filters'
import { queryOf } from '@/components/lists/listKind'
import type { RecordKind } from '@/components/records/kind'
import RecordList from '@/components/records/RecordList.vue'
import { goBack, openPage } from '@/framework/pages'
import { inForeground } from '@/platform/foreground'
import { eventually, openApp, page, said, sentTo, showInPage, trouble } from '../support/app'

interface Bill {
  id: number
}
/**
 * Questions for rows land in `asked`, those for sums in `summed`. The tests share both, so
 * `showBills` clears them before it mounts anything.
 */
const asked = vi.fn<(query: Query) => void>()
const summed = vi.fn<(query: Query) => void>()
const bills = {
  id: 'id',
  title: '账单',
  size: 20,
  list(query) {
    asked(query)
    return Promise.resolve({ data: { code: 0, data: { rows: [{ id: 7 }], records: 1 } } } as never)
  },
  tabs: {
    field: 'state',
    choices: [
      ['全部', -1],
      ['已结', 1],
    ],
  },
  filters: [
    { title: '金额', widget: NumberRange, all: { costMin: '', costMax: null } },
    {
      title: '单据状态',
      field: 'states',
      choices: [
        ['待确认', 1],
        ['付款中', 2],
        ['已完成', 3],
      ],
      several: [2, 3],
    },
  ],
  card: defineComponent({
    props: ['row'],
    setup:
      ({ row }: { row: Bill }) =>
      () =>
        h('article', `第${row.id}号`),
  }),
} satisfies RecordKind<Bill>

/** Shows the bills of a month with their sum; `more` is given to the list. */
async function showBills(more: (query: Query) => object = () => ({})) {
  asked.mockClear()
  summed.mockClear()
  const query = ref(queryOf(bills, { period: '2026-03' }))
  const content = defineComponent(() => {
    // The mock keeps the object it is given, and a page may write into the query later, hence the
    // copy. The watch is not deep: replacing the query asks for new sums, writing into it does
    // not.
    watch(query, now => summed({ ...now }), { immediate: true })
    const props = computed(() => ({
      kind: bills,
      query: query.value,
      'onUpdate:query': (now: Query) => (query.value = now),
      ...more(query.value),
    }))
    return () => h(RecordList as Component, props.value, { above: () => h('h2', '合计') })
  })
  await showInPage(content)
  await expect.element(page.top().getByText('第7号')).toBeVisible()
  return query
}
const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const choose = (name: string) => page.top().getByRole('checkbox', { name }).click()

test('list and sums ask alike: what the page says, the state in front and the filter once it is applied', async () => {
  const query = await showBills()
  // What the query holds before anyone touches it: the first tab's value, the empty amounts and
  // the preset states. The list adds page and size to this; the sums must go without them.
  const start = { period: '2026-03', state: -1, costMin: '', costMax: null, states: [2, 3] }
  expect(asked.mock.lastCall).toEqual([{ ...start, page: 1, rows: 20 }])
  expect(summed.mock.calls).toEqual([[start]])

  await button('筛选').click()
  // The comma makes this an invalid amount, so the message must appear and nothing may be applied.
  await page.top().getByPlaceholder('最小金额').fill('9,000')
  await button('确定').click()
  await said('最小金额应为不小于0的数字，最多2位小数')
  // The wrong way round they mean the same.
  await page.top().getByPlaceholder('最小金额').fill('100')
  await page.top().getByPlaceholder('最大金额').fill('12.5')
  // The filter starts with 2 and 3. The taps take 2 out, add 1 and then add 2 at the end: 3, then
  // 3, 1, then 3, 1, 2. None of this may ask for sums before the button is pressed.
  for (const name of ['付款中', '待确认', '付款中']) await choose(name)
  expect(summed).toHaveBeenCalledTimes(1)
  await button('确定').click()
  const filtered = { ...start, costMin: '12.5', costMax: '100', states: [3, 1, 2] }
  await eventually(() => expect(summed.mock.lastCall).toEqual([filtered]))

  await page.top().getByRole('tab', { name: '已结' }).click()
  // Built from the query as it stands after the tap on the tab, and both changes have to be in the
  // last question. Had the tab not reached the page's query by now, this would put state back to
  // -1.
  query.value = { ...query.value, period: '2026-04' }
  const last = { ...filtered, state: 1, period: '2026-04' }
  await eventually(() => expect(asked.mock.lastCall).toEqual([{ ...last, page: 1, rows: 20 }]))
  expect(summed.mock.lastCall).toEqual([last])

  await button('筛选').click()
  await button('重置').click()
  // Reset gives back the filter alone; the tab and the month stay as they are.
  await eventually(() => expect(summed.mock.lastCall).toEqual([{ ...start, state: 1, period: '2026-04' }]))
})

test('a list that stood open is renewed when the app comes back, and when the network does', async () => {
  await showBills()
  inForeground.value = false
  await nextTick()
  // Going to the background asks nothing; coming back and the return of the network ask once each.
  expect(asked).toHaveBeenCalledTimes(1)
  inForeground.value = true
  await eventually(() => expect(asked).toHaveBeenCalledTimes(2))
  window.dispatchEvent(new Event('online'))
  await eventually(() => expect(asked).toHaveBeenCalledTimes(3))
})

test('a page may take choices along before they are applied', async () => {
  // Writes into the query in place instead of replacing it, so the choice is kept without a new
  // question for rows.
  const query = await showBills(query => ({ onChoose: (values: Query) => Object.assign(query, values) }))
  const before = asked.mock.calls.length
  await button('筛选').click()
  await choose('已完成')
  await eventually(() => expect(query.value).toMatchObject({ states: [2], period: '2026-03' }))
  await page.top().getByPlaceholder('最小金额').fill('9,000')
  await choose('待确认')
  // The first tap left 2 of the preset 2 and 3, and that was taken along. With the invalid amount
  // standing in the field the next choice is held back: states stays 2, without 1, and costMin
  // stays empty.
  expect(query.value).toMatchObject({ costMin: '', states: [2] })
  expect(asked.mock.calls.length).toBe(before)
})

test('a finger that pushes the rows aside turns to the next state', async () => {
  await showBills()
  const rows = page.top().getByText('合计').element().parentElement!
  const touch = (type: string, clientX: number) => {
    const touches = [new Touch({ identifier: 1, target: rows, clientX, clientY: 300 })]
    rows.dispatchEvent(new TouchEvent(type, { touches, changedTouches: touches, bubbles: true }))
  }
  const push = (from: number, to: number) => (touch('touchstart', from), touch('touchend', to))
  // A push of 200 px to the left goes to the next tab, one to the right to the tab before.
  push(300, 100)
  await eventually(() => expect(asked.mock.lastCall![0]).toMatchObject({ state: 1 }))
  const before = asked.mock.calls.length
  // No tab follows the last one, so this push asks nothing; the one question more comes from the
  // push back.
  push(300, 100)
  push(100, 300)
  await eventually(() => expect(asked.mock.lastCall![0]).toMatchObject({ state: -1 }))
  expect(asked.mock.calls.length).toBe(before + 1)
})

test.for([
  ['/pages/common/paymentManage/collectionManage', '/salerRepayment/salerRepaymentStatistics', 'totalTargetAmount'],
  ['/pages/common/marketingExpenses/total', '/marketingBill/summary', 'marketingCount'],
  ['/pages/common/bills/billsCustomer', '/customBill/billStatis', 'notBill'],
  ['/pages/common/repair/repair-mange', '/equipmentRepair/statisState', 'toBeSolved'],
  [
    '/pages/common/standbyManage/standby-list?districtId=101&operanAuth=true',
    '/districtHardwareBack/queryDistrictHardwareBackByDistrictId',
    'ceZhiCount',
  ],
])('who comes back to %s reads the sums as they are now, also when the first were lost', async ([at, path, field]) => {
  await trouble(path, { status: 500 })
  await openApp(at, 'agent')
  // The failing answer must have been used up before the loop puts a good one in its place.
  await eventually(async () => expect(await sentTo(path)).toHaveLength(1))
  // Two rounds: 765 must appear after a lost first answer, and 876 must take the place of a sum
  // already shown. A page that stopped asking once it had its sums would fail in the second.
  for (const sum of [765, 876]) {
    await trouble(path, { body: { code: 0, data: { period: '2026-12', [field]: sum } } })
    openPage('/pages/common/aboutUs/aboutUs')
    await expect.element(page.top().getByRole('heading').first()).toBeVisible()
    goBack()
    await expect.element(page.top().getByText(String(sum)).first()).toBeVisible()
  }
})
