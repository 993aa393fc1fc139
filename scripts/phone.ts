// Makes the phone's project ready to open in Android Studio or, on a Mac, in Xcode; run it again after each change.
// What the shell's own template lacks lies in native/.
import { execFileSync } from 'node:child_process'
import { cpSync, existsSync, readFileSync, writeFileSync } from 'node:fs'
import { loadEnv } from 'vite'

const system = process.argv[2]
const npx = (...args: string[]) => execFileSync('npx', args, { stdio: 'inherit' })

function edit(file: string, change: (text: string) => string) {
  writeFileSync(file, change(readFileSync(file, 'utf8')))
}

npx('vite', 'build')
if (existsSync(system)) npx('cap', 'sync', system)
else npx('cap', 'add', system)

const { version, versionCode } = JSON.parse(readFileSync('package.json', 'utf8'))
if (system === 'android') {
  cpSync('native/android', 'android/app/src/main', { recursive: true })
  if (existsSync('google-services.json')) cpSync('google-services.json', 'android/app/google-services.json')
  edit('android/app/build.gradle', gradle =>
    gradle
      .replace(/versionCode .*/, `versionCode ${versionCode}`)
      .replace(/versionName .*/, `versionName "${version}"`),
  )
  // The payment apps' own part in a payment.
  for (const part of [
    'com.tencent.mm.opensdk:wechat-sdk-android:6.8.0',
    'com.alipay.sdk:alipaysdk-android:15.8.11@aar',
  ]) {
    edit('android/app/build.gradle', gradle =>
      gradle.includes(part) ? gradle : gradle.replace(/^dependencies \{\n/m, `$&    implementation '${part}'\n`),
    )
  }
} else {
  const settings = readFileSync('native/ios/Info.xml', 'utf8')
  const [mark] = settings.split('\n')
  edit(
    'ios/App/App/Info.plist',
    plist => `${plist.split(mark)[0].replace(/<\/dict>\s*<\/plist>\s*$/, '')}${settings}</dict>\n</plist>\n`,
  )
  const delegate = readFileSync('native/ios/AppDelegate.swift', 'utf8')
  edit('ios/App/App/AppDelegate.swift', code =>
    code.includes(delegate) ? code : code.replace(/\}\s*$/, end => delegate + end),
  )
  // In the same file, since the project lists its files one by one.
  const controller = readFileSync('native/ios/MainViewController.swift', 'utf8')
  edit('ios/App/App/AppDelegate.swift', code => (code.includes(controller) ? code : code + controller))
  edit('ios/App/App/Base.lproj/Main.storyboard', board =>
    board.replace(
      'customClass="CAPBridgeViewController" customModule="Capacitor"',
      'customClass="MainViewController" customModule="App" customModuleProvider="target"',
    ),
  )
  cpSync('native/ios/App.entitlements', 'ios/App/App/App.entitlements')
  edit('ios/App/App.xcodeproj/project.pbxproj', project =>
    project
      .replace(
        /(?<!ENTITLEMENTS = .*;\s*)CODE_SIGN_STYLE/g,
        'CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n\t\t\t\t$&',
      )
      .replace(/MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`)
      .replace(/CURRENT_PROJECT_VERSION = .*;/g, `CURRENT_PROJECT_VERSION = ${versionCode};`),
  )
}

if (!loadEnv('production', '.').VITE_BUSINESS_HOST) {
  console.warn('\n没有设置服务器地址（见 README），手机上的应用将找不到服务器。')
}
console.log(`\n工程已就绪：npx cap open ${system}`)
