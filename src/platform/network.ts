// Whether and how the phone is connected.

interface Connection {
  type?: string
  effectiveType?: string
}

/** "none" without a network; else what the system tells, such as "wifi" or "4g". */
export function networkType() {
  if (!navigator.onLine) return 'none'
  const { connection } = navigator as Navigator & { connection?: Connection }
  return connection?.type === 'cellular' ? (connection.effectiveType ?? 'cellular') : (connection?.type ?? 'unknown')
}
