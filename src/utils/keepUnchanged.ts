type Fields = Record<string, unknown>
const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null

/** The new value, with all parts of the former in it that are still the same: for these nothing is drawn again. */
export function keepUnchanged<T>(former: unknown, next: T): T {
  if (!isRecord(former) || !isRecord(next) || Array.isArray(former) !== Array.isArray(next)) return next
  const merged = (Array.isArray(next) ? [] : {}) as Fields
  for (const [name, value] of Object.entries(next)) merged[name] = keepUnchanged(former[name], value)
  const names = Object.keys(merged)
  const same = names.length === Object.keys(former).length && names.every(name => merged[name] === former[name])
  return (same ? former : merged) as T
}
