import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import AddToilet from '@/components/toilets/AddToilet.vue'
import { suits, type Toilet } from '@/components/toilets/toilet'
import { makeCurrent } from '@/store/lifecycle'
import { page, said, showInPage, trouble } from '../support/app'

const top = () => page.top()
const submit = () => top().getByRole('button', { name: '确定' })

/** Shows the chooser at the first site; returns what it hands over. */
async function open(props: object = {}) {
  const chosen = vi.fn<(toilets: Toilet[]) => void>()
  await showInPage(
    defineComponent(() => {
      makeCurrent({ id: 101, districtName: '武林广场地铁站' })
      return () => h(AddToilet, { ...props, onGetToilet: chosen })
    }),
  )
  return chosen
}
async function narrow(menu: string, choice: string) {
  await top().getByRole('button', { name: menu }).click()
  await top().getByRole('menuitem', { name: choice, exact: true }).click()
}

test.for<
  [type: number | string, inCubicles: boolean, gender: number | null, installType: number | null, fits: boolean]
>([
  ['2', false, 0, 1, true],
  [2, true, 0, 1, false],
  [2, false, 1, 0, false],
  [5, false, 1, 1, false],
  [5, false, 3, 0, true],
  [1, true, 1, 1, false],
  [1, false, 4, 1, true],
  // Of these the servers say nothing.
  [2, false, null, 0, false],
  [5, false, 0, null, false],
])('tasks of type %s (%s) in a restroom of kind %s, mounting %s: %s', ([type, inCubicles, gender, installType, fits]) =>
  expect(suits({ gender, installType } as Toilet, type, inCubicles)).toBe(fits),
)

test('restrooms are narrowed by building, floor and kind; what this hides stays ticked and in sight', async () => {
  const chosen = await open({ ticked: '101111,101121,7' })
  await said('已选择的1项已不存在')
  await narrow('楼座', 'B座')
  await expect.element(top().getByText('已选择2个厕所')).toBeVisible()
  await top().getByRole('button', { name: '移除A座F1-男' }).click()
  await narrow('楼层', 'F2')
  await narrow('类型', '女厕')
  await expect.poll(() => top().getByRole('listitem').elements().length).toBe(1)
  const all = top().getByRole('checkbox', { name: '全选' })
  for (const left of [2, 1, 2]) {
    await all.click()
    await expect.element(top().getByText(`已选择${left}个厕所`)).toBeVisible()
  }
  await submit().click()
  const [[toilets]] = chosen.mock.calls
  expect(toilets.map(({ id }) => id)).toEqual([101222, 101121])
})

test("a cleaner's restrooms can't be changed before they are known", async () => {
  await trouble('/toilet/queryToiletGroupByuserId', { body: { code: 1, err: '系统繁忙' } })
  const chosen = await open({ userId: 14 })
  await said('系统繁忙')
  await expect.element(submit()).toBeDisabled()
  await trouble('/toilet/queryToiletGroupByuserId')
  await top().getByRole('button', { name: '重新加载' }).click()
  await submit().click()
  expect(chosen).toHaveBeenCalledExactlyOnceWith([])
})
