import type { CapacitorConfig } from '@capacitor/cli'

const config: CapacitorConfig = {
  appId: 'com.velmora.clean',
  appName: 'Velmora保洁',
  webDir: 'dist',
  // The servers speak plain http and ws, and don't know the question that a browser asks before a request with headers
  // of its own. So the shell's HTTP client takes the place of the browser's, under XMLHttpRequest and fetch: requests,
  // uploads and downloads alike. The page itself comes over http, since only then may it open ws addresses.
  plugins: { CapacitorHttp: { enabled: true } },
  server: { androidScheme: 'http', cleartext: true },
  android: { adjustMarginsForEdgeToEdge: 'auto' },
}

export default config
