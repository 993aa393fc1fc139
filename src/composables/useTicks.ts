import { computed, ref, type Ref } from 'vue'
import { showToast } from '@/framework/dialogs'

/**
 * What the user has ticked, told apart by a key. It stays for the whole visit, also when a search or a filter hides it:
 * HiddenTicks names it then, and it is handed over with the rest.
 */
export function useTicks<Thing>(keyOf: (thing: Thing) => unknown, start: Thing[] | Ref<Thing[]> = []) {
  const chosen = ref(start) as Ref<Thing[]>
  const keysOf = (things: readonly Thing[]) => new Set(things.map(thing => String(keyOf(thing))))
  const keys = computed(() => keysOf(chosen.value))
  const isChosen = (thing: Thing) => keys.value.has(String(keyOf(thing)))
  function without(some: readonly Thing[]) {
    const gone = keysOf(some)
    return chosen.value.filter(thing => !gone.has(String(keyOf(thing))))
  }
  const toggle = (thing: Thing) => (chosen.value = isChosen(thing) ? without([thing]) : [...chosen.value, thing])
  return { keyOf, chosen, isChosen, toggle, without }
}
export type Ticks<Thing> = ReturnType<typeof useTicks<Thing>>

/**
 * Those of a complete list whose ids stand in a text, with commas between them. The user hears when some are there no
 * longer.
 */
export function namedIn<Thing extends { id: number | string }>(ids: string, all: readonly Thing[]) {
  const wanted = ids.split(',').filter(Boolean)
  const found = wanted.flatMap(wantedId => all.find(({ id }) => String(id) === wantedId) ?? [])
  const gone = wanted.length - found.length
  if (gone) showToast(`已选择的${gone}项已不存在`)
  return found
}
