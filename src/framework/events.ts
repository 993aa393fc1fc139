// Messages between pages by name. A page that listens stops with its end.
import { onScopeDispose } from 'vue'
import type { SalesOrder } from '@/pages/common/workOrder/installWorkOrder/orderRecord'
import type { ReturnGroup } from '@/pages/common/workOrder/installWorkOrder/returns'
import type { Site } from '@/store/modules/property'

/** A site as most choosers hand it back. */
export interface SiteChoice {
  districtId: number | string
  districtName: string
}

/** One of the staff who carry out a work order, whole as the servers gave it. */
export interface DispatchUser {
  userId: number | string
  userName: string
}

/** Who was picked for which field of a work order. */
export interface StaffChoice {
  type: string
  checkUserList: DispatchUser[]
}

/** What the check of a scanned code found. The user has been told why when the device is out of reach. */
export type CodeCheck =
  | { allow: false; type: string }
  | {
      allow: true
      type: string
      no: string
      /** 1: locked until a penalty is paid. */
      lockMachineState?: number
      detail: Record<string, unknown>
    }

/** An entry of a list that the servers offer to choose from. */
export interface Choice {
  key: number | string
  value: string
}

/** Every name with its payload. */
export interface AppEvents {
  /** The scan page has read a device's code: its check code and the type of the device. */
  sendNo: { no: string; type: string }
  /** The answer to it, on which the scan page opens the device's page. */
  callbakcmsg: CodeCheck & { userType: 'agent' | 'property' | 'operation' | 'cleaner' }
  /** Three choosers share this name; listen for the payload that is yours. */
  onCheckSite: SiteChoice | Choice | Record<string, unknown>
  /** The site of an install, pick-up or move order. */
  onInstallOrderCheckSite: SiteChoice
  onCheckProductInventorySite: Site
  /** An agent works on another site now. */
  siteChange: Site
  /** The site whose messages are being set. */
  changeSettingSite: Site
  /** The name of a city, or the word for all. */
  checkSiteCity: string
  updateDispatchUsers: StaffChoice
  /** What the customer has bought, to which an install application is linked. */
  updateCheckOrder: SalesOrder
  /** What comes back from an install order, as the search by serial number leaves it. */
  updateOriItems: ReturnGroup[]
  /** What the signed-in user sees of themselves has changed. */
  upPage: void
  /** At most one department; none when the user picked none. */
  updateDepartments: Choice[]
  updatePost: Choice
  /** A record of the list below has changed. */
  updateList: void
}

type Listener<Name extends keyof AppEvents> = (payload: AppEvents[Name]) => unknown
const listeners = new Map<keyof AppEvents, Set<Listener<never>>>()

/** Tells all who listen; false when nobody does. */
export function emit<Name extends keyof AppEvents>(
  name: Name,
  ...payload: AppEvents[Name] extends void ? [] : [AppEvents[Name]]
) {
  const hearers = [...(listeners.get(name) ?? [])]
  for (const listener of hearers) (listener as (payload?: unknown) => unknown)(payload[0])
  return hearers.length > 0
}

/** Listens until the returned function is called. */
export function listen<Name extends keyof AppEvents>(name: Name, listener: Listener<Name>) {
  const all = listeners.get(name) ?? new Set()
  listeners.set(name, all.add(listener))
  return () => void all.delete(listener)
}

/** Listens as long as the page or widget lives. */
export function useEvent<Name extends keyof AppEvents>(name: Name, listener: Listener<Name>) {
  onScopeDispose(listen(name, listener))
}
