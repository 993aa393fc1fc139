import { isQuiet } from '@/common/commonRequest'
import { showToast } from '@/framework/dialogs'

/** Says of devices that could not be fetched that it is them. */
export function told<Answer>(request: Promise<Answer>) {
  const tells = !isQuiet()
  return request.catch(failure => {
    if (tells) showToast('获取设备列表失败')
    throw failure
  })
}
