// The app is used with wet hands and in bad light.
import { h } from 'vue'
import { expect, test } from 'vitest'
import { page, showInPage } from '../support/app'

test('a small button takes taps on 44 px', async () => {
  await showInPage(() =>
    h('div', { style: 'padding: 60px' }, h('button', { style: 'width: 20px; height: 20px' }, '删')),
  )
  const button = page.top().getByText('删').element()
  const { left, top } = button.getBoundingClientRect()
  const reached = (across: number, down: number) => document.elementFromPoint(left + 10 + across, top + 10 + down)
  for (const [across, down] of [
    [-21, -21],
    [21, 21],
  ])
    expect(reached(across, down)).toBe(button)
  expect(reached(30, 0)).not.toBe(button)
})

/** Brightness as WCAG 2 measures it. */
function brightness(colour: string) {
  const [red, green, blue] = [1, 3, 5].map(at => {
    const part = parseInt(colour.slice(at, at + 2), 16) / 255
    return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}
const token = (name: string) => {
  const value = getComputedStyle(document.documentElement).getPropertyValue(`--${name}`).trim()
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
  const [dark, light] = [token(text), ground === 'white' ? '#ffffff' : token(ground)].map(brightness)
  expect((light + 0.05) / (dark + 0.05)).toBeGreaterThanOrEqual(least)
})
