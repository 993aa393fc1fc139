// "Back" closes what lies in front, only then the page; and what a page has asked ends with it.
import { defineComponent, h, ref, type Component } from 'vue'
import { expect, test } from 'vitest'
import { ActionSheet, Calendar, DropdownItem, DropdownMenu, Popup } from '@/components/kit'
import { useSubmit } from '@/composables/useSubmit'
import { masked, openLayer, showActionSheet, showLoading, showModal } from '@/framework/dialogs'
import KorluModel from '@/framework/KorluModel.vue'
import { closePage, goBack, openPage, topPage, userGoesBack } from '@/framework/pages'
import { eventually, holdAnswer, openApp, page, sentTo, showInPage, trouble } from '../support/app'

const shown = ref(true)
/**
 * Popup, sheet and calendar close by writing false through this handler, so the test sees them
 * vanish only if back really reaches their model.
 */
const model = () => ({ show: shown.value, 'onUpdate:show': (show: boolean) => (shown.value = show) })
const inFront = () => 'lies in front'

// Rows with a third member open their layer by a call once the page is on top. The others draw it
// as part of the page's content.
test.for<[what: string, content: Component, open?: () => unknown]>([
  ['a question', () => 'page', () => showModal({ content: 'lies in front' })],
  ['a choice', () => 'page', () => showActionSheet(['lies in front'])],
  ['a widget over the app', () => 'page', () => openLayer(inFront)],
  ['a popup', () => h(Popup, model(), inFront)],
  ['a sheet', () => h(ActionSheet, model(), inFront)],
  ['a calendar', () => h(Calendar, { ...model(), title: 'lies in front' })],
  ['a drop-down', () => h(DropdownMenu, () => h(DropdownItem, { title: 'menu' }, inFront))],
  [
    'a dialog whose "no" is an action',
    () =>
      h(
        KorluModel,
        {
          isShow: shown.value,
          markClose: false,
          // Closing by back must not count as a choice, so a call of this handler fails the test.
          onConfirm: () => expect.fail('nobody has chosen'),
          'onUpdate:isShow': () => (shown.value = false),
        },
        inFront,
      ),
  ],
])('back closes %s, then the page', async ([what, content, open]) => {
  // The ref is shared by all rows, and the row before may have left it false.
  shown.value = true
  await showInPage(content)
  // Covers and uncovers the page once, so that back is tried on a page that has been hidden and
  // shown again.
  openPage('/pages/common/contract/index')
  goBack()
  // Not awaited, because a question settles only when it is answered or closed, which happens
  // further down.
  void open?.()
  if (what === 'a drop-down') await page.top().getByText('menu').click()
  await expect.element(page.getByText('lies in front')).toBeVisible()
  const here = topPage.value
  userGoesBack()
  expect(topPage.value).toBe(here)
  // A layer may be taken out of the document or merely hidden; a missing element counts as not
  // visible.
  await eventually(() => expect(page.getByText('lies in front').query()?.checkVisibility() ?? false).toBe(false))
  userGoesBack()
  expect(topPage.value).not.toBe(here)
})

test('a question or mask shows on the page that asked, and ends with it', async () => {
  await openApp('/pages/index/index', 'operation')
  const asking = openPage('/pages/common/contract/index')!
  const answer = showModal({ content: '确定删除？' })
  showLoading('请稍候')
  await expect.element(page.getByText('确定删除？')).toBeVisible()
  openPage('/pages/common/contract/index')
  await expect.element(page.getByText('确定删除？')).not.toBeInTheDocument()
  // This promise never settles, so the mask can only go when its page does.
  const work = masked(new Promise(() => {}), '另一个')
  await expect.element(page.getByText('另一个')).toBeVisible()
  // Closes the covered page from below the top one. Its question is then answered with false, as
  // if the user had declined.
  closePage(asking)
  expect(await answer).toBe(false)
  goBack()
  await expect.element(page.getByText(/请稍候|另一个/)).not.toBeInTheDocument()
  void work
})

test('a change that succeeds after the user went back closes the pages about what is done', async () => {
  await openApp('/pages/index/index', 'operation')
  const home = topPage.value
  openPage('/pages/common/contract/index')
  // Does nothing until the form is submitted; only then does it become the resolver of that
  // request.
  let succeed = (_reply: object) => {}
  const form = defineComponent(() => {
    // Two pages are to close: the form and the one below. The user closes the form, so the late
    // answer has just one left to close, which leads home.
    const { submit } = useSubmit(() => new Promise<never>(resolve => (succeed = resolve as never)), { back: 2 })
    return () => h('button', { onClick: () => submit() }, '提交')
  })
  const opened = openPage('/pages/common/contract/index')!
  // The page's own component arrives after opening, so the test waits for it before putting the
  // small form in its place.
  await eventually(() => expect(opened.component.value).toBeDefined())
  opened.component.value = form
  await page.top().getByText('提交').click()
  userGoesBack()
  expect(topPage.value).not.toBe(home)
  succeed({ data: { code: 0 } })
  await eventually(() => expect(topPage.value).toBe(home))
})

test('who went back before an answer came is not taken to the page that it would have opened', async () => {
  const count = '/firstPage/queryStatisticByAgentId'
  // The first count fails, so the page has no figure in hand and the button has to ask again. That
  // second answer is the one held back.
  await trouble(count, { status: 500 })
  await openApp('/pages/index/index', 'operation')
  const home = topPage.value
  openPage('/pages/common/authManage/index')
  await eventually(async () => expect(await sentTo(count)).toHaveLength(1))
  await trouble(count)
  const answer = holdAnswer('post', count)
  await page.top().getByRole('button', { name: '+添加' }).click()
  userGoesBack()
  // Releases the held answer only after the user has left the page that asked.
  await answer()
  expect(topPage.value).toBe(home)
})
