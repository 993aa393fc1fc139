import { tellDispenser } from '@/components/devices/commands'
import { useSubmit } from '@/composables/useSubmit'

/** Lets the machine with this check code give out paper. */
export function usePaperOutput() {
  const { submit } = useSubmit((checkCode: string) => tellDispenser('output', checkCode), {
    each: checkCode => checkCode,
    done: '设备已出纸',
    refused: () => '出纸失败',
    look: null,
  })
  return submit
}
