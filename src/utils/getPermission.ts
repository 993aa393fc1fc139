// Explains why the app needs something of the phone, and asks for it.
import { showModal, showToast } from '@/framework/dialogs'
import { openAppSettings, permissionStatus, requestPermission, type PermissionKind } from '@/platform/permissions'
import { system } from '@/platform/system'

const kinds: Record<PermissionKind, { label: string; why?: string }> = {
  CAMERA: { label: '摄像头', why: '为您提供扫描二维码或条形码等功能' },
  CONTACTS: { label: '系统联系人' },
  GALLERY: {
    label: '系统相册',
    why: '可使用本地相册图片进行二维码识别、发送图片、上传图片、保存图片到相册等功能',
  },
  LOCATION: { label: '定位', why: '定位楼座楼层厕所及用户所在位置' },
  NOTIFITION: { label: '消息通知' },
  RECORD: { label: '录音' },
  SHORTCUT: { label: '创建桌面快捷方式' },
}

export interface Permission {
  held: boolean
  /** Why not, for the user; empty when they have just said so themselves. */
  reason: string
}
const held: Permission = { held: true, reason: '' }
const refused = (reason = ''): Permission => ({ held: false, reason })

export async function getPermission(kind: PermissionKind): Promise<Permission> {
  const { label, why } = kinds[kind]
  const refusal = refused(`拒绝开启 ${label} 权限，将不能使用此功能！`)
  const status = await permissionStatus(kind)
  if (status === 'authorized' || status === 'notdeny') return held
  if (status === 'unknown') return refused(`无法查询${label}权限`)
  if (status === 'unsupported') return refused(`不支持${label}权限`)
  if (system === 'web') return refusal

  if (system === 'ios') {
    // The system asks by itself on first use.
    if (status === 'undetermined') return held
    if (!(await showModal({ title: '提示', content: `${label} 权限没有开启，是否去开启？` }))) return refusal
    void openAppSettings()
    return refused()
  }

  if (why && !(await showModal({ title: '权限申请', content: why }))) return refused()
  try {
    const answer = await requestPermission(kind)
    if (answer === 'granted') return held
    if (answer === 'refused') return refusal
  } catch (failure) {
    return refused(`请求 ${label} 权限失败，${JSON.stringify(failure)}`)
  }
  const reason = `${label} 权限被永久拒绝，请到设置权限里找到应用手动开启权限，否则将不能使用此功能。`
  showToast(reason, { duration: 5000 })
  return refused(reason)
}

/** The same, and tells the user why not. */
export async function mayUse(kind: PermissionKind) {
  const { held, reason } = await getPermission(kind)
  if (reason) showToast(reason)
  return held
}
