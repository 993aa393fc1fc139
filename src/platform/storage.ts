// Values that outlive the app's run. Records are kept as JSON.

/** Reads JSON that came from outside; nothing when it is none. */
export function parseJson<T>(text: string, reviver?: Parameters<typeof JSON.parse>[1]): T | undefined {
  try {
    return JSON.parse(text, reviver) as T
  } catch {
    return undefined
  }
}

export function getStored<T>(key: string): T | undefined {
  const text = localStorage.getItem(key)
  return text === null ? undefined : parseJson<T>(text)
}

export function store(key: string, value: unknown) {
  if (value === undefined) localStorage.removeItem(key)
  else localStorage.setItem(key, JSON.stringify(value))
}

export const removeStored = (key: string) => localStorage.removeItem(key)
export const clearStored = () => localStorage.clear()
