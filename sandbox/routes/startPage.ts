// What a person who runs the app by hand needs: who can sign in, the SMS codes, and device codes to scan.
import { html, raw } from 'hono/html'
import QRCode from 'qrcode'
import { accounts } from '../accounts'
import { deviceLabels, devices, foamMachines, gateways, labelText, type Label } from '../devices'
import { business, worldOf } from '../server'
import { sites } from '../sites'
import { smsCodes } from '../smsCodes'
import type { World } from '../world'

/**
 * The keys are the types that a label can have, and describe looks its words up by them.
 */
const kinds = { d2: '纸机', a1: '空气检测器' }

/**
 * Starts from the printed label and not from the device, because a label can exist before any
 * device carries its snCode.
 */
function describe(world: World, { type, snCode }: Label) {
  const device = devices(world).find(device => device.snCode === snCode)
  if (!device) return `${kinds[type]}，未绑定`
  const site = sites(world).find(({ id }) => id === device.districtId)
  // One state at most is shown, and the lock goes first: a locked device with status 3 reads
  // "已锁机", not "离线". A device with neither gets no addition.
  const state = device.lockMachineState ? '，已锁机' : device.status === 3 ? '，离线' : ''
  return `${kinds[type]}${state}，${site?.districtName}`
}

/**
 * Brings three sources into one shape of text and words. The text is what the QR code holds: for
 * labels it is made by labelText, for foam machines and gateways it is the bare snCode.
 */
async function codes(world: World) {
  const all = [
    ...deviceLabels(world).map(label => ({ text: labelText(label), about: describe(world, label) })),
    ...foamMachines(world).map(({ snCode }) => ({ text: snCode, about: '泡沫机' })),
    ...gateways(world).map(({ snCode }) => ({ text: snCode, about: '蓝牙网关' })),
  ]
  // The drawings run side by side, and Promise.all keeps their order, so labels come first, then
  // foam machines, then gateways.
  return Promise.all(all.map(async code => ({ ...code, svg: await QRCode.toString(code.text, { type: 'svg' }) })))
}

// Registered on the app beneath business, so the handler gets the plain Hono context: it has to
// find the world by the host header itself, and it answers with a page instead of data.
business.app.get('/', async c => {
  const world = worldOf(c.req.header('host'))
  const people = accounts(world).map(
    ({ name, mobile, account, password }) =>
      html`<tr>
        <td>${name}</td>
        <td>${mobile}</td>
        <td>${account}</td>
        <td>${password}</td>
      </tr>`,
  )
  // Read anew at each request. The page has no script, so a code sent later shows only after a
  // reload.
  const sent = smsCodes(world).map(({ number, code }) => html`<li>${number}：<b>${code}</b></li>`)
  // The html template escapes the texts put into it, which would show the drawing as source code,
  // so the SVG goes through raw. The words and the text below it are still escaped.
  const figures = (await codes(world)).map(
    ({ text, about, svg }) =>
      html`<figure>
        ${raw(svg)}
        <figcaption>${about}<br /><small>${text}</small></figcaption>
      </figure>`,
  )
  return c.html(html`
    <!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width" />
      <title>Velmora保洁 模拟服务器</title>
      <style>
        body {
          max-width: 960px;
          margin: auto;
          padding: 16px;
          font: 15px/1.6 sans-serif;
        }
        td,
        th {
          padding: 2px 20px 2px 0;
          text-align: left;
        }
        section {
          display: grid;
          grid-template-columns: repeat(auto-fill, minmax(190px, 1fr));
          gap: 32px;
        }
        figure {
          margin: 0;
          text-align: center;
          overflow-wrap: anywhere;
        }
      </style>
      <h1>Velmora保洁 模拟服务器</h1>
      <h2>账号</h2>
      <table>
        <tr>
          <th>姓名</th>
          <th>手机号（短信验证码登录）</th>
          <th>账号</th>
          <th>密码</th>
        </tr>
        ${people}
      </table>
      <h2>短信验证码</h2>
      ${
        sent.length
          ? html`<ul>
              ${sent}
            </ul>`
          : html`<p>还没有发送过，发送后刷新本页。</p>`
      }
      <h2>设备二维码</h2>
      <section>${figures}</section>
    </html>
  `)
})
