// Files of any sort: from the phone, into the app that shows them, and as links to somebody else.
import { FileViewer } from '@capacitor/file-viewer'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { Share, type ShareOptions } from '@capacitor/share'
import { system } from './system'

/** Lets the user choose a file; none when they change their mind. */
export function pickFile() {
  const input = document.createElement('input')
  input.type = 'file'
  return new Promise<File | undefined>(resolve => {
    input.onchange = () => resolve(input.files?.[0])
    input.oncancel = () => resolve(undefined)
    input.click()
  })
}

/** The content as an address of its own: "data:", its type, ";base64," and its bytes. */
export const dataUrl = (content: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error ?? new Error('the file cannot be read'))
    reader.readAsDataURL(content)
  })

/** Puts a file where the phone's other apps can read it, in the place of the last one of that name. */
export async function lendFile(path: string, content: Blob) {
  const [, data] = (await dataUrl(content)).split(',')
  return (await Filesystem.writeFile({ path, data, directory: Directory.Cache })).uri
}

/** Older iPhones take no address with bare Chinese signs. */
export const plainAddress = (url: string) => new URL(url).href

/** Brings a document to the phone, for `showDocument`. Viewers go by the end of its name; the rest may not suit a folder. */
export async function fetchDocument(url: string, extension: string) {
  const reply = await fetch(plainAddress(url))
  if (reply.status !== 200) throw new Error(`the document cannot be fetched: ${reply.status}`)
  const content = await reply.blob()
  return system === 'web' ? URL.createObjectURL(content) : lendFile(`document.${extension}`, content)
}

/** Shows it in whatever app the phone has for it; false when there is none. */
export async function showDocument(path: string) {
  if (system === 'web') return !!window.open(path)
  return FileViewer.openDocumentFromLocalPath({ path }).then(
    () => true,
    () => false,
  )
}

/** The user chose no app, or the choice is still open. */
const turnedDown = ['AbortError', 'InvalidStateError', 'Share canceled', "Can't share while sharing is in progress"]

/** Offers something to the phone's other apps. False when none took it, nothing when the user chose none. */
async function share(what: () => ShareOptions) {
  try {
    await Share.share(what())
    return true
  } catch (failure) {
    const { name, message } = failure as Error
    return turnedDown.includes(name) || turnedDown.includes(message) ? undefined : false
  }
}

/** A chat is among those that take a link. */
export const shareLink = (url: string, title: string) =>
  share(() => ({ url: plainAddress(url), title, text: title, dialogTitle: title }))

export const shareFile = (path: string) => share(() => ({ files: [path] }))
