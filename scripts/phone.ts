// Makes the phone's project ready to open in Android Studio or, on a Mac, in Xcode; run it again after each change.
// What the shell's own template lacks lies in native/.
import { execSync } from 'node:child_process'
import { cpSync, existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { loadEnv } from 'vite'
import shell from '@capacitor/cli/package.json' with { type: 'json' }
import { editGradle, editHttpClient, editHttpRequests, editXcodeProject } from './phone-projects.ts'

const system = process.argv[2]
const npx = (command: string) => execSync(`npx ${command}`, { stdio: 'inherit' })

function stop(reason: string): never {
  console.error(reason)
  process.exit(1)
}

function edit(file: string, change: (text: string) => string) {
  writeFileSync(file, change(readFileSync(file, 'utf8')))
}

const [oldestNode] = shell.engines.node.match(/\d+/)!
if (parseInt(process.versions.node) < Number(oldestNode)) {
  stop(`生成手机工程需要 Node ${oldestNode} 或更高版本，当前是 ${process.versions.node}。`)
}

// The shell brings an existing project's plug-ins up to date, never what came from its template.
const [template] = shell.version.split('.')
const madeFrom = `${system}/.template`
if (!existsSync(system)) {
  npx('vite build')
  npx(`cap add ${system}`)
  writeFileSync(madeFrom, template)
} else if (existsSync(madeFrom) && readFileSync(madeFrom, 'utf8') === template) {
  npx('vite build')
  npx(`cap sync ${system}`)
} else {
  stop(`${system}/ 不是由当前版本的 Capacitor（${template}）生成的，请删除该文件夹（先记下其中自己的改动）后重新运行。`)
}

if (system === 'android') {
  // Classes that are gone from native/ would be built all the same.
  rmSync('android/app/src/main/java', { recursive: true })
  cpSync('native/android', 'android/app/src/main', { recursive: true })
  if (existsSync('google-services.json')) cpSync('google-services.json', 'android/app/google-services.json')
  edit('android/app/build.gradle', editGradle)
  // Android Studio builds the shell from here.
  const http = 'node_modules/@capacitor/android/capacitor/src/main/java/com/getcapacitor/plugin/util'
  edit(`${http}/CapacitorHttpUrlConnection.java`, editHttpClient)
  edit(`${http}/HttpRequestHandler.java`, editHttpRequests)
} else {
  cpSync('native/ios', 'ios/App/App', { recursive: true })
  edit('ios/App/App.xcodeproj/project.pbxproj', editXcodeProject)
}

if (!loadEnv('production', '.').VITE_BUSINESS_HOST) {
  console.warn('\n没有设置服务器地址（见 README），手机上的应用将找不到服务器。')
}
console.log(`\n工程已就绪：npx cap open ${system}`)
