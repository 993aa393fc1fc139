import { get, quietDataOf, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { useCommonStore, type AccountInfo } from './modules/common'

/** What the servers hold of the signed-in user's account. */
export async function loadAccount() {
  const account = await quietDataOf(get<Envelope<AccountInfo>>(service.member.accountInfo))
  if (account !== undefined) useCommonStore().setAccountInfo(account ?? {})
}
