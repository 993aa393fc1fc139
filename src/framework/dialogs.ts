// What stands above every page: toast, dialog, loading mask, action sheet, and widgets that fill the screen.
import { markRaw, reactive, type Component } from 'vue'

interface Toast {
  text: string
  icon?: 'success' | 'fail'
  /** Taps do not reach the page while it shows. */
  mask?: boolean
}
interface Message {
  text: string
  icon: 'success' | 'fail'
}
export interface ModalOptions {
  title?: string
  content: string
  showCancel?: boolean
  cancelText?: string
  confirmText?: string
}
interface Modal extends ModalOptions {
  answer(confirmed: boolean): void
}
interface Sheet {
  items: readonly string[]
  answer(index: number): void
}
interface Layer {
  widget: Component
  props: object
  close(result?: unknown): void
}

export const overlays = reactive({
  toast: undefined as Toast | undefined,
  message: undefined as Message | undefined,
  modals: [] as Modal[],
  loading: undefined as { title: string } | undefined,
  sheet: undefined as Sheet | undefined,
  layer: undefined as Layer | undefined,
})

let toastTimer: ReturnType<typeof setTimeout>

export function showToast(
  text: string,
  { duration = 1500, ...look }: Omit<Toast, 'text'> & { duration?: number } = {},
) {
  clearTimeout(toastTimer)
  overlays.message = undefined
  overlays.toast = { text, ...look }
  toastTimer = setTimeout(() => (overlays.toast = undefined), duration)
}

/** Says in one line, with a badge, how an action ended. What replaces a message still shown also ends with it. */
export function showMessage(text: string, icon: Message['icon'] = 'success', duration = 2000) {
  overlays.toast = undefined
  overlays.message = { text, icon }
  setTimeout(() => (overlays.message = undefined), duration)
}

/** Asks the user; true when they confirm. Without showCancel false there are two buttons. */
export function showModal(options: ModalOptions) {
  return new Promise<boolean>(resolve => {
    const modal: Modal = {
      ...options,
      answer(confirmed) {
        overlays.modals.shift()
        resolve(confirmed)
      },
    }
    overlays.modals.push(modal)
  })
}

/** The mask that blocks input until hideLoading. */
export const showLoading = (title = '') => void (overlays.loading = { title })
export const hideLoading = () => void (overlays.loading = undefined)

/** Lets the user pick one of a few things; -1 when they pick none. */
export function showActionSheet(items: readonly string[]) {
  overlays.sheet?.answer(-1)
  return new Promise<number>(resolve => {
    overlays.sheet = {
      items,
      answer(index) {
        overlays.sheet = undefined
        resolve(index)
      },
    }
  })
}

/**
 * Lays a widget over the whole app until it emits "close", with a result if it has one. The user's "back" closes it
 * without.
 */
export function openLayer<Result = void>(widget: Component, props: object = {}) {
  overlays.layer?.close()
  return new Promise<Result | undefined>(resolve => {
    overlays.layer = {
      widget: markRaw(widget),
      props,
      close(result) {
        overlays.layer = undefined
        resolve(result as Result | undefined)
      },
    }
  })
}

/** A new start leaves nothing of the former pages' questions and masks behind. */
export function dismissDialogs() {
  while (overlays.modals.length) overlays.modals[0].answer(false)
  overlays.sheet?.answer(-1)
  overlays.layer?.close()
  hideLoading()
}
