// What agents and property companies have put in with the mall: a wallet for each of their cities, on which orders draw.
import { rounded } from '../money'
import { refuse } from '../server'
import { records, type World } from '../world'

/** The accounts of a wallet under the servers' own names; the keys are the ways of payment that draw on them. */
export const purses = { 4: 'charge', 5: 'profit', 6: 'acitivity' } as const
export type Purse = (typeof purses)[keyof typeof purses]

/** An amount, split into devices with accessories and consumables. */
export interface Split {
  hard: number
  consumables: number
}

export interface Change {
  purse: Purse
  event: string
  createTime: number
  /** 0 into the account, 1 out of it. */
  type: 0 | 1
  changeMoney: number
  /** What was there afterwards. */
  balanceMoney: number
}
export interface Wallet {
  userId: number
  city: string
  /** What may be spent on devices and accessories, and what on consumables: together the balance. */
  packageHardMoney: number
  packageConsumablesMoney: number
  balanceProfitMoney: number
  activityMoney: number
  totalProfitMoney: number
  lastMonthProfitMoney: number
  /** The latest first. */
  changes: Change[]
}

const day = 86_400_000
/** How the accounts came to what they hold: topped up or credited now and then, and spent at the mall. */
function history(purse: Purse, balance: number, income: string, count: number): Change[] {
  let balanceMoney = balance
  return Array.from({ length: balance ? count : 0 }, (_, nth) => {
    const isIncome = nth % 3 === 0
    const changeMoney = isIncome ? rounded(Math.min(balance / 4, balanceMoney)) : rounded(balance / 10 + nth)
    const change: Change = {
      purse,
      event: isIncome ? income : '商城采购',
      createTime: Date.now() - (nth * 5 + 1) * day,
      type: isIncome ? 0 : 1,
      changeMoney,
      balanceMoney,
    }
    balanceMoney = rounded(balanceMoney + (isIncome ? -changeMoney : changeMoney))
    return change
  })
}
const wallet = (userId: number, city: string, hard: number, consumables: number, profit: number, activity: number) => ({
  userId,
  city,
  packageHardMoney: hard,
  packageConsumablesMoney: consumables,
  balanceProfitMoney: profit,
  activityMoney: activity,
  totalProfitMoney: profit * 3,
  lastMonthProfitMoney: rounded(profit / 4),
  changes: [
    ...history('charge', hard + consumables, '账户充值', 45),
    ...history('profit', profit, '上月分润到账', 12),
    ...history('acitivity', activity, '活动金发放', 3),
  ],
})
export const wallets = records('wallets', (): Wallet[] => [
  wallet(3, '杭州市', 20_000, 3_000, 860.5, 300),
  wallet(3, '上海市', 500, 0, 0, 50),
  wallet(2, '杭州市', 5_000, 2_000, 0, 0),
])
export const walletOf = (world: World, userId: number, city: string) =>
  wallets(world).find(wallet => wallet.userId === userId && wallet.city === city)

export const total = ({ hard, consumables }: Split) => rounded(hard + consumables)
export const balanceOf = (wallet: Wallet, purse: Purse) =>
  purse === 'profit'
    ? wallet.balanceProfitMoney
    : purse === 'acitivity'
      ? wallet.activityMoney
      : total({ hard: wallet.packageHardMoney, consumables: wallet.packageConsumablesMoney })

/** What a purse lacks for an amount; nothing where it suffices. */
export function lacking(wallet: Wallet | undefined, purse: Purse, split: Split) {
  if (!wallet) return '当前城市未开通账户功能'
  if (purse !== 'charge') return balanceOf(wallet, purse) < total(split) && '余额不足'
  if (wallet.packageHardMoney < split.hard) return '设备及配件款余额不足'
  return wallet.packageConsumablesMoney < split.consumables && '耗材款余额不足'
}

/** Refuses a payment for which there is not enough, before anything is ordered. */
export function mustSuffice(wallet: Wallet | undefined, purse: Purse, split: Split) {
  const reason = lacking(wallet, purse, split)
  if (reason) refuse(`<span style="color:#d23421">${reason}</span>，请充值或选择其他付款方式`)
}

/** Pays an order out of a purse. */
export function draw(wallet: Wallet | undefined, purse: Purse, split: Split) {
  mustSuffice(wallet, purse, split)
  if (!wallet) return
  const changeMoney = total(split)
  if (purse === 'profit') wallet.balanceProfitMoney = rounded(wallet.balanceProfitMoney - changeMoney)
  else if (purse === 'acitivity') wallet.activityMoney = rounded(wallet.activityMoney - changeMoney)
  else {
    wallet.packageHardMoney = rounded(wallet.packageHardMoney - split.hard)
    wallet.packageConsumablesMoney = rounded(wallet.packageConsumablesMoney - split.consumables)
  }
  const balanceMoney = balanceOf(wallet, purse)
  wallet.changes.unshift({ purse, event: '商城采购', createTime: Date.now(), type: 1, changeMoney, balanceMoney })
}
