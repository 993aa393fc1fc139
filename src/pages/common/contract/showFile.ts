import { masked, showToast } from '@/framework/dialogs'
import { fetchDocument, showDocument } from '@/platform/files'
import { previewImg } from '@/utils/pictures'
import type { ContractFile } from './contract'

/** What stands behind the last point of a name. */
export const extensionOf = (name?: string | null) => name?.match(/\.([^./]*)$/)?.[1].toLowerCase() ?? ''
/** The same of an address, without its question. */
export const typeOf = (url: string) => extensionOf(url.replace(/[?#].*$/, ''))

const pictures = ['jpg', 'jpeg', 'png']
/** What goes with a contract. Nothing else is opened either, such as a package that the phone would install. */
export const formats = [...pictures, 'doc', 'docx', 'pdf', 'xls', 'xlsx', 'csv']
export const isPicture = (name?: string | null) => pictures.includes(extensionOf(name))

const unshown = '该格式暂不支持预览'
/** Shows a stored file: a picture at once, all others in the phone's own viewer. */
export async function showFile({ fileUrl: url, fileName }: ContractFile) {
  if (!url) return
  const type = typeOf(url) || extensionOf(fileName)
  if (pictures.includes(type)) return previewImg([{ url }])
  if (!formats.includes(type)) return showToast(unshown)
  const path = await masked(fetchDocument(url, type)).catch(() => undefined)
  if (!path) showToast('文件下载失败')
  else if (!(await showDocument(path))) showToast(unshown)
}
