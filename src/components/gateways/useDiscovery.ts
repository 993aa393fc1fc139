// Lets a gateway look for foam machines around it. It takes its time, and answers when it is asked again.
import { onScopeDispose, ref } from 'vue'
import { dataOf, get, quietDataOf, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { showLoading, showToast } from '@/framework/dialogs'
import { usePage } from '@/framework/page'
import type { FoamMachine } from './foam'

/** In seconds. */
const patience = 30
const askEvery = 5

export function useDiscovery(gatewayNo: string) {
  const page = usePage()
  const machines = ref<FoamMachine[]>([])
  const searching = ref(false)
  /** The gateway was not even asked. */
  const failed = ref(false)
  let begun = false
  let left = false
  let cancelTick = () => {}
  let unmask = () => {}

  function stop() {
    cancelTick()
    unmask()
    searching.value = false
  }

  /** Also an answer that comes after the search was given up is good news. */
  async function ask(msgId: number) {
    const found = await quietDataOf(get<Envelope<FoamMachine[]>>(service.gateWay.getScanFoamDevices, { msgId }))
    if (!found?.length) return
    stop()
    machines.value = found
  }
  function wait(msgId: number, seconds: number) {
    cancelTick = page.later(1000, () => {
      if (!seconds) {
        stop()
        return showToast('搜索停止，未发现蓝牙设备')
      }
      wait(msgId, seconds - 1)
      if ((seconds - 1) % askEvery === 0) return ask(msgId)
    })
  }

  async function search() {
    if (searching.value) return
    searching.value = true
    failed.value = true
    try {
      const begin = get<Envelope<number>>(service.gateWay.scanFoamDevices, { snCode: gatewayNo })
      const msgId = await dataOf(begin, '搜索失败')
      if (left) return
      begun = true
      failed.value = false
      unmask = showLoading('蓝牙扫描中')
      wait(msgId!, patience)
    } catch (failure) {
      searching.value = false
      throw failure
    }
  }
  onScopeDispose(() => {
    left = true
    if (begun) showToast('搜索停止')
  })
  return { machines, searching, failed, search }
}
