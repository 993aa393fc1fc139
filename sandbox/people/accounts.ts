// Who can sign in, and who is.
import { randomUUID } from 'node:crypto'
import { records, type World } from '../world'

export interface Account {
  userId: number
  mobile: string
  account: string
  password: string
  name: string
  /** 1 operation staff, 2 cleaners, 0 the staff of a company. */
  roleId: 0 | 1 | 2
  /** 1 agents, 2 property companies. */
  enterpriseType?: 1 | 2
  /** 0 the company's administrator. */
  roleType?: 0 | 1
  propertyId: number
  rfidFlag: 0 | 1
  channelNo: string
  sex: '男' | '女'
  headPath?: string
  idcard: string
  /** The name on the messenger's side, once bound. */
  weixinName?: string
  /** Has proved who they are with their identity card. */
  verified?: boolean
}

export const password = 'velmora1'

export const person = (userId: number, name: string, more: Partial<Account>): Account => ({
  userId,
  mobile: `138000000${String(userId).padStart(2, '0')}`,
  account: String(80_000 + userId),
  password,
  name,
  roleId: 0,
  propertyId: 1,
  rfidFlag: 1,
  channelNo: 'A',
  sex: '男',
  idcard: '',
  ...more,
})

export const accounts = records('accounts', () => [
  person(1, '陈保洁', { roleId: 2, sex: '女' }),
  person(2, '王物业', { enterpriseType: 2, roleType: 0 }),
  person(3, '李代理', { enterpriseType: 1, roleType: 0, channelNo: 'Z' }),
  person(4, '赵运维', { roleId: 1 }),
  person(5, '孙审核', { enterpriseType: 1, roleType: 1, channelNo: 'Z' }),
  person(6, '周调度', { enterpriseType: 1, roleType: 1, channelNo: 'Z' }),
  person(7, '吴安装', { enterpriseType: 1, roleType: 1, channelNo: 'Z' }),
  person(8, '郑主管', { enterpriseType: 2, roleType: 1 }),
  person(9, '钱仓管', { enterpriseType: 1, roleType: 1, channelNo: 'Z' }),
  person(10, '冯财务', { enterpriseType: 1, roleType: 1, channelNo: 'Z' }),
  person(18, '韩销售', { enterpriseType: 1, roleType: 1, channelNo: 'Z' }),
  // The first cleaner's colleagues.
  ...['林阿姨', '黄师傅', '徐阿姨', '马师傅'].map((name, nth) =>
    person(11 + nth, name, { roleId: 2, sex: nth % 2 ? '男' : '女' }),
  ),
  // They ask to join them, the last one after a while.
  person(15, '沈新来', { roleId: 2, sex: '女', idcard: '330106199406153420' }),
  person(16, '罗师傅', { roleId: 2 }),
  person(17, '唐阿姨', { roleId: 2, sex: '女' }),
  person(21, '何班长', { enterpriseType: 2, roleType: 1 }),
  person(22, '许巡检', { enterpriseType: 2, roleType: 1 }),
  // Looks after a single site.
  person(23, '高园长', { enterpriseType: 2, roleType: 0 }),
])

export interface Session {
  uuid: string
  userId: number
  /** What the user typed to sign in; it goes into the signatures. */
  number: string
}
export const sessions = records('sessions', (): Session[] => [])

export function openSession(world: World, { userId }: Account, number: string) {
  const session = { uuid: randomUUID(), userId, number }
  sessions(world).push(session)
  return session
}
