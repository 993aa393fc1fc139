import { refuse, type Call } from '../server'

/** Users change their own password, and must know the former. */
export function updatePassword({ account, body: { account: named, oldPassword, newPassword } }: Call) {
  if (named !== account.mobile && named !== account.account) refuse('只能修改本人的密码')
  if (oldPassword !== account.password) refuse('原密码错误')
  if (!newPassword) refuse('新密码不能为空')
  account.password = newPassword
}
