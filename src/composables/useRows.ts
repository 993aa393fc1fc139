import { computed } from 'vue'
import type { Envelope, Reply } from '@/common/commonRequest'
import { useLoader } from './useLoader'

/** What the servers send for a list may be nothing, or a lone record; its entries may be missing, too. */
export const rowsIn = <Row>(answer: readonly (Row | null)[] | null | undefined): Row[] =>
  Array.isArray(answer) ? answer.filter(row => row !== null && row !== undefined) : []

/**
 * A list that arrives whole. Until its first answer there are no rows at all; after it there may be none.
 */
export function useRows<Row>(
  ask: () => Promise<Reply<Envelope<Row[] | null>>>,
  options?: Parameters<typeof useLoader>[1],
) {
  const { data, ...loader } = useLoader(ask, options)
  const rows = computed(() => (data.value === undefined ? undefined : rowsIn(data.value)))
  return { rows, ...loader }
}
