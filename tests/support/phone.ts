// Lets the app believe that it runs on a phone whose plug-ins answer as a test says. A test file imports android.ts
// or ios.ts before anything of the app.

// Plug-ins take and give as many shapes as they have methods.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Method = (options: any) => unknown
const names = [
  'App',
  'AppPackages',
  'Camera',
  'Device',
  'Filesystem',
  'Geolocation',
  'NativeSettings',
  'PushNotifications',
]

/** By plug-in and method; what stands not here answers with an empty record. */
export const plugins: Record<string, Record<string, Method> | undefined> = {}

export function runOn(name: 'android' | 'ios') {
  const methods = { find: () => ({ rtype: 'promise' }) }
  Object.assign(window, {
    CapacitorCustomPlatform: { name },
    Capacitor: {
      PluginHeaders: names.map(name => ({ name, methods })),
      nativePromise: async (plugin: string, method: string, options: unknown) =>
        (await plugins[plugin]?.[method]?.(options)) ?? {},
    },
  })
}
