// Codes before the camera and in the album.
import { toCanvas } from 'qrcode'
import { vi } from 'vitest'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm'
import program from 'zxing-wasm/full/zxing_full.wasm?url'

async function draw(text: string) {
  const canvas = document.createElement('canvas')
  await toCanvas(canvas, text, { width: 480, margin: 4 })
  return canvas
}

/** The other kind of code, which some fields ask for. */
export async function barcode(text: string) {
  prepareZXingModule({ overrides: { locateFile: () => program } })
  const { image } = await writeBarcode(text, { format: 'Code128', scale: 2 })
  const bars = await createImageBitmap(image!)
  const canvas = Object.assign(document.createElement('canvas'), { width: 480, height: 480 })
  const pen = canvas.getContext('2d')!
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, 480, 480)
  pen.drawImage(bars, (480 - bars.width) / 2, 200)
  return canvas
}

/** Holds a code before the phone's camera. Returns how to hold another. */
export async function holdCode(text: string, drawn = draw) {
  let code = await drawn(text)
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
  return async (another: string) => void (code = await drawn(another))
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
