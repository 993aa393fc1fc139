import { masked, showToast } from '@/framework/dialogs'
import { fetchDocument, showDocument } from '@/platform/files'
import { previewImg } from '@/utils/pictures'

const tell = (text: string) => showToast(text, { duration: 3000 })

/** What stands behind the last point of a name, or of an address without its question. */
export const extensionOf = (name: string) =>
  name
    .replace(/[?#].*$/, '')
    .match(/\.([^./]*)$/)?.[1]
    .toLowerCase() ?? ''
export const isPicture = (name: string) => ['jpg', 'jpeg', 'png'].includes(extensionOf(name))

/** Shows a stored file: a picture at once, all others in the phone's own viewer. */
export async function showFile(url: string) {
  if (!url) return
  if (isPicture(url)) return previewImg([{ url }])
  let content: Blob | undefined
  try {
    content = await masked(fetchDocument(url))
  } catch {
    return tell('文件下载失败')
  }
  if (!content) return tell('文件下载失败')
  if (!(await showDocument(content, `file.${extensionOf(url)}`))) tell('该格式暂不支持预览')
}
