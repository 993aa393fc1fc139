import { showToast } from '@/framework/dialogs'

/** Says of devices that could not be fetched that it is them. */
export const told = <Answer>(request: Promise<Answer>) =>
  request.catch(failure => {
    showToast('获取设备列表失败')
    throw failure
  })
