import type { Person } from '@/components/accounts/person'

/** Somebody's account as the servers know it. */
export interface StaffRecord {
  userId?: number | string
  mobile: string
  name: string
  /** The post. */
  memo: string
  /** 0 the site's administrator. */
  roleType: number
}

export interface Staff extends Person {
  userId?: number | string
  isAdmin: boolean
}

export const staffOf = ({ userId, mobile, name, memo, roleType }: StaffRecord): Staff => ({
  userId,
  phone: mobile,
  name,
  post: memo,
  isAdmin: Number(roleType) === 0,
})
