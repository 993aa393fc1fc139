// Pictures from the phone's camera and album, and into it.
import { registerPlugin } from '@capacitor/core'
import { dataUrl, lendFile, plainAddress, shareFile } from '../files'
import { system } from '../system'

/** Lets the user take a picture or choose some from the album; none when they change their mind. */
export function pickPictures(from: 'camera' | 'album', many = false) {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = 'image/*'
  input.multiple = many
  if (from === 'camera') input.setAttribute('capture', 'environment')
  return new Promise<File[]>(resolve => {
    input.onchange = () => resolve([...(input.files ?? [])])
    input.oncancel = () => resolve([])
    input.click()
  })
}

/** No picture needs more points than this for a screen or a printed page. */
const longestSide = 1920

/** The picture as a JPEG of the given quality, 0 to 100. */
export async function compressPicture(picture: Blob & { name?: string }, quality = 80) {
  const bitmap = await createImageBitmap(picture)
  const scale = Math.min(1, longestSide / Math.max(bitmap.width, bitmap.height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(bitmap.width * scale)
  canvas.height = Math.round(bitmap.height * scale)
  const pen = canvas.getContext('2d')!
  // A JPEG knows no transparency; without a ground it would turn black.
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
  bitmap.close()
  const jpeg = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', quality / 100))
  if (!jpeg) throw new Error('the picture is too large for this phone')
  const name = (picture.name ?? 'image').replace(/\.\w+$/, '')
  return new File([jpeg], `${name}.jpg`, { type: jpeg.type })
}

/** Android's album: native/android holds the other side. */
const album = registerPlugin<{ save(picture: { data: string; type: string }): Promise<void> }>('Album')

/** Keeps a picture on the phone. False when the user has been asked where to, and may have chosen another place. */
export async function savePicture(url: string) {
  const reply = await fetch(plainAddress(url))
  if (!reply.ok) throw new Error(`the picture cannot be fetched: ${reply.status}`)
  const content = await reply.blob()
  // Servers tell more than the type, or none of a picture, which no album takes.
  const [type] = content.type.match(/^image\/[\w.+-]+/) ?? ['image/jpeg']
  if (system === 'android') {
    await album.save({ data: (await dataUrl(content)).split(',')[1], type })
    return true
  }
  const [, extension] = type.split(/[/+]/)
  if (system === 'ios') {
    // Its sheet has the album among other places.
    if ((await shareFile(await lendFile(`Velmora.${extension}`, content))) === false) throw new Error('no place for it')
    return false
  }
  const link = document.createElement('a')
  link.href = URL.createObjectURL(content)
  link.download = `Velmora${Date.now()}.${extension}`
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  return true
}
