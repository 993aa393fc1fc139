// Runs the app with its stand-in servers on this machine; with --host phones on the same network reach them, too.
import type { AddressInfo } from 'node:net'
import { createServer } from 'vite'
import { accounts, password } from '../sandbox/people/accounts.ts'
import { startServers } from '../sandbox/index.ts'
import { worldOf } from '../sandbox/server.ts'
import { addStartPage } from '../sandbox/startPage.ts'

const host = process.argv.includes('--host')
const app = await createServer({ server: { host } })
await app.listen()
// The port is known only after listen: Vite may have moved on from one that was taken.
addStartPage((app.httpServer!.address() as AddressInfo).port)
try {
  await startServers(undefined, host ? '0.0.0.0' : undefined)
} catch (failure) {
  const { code, port } = failure as { code?: string; port?: number }
  // Only a taken port is explained; any other failure is thrown on as it came.
  if (code !== 'EADDRINUSE') throw failure
  console.error(`端口 ${port} 已被占用：可能已有一个 npm start 在运行，请先结束它。`)
  // Vite is listening already and would keep the process alive, so it is ended outright.
  process.exit(1)
}

console.log('\n打开应用（手机尺寸的窗口）：')
app.printUrls()
console.log('\n设备二维码、短信验证码与账号一览：http://localhost:8080/')
console.log(`\n用手机号和短信验证码登录，或用账号和密码 ${password}：`)
for (const { mobile, account, name } of accounts(worldOf())) console.log(`  ${mobile}  ${account}  ${name}`)
