import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type Plugin } from 'vite'
import { firstScreen } from './scripts/first-screen.ts'
import { stampBuild } from './scripts/stamp-build.ts'

/** Turns lengths in rpx, 750 of which make the app's width, into rem; style.css sets the root's font size to match. */
const rpx: Plugin = {
  name: 'rpx',
  enforce: 'pre',
  transform(code, id) {
    if (id.includes('node_modules') || !code.includes('rpx')) return
    return code.replace(/(\d*\.?\d+)rpx\b/g, (_, length) => `${Number((length / 100).toFixed(4))}rem`)
  },
}

const { dependencies, browserslist } = JSON.parse(readFileSync(new URL('./package.json', import.meta.url), 'utf8'))

const build = JSON.stringify(stampBuild())

/** A phone that is offered a package of web resources reads from this file which version it holds. */
const buildRecord: Plugin = {
  name: 'build-record',
  generateBundle() {
    this.emitFile({ type: 'asset', fileName: 'build.json', source: build })
  },
}

export default defineConfig({
  base: './',
  plugins: [rpx, vue(), buildRecord, firstScreen],
  define: { __BUILD__: build, __ANDROID_PUSH__: existsSync('google-services.json') },
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  build: { target: browserslist.map((browser: string) => browser.replace(' ', '')) },
  // All at once: a package found later would reload the pages that are open, tests included.
  optimizeDeps: {
    include: [
      ...Object.keys(dependencies),
      'vant/es/image-preview',
      'zxing-wasm/reader',
      'echarts/charts',
      'echarts/components',
      'echarts/core',
      'echarts/renderers',
    ],
  },
})
