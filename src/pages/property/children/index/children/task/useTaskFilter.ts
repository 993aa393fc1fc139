// What narrows the list of tasks. Floors are offered for the chosen buildings, restrooms for the chosen floors.
import { reactive } from 'vue'
import { get, succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { useAskAgain } from '@/composables/useAskAgain'
import { rowsIn } from '@/composables/useRows'
import { showToast } from '@/framework/dialogs'

interface Choice {
  id: string
  title: string
}
export interface Chip {
  title: string
  choices: Choice[]
  /** Ids, in the order of the choices. */
  chosen: string[]
  /** Counts the questions for its choices: a late answer to an older one is dropped. */
  asked: number
}
/** By these the servers know floors. */
export const titlesOf = ({ choices, chosen }: Chip) =>
  choices.flatMap(({ id, title }) => (chosen.includes(id) ? [title] : []))
const chip = (title: string): Chip => ({ title, choices: [], chosen: [], asked: 0 })

export function useTaskFilter(districtId?: number | string) {
  const chips = reactive({
    buildings: chip('楼座'),
    floors: chip('楼层'),
    toilets: chip('场所'),
    types: chip('任务类'),
  })
  type Kind = keyof typeof chips
  /** Chips whose choices hang on those of another. */
  const below: Partial<Record<Kind, Kind[]>> = { buildings: ['floors', 'toilets'], floors: ['toilets'] }

  function clear(kind: Kind) {
    const { title, asked } = chips[kind]
    Object.assign(chips[kind], chip(title), { asked: asked + 1 })
  }
  /** Fills a chip; what was chosen stays so, once, where its title is still offered. */
  async function offer<Row>(
    kind: Kind,
    ask: Promise<Reply<Envelope<Row[] | null>>>,
    choiceOf: (row: Row, nth: number) => [id: unknown, title: string],
  ) {
    const one = chips[kind]
    const mine = ++one.asked
    const reply = await ask
    if (mine !== one.asked) return false
    if (!succeeded(reply)) return (showToast(reply.data.err || '加载失败'), false)
    const chosen = new Set(titlesOf(one))
    one.choices = rowsIn(reply.data.data).map((row, nth) => {
      const [id, title] = choiceOf(row, nth)
      return { id: String(id), title }
    })
    one.chosen = one.choices.flatMap(({ id, title }) => (chosen.delete(title) ? [id] : []))
    return true
  }

  const needBuildings = useAskAgain(async () => {
    if (!chips.buildings.choices.length)
      await offer<{ id: number; name: string }>(
        'buildings',
        get(direct.assignment.queryBuildingByDistrictId, { districtId }),
        ({ id, name }) => [id, name],
      )
  })
  const needTypes = useAskAgain(async () => {
    if (!chips.types.choices.length)
      await offer<{ id: number; content: string }>(
        'types',
        get(direct.assignment.getAssignmentType),
        ({ id, content }) => [id, content],
      )
  })
  /** Asks for the choices that hang on no others, where they are not there yet. */
  function load() {
    void needBuildings()
    void needTypes()
  }
  if (districtId) load()

  async function offerFloors() {
    const buildings = chips.buildings.chosen.join(',')
    const ask = get<Envelope<string[] | null>>(direct.assignment.queryFloorsByBuildings, { buildings })
    // Several buildings may have the same.
    if (await offer('floors', ask, (label, nth) => [nth, label])) clear('toilets')
  }
  const floorLabels = () => [...new Set(titlesOf(chips.floors))]
  function offerToilets() {
    chips.toilets.chosen = []
    const [buildings, floors] = [chips.buildings.chosen.join(','), floorLabels().join(',')]
    const ask = get<Envelope<{ id: number; no: string }[] | null>>(direct.assignment.queryToiletsByAssignment, {
      buildings,
      floors,
    })
    return offer('toilets', ask, ({ id, no }) => [id, no])
  }

  function reset(kind: Kind) {
    chips[kind].chosen = []
    below[kind]?.forEach(clear)
  }
  async function toggle(kind: Kind, id: string) {
    const one = chips[kind]
    const chosen = one.chosen.includes(id) ? one.chosen.filter(other => other !== id) : [...one.chosen, id]
    one.chosen = one.choices.flatMap(choice => (chosen.includes(choice.id) ? [choice.id] : []))
    if (!one.chosen.length) reset(kind)
    else if (kind === 'buildings') await offerFloors()
    else if (kind === 'floors') await offerToilets()
  }

  /** As the lists of tasks are asked for. */
  const query = () => ({
    buildingIds: chips.buildings.chosen,
    toiletIds: chips.toilets.chosen,
    floors: floorLabels(),
    typeIds: chips.types.chosen,
  })
  return { chips, load, toggle, reset, query }
}
export type TaskFilter = ReturnType<typeof useTaskFilter>
