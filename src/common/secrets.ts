// Reports and logs say what was sent, but never a secret: passwords, SMS codes, identity and bank numbers, whole files.

const secret = /^(\w*password|randCode|idcard|identificationNumber|accountNo|fileBase64)$/i
const blank = '***'

/** A copy of a record with its secret fields blanked, however deep they lie. */
export function withoutSecrets(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutSecrets)
  if (!value || typeof value !== 'object') return value
  return Object.fromEntries(
    Object.entries(value).map(([name, field]) => [name, secret.test(name) && field ? blank : withoutSecrets(field)]),
  )
}

/** A record that travels in an address. */
function recordIn(value: string): unknown {
  try {
    const record: unknown = JSON.parse(decodeURIComponent(value))
    return typeof record === 'object' && record
  } catch {
    return false
  }
}

/** An address with the secret values of its query blanked, also those within records. */
export const addressWithoutSecrets = (address: string) =>
  address.replace(/([?&])([^=&#]+)=([^&#]+)/g, (all, sign, name, value) => {
    if (secret.test(name)) return `${sign}${name}=${blank}`
    const record = recordIn(value)
    return record ? `${sign}${name}=${encodeURIComponent(JSON.stringify(withoutSecrets(record)))}` : all
  })
