// What a build knows about itself.
import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'

/**
 * Without git or a commit the build goes on, with an empty string here.
 */
function revision() {
  try {
    return execFileSync('git', ['rev-parse', '--short=8', 'HEAD'], { stdio: ['ignore', 'pipe', 'ignore'] })
      .toString()
      .trim()
  } catch {
    return ''
  }
}

export function stampBuild() {
  const { version, versionCode } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'))
  const now = new Date()
  // toISOString writes UTC: at UTC+8 the offset is -480, so eight hours are added and local time
  // comes out.
  const local = new Date(now.getTime() - now.getTimezoneOffset() * 60_000).toISOString()
  return { version, versionCode, buildTime: local.slice(0, 16).replace('T', ' '), commit: revision() }
}
