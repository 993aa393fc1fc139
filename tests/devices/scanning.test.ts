// From a code to the page of its device.
import { afterEach, expect, test, vi } from 'vitest'
import { overlays } from '@/framework/dialogs'
import { openPage, pageStack, topPage } from '@/framework/pages'
import { inForeground } from '@/platform/foreground'
import { getStored } from '@/platform/storage'
import { pinia } from '@/store'
import { useCommonStore } from '@/store/modules/common'
import { eventually, openApp, page, sentTo, trouble } from '../support/app'
import { holdCode, pickFiles, pictureOf } from '../support/codes'

// Takes back the spies after each test, so that none reaches into the next one.
afterEach(() => vi.restoreAllMocks())

/** The first code waits for the reader to load. */
const leadsTo = (address: string) => eventually(() => expect(topPage.value?.address).toContain(address))

/**
 * Begins with a slash, as paths to open do; the addresses on the page stack begin without one.
 */
const scanPage = '/pages/common/operScan/common-scan'
/**
 * The last two parts come back in the address of the page: label('d2', '30010001') leads to
 * no=30010001&type=d2.
 */
const label = (type: string, checkCode: string) => `https://m.velmora.example/${type}/${checkCode}`
const operScan = 'pages/common/operScan'

// What opens depends on the code and on the user. A bare serial number is passed on as snCode, a
// label as no and type, and X5230100001 alone leads an agent and a property user to different
// pages.
test.for([
  { who: 'agent', code: 'X5230100001', opens: `${operScan}/foam-control/foamControl?snCode=X5230100001` },
  { who: 'property', code: 'X5230100001', opens: `${operScan}/foam-control/foamControlForCustomer?snCode=X5230100001` },
  { who: 'agent', code: 'X7230100001', opens: `${operScan}/bluetooth-gateway-control/control?snCode=X7230100001` },
  {
    who: 'cleaner',
    code: label('d2', '30010001'),
    opens: 'pages/property/children/operScan/index?no=30010001&type=d2',
  },
] as const)('the camera reads $code for $who', async ({ who, code, opens }) => {
  await holdCode(code)
  await openApp(scanPage, who)
  await leadsTo(opens)
  // Only a code with X5 leaves a record in the storage, and it must hold the number just read;
  // after the others nothing may be stored.
  expect(getStored('scanFoam')).toEqual(code.startsWith('X5') ? expect.objectContaining({ snCode: code }) : undefined)
})

test('a code that opens nothing is overlooked, and the next one counts', async () => {
  // The small x is all that sets this code apart from the X5230100001 that opens a page for an
  // agent above.
  const hold = await holdCode('x5230100001')
  await openApp(scanPage, 'agent')
  // videoWidth is 0 until the stream has a picture. Without this wait the code could be exchanged
  // before the camera has seen the first one, and the test would prove nothing.
  await eventually(() => expect(document.querySelector('video')?.videoWidth).toBeTruthy())
  await hold('X7230100001')
  await leadsTo(`${operScan}/bluetooth-gateway-control/control`)
})

test('who was in another app meanwhile scans on', async () => {
  const hold = await holdCode('x5230100001')
  await openApp(scanPage, 'agent')
  // Looks the element up on each call, because there is none until the page has opened.
  const video = () => document.querySelector('video')
  await eventually(() => expect(video()?.videoWidth).toBeTruthy())
  // Keeps the stream itself: it turns inactive once its tracks have ended, which shows that the
  // camera was let go in the background.
  const before = video()!.srcObject as MediaStream
  inForeground.value = false
  await eventually(() => expect(before.active).toBe(false))
  // The code changes while the camera is off, so only a reader that has started again can open the
  // page.
  await hold('X7230100001')
  inForeground.value = true
  await leadsTo(`${operScan}/bluetooth-gateway-control/control`)
})

test('after a label that opens nothing, and after a lost answer, reading goes on', async () => {
  const hold = await holdCode(label('x7', '30010001'))
  await openApp('/pages/index/index', 'agent')
  // The permission to scan arrives after the home page, so the button is tapped only once it is
  // there.
  await eventually(() => expect(useCommonStore(pinia).scanPer).toBe(true))
  await page.getByRole('button', { name: '扫码' }).click()
  const labels = () => sentTo('/hardware/checkBind')
  // The request shows that the label was read and asked for, although it opens nothing.
  await eventually(async () => expect(await labels()).toHaveLength(1))
  // Must be set before the new label is held, or its first request could still succeed.
  await trouble('/hardware/checkBind', { status: 500 })
  await hold(label('d2', '30010001'))
  await expect.element(page.getByText('网络连接异常，请确保网络良好')).toBeVisible()
  await trouble('/hardware/checkBind')
  // The code is still in view.
  await leadsTo(`${operScan}/index?no=30010001&type=d2`)
})

