// A contract with a property company, and what its parties may do.
import type { Tone } from '@/components/records/kind'
import { fomatMoneyStyle, formatMoney } from '@/utils'

export interface ContractFile {
  fileId: number | string
  fileName?: string | null
  fileUrl: string
}
export interface ContractStep {
  operationType: number
  operationTypeStr?: string
  userName?: string
  nodeName?: string
  remark?: string
  /** None: it is still to come. */
  operateTime?: string
}
export interface Contract {
  id: number | string
  contractNo?: string
  contractName?: string
  contractStatus: number
  contractStatusStr?: string
  contractType?: number | string | null
  contractTypeStr?: string
  contractAgentName?: string
  customerAgentId?: number | string | null
  customerAgentName?: string
  propertyId?: number | string | null
  propertyName?: string
  customerName?: string
  saleId?: number | string
  saleName?: string
  createId?: number | string
  createTime?: string
  startDate?: string
  endDate?: string
  amount?: number | string | null
  contact?: string
  expireRemind?: number | null
  remindDays?: number | string | null
  remindTime?: string
  todoFlag?: number
  todoUserNames?: string
  renewed?: number
  stopReason?: string
  files?: ContractFile[] | null
  records?: ContractStep[] | null
}

/**
 * A type's number is its position here: the list's filter sends 0 for 租赁, 1 for 售卖 and 2 for 其他,
 * so reordering would change what is asked for.
 */
export const contractTypes = ['租赁', '售卖', '其他']
/**
 * These are the values of contractStatus. Despite its name, audited is the state that still waits
 * for an audit: rightsOf offers the audit there, and the list labels it 待审.
 */
export const [audited, rejected, valid, expired, stopped] = [0, 1, 2, 3, 4]
/**
 * In the order of the states above: rejected (1) and stopped (4) are bad, valid (2) is ok, and the
 * other two have no tone.
 */
export const stateTones: readonly (Tone | undefined)[] = [undefined, 'bad', 'ok', undefined, 'bad']

/** Two decimals; what is no number stays as it came. */
export const amountOf = ({ amount }: Contract) =>
  Number.isNaN(Number(amount ?? 0)) ? String(amount) : fomatMoneyStyle(formatMoney(amount))

/** What a user may do with a contract. */
export function rightsOf({ contractStatus, todoFlag, renewed, createId, saleId }: Contract, userId: unknown) {
  // Whoever created the contract or sells it. Ids are compared as text, so 7 and '7' are the same
  // user.
  const isParty = [createId, saleId].some(id => String(id) === String(userId))
  // An expired contract still counts, so that it can be renewed or stopped.
  const runs = [valid, expired].includes(contractStatus)
  // Needed for an audit or an update, which do not ask whether the user is a party.
  const waits = todoFlag === 1
  return {
    audit: contractStatus === audited && waits,
    update: contractStatus === rejected && waits,
    renew: runs && renewed !== 1 && isParty,
    stop: runs && isParty,
    remove: isParty,
  }
}
