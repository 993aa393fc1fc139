// The initial under which a name stands in a list, read off the language's own sorting by pinyin.
const byPinyin = new Intl.Collator('zh-u-co-pinyin')
const letters = 'ABCDEFGHJKLMNOPQRSTWXYZ'
/** The first character of each of these letters; no reading begins with I, U or V. */
const firsts = [...'阿八嚓哒妸发旮哈丌咔垃呣拏噢妑七呥仨他屲夕丫帀']
/** Names of places read these otherwise than the sorting does: 长沙, 重庆, 番禺, 厦门, 校园. */
const inPlaces: Record<string, string> = { 长: 'C', 重: 'C', 番: 'P', 厦: 'X', 校: 'X' }

/** "A" to "Z", or "#" for a name that begins with a digit or a sign. */
export function initialOf(name?: string | null) {
  const [first = ''] = name?.trim() ?? ''
  if (/[a-z]/i.test(first)) return first.toUpperCase()
  if (!/\p{Script=Han}/u.test(first)) return '#'
  return inPlaces[first] ?? letters[firsts.filter(start => byPinyin.compare(start, first) <= 0).length - 1] ?? '#'
}

/** Puts rows under the initials of their names: what has none comes first, the letters as they appear. */
export function byInitial<Row>(rows: readonly Row[], name: (row: Row) => string | null | undefined) {
  const groups = new Map<string, Row[]>([['#', []]])
  for (const row of rows) {
    const initial = initialOf(name(row))
    if (!groups.has(initial)) groups.set(initial, [])
    groups.get(initial)!.push(row)
  }
  return [...groups].filter(([, rows]) => rows.length)
}
