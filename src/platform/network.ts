// Whether and how the phone is connected, and how long it waits for an answer.
import { system } from './system'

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

/** Ends a request. The phone's own HTTP client, which sits under the browser's there, never gives up by itself. */
export function giveUpAfter(ms: number) {
  if ('timeout' in AbortSignal) return AbortSignal.timeout(ms)
  // Older web views leave that to the app.
  const ended = new AbortController()
  setTimeout(() => ended.abort(), ms)
  return ended.signal
}

/**
 * Headers of a GET that changes something. An Android phone sends a GET again by itself when a kept connection breaks; this
 * one is for its shell, which gives the request a connection of its own. No server sees it.
 */
export const sentOnce: Record<string, string> = system === 'android' ? { 'x-change': '1' } : {}
