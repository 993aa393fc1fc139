// Plays a phone's payment apps while the app runs in a browser: the user says how the payment ends.

function ask(app: string, amount = '') {
  const box = document.createElement('dialog')
  box.style.cssText = `margin: auto; padding: 24px; border: 0; border-radius: 12px; width: 280px; text-align: center;
    font: 16px/2 sans-serif; user-select: none`
  box.innerHTML = `<strong>${app}</strong><p>¥${amount}</p><button>确认付款</button> <button>取消付款</button>`
  const [pay, leave] = box.querySelectorAll('button')
  pay.style.cssText = leave.style.cssText = 'padding: 4px 16px; border-radius: 8px'
  pay.style.background = '#cde7ff'
  document.body.append(box)
  box.showModal()
  return new Promise<void>((resolve, reject) => {
    pay.onclick = () => resolve()
    leave.onclick = box.oncancel = () => reject(Object.assign(new Error('left'), { code: '-2' }))
  }).finally(() => box.remove())
}

export const pay = () => ask('微信支付')

export async function payByAlipay({ orderInfo }: { orderInfo: string }) {
  const order = new URLSearchParams(orderInfo)
  await ask('支付宝', JSON.parse(order.get('biz_content') ?? '{}').total_amount)
  await fetch(order.get('notify_url')!, { method: 'POST' })
}
