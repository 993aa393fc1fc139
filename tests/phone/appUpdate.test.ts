// Newer versions of the app reach an Android phone.
import '../support/android'
import { Capacitor } from '@capacitor/core'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { relaunch, topPage } from '@/framework/pages'
import { systemInfo } from '@/platform/system'
import { checkAfterLogin, checkManual } from '@/utils/upgrade'
import { atServers, openApp, page, sentTo } from '../support/app'
import { happens, plugins } from '../support/phone'

/** The phone's private folder. */
const files = new Map<string, Blob>()
/**
 * The native package service, played with the map above as its folder. `download` really fetches
 * from the address of the offer, so a test can let it fail by the address or replace it for one
 * call to control when it ends.
 */
const packages = {
  download: vi.fn(async ({ url, name }: { url: string; name: string }) => {
    const reply = await fetch(url)
    // A reply with an error status stores nothing, and the size then falls back to 0 unless an
    // older file has the same name.
    if (reply.ok) files.set(name, await reply.blob())
    return { status: reply.status, size: files.get(name)?.size ?? 0, path: name }
  }),
  list: () => ({ names: [...files.keys()] }),
  remove: ({ name }: { name: string }) => void files.delete(name),
  installWeb: vi.fn((_: { name: string; newerThan: number }) => ({ version: '2.12.0', versionCode: 2500 })),
  installApp: vi.fn((_: { name: string }): void => {}),
  canInstall: vi.fn(() => ({ granted: true })),
  allowInstall: vi.fn(() => {}),
  restart: vi.fn(() => {}),
}
const launcher = {
  openUrl: vi.fn((_: { url: string }) => ({ completed: true })),
  canOpenUrl: vi.fn((_: { url: string }) => ({ value: false })),
}
plugins.AppPackages = packages
plugins.AppLauncher = launcher
plugins.App = { getInfo: () => ({ id: 'com.velmora.clean', version: '2.11.30', build: '2430' }) }
// Gives the app an address from which it can read the content of a downloaded file. The file must
// still be in the map, since `createObjectURL` throws on undefined.
Capacitor.convertFileSrc = path => URL.createObjectURL(files.get(path)!)

interface Held {
  offer: Record<string, unknown>
  file: string
}
/**
 * Without a code the servers keep their own way of answering and only the offer changes. With a
 * code the whole reply to the check is replaced, which allows failures and codes of another type.
 * The callback takes both values as its argument, not from the call around it.
 */
const offerIs = (offer: object, code?: number | string) =>
  atServers(
    (world, { offer, code }) => {
      world.of<Held>('update').offer = offer as Held['offer']
      if (code !== undefined) world.trouble['/version/upgradeCheck'] = { body: { code, data: offer } }
    },
    { offer, code },
  )
/**
 * The size shows as 195.3 KB, since 200,000 / 1024 = 195.31.
 */
const apk = { type: 'apk', version: '3.0.0', versionCode: 3000, size: 200_000 }
const updatePage = 'pages/common/upgrade/index'
const button = (name: string) => page.top().getByRole('button', { name })
/** On the mask around the card. */
const tapBeside = () => page.top().getByRole('dialog').element().parentElement!.click()
const says = (text: string) => expect.element(page.top().getByText(text)).toBeVisible()
/**
 * Takes the way of the automatic check, which brings up the update page by itself. `checkManual`
 * in other tests also returns whether there is something newer.
 */
const offered = async (offer: object) => {
  await offerIs(offer)
  await checkAfterLogin()
}

beforeEach(async () => {
  files.clear()
  // Set anew each time, because the test of the markets changes the brand and the choice of market
  // depends on it.
  systemInfo.brand = 'HUAWEI'
  await openApp('/pages/common/contract/index', 'agent')
})
afterEach(() => {
  // Resetting gives each mock the implementation it was created with, so downloads work and
  // installing is allowed again in the next test.
  vi.resetAllMocks()
  vi.unstubAllEnvs()
})

