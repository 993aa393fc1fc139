// The device behind a label's check code, read again each time that its page comes before the user.
import { get, isQuiet, Refusal, succeeded, withAnyCode, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { useLoader } from '@/composables/useLoader'
import { showToast } from '@/framework/dialogs'
import { onPageShow, usePage } from '@/framework/page'
import { takeFound } from '@/utils/scan'

export function useDevice<Device extends object>(
  checkCode: string | undefined,
  {
    type,
    anyCode,
    refused,
  }: {
    type?: string
    /** Whoever gets a record may operate the device, whatever code it comes with. */
    anyCode?: boolean
    /** What follows when there is no such device, or none that the user may operate; usually the page closes. */
    refused?: (err?: string) => unknown
  } = {},
) {
  const page = usePage()
  const leave = (err?: string) => {
    showToast(err || '该设备无操作权限')
    page.back(1, 1500)
  }
  const {
    data: device,
    failed,
    load,
  } = useLoader(
    async () => {
      const isPolled = isQuiet()
      const asked = get<Envelope<Device>>(service.common.scannByCheckCode, { checkCode, type })
      const reply = await (anyCode ? withAnyCode(asked) : asked)
      // Who may not operate it gets an empty answer.
      if (succeeded(reply) && reply.data.data) return reply
      const { err } = reply.data
      if (isPolled) throw new Refusal(err, '')
      const refuse = refused ?? leave
      // What is there already serves.
      if (device.value && !succeeded(reply)) showToast(err || '加载失败', { late: true })
      else refuse(err)
      return reply
    },
    { tell: false, about: () => checkCode },
  )
  if (checkCode) {
    device.value = takeFound(checkCode) as Device | undefined
    onPageShow(load)
  }
  return { device, failed, load }
}
