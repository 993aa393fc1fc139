// Brings a dispenser into service and takes it out. Its firmware may be too old for the service: it updates itself then.
import { computed } from 'vue'
import { dataOf, get, type Envelope } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { tellDispenser } from '@/components/devices/commands'
import { useSubmit } from '@/composables/useSubmit'
import { showModal, showToast } from '@/framework/dialogs'
import { usePage } from '@/framework/page'

export function useService(snCode: () => string, reload: () => Promise<unknown>) {
  const page = usePage()

  async function checkFirmware() {
    const check = get<Envelope<boolean | string>>(direct.hardware.checkUpgrade, { checkCode: snCode() })
    if (String(await dataOf(check, '检查升级失败')) !== 'true') return
    await showModal({
      about: snCode(),
      content: '该设备正在升级系统版本，约5~10分钟，升级过程中设备会处于离线状态。',
      markClose: false,
      showCancel: false,
      confirmText: '我知道了',
      // The page on which a new machine was installed is about to close.
      stays: true,
    })
  }

  const refused = '接口调用失败'
  const checkSoon = () => page.later(1000, checkFirmware)
  async function bringOnline() {
    try {
      return await tellDispenser('online', snCode())
    } catch (failure) {
      // Without an answer it may be in service, too.
      checkSoon()
      throw failure
    }
  }
  const { submit: start, sending: starting } = useSubmit(bringOnline, {
    refused,
    then() {
      // It makes room for what the firmware needs.
      showToast('上线成功', { duration: 1000 })
      checkSoon()
    },
    look: reload,
  })
  const { submit: end, sending: ending } = useSubmit(() => tellDispenser('offline', snCode()), {
    done: '下线成功',
    refused,
    look: reload,
  })
  return {
    checkFirmware,
    switchService: (online: boolean) => (online ? start() : end()),
    switching: computed(() => starting.value || ending.value),
  }
}
