// The staff of the dealer companies, as work orders and invoices know them.
import { accounts, type Account } from './accounts'
import { records } from '../world'

export interface Staff {
  userId: number
  userName: string
  mobile: string
  companyName: string
}
export const company = '浙江洁云设备服务有限公司'
export const staffRecord = ({ userId, name, mobile }: Account): Staff => ({
  userId,
  userName: name,
  mobile,
  companyName: company,
})
export const namesOf = (staff: readonly Pick<Staff, 'userName'>[] = []) =>
  staff.map(({ userName }) => userName).join(',')

/** Those who can sign in, and enough colleagues to fill a second page. */
export const staff = records('staff', (world): Staff[] => [
  ...accounts(world)
    .filter(({ roleId, enterpriseType }) => roleId === 1 || enterpriseType === 1)
    .map(staffRecord),
  ...Array.from({ length: 26 }, (_, nth) => ({
    userId: 200 + nth,
    userName: `${'赵钱孙李周吴郑王冯陈褚卫蒋'[nth % 13]}${nth < 13 ? '师傅' : '工'}`,
    mobile: String(13700000200 + nth),
    companyName: nth % 2 ? '上海净界科技有限公司' : company,
  })),
])
