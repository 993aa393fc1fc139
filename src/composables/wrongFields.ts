// A field leaves alone what was typed. Its attribute data-wrong says what is wrong with that, and useSubmit sends nothing
// before it is mended.
import { getCurrentInstance, inject } from 'vue'
import { nameField } from '@/framework/dialogs'
import { pageKey } from '@/framework/page'

export interface Limits {
  label?: string
  min?: number
  max?: number
  /** How many there may be; none in a whole number. */
  decimals?: number
}

/** What is wrong with a number, in words. Whether there must be one is the form's business. */
export function wrongNumber(value: unknown, { label = '', min = 0, max = Infinity, decimals = 0 }: Limits) {
  const typed = String(value ?? '')
  const [isNumber, places = ''] = /^-?\d+(?:\.(\d+))?$/.exec(typed) ?? []
  if (!typed || (isNumber && places.length <= decimals && Number(typed) >= min && Number(typed) <= max)) return
  const range = max < Infinity ? `${min}-${max}的` : min > -Infinity ? `不小于${min}的` : ''
  const most = decimals && decimals < Infinity ? `，最多${decimals}位小数` : ''
  return `${label}应为${range}${decimals ? '数字' : '整数'}${most}`
}

const entered = new WeakMap<object, Set<string>>()
/**
 * The numbers that the user has entered under a label. They are judged also where their field was drawn anew, or has moved
 * to another row; what came with a record goes back as it came.
 */
export function useEnteredNumbers(label: () => unknown) {
  const page = inject(pageKey, undefined) ?? {}
  const all = entered.get(page) ?? new Set()
  entered.set(page, all)
  const named = (value: unknown) => `${String(label())} ${String(value)}`
  return { enter: (value: unknown) => void all.add(named(value)), isEntered: (value: unknown) => all.has(named(value)) }
}

/** Brings the first field in which something is wrong into sight, and gives the words for it. */
export function wrongIn(place?: Element | null) {
  const field = place?.querySelector<HTMLElement>('[data-wrong]')
  if (field) nameField(field)
  return field?.dataset.wrong
}

/** The same for what a component draws. */
export function useWrongField() {
  const part = getCurrentInstance()!.proxy!
  return () => {
    const root = part.$el as Node
    // With several roots it shares its place with others.
    return wrongIn(root instanceof Element ? root : root.parentElement)
  }
}
