// Shows the sign-in page while the app's code is still on its way.
import { createServer, type Plugin } from 'vite'

/** As much of a browser as the app's modules look at when they are loaded. */
const browser = {
  addEventListener() {},
  document: { visibilityState: 'visible', addEventListener() {} },
  localStorage: { getItem: () => null },
  location: { hostname: '', hash: '' },
  navigator: { userAgent: '' },
  visualViewport: { width: 0, height: 0, addEventListener() {} },
}

async function render() {
  for (const [name, value] of Object.entries(browser))
    Object.defineProperty(globalThis, name, { value, configurable: true })
  const server = await createServer({
    mode: 'production',
    appType: 'custom',
    logLevel: 'error',
    server: { middlewareMode: true, hmr: false, ws: false },
    optimizeDeps: { noDiscovery: true, include: [] },
  })
  try {
    const { render } = (await server.ssrLoadModule('/src/firstScreen.ts')) as typeof import('../src/firstScreen')
    return await render()
  } finally {
    await server.close()
  }
}

/** Puts the page before whoever is not signed in and opens no other; dead until the app takes its place. */
const whole = (markup: string) => `<div id="app"></div>
    <template id="first-screen">${markup}</template>
    <script>
      if (/^(#\\/pages\\/login\\/login.*)?$/.test(location.hash) && !localStorage.getItem('loginStorage')) {
        const first = document.querySelector('#first-screen').content
        first.firstElementChild.inert = true
        document.querySelector('#app').append(first)
      }
    </script>`

export const firstScreen: Plugin = {
  name: 'first-screen',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    async handler(html, { bundle }) {
      const markup = await render()
      // Its styles come along, for another file would be another wait. The link stays, for no medium of the app's: other
      // files would bring the styles once more, behind their own, if it were missing.
      const inline = (link: string, file: string) => {
        const styles = bundle?.[file]
        return styles?.type === 'asset'
          ? `<style>${styles.source}</style>${link.replace('>', ' media="print">')}`
          : link
      }
      return html
        .replace(/<link rel="stylesheet"[^>]* href="\.\/([^"]+)">/g, inline)
        .replace('<div id="app"></div>', () => whole(markup))
    },
  },
}
