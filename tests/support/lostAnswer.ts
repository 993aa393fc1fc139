import { expect, vi } from 'vitest'
import { page, trouble } from './app'

/** Does something whose answer is lost: the user reads that nobody knows whether it has worked. */
export async function lose(path: string, act: () => Promise<unknown>) {
  await trouble(path, { lost: true })
  await act()
  await expect.element(page.getByText(/^提交没有收到答复，可能已经成功。请先核对.*，以免重复。$/)).toBeVisible()
  await page.getByRole('button', { name: '知道了' }).click()
  await trouble(path)
}

/** Who does the same again is asked first. */
export async function answerDoubt(answer: '先核对' | '取消' | '再次提交') {
  await expect.element(page.getByText(/^\d\d:\d\d 的提交没有收到答复，.*确定要再次提交吗？$/)).toBeVisible()
  await page.getByRole('button', { name: answer }).click()
}

/** The phone has no network until `vi.restoreAllMocks()`. */
export function loseNetwork() {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest) {
    setTimeout(() => this.dispatchEvent(new ProgressEvent('error')))
  })
}
