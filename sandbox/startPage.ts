// What somebody who tries the app by hand needs beside it: accounts, SMS codes, and device labels to scan.
import { toDataURL } from 'qrcode'
import { accounts, password, type Account } from './people/accounts'
import { airDetectors } from './devices/airDetectors'
import { devices, foamMachines } from './devices/devices'
import { deviceLabels, labelText } from './devices/labels'
import { gateways } from './devices/gateways'
import { business, worldOf } from './server'
import { smsCodes } from './people/smsCodes'

/**
 * Builds the HTML page that shows the app in a frame beside sample accounts, SMS codes and QR
 * codes to scan. Accounts and labels are read from the world at each request and stay as they are
 * until a reload, while the page's own script fetches the SMS codes every two seconds. For an
 * account's role, a nonzero roleId decides alone; without one, the kind of enterprise and the rank
 * are joined, as in 代理商 and 员工.
 */
function roleOf({ roleId, enterpriseType, roleType }: Account) {
  if (roleId) return roleId === 1 ? '运维' : '保洁员'
  return (enterpriseType === 1 ? '代理商' : '物业') + (roleType ? '员工' : '管理员')
}

/**
 * Keyed by a device's online value, so a new value there needs a line here.
 */
const states = { 0: '待安装', 1: '使用中', 2: '已停用' }

/** Enough labels for a tour: one of each state, and some of the many that hang at the first site. */
function codes() {
  const world = worldOf()
  const all = devices(world)
  const detectors = airDetectors(world)
  const labels = deviceLabels(world)
  const some = (type: string, count: number) => labels.filter(label => label.type === type).slice(0, count)
  // Labels without an snCode are added whole, not cut to a count, so that there is something to
  // try binding with.
  const shown = [...some('d2', 10), ...some('a1', 4), ...labels.filter(({ snCode }) => !snCode)]
  const printed = shown.map(label => {
    const device = [...all, ...detectors].find(({ snCode }) => snCode === label.snCode)
    // A lock outranks the online state: a locked machine in use reads 已锁机. A label whose snCode
    // fits no device or detector reads 未绑定.
    const state = device?.lockMachineState ? '已锁机' : device ? states[device.online] : '未绑定'
    return { text: labelText(label), name: label.type === 'a1' ? '空气检测器' : '分纸机', notes: [label.snCode, state] }
  })
  // Taken from all labels, not just the shown ones; otherwise a machine whose label was cut off
  // above would be listed as having none.
  const bound = labels.map(({ snCode }) => snCode)
  // For machines without a printed label: the QR code holds the bare snCode, which also stands
  // below the picture.
  const bare = (name: string, some: { snCode: string }[]) =>
    some.map(({ snCode }) => ({ text: snCode, name, notes: [snCode] }))
  return [
    ...printed,
    ...bare(
      '未贴码的分纸机',
      all.filter(({ snCode }) => !bound.includes(snCode)),
    ),
    ...bare('泡沫机', foamMachines(world).slice(0, 5)),
    ...bare('蓝牙网关', gateways(world)),
  ]
}

/**
 * Pictures are drawn concurrently, yet Promise.all keeps the order of codes().
 */
async function labels() {
  return Promise.all(
    codes().map(async ({ text, name, notes }) => {
      const picture = await toDataURL(text, { margin: 1, width: 320 })
      // An empty note leaves no line behind, so an unbound label shows just 未绑定.
      const small = notes.map(note => (note ? `<small>${note}</small>` : '')).join('')
      return `<a href="${picture}" download="${name}.png"><img src="${picture}" alt="">${name}${small}</a>`
    }),
  )
}

/**
 * `app` must end in a slash, since the icon's path is put right behind it. When fetching the codes
 * fails, the script takes an empty list and shows the hint row until a later try succeeds.
 */
const page = async (app: string) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Velmora保洁 · 试用</title>
<link rel="icon" href="${app}src/assets/logo.svg">
<style>
  * { box-sizing: border-box; margin: 0 }
  body { display: flex; justify-content: center; gap: 48px; padding: 32px; background: #f5f1ea; color: #333;
    font: 15px/1.6 -apple-system, 'PingFang SC', 'Noto Sans CJK SC', 'Microsoft YaHei', sans-serif }
  iframe { flex: none; position: sticky; top: 32px; width: 375px; height: min(812px, 100vh - 64px); border: 0;
    border-radius: 32px; background: #fff; box-shadow: 0 0 0 10px #222, 0 20px 50px #0004 }
  main { min-width: 0; max-width: 620px; flex: 1 }
  h1 { font-size: 24px }
  h2 { margin: 28px 0 8px; font-size: 16px }
  p, small { color: #887 }
  p { margin-bottom: 8px }
  section { overflow: hidden; border-radius: 12px; background: #fff }
  table { width: 100%; border-collapse: collapse }
  td { padding: 8px 12px; white-space: nowrap; border-top: 1px solid #f3efe8; font-variant-numeric: tabular-nums }
  tr:first-child td { border: 0 }
  .labels { display: grid; grid-template-columns: repeat(auto-fill, minmax(120px, 1fr)); gap: 12px; padding: 16px }
  .labels a { color: inherit; text-align: center; text-decoration: none }
  .labels img, .labels small { display: block; width: 100% }
  .open { color: #c27803 }
  @media (max-width: 900px) { iframe { display: none } body { padding: 20px } }
</style>
<iframe src="${app}" allow="camera; microphone; geolocation; clipboard-write" title="Velmora保洁"></iframe>
<main>
  <h1>Velmora保洁</h1>
  <p><a class="open" href="${app}">在单独的窗口打开应用</a></p>
  <h2>账号</h2>
  <p>手机号配短信验证码，账号配密码 ${password}。</p>
  <section><table>${accounts(worldOf())
    .map(one => `<tr><td>${one.name} <small>${roleOf(one)}</small><td>${one.mobile}<td>${one.account}`)
    .join('')}</table></section>
  <h2>短信验证码</h2>
  <section><table id="codes"></table></section>
  <h2>设备二维码</h2>
  <p>用手机扫描，或点击保存后从相册识别。</p>
  <section class="labels">${(await labels()).join('')}</section>
</main>
<script>
  const codes = document.getElementById('codes')
  async function refresh() {
    const latest = await fetch('/latestCodes').then(reply => reply.json(), () => [])
    codes.replaceChildren(...(latest.length ? latest : [['获取验证码后显示在这里']]).map(texts => {
      const row = document.createElement('tr')
      for (const text of texts) row.insertCell().textContent = text
      return row
    }))
  }
  refresh()
  setInterval(refresh, 2000)
</script>`

/** Serves the page at the business server's root; `port` is where the app itself is. */
export function addStartPage(port: number) {
  // Keeps the host name that the visitor used and changes just the port, so a phone that opened
  // this page by the computer's network name gets a frame it can reach too.
  business.app.get('/', async c => c.html(await page(`http://${new URL(c.req.url).hostname}:${port}/`)))
  // Each code is sent as an array of three texts, because the page's script makes one cell of each
  // text in a row.
  business.app.get('/latestCodes', c => {
    const sent = smsCodes(worldOf()).slice(0, 5)
    return c.json(sent.map(({ number, code, sent }) => [number, code, new Date(sent).toLocaleTimeString('zh-CN')]))
  })
}
