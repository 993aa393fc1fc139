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

/** Fetches a document; nothing when there is none at this address. */
export async function fetchDocument(url: string) {
  const reply = await fetch(url)
  return reply.status === 200 ? reply.blob() : undefined
}

/** Shows a document in whatever app the phone has for it; false when there is none. */
export async function showDocument(content: Blob, name: string) {
  if (system === 'web') return !!window.open(URL.createObjectURL(content))
  // The viewer goes by the name's end; the rest of a name may not suit a folder.
  const path = `document.${name.split('.').at(-1)}`
  const [, data] = (await dataUrl(content)).split(',')
  try {
    const { uri } = await Filesystem.writeFile({ path, data, directory: Directory.Cache })
    await FileViewer.openDocumentFromLocalPath({ path: uri })
    return true
  } catch {
    return false
  }
}

/** Offers a link to the phone's other apps, a chat among them. False when none took it, nothing when the user chose none. */
export async function shareLink(url: string, title: string) {
  try {
    await Share.share({ url, title, text: title, dialogTitle: title })
    return true
  } catch (failure) {
    const { name, message } = failure as Error
    return name === 'AbortError' || message === 'Share canceled' ? undefined : false
  }
}
