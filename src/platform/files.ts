// Files of any sort: from the phone, into the app that shows them, and as links to somebody else.
import { FileViewer } from '@capacitor/file-viewer'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { Share } from '@capacitor/share'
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

/** Brings a document to the phone, for `showDocument`. Viewers go by the end of its name; the rest may not suit a folder. */
export async function fetchDocument(url: string, extension: string) {
  const reply = await fetch(url)
  if (reply.status !== 200) throw new Error(`the document cannot be fetched: ${reply.status}`)
  const content = await reply.blob()
  if (system === 'web') return URL.createObjectURL(content)
  const [, data] = (await dataUrl(content)).split(',')
  return (await Filesystem.writeFile({ path: `document.${extension}`, data, directory: Directory.Cache })).uri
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

/** Offers a link to the phone's other apps, a chat among them. False when none took it, nothing when the user chose none. */
export async function shareLink(url: string, title: string) {
  try {
    // An iPhone leaves out an address with bare Chinese signs.
    await Share.share({ url: new URL(url).href, title, text: title, dialogTitle: title })
    return true
  } catch (failure) {
    const { name, message } = failure as Error
    return turnedDown.includes(name) || turnedDown.includes(message) ? undefined : false
  }
}
