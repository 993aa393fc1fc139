// Faults of devices that somebody has to mend, and what can be said of them.
import { post } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { usePagedList } from '@/composables/usePagedList'
import { useSubmit } from '@/composables/useSubmit'
import { showModal, showToast } from '@/framework/dialogs'
import { onPageShow, onPullDown, onReachBottom } from '@/framework/page'

export interface Fault {
  no: number | string
  memo?: string | null
  typeContent?: string | null
  snCode: string
  positions?: string | null
  createTimeString?: string | null
  /** 0 to be solved, 1 solved. */
  status: number | string
}
/** By status. */
export const faultStates = ['待解决', '已解决']
export const isSolved = ({ status }: Fault) => Number(status) === 1

/** Those that fit a query, ten by ten. */
export function useFaults(query: () => object) {
  const list = usePagedList<Fault>({
    about: query,
    load: page => post(direct.maintenanceAssignment.queryMaintenanceAssignmentByAgent, { ...query(), page, rows: 10 }),
    size: 10,
    tell: '获取故障列表失败',
    followPage: false,
  })
  onPageShow(list.refresh)
  onPullDown(async () => {
    await list.reload()
    if (!list.failed.value) showToast('刷新完成')
  })
  onReachBottom(list.next)
  return list
}

/** Turns a fault from one state into the other, if the user means it. */
export function useMark(look: () => unknown) {
  const { submit } = useSubmit(
    (fault: Fault, status: number) =>
      post(direct.maintenanceAssignment.updateMaintenanceAssignment, { ...fault, status }),
    {
      each: fault => fault.no,
      done: '标记成功',
      refused: '标记失败',
      look,
    },
  )
  return async (fault: Fault) => {
    const status = isSolved(fault) ? 0 : 1
    if (await showModal({ title: '提示', about: fault.snCode, content: `标记为“${faultStates[status]}”?` }))
      await submit(fault, status)
  }
}
