// The browser that the tests run in: an installed Chromium, else one that this script brings.
import { execFileSync, execSync } from 'node:child_process'
import { argv } from 'node:process'
import { fileURLToPath } from 'node:url'

export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const name of ['chromium', 'chromium-browser', 'google-chrome']) {
    try {
      return execFileSync('which', [name], { stdio: ['ignore', 'pipe', 'ignore'] })
        .toString()
        .trim()
    } catch {
      // The next name may be there.
    }
  }
}

function install() {
  const shell = { stdio: 'inherit' } as const
  if (process.getuid?.() === 0 && process.platform === 'linux') {
    execSync('apt-get update -q && apt-get install -qy chromium fonts-noto-cjk', shell)
  } else {
    execSync('npx playwright install chromium', shell)
  }
}

if (argv[1] === fileURLToPath(import.meta.url) && !findChromium()) install()
