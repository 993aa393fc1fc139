import { masked } from '@/framework/dialogs'
import { fetchDocument, showDocument } from '@/platform/files'
import { showToast } from '@/utils'
import { previewImg } from '@/utils/pictures'

/** What stands behind the last point of a name, or of an address without its question. */
export const extensionOf = (name: string) =>
  name
    .replace(/[?#].*$/, '')
    .match(/\.([^./]*)$/)?.[1]
    .toLowerCase() ?? ''
/** What goes with a contract. Nothing else is opened either, such as a package that the phone would install. */
export const formats = ['jpg', 'jpeg', 'png', 'doc', 'docx', 'pdf', 'xls', 'xlsx', 'csv']
export const isPicture = (name: string) => ['jpg', 'jpeg', 'png'].includes(extensionOf(name))

const unshown = '该格式暂不支持预览'
/** Shows a stored file: a picture at once, all others in the phone's own viewer. */
export async function showFile(url: string) {
  if (!url) return
  if (isPicture(url)) return previewImg([{ url }])
  if (!formats.includes(extensionOf(url))) return showToast(unshown)
  const path = await masked(fetchDocument(url, extensionOf(url))).catch(() => undefined)
  if (!path) showToast('文件下载失败')
  else if (!(await showDocument(path))) showToast(unshown)
}
