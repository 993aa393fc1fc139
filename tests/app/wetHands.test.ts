// The app is used with wet hands and in bad light.
import { h, toHandlers, type VNode } from 'vue'
import { expect, test, vi } from 'vitest'
import { Button, Checkbox, Radio, Stepper, Switch } from '@/components/kit'
import { showActionSheet } from '@/framework/dialogs'
import { longPress } from '@/framework/gestures/longPress'
import { page, showInPage } from '../support/app'

// The third entry is a selector for the part that takes the tap. Without it the outermost element
// counts; the stepper needs it because its button is one part among several.
test.for<[what: string, content: () => VNode, find?: string]>([
  ['a small button', () => h('button', { style: 'width: 20px; height: 20px' }, '删')],
  ['a small button of the kit', () => h(Button, { size: 'mini', style: 'width: 20px' }, () => '删')],
  ['a switch', () => h(Switch, { modelValue: false, size: 20 })],
  ['one of some answers', () => h(Radio, { name: 1 }, () => '不限次数')],
  ['a tick box', () => h(Checkbox, () => '全部厕所')],
  ['a stepper', () => h(Stepper, { modelValue: 1 }), '[aria-label=增加]'],
])('%s takes taps on 44 px', async ([, content, find = '.target > *']) => {
  // The margin of 60 px keeps the points that are tried beside the target inside the window, where
  // `elementFromPoint` can find something.
  await showInPage(() => h('div', { class: 'target', style: 'display: inline-block; margin: 60px' }, content()))
  await expect.poll(() => document.querySelector(find)).not.toBeNull()
  const target = document.querySelector(find)!
  const { left, top, width, height } = target.getBoundingClientRect()
  // Distances count from the middle of the target, not from its edge. A hit on something inside it
  // counts too, and so does one on a pseudo-element, which is reported as the element it belongs
  // to.
  const reached = (across: number, down: number) =>
    target.contains(document.elementFromPoint(left + width / 2 + across, top + height / 2 + down))
  // 44 px reach 22 px from the middle to each side, so 21 px lies just within. Two opposite
  // corners cover the four sides.
  for (const [across, down] of [
    [-21, -21],
    [21, 21],
  ])
    expect(reached(across, down)).toBe(true)
  // 30 px away the target must have ended, or it would take the taps meant for its neighbour.
  expect(reached(0, 30)).toBe(false)
})

test.for([
  ['trembles', 5, 1],
  ['pulls the page', 30, 0],
] as const)('a finger that rests and %s by %i px counts as %i long presses', async ([, down, presses]) => {
  const press = vi.fn()
  await showInPage(() => h('button', toHandlers(longPress(press)), '厕位'))
  const button = page.top().getByText('厕位')
  await expect.element(button).toBeVisible()
  // Replaced after the button has shown and before the finger comes down, so that the timer of the
  // press is one the test can move on.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  for (const [type, clientY] of [
    ['pointerdown', 100],
    ['pointermove', 100 + down],
  ] as const)
    button.element().dispatchEvent(new PointerEvent(type, { clientY, bubbles: true }))
  // No `pointerup` is sent: the press counts while the finger still rests.
  vi.advanceTimersByTime(600)
  expect(press).toHaveBeenCalledTimes(presses)
})

test('the finger that opened a sheet by resting leaves it open', async () => {
  const chosen = vi.fn()
  const press = longPress(async () => chosen(await showActionSheet(['删除'])))
  await showInPage(() => h('button', toHandlers(press), '厕位'))
  const button = page.top().getByText('厕位')
  await expect.element(button).toBeVisible()
  const { x, y } = button.element().getBoundingClientRect()
  // `detail: 1` marks the click as one made by a pointer; an event built without it has 0, like a
  // click from the keyboard.
  const place = { clientX: x + 5, clientY: y + 5, bubbles: true, detail: 1 }
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  button.element().dispatchEvent(new PointerEvent('pointerdown', { ...place, pointerType: 'mouse' }))
  vi.advanceTimersByTime(600)
  vi.useRealTimers()
  await expect.element(page.getByRole('button', { name: '删除' })).toBeVisible()
  // Looks up what lies at that place at the moment of the click. The button was there when the
  // finger came down, but the sheet may cover it by now.
  const click = () =>
    document.elementFromPoint(place.clientX, place.clientY)!.dispatchEvent(new MouseEvent('click', place))
  click()
  await new Promise(requestAnimationFrame)
  // `chosen` hears the result of the sheet when it closes, so silence means that it is still open.
  expect(chosen).not.toHaveBeenCalled()
  // The next tap beside it closes it.
  dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'mouse' }))
  click()
  await expect.poll(() => chosen.mock.calls).toEqual([[-1]])
})

/** Brightness as WCAG 2 measures it. */
function brightness(colour: string) {
  // Reads the pairs of digits at 1, 3 and 5, so the colour must be written as `#rrggbb`. White
  // comes to 1 and black to 0.
  const [red, green, blue] = [1, 3, 5].map(at => {
    const part = parseInt(colour.slice(at, at + 2), 16) / 255
    return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}
const token = (name: string) => {
  const value = getComputedStyle(document.documentElement).getPropertyValue(`--${name}`).trim()
  // Doubles the digits of a short colour, `#abc` becoming `#aabbcc`, because `brightness` reads
  // pairs.
  return value.length === 4 ? value.replace(/[^#]/g, '$&$&') : value
}

test.for<[text: string, ground: string, least: number]>([
  ['text-quiet', 'ground', 4.5],
  ['text-quiet', 'tint', 4.5],
  ['accent-text', 'tint', 4.5],
  ['danger', 'ground', 4.5],
  ['ok', 'ground', 4.5],
  // Captions, which are white and large.
  ['button', 'white', 3],
])('%s can be read on %s', ([text, ground, least]) => {
  // The first colour has to be the darker one. White captions on a button are therefore listed the
  // other way round, with the button as the text. Black and white would give 1.05 / 0.05 = 21.
  const [dark, light] = [token(text), ground === 'white' ? '#ffffff' : token(ground)].map(brightness)
  expect((light + 0.05) / (dark + 0.05)).toBeGreaterThanOrEqual(least)
})
