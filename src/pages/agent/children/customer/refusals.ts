import { showModal } from '@/framework/dialogs'

const tell = (content: string) => void showModal({ title: '提示', content, showCancel: false, confirmText: '确认' })

/** For a new customer or site. It says all in its dialog. */
export function nameTaken() {
  tell('该名称已存在请重新填写')
  return ''
}
export const notAllowed = () => tell('无操作权限，请联系管理员。')
