// Widgets of many pages, each tried in a page of its own.
import { defineComponent, h, nextTick, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import Collaspe from '@/components/details/Collaspe.vue'
import KorluModel from '@/framework/KorluModel.vue'
import { useChecks } from '@/components/forms/checks'
import SelectCom from '@/components/forms/SelectCom.vue'
import { Search, Stepper } from '@/components/kit'
import { useSubmit } from '@/composables/useSubmit'
import { wrongNumber } from '@/composables/wrongFields'
import { showMessage, showModal, showToast } from '@/framework/dialogs'
import { eventually, page, said, showInPage } from '../support/app'

// The last entry lists what is reported, in order. Closing by the mask is two reports, the "no"
// first; a button gives its answer alone.
test.for<[props: object, tap: string, heard: unknown[]]>([
  [{}, '确认', ['yes']],
  [{ cancelText: '仍要下线' }, '仍要下线', ['no']],
  [{}, 'the mask', ['no', 'closed']],
  [{ markClose: false }, 'the mask', []],
  [{ showCancel: false, confirmText: '我知道了' }, '我知道了', ['yes']],
  [{ showBottom: false }, 'the content', []],
])('a dialog with %o reports a tap on %s as %o', async ([props, tap, heard]) => {
  const seen: string[] = []
  const shown = ref(true)
  await showInPage(() =>
    h('div', { onClick: () => seen.push('page') }, [
      h(
        KorluModel,
        {
          ...props,
          isShow: shown.value,
          onConfirm: (yes: boolean) => void seen.push(yes ? 'yes' : 'no'),
          'onUpdate:isShow': () => {
            seen.push('closed')
            shown.value = false
          },
        },
        () => 'the content',
      ),
    ]),
  )
  const dialog = page.top().getByRole('alertdialog')
  await expect.element(dialog).toHaveTextContent('the content')
  // The mask is the parent of the dialog, which lies over its middle. A click sent straight to the
  // element reaches the mask, where a tap on its centre would hit the dialog.
  if (tap === 'the mask') (dialog.element().parentElement as HTMLElement).click()
  else await dialog.getByText(tap).click()
  expect(seen).toEqual(heard)
  // The page holds `isShow` and changes it on "closed" alone, so after a mere "yes" or "no" the
  // dialog has to stand as before.
  if (heard.includes('closed')) await expect.element(dialog).not.toBeInTheDocument()
  else expect(dialog.element()).toBeVisible()
})

test.for([true, false])('a tap beside a question counts as its "no" when that is %s', async markClose => {
  await showInPage(() => h('p'))
  const answered = vi.fn()
  void showModal({ content: '下线？', markClose }).then(answered)
  const question = page.getByRole('alertdialog')
  await expect.element(question).toBeVisible()
  ;(question.element().parentElement as HTMLElement).click()
  // Gives `then` its turn before the look at what was answered.
  await nextTick()
  // With `markClose` the promise resolves once, with `false`; without it the question stays
  // unanswered.
  expect(answered.mock.calls).toEqual(markClose ? [[false]] : [])
})

test('a number stays as it was typed, and nothing is sent while it is wrong', async () => {
  const count = ref<number | string | null | undefined>(1)
  const send = vi.fn(() => new Promise<never>(() => {}))
  const Form = defineComponent(() => {
    const { submit } = useSubmit(send, { look: null })
    // With `check: false` the removal goes out whatever the field holds, because a wrong number
    // doesn't matter to what is being deleted.
    const { submit: remove } = useSubmit(send, { check: false, look: null })
    const button = (name: string, onClick: () => unknown) => h('button', { onClick }, name)
    // Setup runs once, so the value in here is the one at the start. The render function below
    // overrides it with the current one.
    const given = { modelValue: count.value, label: '时长', min: 1, max: 99 }
    return () => [
      h(Collaspe, { title: '设定' }, () =>
        h(Stepper, { ...given, modelValue: count.value, 'onUpdate:modelValue': now => (count.value = now) }),
      ),
      button('保存', submit),
      button('删除', remove),
    ]
  })
  await showInPage(Form)
  const field = page.top().getByRole('spinbutton')
  const tap = (name: string) => page.top().getByRole('button', { name, exact: true }).click()
  // An empty field is asked for, while a wrong number is told its range. The text must stand
  // unchanged after the refusal, even "1,5", which is no number at all.
  for (const [typed, told] of [
    ['', '请输入时长'],
    ['120', '时长应为1-99的整数'],
    ['2.5', '时长应为1-99的整数'],
    ['1,5', '时长应为1-99的整数'],
    ['-3', '时长应为1-99的整数'],
  ]) {
    await field.fill(typed)
    await tap('保存')
    await said(told)
    await expect.element(field).toHaveValue(typed)
  }
  // Folded away it would be forgotten.
  await tap('收起')
  await said('时长应为1-99的整数')
  expect(send).not.toHaveBeenCalled()
  await tap('删除')
  // The field still holds "-3" here, and the removal goes out all the same.
  expect(send).toHaveBeenCalledOnce()
  await field.fill('20')
  await tap('保存')
  // Both buttons share `send`: one call came from the removal, this second one from saving.
  expect(send).toHaveBeenCalledTimes(2)
  // The page receives the number 20, not the text that was typed.
  expect(count.value).toBe(20)
  // The servers' limit may have sunk below what they hold: that goes back as it came.
  count.value = 150
  await expect.element(field).toHaveValue('150')
  expect(page.top().element().querySelector('[data-wrong]')).toBeNull()
  await tap('增加时长')
  // One more would be 151, beyond the limit of 99, so the value stays and is not pulled down to
  // the limit either.
  expect(count.value).toBe(150)
  await tap('减少时长')
  // One less would be 149, still too much, so the step lands on the limit.
  expect(count.value).toBe(99)
})

// `undefined` means that nothing is wrong, and an empty entry passes: asking for one is left to
// others. Without limits the number must be whole and at least 0. A `max` turns "at least" into a
// range, and `decimals: Infinity` takes the number of decimals out of the words.
test.for([
  ['', {}, undefined],
  ['0', {}, undefined],
  ['-5', {}, '应为不小于0的整数'],
  ['12,5万', { label: '金额', decimals: 2 }, '金额应为不小于0的数字，最多2位小数'],
  ['12.55', { decimals: 2 }, undefined],
  ['12.555', { decimals: 2, max: 100 }, '应为0-100的数字，最多2位小数'],
  [0.07, { decimals: Infinity }, undefined],
  ['1.', { decimals: Infinity }, '应为不小于0的数字'],
] as const)('of the number "%s" the user is told what is wrong', ([typed, limits, told]) => {
  expect(wrongNumber(typed, limits)).toBe(told)
})

const boxOf = (element: Element) => element.getBoundingClientRect()
/**
 * Beside means wholly above or wholly below; edges that touch are allowed. The message lists the
 * four edges, so a failure shows how far the two overlap.
 */
async function expectToastBeside(what: Element) {
  const toast = page.getByRole('alert')
  await expect.element(toast).toBeVisible()
  const [a, b] = [boxOf(toast.element()), boxOf(what)]
  expect(a.bottom <= b.top || a.top >= b.bottom, `${a.top}-${a.bottom} over ${b.top}-${b.bottom}`).toBe(true)
}
// 30 rows of 50 px make 1500 px. The numbers cover the start, the middle and the end of the form,
// so the words can't keep to one fixed place without hiding some field.
test.for([0, 7, 15, 29])('the words that ask for field %i of a long form leave it in sight', async wanted => {
  const Form = defineComponent(() => {
    // Ties the words to the `data-part` of the field they ask for.
    const check = useChecks(() => [[String(wanted), '请输入']])
    const fields = Array.from({ length: 30 }, (_, part) => h('p', { 'data-part': part, style: 'height: 50px' }, part))
    return () => h('div', { ref: 'parts' }, [h('button', { onClick: () => showToast(check() || '') }, '提交'), fields])
  })
  await showInPage(Form)
  const button = page.top().getByText('提交')
  await expect.element(button).toBeVisible()
  ;(button.element() as HTMLElement).click()
  await expectToastBeside(document.querySelector(`[data-part="${wanted}"]`)!)
})

test('who takes back the last word of a search keeps the space before the next one', async () => {
  const word = ref('')
  const take = (typed = '') => (word.value = typed)
  await showInPage(() => h(Search, { modelValue: word.value, 'onUpdate:modelValue': take }))
  const field = page.top().getByRole('searchbox')
  await field.fill('A座 1楼')
  await field.fill('A座 ')
  // The search hears "A座" without the space, and the page hands that back as the value. The field
  // must not take it over, or the next word would be joined to the last one.
  await eventually(() => expect(word.value).toBe('A座'))
  await expect.element(field).toHaveValue('A座 ')
})

test('a toast gives way to a dialog that opens', async () => {
  await showInPage(() => h('p'))
  showToast('已保存')
  void showModal({ content: '是否立即上线该设备？' })
  const dialog = page.getByRole('alertdialog')
  await expect.element(dialog).toBeVisible()
  await expectToastBeside(dialog.element())
})

test('a message shows for two seconds, also one that replaces another', async () => {
  await showInPage(() => h('p'))
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  showMessage('删除成功')
  // The second message comes at 1500 ms. A timer left over from the first would end it at 2000,
  // after 500 ms of its own; at 3000 it must still be there, and at 3500 its two seconds are over.
  vi.advanceTimersByTime(1500)
  showMessage('删除失败', 'fail')
  vi.advanceTimersByTime(1500)
  await expect.element(page.getByText('删除失败')).toBeVisible()
  await expect.element(page.getByText('删除成功')).not.toBeInTheDocument()
  vi.advanceTimersByTime(500)
  await expect.element(page.getByText('删除失败')).not.toBeInTheDocument()
})

const oneFloor = [{ key: 0, value: '一层' }]
/**
 * The keys are the places in the list, so 0 is a real choice here and must not be taken for
 * "nothing chosen".
 */
const floors = ['一层', '二层', '三层'].map((value, key) => ({ key, value }))
interface Row {
  ids?: number | string
  itemArr: typeof floors
}
// `reported` covers both states together. The value 2 is told once its list is there, and its
// turning into "2" is no second choice. For 9, which isn't in the list, the first entry is
// reported, but the row shows none because this page keeps 9. A value of 1 that turns 0 is
// reported twice, once for each.
test.for<[what: string, before: Row, after: Row, reported: (string | undefined)[], shown: string]>([
  ['a value whose list arrives', { ids: 2, itemArr: [] }, { ids: '2', itemArr: floors }, ['三层'], '三层'],
  ['a value that is not in the list', { ids: 9, itemArr: [] }, { ids: 9, itemArr: floors }, ['一层'], '请选择楼层'],
  ['no value', { itemArr: [] }, { itemArr: floors }, [], '请选择楼层'],
  ['an empty value', { ids: '', itemArr: [] }, { ids: '', itemArr: floors }, [], '请选择楼层'],
  ['0 when the list arrives', { ids: 0, itemArr: [] }, { ids: 0, itemArr: floors }, [], '一层'],
  ['a value that turns 0', { ids: 1, itemArr: floors }, { ids: 0, itemArr: floors }, ['二层', '一层'], '一层'],
  ['another value with one entry only', { ids: 0, itemArr: oneFloor }, { ids: 5, itemArr: oneFloor }, [], '请选择楼层'],
  ['a list that empties', { ids: 1, itemArr: floors }, { ids: '', itemArr: [] }, ['二层'], '请选择楼层'],
])('a form row reports %s like a choice, once', async ([, before, after, reported, shown]) => {
  const row = ref(before)
  const seen: (string | undefined)[] = []
  await showInPage(() =>
    h(SelectCom, {
      title: '楼层',
      ...row.value,
      onItemFun: ({ item }) => void seen.push((item as (typeof floors)[0]).value),
    }),
  )
  await expect.element(page.top().getByText('楼层', { exact: true })).toBeVisible()
  // Value and list are replaced in one step, so the row sees both changes together.
  row.value = after
  await expect.element(page.top().getByText(shown)).toBeVisible()
  expect(seen).toEqual(reported)
})

test('a form row without choices reports none', async () => {
  const choices: unknown[] = []
  await showInPage(() => h(SelectCom, { title: '厕位', onItemFun: ({ item }) => choices.push(item) }))
  await page.top().getByText('请选择厕位').click()
  await expect.element(page.getByText('暂无数据')).toBeVisible()
  await page.getByRole('button', { name: '确认' }).click()
  await expect.element(page.getByText('暂无数据')).not.toBeInTheDocument()
  // Confirming an empty list closes it without a report; `undefined` would otherwise arrive as a
  // choice.
  expect(choices).toEqual([])
})

test('a form row takes the site from the page of the sites, and keeps the old one when the form refuses', async () => {
  const site = ref<number | string>('')
  const choices: unknown[] = []
  await showInPage(() =>
    h(SelectCom, {
      title: '站点',
      isOpen: true,
      ids: site.value,
      onItemFun: ({ item }) => {
        choices.push(item)
        const { key } = item as { key: number }
        // The form takes 104 and refuses 102 by leaving `site` as it was. The row is told of its
        // value through `ids`, so after the refusal that is still 104.
        if (key !== 102) site.value = key
      },
    }),
  )
  const all = [
    { key: 104, value: '城站火车站' },
    { key: 102, value: '西湖断桥公园' },
  ]
  for (const { value } of all) {
    await page.top().getByText('站点', { exact: true }).click()
    await page.top().getByRole('button', { name: value }).click()
  }
  // Both choices are reported, the refused one too: the row can't know beforehand what the form
  // will accept.
  await eventually(() => expect(choices).toEqual(all))
  await expect.element(page.top().getByText('城站火车站')).toBeInTheDocument()
})

test('a section stays as the user has folded it until its page says otherwise; what lies in it begins anew', async () => {
  const expand = ref(true)
  const drawn = ref(1)
  // The number in the title lets the page draw the section again without changing `expand`, which
  // must not undo what the user has folded.
  await showInPage(() =>
    h(Collaspe, { title: `外${drawn.value}`, expand: expand.value }, () => [
      h(Collaspe, { title: '内', expand: false }, () => '物品'),
    ]),
  )
  const text = (words: string) => page.top().getByText(words, { exact: true })
  await text('内').click()
  await expect.element(text('物品')).toBeVisible()
  await text('外1').click()
  // Folding takes the content out of the document. When the outer section opens again, the inner
  // one is a new one and starts from its own `expand: false`, so "物品" is hidden although it was
  // open before.
  await expect.element(text('内')).not.toBeInTheDocument()
  drawn.value = 2
  await text('外2').click()
  await expect.element(text('内')).toBeVisible()
  await expect.element(text('物品')).not.toBeInTheDocument()

  await text('外2').click()
  drawn.value = 3
  await expect.element(text('外3')).toBeVisible()
  await expect.element(text('内')).not.toBeInTheDocument()
  // `expand` has been true all along, so setting it to true would change nothing. It goes through
  // false, with a tick between, because two changes within one tick would leave the section seeing
  // none.
  expand.value = false
  await nextTick()
  expand.value = true
  await expect.element(text('内')).toBeVisible()
})
