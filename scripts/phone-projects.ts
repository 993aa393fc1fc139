// What the app changes in the shell's own projects for Android Studio and Xcode. All of it may be done again.
import { browserslist, version, versionCode } from '../package.json'

/** Fails where a new version of the shell has nothing of the kind any more. */
function replace(text: string, part: RegExp, by: string) {
  if (text.search(part) < 0) throw new Error(`the shell's template has changed: there is no ${part}`)
  return text.replace(part, by)
}

/** The payment apps' own part in a payment. */
const payers = ['com.tencent.mm.opensdk:wechat-sdk-android:6.8.0', 'com.alipay.sdk:alipaysdk-android:15.8.11@aar']

/** android/app/build.gradle */
export function editGradle(gradle: string) {
  gradle = replace(gradle, /versionCode .*/, `versionCode ${versionCode}`)
  gradle = replace(gradle, /versionName .*/, `versionName "${version}"`)
  gradle = gradle.replace(/ *implementation '(com\.tencent\.mm|com\.alipay)\..*\n/g, '')
  return replace(gradle, /^dependencies \{\n/m, `$&${payers.map(part => `    implementation '${part}'\n`).join('')}`)
}

/** Xcode's project lists each of its files in several places: this one goes wherever a file of its kind stands. */
function list(project: string, file: string, neighbour: string) {
  if (project.includes(file)) return project
  // Each mention has a number, which no other may have: the neighbour's, read backwards.
  const ownId = (id: string) => [...id].reverse().join('')
  const line = new RegExp(`.*\\b${neighbour.replace('.', '\\.')}\\b.*\n`, 'g')
  if (project.search(line) < 0) throw new Error(`the shell's template has changed: there is no ${neighbour}`)
  return project.replace(line, line => line + line.replaceAll(neighbour, file).replace(/\b[\dA-F]{24}\b/g, ownId))
}

/** ios/App/App.xcodeproj/project.pbxproj */
export function editXcodeProject(project: string) {
  const [, oldestSystem] = browserslist[1].split(' ')
  project = list(project, 'MainViewController.swift', 'SceneDelegate.swift')
  project = list(project, 'PrivacyInfo.xcprivacy', 'config.xml')
  project = replace(project, /MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`)
  project = replace(project, /CURRENT_PROJECT_VERSION = .*;/g, `CURRENT_PROJECT_VERSION = ${versionCode};`)
  project = replace(project, /IPHONEOS_DEPLOYMENT_TARGET = .*;/g, `IPHONEOS_DEPLOYMENT_TARGET = ${oldestSystem};`)
  project = project.replace(/\t*CODE_SIGN_ENTITLEMENTS = .*\n/g, '')
  return replace(project, /(\t*)CODE_SIGN_STYLE/g, '$1CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n$&')
}
