// The record under which the servers keep what is wrong with a device that is to be replaced.
import { computed, inject } from 'vue'
import { get, succeeded, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { showToast } from '@/framework/dialogs'
import { pageKey, usePage } from '@/framework/page'
import { dropProblem, useBegunProblem, useOpening } from './begunProblem'
import { isArriving, picturesUnderWay, withoutPictures } from '@/composables/arriving'
import { useLoader } from '@/composables/useLoader'
import { useUnsent } from '@/composables/useUnsent'

export interface Problem {
  id: number | string
  /** Where the device hangs; empty for one that is not installed. */
  installAddress?: string
  problem?: string
}
/** What the page that replaces the device stores. */
export interface Described {
  id: number | string
  problem: string
  snCode: string
}
export interface FaultyDevice {
  snCode: string
  address?: string
}

/** Opens the record with the page, and hands the description on to the page that replaces the device. */
export function useProblem() {
  const page = usePage<{ parms: string }>()
  const device = page.record<FaultyDevice>('parms')
  const snCode = device?.snCode ?? ''

  useUnsent()
  const opened = useOpening()
  const { data, failed, load } = useLoader(
    async () => {
      const reply = await opened(get<Envelope<Problem | null>>(service.device.createRepairProblem, { snCode }))
      const refusal = succeeded(reply)
        ? !reply.data.data?.installAddress && '该设备无安装信息，无法被更换'
        : reply.data.err || '该设备无法被更换'
      if (refusal) {
        if (reply.data.data) void dropProblem(reply.data.data.id)
        showToast(refusal)
        page.back(1, 1500)
      }
      return reply
    },
    { tell: false },
  )

  const here = inject(pageKey)!
  async function goOn(problem: string) {
    // Pictures on their way would be lost with this page.
    if (isArriving(here, 'sending')) return showToast(picturesUnderWay)
    if (isArriving(here, 'failed') && !(await page.ask(withoutPictures))) return
    page.redirect('/pages/common/operScan/device-replace', {
      device,
      problemData: { id: data.value!.id, problem, snCode } satisfies Described,
    })
  }
  /** Nothing for a device that cannot be replaced. */
  const problem = computed(() => (data.value?.installAddress ? data.value : undefined))
  useBegunProblem(() => problem.value?.id)
  return { problem, failed, load, goOn }
}
