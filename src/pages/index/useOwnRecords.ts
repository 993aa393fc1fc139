// What the servers hold for the signed-in user: unread messages, approvals, menu, account. Pages of all features read it.
import { provide, watch } from 'vue'
import { get, quietDataOf, type Envelope } from '@/common/commonRequest'
import { direct, service } from '@/common/services'
import { ownMenuKey } from '@/components/mine/ownMenu'
import { useRows } from '@/composables/useRows'
import { onPageShow } from '@/framework/page'
import { loadAccount } from '@/store/account'
import { useAgentStore } from '@/store/modules/agent'
import { askMenu, takeMenu } from '@/store/menu'
import { useCommonStore } from '@/store/modules/common'
import { loginRecord, rememberLogin, type AccountType } from '@/store/session'

export function useOwnRecords(role: string) {
  const common = useCommonStore()
  const agent = useAgentStore()

  async function countMessages() {
    const count = await quietDataOf(get<Envelope<number>>(direct.myMessage.messageCount))
    if (count !== undefined) agent.setHaveNewMsg(Number(count) !== 0)
  }
  async function countApprovals() {
    const marks = await quietDataOf(get<Envelope<Record<string, number>>>(direct.root.getMyMarks))
    if (marks !== undefined) agent.setHaveNew(Number(marks?.makeaCopyFor) > 0 || Number(marks?.toBeProcessed) > 0)
  }
  /** Since they signed in, users may have become administrators, or be none any longer. */
  async function renewRank() {
    const login = loginRecord()!
    const type = await quietDataOf(get<Envelope<AccountType>>(service.member.accountType, { account: login.number }))
    if (type) common.changeIsAdmin(rememberLogin(login.number, login, type).isAdmin)
  }

  const menu = useRows(askMenu, { tell: false, later: true })
  provide(ownMenuKey, menu)
  watch(menu.rows, takeMenu)

  onPageShow(loadAccount)
  onPageShow(renewRank)
  onPageShow(async () => {
    // Operation staff have nowhere to read messages, so nothing may announce any.
    if (role !== 'operation') await countMessages()
    if (role === 'agent') await countApprovals()
  })

  /** Unfolds the menu and brings it up to date, with its marks. Who can't be told of news has a menu all the same. */
  async function refreshMenu() {
    if (role === 'operation') return
    for (const group of common.menuData) group.isShowSub = true
    await (role === 'agent' ? countApprovals() : countMessages()).catch(() => {})
    await menu.load()
  }
  return { refreshMenu }
}
