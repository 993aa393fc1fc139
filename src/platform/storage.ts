// Values that outlive the app's run. Records are kept as JSON.

/** What several pages keep and read, by its key; the app's own stands in storedValues.ts. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Stored {}

/** Reads JSON that came from outside; nothing when it is none. */
export function parseJson<T>(text: string, reviver?: Parameters<typeof JSON.parse>[1]): T | undefined {
  try {
    return JSON.parse(text, reviver) as T
  } catch {
    return undefined
  }
}

/** A value that one piece alone reads and writes, so that nobody else needs its key. */
export const ownValue = <Value>(key: string) => ({
  read(): Value | undefined {
    const text = localStorage.getItem(key)
    return text === null ? undefined : parseJson<Value>(text)
  },
  write(value?: Value) {
    if (value === undefined) localStorage.removeItem(key)
    else localStorage.setItem(key, JSON.stringify(value))
  },
})

export const getStored = <Key extends keyof Stored>(key: Key) => ownValue<Stored[Key]>(key).read()
export const store = <Key extends keyof Stored>(key: Key, value: Stored[Key] | undefined) =>
  ownValue<Stored[Key]>(key).write(value)

export const removeStored = (key: keyof Stored) => localStorage.removeItem(key)
export const clearStored = () => localStorage.clear()
