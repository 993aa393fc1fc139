// Whether the user may correct what a machine believes to know about its paper.
import { ref } from 'vue'
import { useAskAgain } from '@/composables/useAskAgain'
import { showToast } from '@/framework/dialogs'
import { getZhiLiangPer } from '@/utils'

export function useCalibrationRight() {
  /** Unknown until the servers have answered. */
  const allowed = ref<boolean>()
  const ask = useAskAgain(async () => (allowed.value ??= await getZhiLiangPer()))
  void ask()

  /** Tells the user when they may not. */
  async function mayCalibrate() {
    await ask()
    if (allowed.value) return true
    showToast('暂无权限')
    return false
  }
  return { allowed, mayCalibrate }
}
