// Where a device hangs, from site to position. Each list belongs to the choices above it; what was held before stays
// chosen wherever a new list has it, too.
import { computed, reactive, ref } from 'vue'
import type { Choice } from '@/common/choices'
import { get, succeeded, type Envelope } from '@/common/commonRequest'
import { rowsIn } from '@/composables/useRows'
import { direct, service } from '@/common/services'
import { showToast } from '@/framework/dialogs'

type Key = Choice['key']
export type Level = 'districtId' | 'buildingId' | 'floor' | 'toiletId' | 'positionsId'
/** Empty where nothing is chosen. */
export type Place = Record<Level, Key>

interface LevelEntry {
  name: Level
  title: string
  url: string
  /** The choices to which its list belongs. */
  of: Level[]
}
const allLevels: LevelEntry[] = [
  { name: 'districtId', title: '站点', url: service.device.findAllDistrict, of: [] },
  { name: 'buildingId', title: '楼座', url: service.device.findBuildByDistrictId, of: ['districtId'] },
  { name: 'floor', title: '楼层', url: service.device.findFloorByBuildId, of: ['buildingId'] },
  { name: 'toiletId', title: '厕所', url: service.device.findToiletByBuild, of: ['buildingId', 'floor'] },
  { name: 'positionsId', title: '厕位', url: direct.maintain.findPositionsByToiletId, of: ['toiletId'] },
]
const nthOf = (level: Level) => allLevels.findIndex(({ name }) => name === level)

/** The row that takes a choice back. */
const none = '-1'
const chosen = (key?: Key | null) => !['', '0', none].includes(String(key ?? ''))
const find = (list: Choice[], key?: Key) => list.find(entry => String(entry.key) === String(key))

/** The place that a device's record tells; some records name the floor otherwise. */
export function placeOf(record: Partial<Place> & { floorName?: Key } = {}): Partial<Place> {
  const { districtId, buildingId, floor = record.floorName, toiletId, positionsId } = record
  return { districtId, buildingId, floor, toiletId, positionsId }
}

export interface CascadeOptions {
  /** The last level that can be chosen. */
  to?: Level
  /** From this level on, lists begin with a row that chooses nothing; those before it fall back on their first entry. */
  blankFrom?: Level
  /** Whether the device may hang at a site. It tells the user why not. */
  maySite?(site: Key): Promise<boolean>
}

export function useLocationCascade({ to = 'toiletId', blankFrom = 'floor', maySite }: CascadeOptions = {}) {
  const levels = allLevels.slice(0, nthOf(to) + 1)
  const place = reactive({}) as Place
  const lists = reactive({}) as Record<Level, Choice[]>
  let held: Partial<Place> = {}
  const listing = ref(false)
  const checking = ref(false)
  const busy = computed(() => listing.value || checking.value)
  /** The level whose list has not arrived. */
  const awaited = ref<Level>()
  /** The servers have said no; else its answer got lost. */
  let isRefused = false
  /** Where the device hangs so far. */
  let home: Partial<Place> = {}
  const isAtHome = () => String(place.toiletId) === String(home.toiletId)
  const failed = computed(() => !busy.value && !!awaited.value)
  const retry = async () => awaited.value && listFrom(nthOf(awaited.value))
  let question = 0
  let choice = 0
  clearFrom(0)

  function clearFrom(nth: number) {
    for (const { name } of allLevels.slice(nth)) {
      place[name] = ''
      lists[name] = []
    }
    listing.value = false
    awaited.value = undefined
    return ++question
  }

  /** Asks for a list as it is under some choices. */
  function ask({ url, of }: LevelEntry, under: Partial<Place>) {
    const query = Object.fromEntries(of.map(name => [name, under[name]]))
    return { about: Object.values(query).join(), reply: get<Envelope<Choice[] | null>>(url, query) }
  }

  /** Fetches the lists from a level down, as far as what is held leads. */
  async function listFrom(nth: number) {
    const mine = clearFrom(nth)
    listing.value = true
    // What is held at the start names the lists below, too: they come side by side, and count if it still holds.
    const gap = levels.findIndex(({ name }) => !chosen(held[name]))
    const early = nth ? [] : levels.slice(0, gap < 0 ? undefined : gap + 1).map(level => ask(level, held))
    for (const { reply } of early) reply.catch(() => {})
    try {
      for (const [index, level] of levels.slice(nth).entries()) {
        const { name, title, of } = level
        awaited.value = name
        isRefused = false
        // Who has chosen no other restroom leaves the device in its cubicle.
        if (name === 'positionsId' && isAtHome()) place[name] = home[name] ?? ''
        const isRight = early[index]?.about === of.map(name => place[name]).join()
        const reply = await (isRight ? early[index] : ask(level, place)).reply
        if (mine !== question) return
        isRefused = !succeeded(reply)
        if (isRefused) return showToast(reply.data.err || '加载失败')
        const found = rowsIn(reply.data.data)
        const blank = nthOf(name) < nthOf(blankFrom) || !found.length ? [] : [{ key: none, value: `请选择${title}` }]
        lists[name] = [...blank, ...found]

        const before = held[name]
        // A site that is gone must not silently become another one.
        const entry = find(lists[name], before) ?? (name === 'districtId' ? undefined : lists[name][0])
        const known = chosen(before) && !!entry && chosen(entry.key)
        const may = known && (name !== 'districtId' || !maySite || (await maySite(entry.key)))
        if (mine !== question) return
        awaited.value = undefined
        place[name] = may ? entry.key : ''
        if (!may) return
      }
    } finally {
      if (mine === question) listing.value = false
    }
  }

  let checks = 0
  async function check(site: Key) {
    const mine = ++checks
    checking.value = true
    // Another site may have been chosen since.
    return maySite!(site).finally(() => mine === checks && (checking.value = false))
  }
  async function choose(level: Level, key: Key): Promise<unknown> {
    const wanted = chosen(key) ? key : ''
    // Who chooses the same again wants the list that is missing. Rows also report what has just been filled in.
    if (String(wanted) === String(place[level])) return failed.value ? retry() : undefined
    const mine = ++choice
    if (level === 'districtId' && maySite && !(await check(key))) return
    if (mine !== choice) return
    held[level] = place[level] = wanted
    if (wanted) await listFrom(nthOf(level) + 1)
    else clearFrom(nthOf(level) + 1)
  }

  return {
    levels,
    place,
    lists,
    /** Lists are on their way. */
    busy,
    /** The servers look at another site; until they allow it, the lists belong to the former one. */
    checking,
    failed,
    /** The device has a cubicle, and the list that would name it got lost. */
    missesCubicle: () => failed.value && !isRefused && isAtHome() && chosen(home.positionsId),
    choose,
    /** Begins with what is known already. */
    fill(known: Partial<Place> = {}) {
      home = known
      held = { ...known }
      return listFrom(0)
    },
    retry,
    /** Takes a floor by its name, wherever it was picked. */
    takeFloor: (name: string) => choose('floor', find(lists.floor, name)?.key ?? none),
  }
}
