// Pictures that users upload, and such as others have uploaded before them.
import { records, type World } from './world'

export interface FileRecord {
  fileId: number
  url: string
}
export const files = records('files', (): FileRecord[] => [])

export async function keepFile(world: World, file: File) {
  const content = Buffer.from(await file.arrayBuffer()).toString('base64')
  const record = { fileId: world.nextId(), url: `data:${file.type};base64,${content}` }
  files(world).push(record)
  return record
}

/** A picture of a form with a word on it. */
export function samplePicture(world: World, word: string): FileRecord {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300"><rect width="300" height="300" fill="#dfe7ee"/>
    <rect x="50" y="30" width="200" height="240" fill="#fff"/><text x="150" y="90" font-size="32" text-anchor="middle">${word}</text>
    <path d="M75 130h150M75 165h150M75 200h90" stroke="#b8c4cf" stroke-width="8"/></svg>`
  return { fileId: world.nextId(), url: `data:image/svg+xml,${encodeURIComponent(svg)}` }
}
