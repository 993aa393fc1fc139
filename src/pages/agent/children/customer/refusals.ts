import { showModal } from '@/framework/dialogs'

const told = (content: string) => ({ title: '提示', content, showCancel: false, confirmText: '确认' })

/** For a new customer or site. */
export const nameTaken = () => told('该名称已存在请重新填写')
export const notAllowed = () => void showModal(told('无操作权限，请联系管理员。'))
