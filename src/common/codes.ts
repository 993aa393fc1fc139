// A code says how something stands or of which kind it is. Pages compare codes as numbers, but old records hold some as
// text, "1" for 1. They turn into numbers as they arrive, and into text again when their record goes back.

/** Ids, numbers of things and telephones are no codes; two of these are, in spite of their names. */
const isCode =
  /(state|status|type|flag|mode|theme)$|^(gender|online|announce|hardwarePosition|installScenes|deductMethod|departAuditSwitch|typeId|supervisorId)$/i

type Fields = Record<string, unknown>
/** Where text has come, by record and field. */
const texts = new Set<string>()
const place = ({ id }: Fields, name: string) => `${id as string} ${name}`

/** For JSON.parse. */
export function readCode(this: Fields, name: string, value: unknown) {
  if (typeof value !== 'string' || !isCode.test(name) || !/^(-?[1-9]\d?|0)$/.test(value)) return value
  if (this.id !== undefined) texts.add(place(this, name))
  return Number(value)
}

/** For JSON.stringify. */
function writeCode(this: Fields, name: string, value: unknown) {
  return typeof value === 'number' && texts.has(place(this, name)) ? String(value) : value
}

/** What is sent, with the codes as they came. */
export const asTheyCame = (sent: unknown): unknown =>
  texts.size && sent ? JSON.parse(JSON.stringify(sent, writeCode)) : sent