test('the check after the start spares a package that is on its way, and removes old ones', async () => {
  // Faked before the app opens, so that the delayed check it sets up lands on the fake clock. Only
  // these two functions are faked; the rest of the timing stays real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await openApp('/pages/common/contract/index', 'agent')
  let arrive = () => {}
  // The download leaves half a file and then hangs until `arrive` is called. The delayed check
  // therefore meets an unfinished package in the folder.
  packages.download.mockImplementationOnce(async ({ name }) => {
    files.set(name, new Blob(['half']))
    await new Promise<void>(resolve => (arrive = resolve))
    return { status: 200, size: 200_000, path: name }
  })
  files.set('appUpgrade-2000.apk', new Blob())
  await offerIs(apk)
  expect(await checkManual()).toBe(true)
  await button('应用内下载').click()
  // Two files: the leftover 2000 and the half of 3000.
  await expect.poll(() => files.size).toBe(2)
  // Lets the delayed check run. It must remove 2000 but keep 3000, whose download would otherwise
  // lose its file.
  await vi.advanceTimersByTimeAsync(4000)
  await expect.poll(() => [...files.keys()]).toEqual(['appUpgrade-3000.apk'])
  // The check has found the same offer again.
  await says('发现新版本 3.0.0')
  arrive()
  await says('正在安装')
})

test('an optional package is downloaded once, installed, and may be tried again when the user comes back without it', async () => {
  // The text '0' has to count as not forced, although a non-empty string is truthy in JavaScript.
  // The market fits the HUAWEI brand set before each test, hence the market button.
  await offered({ ...apk, force: '0', markets: [{ pname: 'com.huawei.appmarket' }] })
  await says('发现新版本 3.0.0')
  await says('安装包 195.3 KB · 建议在 Wi-Fi 环境下载')
  await expect.element(button('去应用市场更新')).toBeVisible()
  packages.download.mockImplementationOnce(async ({ name }) => {
    // 100,000 / 1024 = 97.66, shown as 97.7 KB, and half of the total gives 50%.
    happens('progress', { name, loaded: 100_000, total: 200_000 })
    await says('97.7 KB / 195.3 KB')
    await says('50%')
    // One byte more than offered, and still installed: the size check allows a small difference.
    return { status: 200, size: 200_001, path: name }
  })
  const download = button('应用内下载').element() as HTMLElement
  // Two clicks on the element itself, in the same run of the script, so the page has no chance to
  // redraw and take the button away. The second must not start another download.
  download.click()
  download.click()
  await says('正在安装')
  expect(packages.download).toHaveBeenCalledTimes(1)
  expect(packages.installApp).toHaveBeenCalledWith({ name: 'appUpgrade-3000.apk' })

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // The installer of the system covers the app and the user comes back. A tick after each event
  // lets watchers see both changes instead of one unchanged value.
  happens('pause')
  await nextTick()
  happens('resume')
  await nextTick()
  // Coming back does not prove a failure at once; the message is due within these eight seconds.
  await vi.advanceTimersByTimeAsync(8000)
  await says('未完成安装，请重试')
  await button('稍后再说').click()
  expect(topPage.value?.path).not.toBe(updatePage)
})

/**
 * Returns a function, so the mock changes when the case runs. Set while the table is built, it
 * would be gone after the first reset.
 */
const refuse = (reason: string) => () =>
  packages.installApp.mockImplementation(() => {
    throw new Error(reason)
  })
