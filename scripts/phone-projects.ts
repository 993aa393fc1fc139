// What the app changes in the shell's own projects for Android Studio and Xcode. All of it may be done again.
import { browserslist, version, versionCode } from '../package.json'

/** Fails where a new version of the shell has nothing of the kind any more. */
function replace(text: string, part: RegExp, by: string) {
  if (text.search(part) < 0) throw new Error(`the shell has changed: there is no ${part}`)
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

/**
 * The shell's client for all requests, CapacitorHttpUrlConnection.java. When a connection breaks before the answer, the
 * system sends a body that it still holds again by itself, though the request may have been done.
 */
export function editHttpClient(java: string) {
  // A former version of this let no connection be kept, so each request waited for a new one.
  java = java.replace(/ *connection\.setRequestProperty\("Connection", "close"\);\n/, '')
  if (java.includes('setFixedLengthStreamingMode')) return java
  const indent = ' '.repeat(8)
  // A body that goes out with its length isn't held. A form is as long as it turns out.
  java = replace(
    java,
    /void writeRequestBody\(String body\).*\n/,
    `$&${indent}connection.setFixedLengthStreamingMode(body.getBytes(StandardCharsets.UTF_8).length);\n`,
  )
  java = replace(
    java,
    /(void writeFormDataRequestBody.*\n)(.*)connection\.getOutputStream\(\)/,
    `$1${indent}java.io.ByteArrayOutputStream form = new java.io.ByteArrayOutputStream();\n$2form`,
  )
  java = replace(
    java,
    /twoHyphens \+ boundary \+ twoHyphens.*\n *os\.flush\(\);\n/,
    `$&${indent}    connection.setFixedLengthStreamingMode(form.size());
${indent}    try (java.io.OutputStream body = connection.getOutputStream()) { form.writeTo(body); }\n`,
  )
  // Files may have Chinese names.
  return replace(java, /os\.writeBytes\((.* fileName .*)\);/, 'os.write(($1).getBytes(StandardCharsets.UTF_8));')
}

/**
 * What opens those connections, HttpRequestHandler.java. The system also repeats a GET that went over a kept connection.
 * One that changes something says so, and gets a connection of its own: with a proxy that is named, be it none, it is
 * taken from no other request, and after "close" it is left to none.
 */
export function editHttpRequests(java: string) {
  if (java.includes('x-change')) return java
  const indent = ' '.repeat(12)
  return replace(
    java,
    /( *connection = new CapacitorHttpUrlConnection\(\(HttpURLConnection\) url\.openConnection\()(\)\);\n)/,
    `$1$2${indent}if (headers.remove("x-change") != null) {
${indent}    headers.put("Connection", "close");
${indent}    URI server = URI.create(url.getProtocol() + "://" + url.getAuthority());
    $1java.net.ProxySelector.getDefault().select(server).get(0)$2${indent}}\n`,
  )
}

/** Xcode's project lists each of its files in several places: this one goes wherever a file of its kind stands. */
function list(project: string, file: string, neighbour: string) {
  if (project.includes(file)) return project
  // Each mention has a number, which no other may have: the neighbour's, read backwards.
  const ownId = (id: string) => [...id].reverse().join('')
  const line = new RegExp(`.*\\b${neighbour.replace('.', '\\.')}\\b.*\n`, 'g')
  if (project.search(line) < 0) throw new Error(`the shell has changed: there is no ${neighbour}`)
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
