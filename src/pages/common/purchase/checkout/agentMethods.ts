// How an agent may pay for an order, with what is left in each of their accounts.
import { payWays } from '@/components/mall/pay/ways'

export interface AgentMethod {
  id: number
  name: string
  /** 0: there is too little for this order. */
  isUsePackageHardMoney?: number
  isUseConsumablesMoney?: number
  isUseProfitMoney?: number
  isUseActivityMoney?: number
  /** What is left, for devices and parts, and for consumables. */
  packageHardMoney?: number
  packageConsumablesMoney?: number
  balanceProfitMoney?: number
  activityMoney?: number
}

/** The accounts behind a way to pay: what each is called, whether it suffices, what is left. */
export function accountsOf(method: AgentMethod) {
  const lines: Record<number, [label: string, suffices?: number, left?: number][] | undefined> = {
    4: [
      ['设备/配件剩余： ¥', method.isUsePackageHardMoney, method.packageHardMoney],
      ['耗材剩余：¥', method.isUseConsumablesMoney, method.packageConsumablesMoney],
    ],
    5: [['剩余： ¥', method.isUseProfitMoney, method.balanceProfitMoney]],
    6: [['剩余： ¥', method.isUseActivityMoney, method.activityMoney]],
  }
  return (lines[method.id] ?? []).map(([label, suffices, left]) => {
    const short = Number(suffices ?? 1) === 0
    return { short, text: `${short ? '余额不足，' : ''}${label}${left ?? 0}` }
  })
}
export const canPay = (method: AgentMethod) => !!payWays[method.id] && !accountsOf(method).some(({ short }) => short)
