import type { Ref } from 'vue'
import type { Query } from '@/components/filters/filters'
import { onPullDown } from '@/framework/page'

/**
 * What was chosen in the filter but not applied goes out once the user pulls the list down. Not with its next page, whose
 * rows would belong to another question than those above them.
 */
export function useLateChoices(query: Ref<Query>) {
  let chosen: Query = {}
  onPullDown(() => Object.assign(query.value, chosen))
  return (values: Query) => (chosen = values)
}
