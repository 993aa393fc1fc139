import { inject, watch } from 'vue'
import { pageKey } from '@/framework/page'

/**
 * Tabs that scroll with their page, and yet keep each its own place. It is noted as the user scrolls: once another tab
 * is there, the page has already moved.
 */
export function useTabPlaces(current: () => string | number) {
  const { scroller } = inject(pageKey)!
  const places: Record<string | number, number> = {}
  const note = () => void (places[current()] = scroller.value!.scrollTop)
  watch(
    scroller,
    (area, _, onCleanup) => {
      area?.addEventListener('scroll', note, { passive: true })
      onCleanup(() => area?.removeEventListener('scroll', note))
    },
    { immediate: true },
  )
  watch(current, tab => scroller.value?.scrollTo(0, places[tab] ?? 0), { flush: 'post' })
}
