// Reads QR codes and their like, and barcodes. The reader comes with the app and is fetched when first needed.
import type { ReadInputBarcodeFormat } from 'zxing-wasm/reader'

export const codeKinds = {
  qr: ['QRCode'],
  matrix: ['QRCode', 'Aztec', 'DataMatrix', 'MaxiCode', 'PDF417'],
  barcode: ['Code128', 'Code39', 'Code93', 'Codabar', 'ITF', 'EANUPC'],
  get all() {
    return [...this.matrix, ...this.barcode]
  },
} satisfies Record<string, ReadInputBarcodeFormat[]>
export type CodeKind = keyof typeof codeKinds

async function loadReader() {
  const [{ prepareZXingModule, readBarcodes }, { default: program }] = await Promise.all([
    import('zxing-wasm/reader'),
    import('zxing-wasm/reader/zxing_reader.wasm?url'),
  ])
  await prepareZXingModule({ overrides: { locateFile: () => program }, fireImmediately: true })
  return readBarcodes
}
let reader: ReturnType<typeof loadReader> | undefined

function frameOf(video: HTMLVideoElement) {
  const { videoWidth, videoHeight } = video
  const canvas = Object.assign(document.createElement('canvas'), { width: videoWidth, height: videoHeight })
  const pen = canvas.getContext('2d', { willReadFrequently: true })!
  pen.drawImage(video, 0, 0)
  return pen.getImageData(0, 0, videoWidth, videoHeight)
}

/** The text of the first code in a picture file or in what a video shows now. */
export async function readCode(picture: Blob | HTMLVideoElement, kind: CodeKind = 'all') {
  reader ??= loadReader()
  reader.catch(() => (reader = undefined))
  const readBarcodes = await reader
  const image = picture instanceof Blob ? picture : frameOf(picture)
  const [code] = await readBarcodes(image, { formats: codeKinds[kind], maxNumberOfSymbols: 1 })
  return code?.text
}