// The failures come at different stages: `fetch` rejects port 1, the size check stops the second,
// and the installer throws for the last two. Those two differ only in the text of the error, so
// that text has to choose the message.
test.for([
  { what: 'no package', offer: { url: 'http://localhost:1/' }, says: '下载失败，请重试' },
  { what: 'a package of another size', offer: { size: 199_998 }, says: '安装包校验失败，请重试' },
  {
    what: 'a foreign package',
    on: refuse('another signature than the installed one'),
    says: '安装包与已装版本签名不一致，请到应用商店更新',
  },
  { what: 'a package that the system refuses', on: refuse('no space'), says: '安装失败，请重试' },
])('$what leaves no file and can be asked for again', async ({ offer, on, says: text }) => {
  on?.()
  await offered({ ...apk, ...offer })
  await button('应用内下载').click()
  await says(text)
  // The rejected package is gone, so trying again has to download anew, as the second call shows.
  expect(files.size).toBe(0)
  await button('重试').click()
  await expect.poll(() => packages.download.mock.calls).toHaveLength(2)
})

test('a phone that lets the app install nothing opens the setting and goes on from there', async () => {
  packages.canInstall.mockImplementation(() => ({ granted: false }))
  await offered(apk)
  await button('应用内下载').click()
  await says('路径：设置 → 应用管理 → Velmora保洁 → 安装未知应用 → 允许')
  expect(packages.allowInstall).toHaveBeenCalledOnce()
  // Back to the original implementation, which grants. This plays the user who has switched the
  // setting on before tapping to go on.
  packages.canInstall.mockReset()
  await button('我已开启，继续').click()
  await says('正在安装')
})

test('a newer offer leaves size and version with the download that runs', async () => {
  let arrive = () => {}
  packages.download.mockImplementationOnce(async ({ name }) => {
    await new Promise<void>(resolve => (arrive = resolve))
    return { status: 200, size: 200_000, path: name }
  })
  await offered(apk)
  await button('应用内下载').click()
  await says('正在下载 3.0.0')
  // This offer arrives while 3.0.0 is still loading and keeps the version code 3000. Taken over by
  // the running download, its size of 999,999 would make the finished 200,000 bytes fail the
  // check.
  await offered({ ...apk, version: '3.1.0', size: 999_999, force: 1 })
  await says('发现新版本 3.1.0')
  // The name ties the progress to the running download, and the page turns from the new offer back
  // to 3.0.0.
  happens('progress', { name: 'appUpgrade-3000.apk', loaded: 2000, total: 200_000 })
  await says('正在下载 3.0.0')
  arrive()
  await says('正在安装')
})

test('a forced update leaves no way around it', async () => {
  // Here force is the text 'true', above it was the number 1; both forms can arrive.
  await offered({ ...apk, force: 'true' })
  await says('安装包 195.3 KB · 更新后才能继续使用')
  expect(button('稍后再说').query()).toBeNull()
  // Neither the back button nor a tap on the mask may leave the page.
  happens('backButton')
  tapBeside()
  expect(topPage.value?.path).toBe(updatePage)
})

/**
 * Builds content followed directly by its signature: 9 bytes of text and 64 of P-256 signature
 * make 73. The matching public key goes into the environment as base64. Each call makes a new pair
 * and overwrites that key, so only the latest package fits it.
 */
async function signedPackage() {
  const curve = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }
  const { privateKey, publicKey } = await crypto.subtle.generateKey(curve, true, ['sign', 'verify'])
  const content = new TextEncoder().encode('new pages')
  const signature = await crypto.subtle.sign(curve, privateKey, content)
  vi.stubEnv('VITE_UPDATE_KEY', base64(await crypto.subtle.exportKey('spki', publicKey)))
  return new Uint8Array([...content, ...new Uint8Array(signature)])
}
/**
 * Passes each byte as an argument of its own, which suits the small inputs here; a large file
 * could exceed the limit on arguments.
 */
const base64 = (bytes: ArrayBuffer | Uint8Array) => btoa(String.fromCharCode(...new Uint8Array(bytes)))

