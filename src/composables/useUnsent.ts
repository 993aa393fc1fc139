import { inject, watch } from 'vue'
import { showModal } from '@/framework/dialogs'
import { onUserBack, pageKey, usePage } from '@/framework/page'

/** What was entered: each thing once, though its id and its name stand in two fields. */
function entered(now: unknown, before: unknown, field = ''): string[] {
  if (now === '' || now === null || now === undefined || now === before) return []
  if (typeof now !== 'object') return [field.replace(/(Id|Name)$/, '')]
  const former = (before ?? {}) as Record<string, unknown>
  return Object.entries(now).flatMap(([name, value]) => entered(value, former[name], `${field}.${name}`))
}

interface Options {
  /** It is on its way, or with the servers. */
  isSent?(): boolean
  /** What was there without the user, if not all that stands there when they first touch the page. */
  before?(): unknown
}

/** "Back" asks before it drops a form into which several things were entered. */
export function useUnsent(form: () => unknown, { isSent, before }: Options = {}) {
  const { scroller } = inject(pageKey)!
  const { back } = usePage()
  const copy = (value: unknown) => JSON.parse(JSON.stringify([value])) as unknown
  let untouched: unknown
  const begin = () => (untouched ??= copy(form()))
  watch(
    scroller,
    (area, _, onCleanup) => {
      const touches = ['pointerdown', 'focusin']
      touches.forEach(name => area?.addEventListener(name, begin, true))
      onCleanup(() => touches.forEach(name => area?.removeEventListener(name, begin, true)))
    },
    { immediate: true },
  )
  async function ask() {
    const leaves = await showModal({
      title: '提示',
      content: '已填写的内容尚未提交，确定要离开吗？',
      cancelText: '继续填写',
      confirmText: '离开',
    })
    if (leaves) back()
  }
  onUserBack(() => {
    const former = before ? copy(before()) : untouched
    if (!former || isSent?.() || new Set(entered(copy(form()), former)).size < 2) return
    void ask()
    return false
  })
}
