// Codes before the camera and in the album.
import { toCanvas } from 'qrcode'
import { vi } from 'vitest'

async function draw(text: string) {
  const canvas = document.createElement('canvas')
  await toCanvas(canvas, text, { width: 480, margin: 4 })
  return canvas
}

/** Holds a code before the phone's camera. Returns how to hold another. */
export async function holdCode(text: string) {
  let code = await draw(text)
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async () => {
    const view = document.createElement('canvas')
    const stream = view.captureStream()
    const paint = () => {
      view.width = view.height = code.width
      view.getContext('2d')!.drawImage(code, 0, 0)
      if (stream.active) requestAnimationFrame(paint)
    }
    paint()
    return stream
  })
  return async (another: string) => void (code = await draw(another))
}

/** The user picks these files the next times that the system lets them choose; without any they cancel. */
export function pickFiles(...files: File[]) {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    const chosen = new DataTransfer()
    for (const file of files) chosen.items.add(file)
    this.files = chosen.files
    this.dispatchEvent(new Event(files.length ? 'change' : 'cancel'))
  })
}

export async function pictureOf(text: string) {
  const canvas = await draw(text)
  const picture = await new Promise<Blob | null>(done => canvas.toBlob(done, 'image/png'))
  return new File([picture!], 'code.png', { type: 'image/png' })
}
