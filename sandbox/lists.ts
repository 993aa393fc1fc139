// Pages, filters and searches of the stand-ins' lists.

type Row = Record<string, unknown>

export function pageOf<T>(
  rows: T[],
  { page = 1, rows: size = 10 }: { page?: number | string; rows?: number | string },
) {
  const from = (Number(page) - 1) * Number(size)
  return {
    page: Number(page),
    records: rows.length,
    total: Math.ceil(rows.length / Number(size)),
    rows: rows.slice(from, from + Number(size)),
  }
}

/** Whether a row's field equals what was asked for; what is absent, empty or one of the "all" values asks nothing. */
export const fits = (value: unknown, wanted: unknown, ...all: unknown[]) =>
  wanted === undefined || wanted === null || wanted === '' || all.includes(wanted) || String(value) === String(wanted)

export const contains = (row: object, word: unknown, ...fields: string[]) =>
  !word || fields.some(field => String((row as Row)[field] ?? '').includes(String(word)))

/** Whether a moment lies within a range of days, of which either end may be open. */
export const within = (time: number | undefined, start?: string, end?: string) =>
  (!start || (time !== undefined && time >= new Date(`${start}T00:00`).getTime())) &&
  (!end || (time !== undefined && time <= new Date(`${end}T23:59:59`).getTime()))
