// The projects for Android Studio and Xcode are made from the shell's templates, which a new version may change.
import '../support/android'
import { expect, test, vi } from 'vitest'
import { getSilent } from '@/common/commonRequest'
import { service } from '@/common/services'
import { editGradle, editHttpClient, editHttpRequests, editXcodeProject } from '../../scripts/phone-projects'
import { version, versionCode } from '../../package.json'
import manifest from '../../native/android/AndroidManifest.xml?raw'
import appDelegate from '../../native/ios/AppDelegate.swift?raw'
import settings from '../../native/ios/Info.plist?raw'
import sceneDelegate from '../../native/ios/SceneDelegate.swift?raw'
import httpClient from '../../node_modules/@capacitor/android/capacitor/src/main/java/com/getcapacitor/plugin/util/CapacitorHttpUrlConnection.java?raw'
import httpRequests from '../../node_modules/@capacitor/android/capacitor/src/main/java/com/getcapacitor/plugin/util/HttpRequestHandler.java?raw'
import { atServers } from '../support/app'

/**
 * The inner names hide the outer ones: the fromTemplate that is called is the helper handed in by
 * atServers, not this function, so nothing calls itself. Template and file travel as an argument
 * and come back in as parameters of the callback.
 */
const fromTemplate = (template: string, file: string) =>
  atServers((_, [template, file], { fromTemplate }) => fromTemplate(template, file), [template, file])

/**
 * Counts a literal text, not a pattern: a part that occurs twice cuts the text into three pieces,
 * and 3 - 1 = 2. A part that is missing leaves one piece and gives 0.
 */
const times = (text: string, part: string) => text.split(part).length - 1

test('what the app needs gets into the build of an Android app, once', async () => {
  const build = editGradle(await fromTemplate('android-template', 'app/build.gradle'))
  // The line break and the eight spaces are part of the check, so both values must stand on
  // neighbouring lines with the indentation of the template.
  expect(build).toContain(`versionCode ${versionCode}\n        versionName "${version}"`)
  expect(times(build, 'wechat-sdk-android')).toBe(1)
  expect(times(build, 'alipaysdk-android')).toBe(1)
  // The edit may meet a project that it has edited before, so a second run must change nothing;
  // otherwise the libraries would pile up with each build.
  expect(editGradle(build)).toBe(build)
  // Another version takes the place of the one before.
  expect(editGradle(build.replace('alipaysdk-android:', '$&0.'))).toBe(build)
})

