// Each page is a line of the page table and a file at the same path. Says which has only one of the two.
import { readdirSync } from 'node:fs'
import { pageTable } from '../src/pageTable.ts'

/** A widget that the table lists by its old address. */
const listed = 'components/taskItemNew'

const files = readdirSync('src/pages', { recursive: true, encoding: 'utf8' })
  .map(file => `pages/${file.replaceAll('\\', '/')}`)
  .filter(file => /\/[^A-Z/][^/]*\.vue$/.test(file))
  .map(file => file.replace('.vue', ''))
const wrong = [
  ...files.filter(path => !pageTable.has(path)).map(path => `src/${path}.vue has no line in src/pageTable.ts.`),
  ...[...pageTable.keys()]
    .filter(path => path !== listed && !files.includes(path))
    .map(path => `src/pageTable.ts lists ${path}, but there is no src/${path}.vue.`),
]
if (wrong.length) {
  console.error(
    [...wrong, 'The file of a page begins with a small letter, that of a widget with a capital one.'].join('\n'),
  )
  process.exit(1)
}
