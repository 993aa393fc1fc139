// Lets the app believe that it runs on a phone whose plug-ins answer as a test says. A test file imports android.ts
// or ios.ts before anything of the app.

// Plug-ins take and give as many shapes as they have methods.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Method = (options: any) => unknown
const names = [
  'Album',
  'App',
  'AppLauncher',
  'AppPackages',
  'BluetoothLe',
  'Camera',
  'Device',
  'FileViewer',
  'Filesystem',
  'Geolocation',
  'NativeSettings',
  'Payment',
  'PushNotifications',
  'Share',
  'SystemBars',
  'Wifi',
]

/** By plug-in and method; what stands not here answers with an empty record. */
export const plugins: Record<string, Record<string, Method> | undefined> = {}

const listeners = new Map<unknown, string>()
/** Tells the app an event of the phone, such as a press on its "back" key. */
export function happens(event: string, data: object = {}) {
  for (const [listener, name] of [...listeners]) if (name === event) (listener as (data: object) => void)(data)
}

/** By these the shell's own script knows its system. */
const signs = { android: { androidBridge: {} }, ios: { webkit: { messageHandlers: { bridge: {} } } } }

export function runOn(name: 'android' | 'ios') {
  const listening = ['addListener', 'removeListener']
  const methods = {
    find: (isAsked: (method: { name: string }) => boolean) =>
      listening.some(name => isAsked({ name })) ? {} : { rtype: 'promise' },
  }
  Object.assign(window, signs[name], {
    Capacitor: {
      PluginHeaders: names.map(name => ({ name, methods })),
      nativePromise: async (plugin: string, method: string, options: unknown) =>
        (await plugins[plugin]?.[method]?.(options)) ?? {},
      nativeCallback(_: string, method: string, { eventName }: { eventName: string }, listener: unknown) {
        if (method === 'addListener') listeners.set(listener, eventName)
        else listeners.delete(listener)
      },
    },
  })
}
