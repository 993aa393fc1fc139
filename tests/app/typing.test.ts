// The keyboard takes half of the window; the field in use stays in sight.
import { h } from 'vue'
import { afterEach, expect, test } from 'vitest'
import FootButton from '@/components/forms/FootButton.vue'
import { page, showInPage } from '../support/app'

// The test shrinks the window, so its size is put back here, which also happens when an
// expectation fails.
afterEach(() => page.viewport(375, 812))

test('the keyboard covers neither the field in use nor does the foot of the page', async () => {
  await showInPage(() => [
    h('div', { style: 'height: 600px' }),
    h('input', { 'aria-label': '备注' }),
    h(FootButton, () => '提交'),
  ])
  const field = page.top().getByLabelText('备注')
  await field.click()
  await page.viewport(375, 420)
  const submit = page.top().getByText('提交')
  // The resize is followed by scrolling that takes time, hence the poll. The 600 px block alone
  // would leave the field below the 420 px that remain.
  await expect.poll(() => field.element().getBoundingClientRect().bottom).toBeLessThan(420)
  expect(submit.element().getBoundingClientRect().top).toBeGreaterThan(field.element().getBoundingClientRect().bottom)
  const { left, top } = field.element().getBoundingClientRect()
  // Its edges don't tell whether something lies over the field; a hit test 5 px inside its corner
  // does.
  expect(document.elementFromPoint(left + 5, top + 5)).toBe(field.element())
})
