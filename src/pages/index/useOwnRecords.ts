// What the servers hold for the signed-in user: unread messages, approvals, menu, account. Pages of all features read it.
import { get, post, succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { direct, service } from '@/common/services'
import { onPageShow } from '@/framework/page'
import { useAgentStore } from '@/store/modules/agent'
import { useCommonStore, type AccountInfo, type MenuGroup } from '@/store/modules/common'

const isOwnGroup = ({ orderType, menuList }: MenuGroup) => Number(orderType) === 2 && !!menuList?.length

export function useOwnRecords(role: string) {
  const common = useCommonStore()
  const agent = useAgentStore()

  async function dataOf<Data>(request: Promise<Reply<Envelope<Data>>>) {
    const reply = await request
    return succeeded(reply) ? reply.data.data : undefined
  }

  async function countMessages() {
    const count = await dataOf(get<Envelope<number>>(direct.myMessage.messageCount))
    if (count !== undefined) agent.setHaveNewMsg(Number(count) !== 0)
    return count !== undefined
  }
  async function countApprovals() {
    const marks = await dataOf(get<Envelope<Record<string, number>>>(direct.root.getMyMarks))
    if (marks) agent.setHaveNew(marks.makeaCopyFor > 0 || marks.toBeProcessed > 0)
    return !!marks
  }
  async function loadMenu() {
    const groups = await dataOf(post<Envelope<MenuGroup[]>>(service.purchase.queryMyUserMenu))
    if (groups?.some(isOwnGroup)) common.setMenuData(groups.map(group => ({ ...group, isShowSub: true })))
  }
  async function loadAccount() {
    const account = await dataOf(get<Envelope<AccountInfo>>(service.member.accountInfo))
    if (account) common.setAccountInfo(account)
  }

  onPageShow(loadAccount)
  onPageShow(async () => {
    // Operation staff have nowhere to read messages, so nothing may announce any.
    if (role !== 'operation') await countMessages()
    if (role === 'agent') await countApprovals()
  })

  /** Brings the menu up to date, with its marks. */
  async function refreshMenu() {
    if (role === 'agent' ? await countApprovals() : role === 'property' && (await countMessages())) await loadMenu()
  }
  return { refreshMenu, loadAccount }
}
