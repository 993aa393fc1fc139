import { ref, shallowReactive } from 'vue'
import { dataOf, get, succeeded } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { showLoading, showToast } from '@/framework/dialogs'
import { usePage } from '@/framework/page'
import type { UserReport } from './report'

/** Opens a machine for the restroom's user who has reported it. It tells how that ended after some ten seconds. */
export function useButtonUnlock() {
  const page = usePage()
  /** Its agreement is in front. */
  const asked = ref<UserReport>()
  /** The ids of the reports whose machines are being opened. */
  const unlocking = shallowReactive(new Set<number>())

  async function unlock({ id, snCode }: UserReport) {
    if (unlocking.has(id)) return
    unlocking.add(id)
    try {
      const reply = await get(direct.hardware.command, { snCode, command: '0x001' })
      if (!succeeded(reply)) return showToast(`errCode:${reply.data.code}`, { duration: 2000 })
      showToast('下达开锁指令成功', { duration: 2000 })
      await new Promise<void>(resolve => page.later(1500, resolve))
      const endMask = page.isInFront() ? showLoading('开锁中') : undefined
      await new Promise<void>(resolve => page.later(10_000, resolve))
      endMask?.()
      const now = await dataOf<UserReport | null>(get(direct.report.queryReportById, { reportId: id }))
      const state = Number(now?.lockState)
      if (state !== 2) showToast(state === 1 ? '开锁成功' : '开锁失败', { duration: 2000 })
    } finally {
      unlocking.delete(id)
    }
  }
  return { asked, unlocking, unlock }
}
