// What is wrong with a standby, or with a device whose place one is to take.
import { watch } from 'vue'
import { get, succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { once } from '@/common/once'
import { service } from '@/common/services'
import { useBegunProblem, useOpening } from '@/components/faults/begunProblem'
import type { Problem } from '@/components/faults/useProblem'
import { useLoader } from '@/composables/useLoader'
import { useSubmit } from '@/composables/useSubmit'
import { useNextStep } from '@/composables/useUnsent'
import { usePage } from '@/framework/page'
import { getStored } from '@/platform/storage'
import type { Standby } from './standby'

type Subject = Partial<Pick<Standby, 'snCode' | 'districtId'>>

/** The servers keep a record for it from the beginning; `save` says what is in it. */
export function useStandbyProblem(
  save: (problem: Problem, snCode?: string) => Promise<Reply<Envelope>>,
  check: () => string | false,
) {
  const page = usePage<{ type: string; params: string }>()
  const standby = page.record<Standby>('params')
  const only = page.query.type === 'only'
  const subject: Subject | undefined = only ? standby : getStored('currentDevice')
  const snCode = subject?.snCode

  const opened = useOpening()
  const {
    data: problem,
    missing,
    reason,
    load,
  } = useLoader(() =>
    opened(
      get<Envelope<Problem | null>>(service.standby.createRepairProblem, { snCode, districtId: subject?.districtId }),
    ),
  )
  // A lost answer gives no reason at all: the page stays, and asks again.
  watch(reason, refusal => refusal !== undefined && page.back(1, 1500))

  const describe = useBegunProblem(() => problem.value?.id)
  const nextStep = useNextStep(`更换设备${snCode}`)
  async function send(): Promise<Reply<Envelope>> {
    const saved = await describe(() => save(problem.value!, snCode))
    if (only || !succeeded(saved)) return saved
    await nextStep()
    const replace = () => get(service.device.replaceDevice, { newSnCode: standby?.snCode, oldSnCode: snCode })
    return once(`exchange of ${snCode}`, replace)
  }
  const { submit, sending } = useSubmit(send, {
    check,
    done: only ? '添加成功' : '换机成功',
    emit: 'updateStandbyList',
    // Past the list of standbys and the page of the device that is gone.
    back: only ? 1 : 3,
    after: only ? 1000 : 3000,
  })
  return { snCode, problem, failed: missing, load, submit, sending, label: only ? '确认添加' : '确认更换' }
}
