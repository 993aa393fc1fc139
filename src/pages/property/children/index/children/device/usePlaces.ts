// Narrows a site to a building, a floor and a restroom, one after the other.
import { computed, ref } from 'vue'
import type { Choice } from '@/common/choices'
import { dataOf, get, post, type Envelope } from '@/common/commonRequest'
import { rowsIn } from '@/composables/useRows'
import { direct } from '@/common/services'
import { showToast } from '@/framework/dialogs'
import { addressOf } from '@/framework/pages'

type Choices = Envelope<Choice[] | null>

export function usePlaces(districtId: number | string) {
  /** By level; nothing stands for all. */
  const picked = ref<(Choice | undefined)[]>([])
  const offered = ref<Choice[][]>([])
  /** The level from which the user picks now. */
  const open = ref<number>()

  const buildingId = () => picked.value[0]?.key
  const levels = [
    { title: '楼座', ask: () => post<Choices>(addressOf(direct.property.buildMap, { districtId }), { districtId }) },
    {
      title: '楼层',
      missing: () => !picked.value[0] && '请先选择详细楼座',
      ask: () => get<Choices>(direct.property.floorMap, { buildingId: buildingId() }),
    },
    {
      title: '厕所',
      missing: () => !(picked.value[0] && offered.value[1]) && '请先选择楼座、楼层',
      ask: () =>
        get<Choices>(direct.property.toiletMap, { buildingId: buildingId(), floor: picked.value[1]?.value ?? '' }),
    },
  ]

  let question = 0
  /** What lies below belongs to the former choice. */
  async function show(level: number) {
    const { missing, ask } = levels[level]
    const text = missing?.()
    if (text) return showToast(text)
    const mine = ++question
    picked.value = picked.value.slice(0, level + 1)
    offered.value = offered.value.slice(0, level)
    open.value = level
    const choices = rowsIn(await dataOf(ask()))
    if (mine === question) offered.value[level] = choices
  }
  function pick(choice?: Choice) {
    const level = open.value ?? 0
    picked.value = [...picked.value.slice(0, level), choice]
    offered.value = offered.value.slice(0, level + 1)
    open.value = undefined
  }

  const titles = computed(() => levels.map(({ title }, level) => picked.value[level]?.value ?? title))
  const place = computed(() => ({
    buildingId: buildingId(),
    floor: picked.value[1]?.value,
    toiletId: picked.value[2] && Number(picked.value[2].key),
  }))
  return { levels, titles, picked, offered, open, show, pick, place }
}
