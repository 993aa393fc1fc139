// Who gets commission, and the companies through which it is paid.
import { records } from '../world'

export interface UserAccount {
  userAccountId: number
  userId: number
  accountName: string
  accountBank: string
  accountNo: string
}
export const userAccounts = records('userAccounts', (): UserAccount[] =>
  [3, 18].flatMap((userId, nth) => [
    {
      userAccountId: 601 + nth * 10,
      userId,
      accountName: ['李代理', '韩销售'][nth],
      accountBank: '招商银行杭州分行',
      accountNo: `622588571234${userId}01`,
    },
    {
      userAccountId: 602 + nth * 10,
      userId,
      accountName: '何经理',
      accountBank: '中国建设银行杭州庆春支行',
      accountNo: `621700154000${userId}02`,
    },
  ]),
)

export interface CompanyAccount {
  companyPaymentAccountId: number
  paymentAccount: string
  receiveAccount: string
  accountBank: string
  accountNo: string
  /** Per cent; some were entered with their sign. */
  serviceEquationFee: number | string
  agentName: string
}
const companies = ['浙江洁云设备服务有限公司', '杭州云聘人力资源有限公司', '上海灵工信息科技有限公司', '个人收款账户']

/** Each company pays the next one; there are enough for a second page. */
export const companyAccounts = records('companyAccounts', (): CompanyAccount[] =>
  Array.from({ length: 14 }, (_, nth) => ({
    companyPaymentAccountId: 701 + nth,
    paymentAccount: companies[nth % 3] + (nth > 2 ? `（${Math.floor(nth / 3) + 1}部）` : ''),
    receiveAccount: companies[(nth % 3) + 1],
    accountBank: ['中国工商银行杭州分行', '宁波银行杭州分行', '浙商银行'][nth % 3],
    accountNo: String(571_902_104_810_100 + nth * 37),
    serviceEquationFee: ['6%', 1.5, 0][nth % 3],
    agentName: companies[0],
  })),
)
