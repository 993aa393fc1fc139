// For ESLint: a file imports from its own floor or those below it, and a feature never from another one.
import { posix } from 'node:path'

/**
 * Lints imports by where files lie below src: the rule turns both ends into paths from there, then
 * compares their floors and features. Floors are listed from the lowest up, and folders in one
 * entry may import each other.
 */
const floors = [['platform'], ['framework'], ['common', 'store', 'utils'], ['composables'], ['components'], ['pages']]
const floorOf = path => floors.findIndex(names => names.includes(path.split('/')[0]))
/**
 * Gives pages/login for pages/login/login.vue, but one folder more below pages/common; undefined
 * outside pages.
 */
const featureOf = path => path.match(/^pages\/(common\/)?[^/.]+/)?.[0]
const signIn = 'pages/login/login.vue'
/** Draws the homes of all roles. */
const homes = 'pages/index'

/**
 * A file on no listed floor has index -1 and may import from any floor.
 */
function wrongWith(from, to) {
  if (floorOf(to) > floorOf(from) && floorOf(from) >= 0) return `"${to}" lies on a floor above this one.`
  if (from === signIn && floorOf(to) === floorOf('components')) return 'The first download holds this page alone.'
  const [own, other] = [from, to].map(featureOf)
  if (own && other && own !== other && own !== homes) return `"${to}" belongs to another feature.`
}

export default {
  meta: { type: 'problem', schema: [] },
  create(context) {
    const from = context.filename.replaceAll('\\', '/').split('/src/')[1]
    // Exports without a source and computed import addresses have no string here and are passed
    // over, as are package names further down.
    function check({ source }) {
      const address = source?.value
      if (!from || typeof address !== 'string') return
      const to = address.startsWith('@/') ? address.slice(2) : posix.join(posix.dirname(from), address)
      const wrong = /^(@\/|\.)/.test(address) && wrongWith(from, to)
      if (wrong) context.report({ node: source, message: `${wrong} See "Floors" in CONTRIBUTING.md.` })
    }
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
    }
  },
}
