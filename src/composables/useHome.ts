// What every home does for who opens it or comes back to it.
import { onPageShow } from '@/framework/page'
import { clearBadge } from '@/platform/push'
import { isPush } from '@/utils/phone'

export function useHome() {
  void isPush()
  onPageShow(clearBadge)
}
