// What the phone remembers of the signed-in user between two starts.
import { getStored, store } from '@/platform/storage'

export type Role = 'cleaning' | 'property' | 'operation' | 'agent'

export interface LoginRecord {
  /** The mobile number or account as typed; it goes into every signature. */
  number: string
  /** Empty for an account that fits no role. */
  type: Role | ''
  /** Administrator of an agent's or a property company. */
  isAdmin: boolean
  /** The role type of those who are not. */
  pType: number | string
  uuid: string
  userId: number | string
  propertyId: number | string
  rfidFlag?: number
  userName?: string
  channelNo?: string
  /** Cleaners only, like the next. */
  installType?: number
  airdetectorFlag?: number
}

export const loginRecord = () => getStored('loginStorage')
let typed = ''
/** For what is asked from the sign-in until the record stands. */
export const signInWith = (number: string) => void (typed = number)
/** What goes into every signature. */
export const loginNumber = () => loginRecord()?.number ?? typed
/** The session identifier; empty when nobody is signed in. */
export const storedUuid = () => getStored('uuid') ?? ''

/** For what waits behind a request: nothing goes out in the name of the next person on the phone. */
export function forThisUser<Answer>(send: () => Promise<Answer>) {
  const uuid = storedUuid()
  return () => (uuid === storedUuid() ? send() : Promise.reject<Answer>(undefined))
}

export interface SignInReply {
  uuid: string
  userId: number | string
  userName?: string
  channelNo?: string
}
export interface AccountType {
  roleId?: number | null
  enterpriseType?: number | null
  /** 0: an administrator. */
  roleType?: number | null
  propertyId?: number | string | null
  rfidFlag?: number
  installType?: number
  airdetectorFlag?: number
}

/** Of whom the servers say nothing is none. */
export const isAdministrator = ({ roleType }: { roleType?: number | string | null }) => String(roleType) === '0'

function roleOf({ roleId, enterpriseType }: AccountType): Role | '' {
  if (Number(roleId) === 1) return 'operation'
  if (Number(roleId) === 2) return 'cleaning'
  if (Number(enterpriseType) === 1) return 'agent'
  return Number(enterpriseType) === 2 ? 'property' : ''
}

/** Remembers who has signed in, with the role that follows from the account's type. */
export function rememberLogin(
  number: string,
  { uuid, userId, userName, channelNo }: SignInReply,
  account: AccountType,
) {
  const type = roleOf(account)
  const inCompany = type === 'agent' || type === 'property'
  const isAdmin = inCompany && isAdministrator(account)
  const { propertyId, rfidFlag, installType, airdetectorFlag } = account
  const record: LoginRecord = {
    number,
    type,
    isAdmin,
    pType: inCompany && !isAdmin ? (account.roleType ?? '') : '',
    uuid,
    userId,
    propertyId: propertyId ?? '',
    rfidFlag,
    userName,
    channelNo,
    ...(type === 'cleaning' && { installType, airdetectorFlag }),
  }
  store('uuid', uuid)
  store('loginStorage', record)
  return record
}
