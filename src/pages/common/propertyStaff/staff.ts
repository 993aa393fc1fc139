/*
 * Turns the servers' account records into the shape the app uses for staff, and looks up what
 * somebody may do at one site. The permissions are asked for by phone and site; the reply's data
 * then goes to `rightsAt`, which should be given the same site.
 */
import { get, type Envelope } from '@/common/commonRequest'
import { direct } from '@/common/services'
import type { Person } from '@/components/accounts/person'
import type { Tick } from '@/components/accounts/TickList.vue'
import { rowsIn } from '@/composables/useRows'
import type { Site } from '@/store/modules/property'
import { isAdministrator } from '@/store/session'

/** Somebody's account as the servers know it. */
export interface StaffRecord {
  userId?: number | string | null
  mobile?: string | null
  name?: string | null
  /** The post. */
  memo?: string | null
  /** 0 the site's administrator. */
  roleType?: number | null
}

interface Permissions extends StaffRecord {
  districtList?: { id: number | string; menuList?: Tick[] | null }[] | null
}

export interface Staff extends Person {
  userId?: number | string
  isAdmin: boolean
}

/**
 * Null never gets through: a missing id becomes undefined, missing texts become empty strings.
 */
export const staffOf = ({ userId, mobile, name, memo, roleType }: StaffRecord): Staff => ({
  userId: userId ?? undefined,
  phone: mobile ?? '',
  name: name ?? '',
  post: memo ?? '',
  isAdmin: isAdministrator({ roleType }),
})

/** Somebody's account with what they may do at one site. */
export const askPermissions = (phone?: string, site?: Site) =>
  get<Envelope<Permissions | null>>(direct.userManagement.getProperUserPermissions, { phone, districtId: site?.id })
/**
 * Ids are compared as strings, since either side may be a number or a string: 12 matches "12". A
 * site that isn't listed leaves the outer `rowsIn` with undefined.
 */
export const rightsAt = (site?: Site, permissions?: Permissions | null) =>
  rowsIn(rowsIn(permissions?.districtList).find(({ id }) => String(id) === String(site?.id))?.menuList)
