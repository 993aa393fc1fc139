// What an agent has put in with the mall for a city, in three accounts.
import { get, post, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'

export interface Wallet {
  city: string
  packageBalanceMoney: number
  packageHardMoney: number
  packageConsumablesMoney: number
  balanceProfitMoney: number
  totalProfitMoney: number
  lastMonthProfitMoney: number
  activityMoney: number
}
export interface Change {
  event: string
  createTime: number | string
  /** 0 into the account, 1 out of it. */
  type: number
  changeMoney: number | string
  balanceMoney: number | string
}

interface Account {
  name: string
  balance: keyof Wallet
  /** What else is to be known of it. */
  about: [label: string, amount: keyof Wallet][]
  changes: string
}
const { getBalanceDetails, getProfitDetails, getActivityDetails } = service.myWallet
/** By the servers' names, of which one is spelt like this. */
export const accounts = {
  charge: {
    name: '充值金',
    balance: 'packageBalanceMoney',
    about: [
      ['设备及配件款', 'packageHardMoney'],
      ['耗材款', 'packageConsumablesMoney'],
    ],
    changes: getBalanceDetails,
  },
  profit: {
    name: '分润金',
    balance: 'balanceProfitMoney',
    about: [
      ['累计分润', 'totalProfitMoney'],
      ['上月分润', 'lastMonthProfitMoney'],
    ],
    changes: getProfitDetails,
  },
  acitivity: { name: '活动金', balance: 'activityMoney', about: [], changes: getActivityDetails },
} satisfies Record<string, Account>
export type AccountType = keyof typeof accounts
export const accountOf = (type?: string): Account => accounts[type as AccountType] ?? accounts.acitivity

export const askCities = () => get<Envelope<{ value: string }[] | null>>(service.myWallet.selectAgentCity)
export const askWallet = (city?: string) => post<Envelope<Wallet | null>>(service.myWallet.getAccountInfo, { city })
