// Messages between pages by name. A page that listens stops with its end.
import { onScopeDispose } from 'vue'

/** Names with their payloads; the app's own stand in appEvents.ts. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface AppEvents {}

type Listener<Name extends keyof AppEvents> = (payload: AppEvents[Name]) => unknown
const listeners = new Map<keyof AppEvents, Set<Listener<never>>>()

/** Tells all who listen; false when nobody does. */
export function emit<Name extends keyof AppEvents>(
  name: Name,
  ...payload: AppEvents[Name] extends void ? [] : [AppEvents[Name]]
) {
  const hearers = [...(listeners.get(name) ?? [])]
  for (const listener of hearers) (listener as (payload?: unknown) => unknown)(payload[0])
  return hearers.length > 0
}

/** Listens until the returned function is called. */
export function listen<Name extends keyof AppEvents>(name: Name, listener: Listener<Name>) {
  const all = listeners.get(name) ?? new Set()
  listeners.set(name, all.add(listener))
  return () => void all.delete(listener)
}

/** Listens as long as the page or widget lives. */
export function useEvent<Name extends keyof AppEvents>(name: Name, listener: Listener<Name>) {
  onScopeDispose(listen(name, listener))
}
