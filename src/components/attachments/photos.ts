// Where the pictures of a record are kept: each goes there as soon as it is chosen, and leaves when it is deleted.
import { get, uploadFile, type Envelope } from '@/common/commonRequest'
import { rowsIn } from '@/composables/useRows'

export interface PhotoStore<Photo> {
  upload(file: File): Promise<Envelope<Photo>>
  remove?(photo: Photo): Promise<Envelope>
  /**
   * All that the servers keep with the record, if they do so at once: asked when a picture could not be sent or deleted,
   * for its answer may have been lost. Without it the form sends its pictures itself.
   */
  kept?(): Promise<Photo[] | null | undefined>
  /** The servers keep them only until the page is left, unless its form is sent. */
  passing?: boolean
  /** Asked before a picture is deleted. */
  ask?: string
  /** Said when it is. */
  removed?: string
  /** What could not be sent stays, to be sent again, and the user goes on meanwhile. */
  retry?: boolean
  /** A picture may be added or deleted while others are on their way. */
  sideBySide?: boolean
}

export interface FileRecord {
  fileId: number | string
  url: string
}

/** The certificates of work orders and bills, by the addresses that take and delete them. */
export const certificates = (upload: string, remove: string): PhotoStore<FileRecord> => ({
  upload: async file => JSON.parse(await uploadFile({ url: upload, file, name: 'image' })),
  remove: async ({ fileId }) => (await get(remove, { fileId })).data,
  removed: '删除成功',
  retry: true,
})

export interface NamedPicture {
  url: string
  fileName: string
}
/** As records list them: some tell the address alone, which ends with the name. */
export const named = (pictures?: { url: string; fileName?: string | null }[] | null): NamedPicture[] =>
  rowsIn(pictures).map(picture => ({ ...picture, fileName: picture.fileName || picture.url.split('/').at(-1)! }))

/** The pictures that the business server keeps for a record, which the fields name. Its answer to one has no code. */
export const pictureStore = (
  upload: string,
  fields: Record<string, string | number>,
  remove: string,
  /** The form field that holds the file. */
  name = 'image',
): PhotoStore<NamedPicture> => ({
  async upload(file) {
    const text = await uploadFile({ url: upload, file, name, formData: fields })
    const { info, err, url, fileName } = JSON.parse(text) as NamedPicture & { info: string; err?: string }
    const data = { url, fileName }
    return info === '上传成功' ? { code: 0, data } : { code: 1, data, err: err || info }
  },
  remove: async ({ fileName }) => (await get(remove, { fileName })).data,
  retry: true,
})

/** They stay with the form, which sends them itself. */
export const onThePhone: PhotoStore<{ url: string; file: File }> = {
  upload: async file => ({ code: 0, data: { url: URL.createObjectURL(file), file } }),
}
