import { computed, ref, watch } from 'vue'

/** Those whose ids stand in a text, with commas between them. */
export const namedIn = <Thing extends { id: number | string }>(ids: string, things: readonly Thing[]) =>
  things.filter(({ id }) => ids.split(',').includes(String(id)))

/** Things of which the user ticks some. When others come in their place, these bring their own ticks. */
export function useTicks<Thing extends { id: number | string }>(
  things: () => readonly Thing[],
  ticked: () => readonly Thing[] = () => [],
) {
  const ids = ref(new Set<number | string>())
  const tick = (some: readonly Thing[]) => void (ids.value = new Set(some.map(({ id }) => id)))
  watch(things, () => tick(ticked()), { immediate: true })

  const isChosen = ({ id }: Thing) => ids.value.has(id)
  const chosen = computed(() => things().filter(isChosen))
  const all = computed({
    get: () => !!things().length && chosen.value.length === things().length,
    set: on => tick(on ? things() : []),
  })
  function toggle(thing: Thing) {
    if (!ids.value.delete(thing.id)) ids.value.add(thing.id)
  }
  return { chosen, all, isChosen, toggle }
}
