// A home's scan button: it opens the scan page and answers the first code that is read there.
import { emit, type AppEvents } from '@/framework/events'
import { onPageShow, usePage } from '@/framework/page'
import { checkper } from '@/utils/scan'
import { useScanPage } from './useScanPage'

export function useScanButton(
  userType: AppEvents['callbakcmsg']['userType'],
  /** Whether the user may scan; it tells them why not. */
  allowed: () => boolean | Promise<boolean>,
) {
  /** Whoever has come back meanwhile no longer waits for the answer, nor does their next scan. */
  let visit = 0
  onPageShow(() => void visit++)
  const open = useScanPage(async code => {
    const asked = visit
    const answer = await checkper(code)
    if (asked === visit) emit('callbakcmsg', { ...answer, userType })
  })
  const { isInFront } = usePage()
  let lastTap = -Infinity
  return async () => {
    if (Date.now() - lastTap < 1000) return
    lastTap = Date.now()
    let may = false
    try {
      may = await allowed()
    } finally {
      if (!may) lastTap = -Infinity
    }
    // A second tap may have been answered first.
    if (may && isInFront()) open()
  }
}
