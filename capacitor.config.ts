import { existsSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'
import { browserslist, dependencies } from './package.json'

// Without the push service's settings its plug-in would end the app at the start.
const canPush = existsSync('google-services.json')
const plugins = Object.keys(dependencies).filter(name => canPush || name !== '@capacitor/push-notifications')

// The oldest web views that the app serves stand in package.json, as "chrome 93". What they lack, the build rewrites,
// and tsconfig's "lib" does not know.
const [, oldestWebView] = browserslist[0].split(' ')

const config: CapacitorConfig = {
  appId: 'com.velmora.clean',
  appName: 'Velmora保洁',
  webDir: 'dist',
  // The servers speak plain http and ws, and don't know the question that a browser asks before a request with headers
  // of its own. So the shell's HTTP client takes the place of the browser's, under XMLHttpRequest and fetch: requests,
  // uploads and downloads alike. The page itself comes over http, since only then may it open ws addresses.
  plugins: {
    CapacitorHttp: { enabled: true },
    // MainActivity.java keeps the page clear of the system's bars.
    SystemBars: { style: 'LIGHT', insetsHandling: 'disable' },
  },
  server: { androidScheme: 'http', cleartext: true, errorPath: 'outdated.html' },
  android: { includePlugins: plugins, minWebViewVersion: Number(oldestWebView) },
}

export default config