test('signed web resources are installed silently, and ask for a restart where nothing can be half entered', async () => {
  const file = base64(await signedPackage())
  await atServers((world, file) => void (world.of<Held>('update').file = file), file)
  // The version code becomes part of the file name. The path in front of it must be dropped, so
  // that the name further down is `appUpgrade-2500.wgt` and stays in the folder.
  await offered({ type: 'wgt', version: '2.12.0', versionCode: '../../2500' })
  await expect.poll(() => packages.installWeb.mock.lastCall).toBeDefined()
  await expect.poll(() => files.size).toBe(0)
  // Installing must not interrupt the user. The request to restart appears only after the relaunch
  // to the start page.
  expect(topPage.value?.path).toBe('pages/common/contract/index')
  relaunch('/pages/index/index')
  await says('重启应用后生效 · 资源包 2.12.0')
  expect(packages.installWeb.mock.lastCall![0].name).toBe('appUpgrade-2500.wgt')
  expect(files.size).toBe(0)
  happens('backButton')
  tapBeside()
  // That the button can still be clicked shows that neither the back button nor the tap beside the
  // card closed the request.
  await button('立即重启').click()
  expect(packages.restart).toHaveBeenCalledOnce()

  await checkManual()
  const asked = await sentTo('/version/upgradeCheck')
  // The next check reports 2500, the code `installWeb` returned, beside the unchanged native build
  // 2430, which the phone gave as text and which is sent as a number.
  expect(asked.at(-1)!.body).toMatchObject({ platform: 'android', nativeVersionCode: 2430, wgtVersionCode: 2500 })
})

test.for(['changed on the way', 'signed by somebody else', 'offered to a build without a key'])(
  'web resources %s are not installed',
  async how => {
    const file = await signedPackage()
    // Raises the first byte, so 'new pages' becomes 'oew pages' while the signature stays the
    // same.
    if (how.startsWith('changed')) file[0]++
    // Called only for its effect on the environment: the key there now belongs to a second pair,
    // and the package made before no longer matches.
    if (how.startsWith('signed')) await signedPackage()
    if (how.startsWith('offered')) vi.stubEnv('VITE_UPDATE_KEY', '')
    await atServers((world, file) => void (world.of<Held>('update').file = file), base64(file))
    await offered({ type: 'wgt', versionCode: 2600 })
    // The package is fetched in all three cases; what must not happen is the installation. The
    // file is removed and no page tells the user.
    expect(packages.download).toHaveBeenCalledOnce()
    expect(packages.installWeb).not.toHaveBeenCalled()
    expect(files.size).toBe(0)
    expect(topPage.value?.path).not.toBe(updatePage)
  },
)

test.for([
  { brand: 'OPPO', opened: ['market://details?id=com.velmora.clean'] },
  { brand: 'HUAWEI', opened: [] },
  { brand: 'Nokia', opened: ['market://details?id=com.velmora.clean'] },
])('a phone by $brand looks for the app, and nothing else, in its own markets', async ({ brand, opened }) => {
  systemInfo.brand = brand
  launcher.openUrl.mockImplementation(() => ({ completed: true }))
  // Neither market belongs to HUAWEI, so that phone gets no button. The addresses in the offer
  // must be ignored: what opens is built from the app's own id.
  const markets = ['com.oppo.market', 'com.other.market'].map(pname => ({ pname, url: 'https://forged.example/app' }))
  await offered({ ...apk, markets })
  if (opened.length) await button('去应用市场更新').click()
  else expect(button('去应用市场更新').query()).toBeNull()
  await expect.poll(() => launcher.openUrl.mock.calls.map(([{ url }]) => url)).toEqual(opened)
  expect(packages.download).not.toHaveBeenCalled()
})

// A code of '0' counts like 0. An offer for a store or of nothing is not newer on Android, a
// failing code outweighs a good package, and a null offer must not throw.
test.for([
  [{ code: '0', offer: apk }, true],
  [{ code: 0, offer: { type: 'store' } }, false],
  [{ code: 0, offer: { type: 'none' } }, false],
  [{ code: 7, offer: apk }, false],
  [{ code: 0, offer: null }, false],
] as const)('the answer %o means a newer version: %s', async ([{ code, offer }, newer]) => {
  await offerIs(offer!, code)
  expect(await checkManual()).toBe(newer)
})
