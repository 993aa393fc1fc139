// Plays a phone's payment apps while the app runs in a browser: the user says how the payment ends.

/** The phone puts the app into the background while another one is in front. Returns how to bring it back. */
function toBackground() {
  const tell = () => document.dispatchEvent(new Event('visibilitychange'))
  Object.defineProperties(document, {
    hidden: { configurable: true, value: true },
    visibilityState: { configurable: true, value: 'hidden' },
  })
  tell()
  return () => {
    Reflect.deleteProperty(document, 'hidden')
    Reflect.deleteProperty(document, 'visibilityState')
    tell()
  }
}

/** Fails when the user doesn't pay. What becomes of the money is settled before the app is in front again. */
async function ask(app: string, leftBy: string, amount = '', take?: () => Promise<unknown>) {
  const box = document.createElement('dialog')
  box.style.cssText = `margin: auto; padding: 24px; border: 0; border-radius: 12px; width: 280px; text-align: center;
    font: 16px/2 sans-serif; user-select: none`
  box.innerHTML = `<strong>${app}</strong><p>¥${amount}</p><button>确认付款</button> <button>取消付款</button>`
  const [pay, leave] = box.querySelectorAll('button')
  pay.style.cssText = leave.style.cssText = 'padding: 4px 16px; border-radius: 8px'
  pay.style.background = '#cde7ff'
  document.body.append(box)
  box.showModal()
  const toFront = toBackground()
  const pays = await new Promise<boolean>(resolve => {
    pay.onclick = () => resolve(true)
    leave.onclick = box.oncancel = () => resolve(false)
  })
  box.remove()
  if (pays) await take?.()
  toFront()
  // The result comes later than the user.
  await new Promise(resolve => setTimeout(resolve, 100))
  if (!pays) throw Object.assign(new Error('left'), { code: leftBy })
}

export const pay = () => ask('微信支付', '-2')

export function payByAlipay({ orderInfo }: { orderInfo: string }) {
  const order = new URLSearchParams(orderInfo)
  const amount = JSON.parse(order.get('biz_content') ?? '{}').total_amount
  return ask('支付宝', '6001', amount, () => fetch(order.get('notify_url')!, { method: 'POST' }))
}
