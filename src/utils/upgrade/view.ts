// What the update page shows.
import { shallowRef } from 'vue'
import { openPage, pageStack } from '@/framework/pages'

export interface UpdateView {
  state:
    | 'apk-soft'
    | 'apk-force'
    | 'store-soft'
    | 'store-force'
    | 'wgt-ready'
    | 'downloading'
    | 'installing'
    | 'install-permission'
    | 'download-error'
    | 'install-error'
  force?: boolean
  version?: string
  sizeText?: string
  hasMarket?: boolean
  percent?: number
  progressText?: string
  message?: string
}

/** Nothing before the first offer. */
export const updateView = shallowRef<UpdateView>()

export const changeView = (change: Partial<UpdateView> & Pick<UpdateView, 'state'>) =>
  void (updateView.value = { ...updateView.value, ...change })

const updatePage = 'pages/common/upgrade/index'

/** Brings something new before the user, in place of what the page showed. */
export function show(view: UpdateView) {
  updateView.value = view
  if (!pageStack.some(page => page.path === updatePage)) openPage(`/${updatePage}`)
}

export function formatBytes(size: unknown) {
  const bytes = Number(size)
  if (!(bytes > 0)) return ''
  return bytes < 1048576 ? `${(bytes / 1024).toFixed(1)} KB` : `${(bytes / 1048576).toFixed(1)} MB`
}
