// Builds the app and packs it as a package of web resources: a zip archive with the signature of all its bytes behind it.
// Installed apps accept it when the signature fits the VITE_UPDATE_KEY that they were built with.
import { execFileSync } from 'node:child_process'
import { createPrivateKey, createPublicKey, generateKeyPairSync, sign } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { zipSync } from 'fflate'
import { loadEnv } from 'vite'

const keyFile = process.env.UPDATE_KEY_FILE ?? 'update-key.pem'
if (!existsSync(keyFile)) {
  const { privateKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  writeFileSync(keyFile, privateKey.export({ type: 'pkcs8', format: 'pem' }), { mode: 0o600 })
}
const key = createPrivateKey(readFileSync(keyFile))

const publicKey = createPublicKey(key).export({ type: 'spki', format: 'der' }).toString('base64')

// An app that took a package without these would find neither its servers nor any later package.
const env = loadEnv('production', '.')
const hosts = ['VITE_BUSINESS_HOST', 'VITE_MALL_HOST', 'VITE_EMERGENCY_HOST', 'VITE_REPORT_HOST']
const missing = hosts.filter(name => !env[name])
if (env.VITE_UPDATE_KEY !== publicKey) missing.push(`VITE_UPDATE_KEY=${publicKey}`)
if (missing.length) {
  console.error(`没有打包。请先在 .env.local 中设置（见 README）：\n${missing.join('\n')}`)
  process.exit(1)
}
execFileSync('npx', ['vite', 'build'], { stdio: 'inherit' })

const files = readdirSync('dist', { recursive: true, withFileTypes: true }).filter(entry => entry.isFile())
const paths = files.map(({ parentPath, name }) => join(parentPath, name))
const archive = zipSync(Object.fromEntries(paths.map(path => [path.slice('dist/'.length), readFileSync(path)])))
const signature = sign('sha256', archive, { key, dsaEncoding: 'ieee-p1363' })

const { versionCode } = JSON.parse(readFileSync('dist/build.json', 'utf8'))
const name = `velmora-${versionCode}.wgt`
writeFileSync(name, Buffer.concat([archive, signature]))

console.log(`${name}  ${archive.length + signature.length} 字节`)
