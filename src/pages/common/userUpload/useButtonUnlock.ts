import { ref, shallowReactive } from 'vue'
import { dataOf, get, succeeded } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { showLoading, showToast } from '@/framework/dialogs'
import { usePage } from '@/framework/page'
import { forThisUser } from '@/store/session'
import type { UserReport } from './report'

const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/**
 * Opens a machine for the restroom's user who has reported it. It tells how that ended after some ten seconds, wherever
 * its user is by then.
 */
export function useButtonUnlock() {
  const page = usePage()
  /** Its agreement is in front. */
  const asked = ref<UserReport>()
  /** The ids of the reports whose machines are being opened. */
  const unlocking = shallowReactive(new Set<number>())

  async function unlock({ id, snCode }: UserReport) {
    if (unlocking.has(id)) return
    unlocking.add(id)
    const isSecond = unlocking.size > 1
    const tell = (text: string) => {
      const isAlone = !isSecond && unlocking.size === 1 && page.isInFront()
      showToast(isAlone ? text : `${snCode}：${text}`, { duration: 2000 })
    }
    const look = forThisUser(() => dataOf<UserReport | null>(get(direct.report.queryReportById, { reportId: id })))
    try {
      const reply = await get(direct.hardware.command, { snCode, command: '0x001' })
      if (!succeeded(reply)) return tell(`errCode:${reply.data.code}`)
      tell('下达开锁指令成功')
      await pause(1500)
      const endMask = page.isInFront() ? showLoading('开锁中') : undefined
      await pause(10_000)
      endMask?.()
      const state = Number((await look())?.lockState)
      if (state !== 2) tell(state === 1 ? '开锁成功' : '开锁失败')
    } finally {
      unlocking.delete(id)
    }
  }
  return { asked, unlocking, unlock }
}