const property = 'pages/property/children/operScan/index'
// A label is of type d2 unless the row says otherwise. Rows with told are refused: the user reads
// the reason and is left on the home page.
test.for<{ who: 'operation' | 'property'; type?: string; code: string; opens: string; told?: string }>([
  { who: 'operation', code: '30010001', opens: `${operScan}/index?no=30010001&type=d2` },
  { who: 'operation', code: '30010003', opens: `${operScan}/index?no=30010003&type=d2` },
  { who: 'property', code: '30010001', opens: `${property}?no=30010001&type=d2` },
  { who: 'property', code: '30010003', opens: `${operScan}/lockMechine/lockMechine?no=30010003&type=d2&detail=` },
  { who: 'property', code: '30010004', opens: 'pages/index/index', told: '该设备无操作权限' },
  { who: 'property', type: 'a1', code: '40010001', opens: 'pages/index/index', told: '无权限，请联系管理员' },
])('$who scans the label $code from home', async ({ who, type = 'd2', code, opens, told }) => {
  await holdCode(label(type, code))
  await openApp('/pages/index/index', who)
  await eventually(() => expect(useCommonStore(pinia).scanPer).toBe(true))
  if (who === 'property') await page.getByText('稍后再看').click()
  await page.getByRole('button', { name: '扫码' }).click()
  // The home page was on top before the scan as well, so the message is what proves that the code
  // was read and refused.
  if (told) await expect.element(page.getByText(told)).toBeVisible()
  await leadsTo(opens)
  // Two pages are home and the device: the scanning page may not remain between them, or going
  // back would start the camera again.
  expect(pageStack).toHaveLength(opens === 'pages/index/index' ? 1 : 2)
})

/** An agent reads a picture from the album. */
async function readPicture(...pictures: File[]) {
  // The files are laid out before the tap that asks for them. Without arguments nothing is picked.
  pickFiles(...pictures)
  await openApp('/pages/index/index', 'agent')
  openPage(`/${operScan}/scan-imgs`)
  await page.getByText('从手机相册选择').click()
}

test('a picture leads to the device as the camera does', async () => {
  await readPicture(await pictureOf(label('a1', '40010001')))
  await leadsTo(`${operScan}/air-control/air-control?no=40010001&type=a1`)
  expect(pageStack).toHaveLength(2)
})

// Each file is a function, so that the picture is made inside its own test; a row without one
// stands for a user who picks nothing.
test.for([
  { picture: 'no picture', told: undefined },
  { picture: 'one without a code', file: () => new File(['x'], 'x.png', { type: 'image/png' }), told: '图片压缩失败' },
  { picture: 'an unknown code', file: () => pictureOf(label('d2', '1')), told: '不存在的二维码' },
  {
    picture: 'a kind of device without a page',
    file: () => pictureOf(label('x9', '30010001')),
    told: '该设备类型未识别',
  },
  {
    picture: 'a label of a machine that is known by its number',
    // X5 is known as the beginning of a bare serial number, but not as the type on a label.
    file: () => pictureOf(label('X5', '30010001')),
    told: '该设备类型未识别',
  },
  {
    picture: 'a number without a record',
    // The servers answer with success and no data, which has to be told apart from a request that
    // failed.
    async file() {
      await trouble('/foamDevice/scanBySn', { body: { code: 0, data: null } })
      return pictureOf('X5230100001')
    },
    told: '查询失败',
  },
])('$picture leads back home', async ({ file, told }) => {
  // Only timeouts stand still, so a message that ends by one cannot vanish before the test has
  // seen it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await readPicture(...(file ? [await file()] : []))
  if (told) await expect.element(page.getByText(told)).toBeVisible()
  await leadsTo('pages/index/index')
})

test('without an answer from the servers the user learns that the network is to blame', async () => {
  await trouble('/hardware/checkBind', { status: 500 })
  await readPicture(await pictureOf(label('d2', '30010001')))
  await leadsTo('pages/index/index')
  // Read from the shared state after the return, so the message has to outlast the page that
  // raised it.
  expect(overlays.toast?.text).toBe('网络连接异常，请确保网络良好')
})

test('a new label is bound first, on a page that stays when the scanning page leaves', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await readPicture(await pictureOf(label('d2', '30010005')))
  await expect.element(page.getByText('该设备还未绑定SN号，现在去绑定?')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  // Lets the timeouts run that the scanning page may have left behind; none of them may close the
  // binding page.
  await vi.advanceTimersByTimeAsync(1000)
  // Compares the whole stack, because a look at the top alone would miss a scanning page left in
  // between.
  expect(pageStack.map(({ address }) => address)).toEqual([
    'pages/index/index',
    `${operScan}/children/bindQrcode?no=30010005&type=d2`,
  ])
})
