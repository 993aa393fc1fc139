// Where the pictures of a record are kept: each goes there as soon as it is chosen, and leaves when it is deleted.
import { get, uploadFile, type Envelope } from '@/common/commonRequest'

export interface PhotoStore<Photo> {
  upload(file: File): Promise<Envelope<Photo>>
  remove(photo: Photo): Promise<Envelope>
}

export interface FileRecord {
  fileId: number | string
  url: string
}

/** The certificates of work orders and bills, by the addresses that take and delete them. */
export const certificates = (upload: string, remove: string): PhotoStore<FileRecord> => ({
  upload: async file => JSON.parse(await uploadFile({ url: upload, file, name: 'image' })),
  remove: async ({ fileId }) => (await get(remove, { fileId })).data,
})