test('an Android phone sends each change once, and files by their Chinese names, or the build stops', () => {
  const edited = editHttpClient(httpClient)
  expect(times(edited, 'setFixedLengthStreamingMode')).toBe(2)
  expect(edited).toMatch(/os\.write\(.* fileName .*UTF_8/)
  expect(editHttpClient(edited)).toBe(edited)
  // So it was left by an earlier version of the app.
  const former = edited.replace(
    /connection = conn;\n/,
    '$&        connection.setRequestProperty("Connection", "close");\n',
  )
  // The former text has one more line after the first "connection = conn;", which sets a
  // Connection header. Editing must take that line out again and end at exactly the same text as a
  // fresh edit.
  expect(editHttpClient(former)).toBe(edited)
  // A source without the places to edit makes the function throw. Passing it through unchanged
  // would build an app that lacks the change, with nobody told.
  expect(() => editHttpClient('class CapacitorHttpUrlConnection {}')).toThrow('the shell has changed')
})

test('a GET that changes something gets a connection of its own on an Android phone, one that only reads does not', async () => {
  const edited = editHttpRequests(httpRequests)
  expect(editHttpRequests(edited)).toBe(edited)
  expect(() => editHttpRequests('class HttpRequestHandler {}')).toThrow('the shell has changed')
  // The name of the header is read out of the edited Java source, which removes it before the
  // request goes on. The app has to set the very same name, so a change on one side alone makes
  // the checks below fail.
  const [, sign] = edited.match(/headers\.remove\("(.+)"\) != null/)!
  const headers = vi.spyOn(XMLHttpRequest.prototype, 'setRequestHeader')
  const signs = async (address: string) => {
    // Calls of the request before are forgotten here, else the header of the first address would
    // still count for the second.
    headers.mockClear()
    // Only the headers that were set matter, so a failed request is let pass.
    await getSilent(address, { snCode: '' }).catch(() => {})
    return headers.mock.calls.some(([name]) => name === sign)
  }
  expect(await signs(service.foam.remove)).toBe(true)
  expect(await signs(service.foam.detailBySnCode)).toBe(false)
  headers.mockRestore()
})

test('what the app needs gets into the project of an iPhone app, once', async () => {
  const template = await fromTemplate('ios-spm-template', 'App/App.xcodeproj/project.pbxproj')
  const project = editXcodeProject(template)
  // Counts are compared with those of a neighbour in the template, not with fixed numbers:
  // wherever the project mentions SceneDelegate.swift, the added controller needs an entry of its
  // own kind too.
  expect(times(project, 'MainViewController.swift')).toBe(times(template, 'SceneDelegate.swift'))
  expect(times(project, 'PrivacyInfo.xcprivacy')).toBe(times(template, 'config.xml'))
  // Takes the 24-digit numbers under which the objects of the project are defined. An added object
  // whose number was taken already would make the set smaller than the list.
  const numbers = [...project.matchAll(/^\t\t([\dA-F]{24}) .*= \{/gm)].map(([, number]) => number)
  expect(new Set(numbers).size).toBe(numbers.length)
  // The signing style stands once in each build configuration that signs, so the entitlements must
  // turn up equally often.
  expect(times(project, 'CODE_SIGN_ENTITLEMENTS = App/App.entitlements;')).toBe(times(template, 'CODE_SIGN_STYLE'))
  expect(project).not.toMatch(/MARKETING_VERSION = 1\.0;|CURRENT_PROJECT_VERSION = 1;|DEPLOYMENT_TARGET = 15\.0;/)
  expect(editXcodeProject(project)).toBe(project)
})

// The app's own files take the place of these. What they leave out on purpose stands here.
test.for([
  [
    'android-template',
    'app/src/main/AndroidManifest.xml',
    manifest,
    [
      'android:allowBackup="true"',
      'android:icon="@mipmap/ic_launcher"',
      'android:roundIcon="@mipmap/ic_launcher_round"',
      'android:supportsRtl="true"',
      'android:label="@string/title_activity_main"',
      'android:exported="true">',
      'android:resource="@xml/file_paths"></meta-data>',
      '<!-- Permissions -->',
    ],
  ],
  [
    'ios-spm-template',
    'App/App/Info.plist',
    settings,
    [
      '<string>en</string>',
      '<string>My App</string>',
      '<key>UISceneStoryboardFile</key>',
      '<string>Main</string>',
      '<key>UILaunchStoryboardName</key>',
      '<string>LaunchScreen</string>',
      '<key>UIMainStoryboardFile</key>',
      '<string>Main</string>',
    ],
  ],
  [
    'ios-spm-template',
    'App/App/SceneDelegate.swift',
    sceneDelegate,
    ['window?.rootViewController = CAPBridgeViewController()'],
  ],
  [
    'ios-spm-template',
    'App/App/AppDelegate.swift',
    appDelegate,
    ['@UIApplicationMain', 'var window: UIWindow?', 'return true'],
  ],
] as const)('nothing new of the shell is missing: %s/%s', async ([template, file, own, leftOut]) => {
  // Lines are compared without their indentation, so the app's own files may be laid out
  // differently.
  const lines = (text: string) => text.split('\n').map(line => line.trim())
  // Empty places for an app's code, and what is said about them.
  const isEmpty = (line: string) => /^\/\/|^func application(Will|Did)|didFinishLaunching/.test(line)
  // A set asks only whether a line occurs somewhere in the app's own file, not where or how often.
  const has = new Set(lines(own))
  const missing = lines(await fromTemplate(template, file)).filter(line => !has.has(line) && !isEmpty(line))
  // What is missing keeps the order of the template and its repetitions, which is why "Main"
  // stands twice in the list for Info.plist. An entry that the template no longer has fails here
  // just as a new line does.
  expect(missing).toEqual(leftOut)
})
