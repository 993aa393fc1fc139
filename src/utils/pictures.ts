// Choosing pictures and looking at them.
import { nextTick, reactive } from 'vue'
import { openLayer, showActionSheet, showToast } from '@/framework/dialogs'
import { compressPicture, pickPictures, savePicture } from '@/platform/media/pictures'
import { mayUse } from './getPermission'

const labels = { camera: '拍摄', album: '从手机相册选择' }

export interface PictureChoice {
  from?: ('camera' | 'album')[]
  /** More than one from the album. */
  many?: boolean
  /** 0 to 100; "original" leaves the pictures as they are. */
  quality?: number | 'original'
  /** So do those of up to so many kilobytes. */
  enough?: number
}

let asking = false
/** Asks for what is needed, and where to take the pictures from. A second tap meanwhile asks nothing. */
async function chooseSource(from: ('camera' | 'album')[]) {
  if (asking) return
  asking = true
  try {
    // Who refuses one of the two still has the other.
    const album = from.includes('album') && (await mayUse('GALLERY'))
    const camera = from.includes('camera') && (await mayUse('CAMERA'))
    const open = from.filter(name => (name === 'album' ? album : camera))
    return open.length > 1 ? open[await showActionSheet(open.map(name => labels[name]))] : open[0]
  } finally {
    asking = false
  }
}

/** The picture as it is to be kept. A large one takes some seconds. */
export const madeSmaller = async (picture: File, { quality = 80, enough = 0 }: PictureChoice) =>
  quality === 'original' || picture.size / 1024 <= enough ? picture : compressPicture(picture, quality)

/** Lets the user take or choose pictures; none when they change their mind. */
export async function choosePictures(choice: PictureChoice = {}) {
  const { from = ['camera', 'album'], many = false } = choice
  const source = await chooseSource(from)
  const pictures = source ? await pickPictures(source, many) : []
  try {
    return await Promise.all(pictures.map(picture => madeSmaller(picture, choice)))
  } catch {
    showToast('图片压缩失败')
    return []
  }
}

async function offerToSave(url: string) {
  if ((await showActionSheet(['保存图片'])) !== 0) return
  try {
    if (await savePicture(url)) showToast('保存成功')
  } catch {
    showToast('保存失败')
  }
}

/** Shows pictures full-screen, beginning with one of them. A finger that rests on one may save it. */
export async function previewImg(pictures: { url: string }[], index = 0) {
  // The kit's styles as a whole: some of them once more would overrule those that follow them there.
  const [{ ImagePreview }] = await Promise.all([import('vant/es/image-preview'), import('vant/lib/index.css')])
  const images = pictures.map(({ url }) => url)
  const onLongPress = ({ index }: { index: number }) => offerToSave(images[index])
  const props = reactive({
    show: false,
    images,
    startPosition: index,
    closeOnPopstate: false,
    onLongPress,
    // A tap closes them.
    'onUpdate:show': (show: boolean) => void (props.show = show),
  })
  const closed = openLayer(ImagePreview, props)
  // The preview looks at its start only when it turns visible.
  await nextTick()
  props.show = true
  return closed
}
