// What is photographed before an order goes out. The mall keeps each picture under the order's number at once.
import { dataOf, get, getSilent, uploadFile, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { NamedPicture, PhotoStore } from '@/components/attachments/photos'
import { thumbnail } from '@/components/mall/goods/goods'
import { rowsIn } from '@/composables/useRows'

const { logisticsImageUpload, deleteImage, lookLogisticPic } = service.order

export interface ShippingPhoto extends NamedPicture {
  small: string
}
const photo = (url: string, fileName: string): ShippingPhoto => ({ url, fileName, small: thumbnail(url) })

/** They are listed by their whole addresses, and deleted by the last part of these. */
const storedPhoto = ({ fileName = '' }: { fileName?: string }) => photo(fileName, fileName.split('/').at(-1)!)

export const shippingPhotos = (orderNo: string): PhotoStore<ShippingPhoto> => ({
  async upload(file) {
    const text = await uploadFile({ url: logisticsImageUpload, file, name: 'image', formData: { orderNo } })
    const { url, fileName, err } = JSON.parse(text) as Partial<NamedPicture> & { err?: string }
    if (!url || !fileName) throw new Error(err || 'no picture in the answer')
    return { code: 0, data: photo(url, fileName) }
  },
  remove: async ({ fileName }) => (await get(deleteImage, { fileName })).data,
  async kept() {
    const asked = getSilent<Envelope<{ fileName: string }[] | null>>(lookLogisticPic, { orderNo })
    return rowsIn(await dataOf(asked)).map(storedPhoto)
  },
  ask: '是否删除该图片？',
  removed: '删除成功',
  retry: true,
  sideBySide: true,
})
