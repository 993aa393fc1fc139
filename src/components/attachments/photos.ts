// Where the pictures of a record are kept: each goes there as soon as it is chosen, and leaves when it is deleted.
import { get, uploadFile, type Envelope } from '@/common/commonRequest'

export interface PhotoStore<Photo> {
  upload(file: File): Promise<Envelope<Photo>>
  remove?(photo: Photo): Promise<Envelope>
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
