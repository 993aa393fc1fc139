// Reports and logs say what was sent, but never a secret: passwords, SMS codes, identity and bank numbers.

const secret = /^(\w*password|randCode|idcard|accountNo)$/i
const blank = '***'

/** A copy of a record with its secret fields blanked, however deep they lie. */
export function withoutSecrets(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutSecrets)
  if (!value || typeof value !== 'object') return value
  return Object.fromEntries(
    Object.entries(value).map(([name, field]) => [name, secret.test(name) && field ? blank : withoutSecrets(field)]),
  )
}

/** An address with the secret values of its query blanked. */
export const addressWithoutSecrets = (address: string) =>
  address.replace(/([?&])([^=&#]+)=([^&#]+)/g, (all, sign, name) =>
    secret.test(name) ? `${sign}${name}=${blank}` : all,
  )
