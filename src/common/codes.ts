// A code says how something stands or of which kind it is. Pages compare codes as numbers, but old records hold some as
// text, "1" for 1. They turn into numbers as they arrive, and into text again when their record goes back,
// unless the user has changed them.

/** Ids, numbers of things and telephones are no codes; two of these are, in spite of their names. */
const codes = [
  /([sS]tate|[sS]tatus|[tT]ype|[fF]lag|[mM]ode|[tT]heme|Button)$|^is[A-Z]/,
  /^(gender|online|announce|renewed|hardwarePosition|installScenes|deductMethod|marketingMethod|departAuditSwitch|typeId|supervisorId)$/,
]
const isCode = (name: string) => codes.some(names => names.test(name))

type Fields = Record<string, unknown>
/** What has come as text, by record and field. */
const texts = new Map<string, string>()
const place = ({ id }: Fields, name: string) => `${id as string} ${name}`

/** For JSON.parse. */
export function readCode(this: Fields, name: string, value: unknown) {
  const isText = typeof value === 'string' && /^(-?[1-9]\d?|0)$/.test(value)
  if (!(isText || typeof value === 'number') || !isCode(name)) return value
  if (isText && this.id !== undefined) texts.set(place(this, name), value)
  // It has been stored anew, or belongs to a record of another kind.
  else texts.delete(place(this, name))
  return Number(value)
}

/** For JSON.stringify. */
function writeCode(this: Fields, name: string, value: unknown) {
  return typeof value === 'number' && texts.get(place(this, name)) === String(value) ? String(value) : value
}

/** What is sent, with the codes as they came. */
export const asTheyCame = (sent: unknown): unknown =>
  texts.size && sent ? JSON.parse(JSON.stringify(sent, writeCode)) : sent
