// Who may do what at which site, and what somebody finds in their own menu.
import type { Account } from './accounts'
import { personalMenu, siteMenu } from './menus'
import { openFaultsAt } from '../sites/faults'
import { siteRights, sitesOf } from '../sites/sites'
import { tasksAt } from './tasks'
import { records, type World } from '../world'

/** What each user may do, by user and site; those who stand not here may do all. */
const grants = records('grants', (): Record<number, Record<number, number[]>> => ({ 21: { 101: [1, 2, 3, 4] } }))
/** The tiles of somebody's own menu, by user; again, those who stand not here have all. */
const ownTiles = records('ownTiles', (): Record<number, string[]> => ({}))

const warnings: Record<string, string> = { 纸量校准: '会改变耗材统计', 出纸设定: '会改变设备的出纸长度' }

/** Whether a user may do something at a site, or anywhere when none is named. */
function mayUse(world: World, { userId }: Account, right: number, siteId?: number | string) {
  const own = grants(world)[userId]
  if (!own) return true
  return siteId === undefined
    ? Object.values(own).some(rights => rights.includes(right))
    : !!own[Number(siteId)]?.includes(right)
}

/** The rights that can be given at a site, ticked as one user has them; somebody new, or from elsewhere, has none. */
export function rightsAt(world: World, asker: Account, siteId?: number, user?: Account) {
  const here = user && (siteId === undefined || sitesOf(world, user).some(({ id }) => id === siteId))
  return siteMenu(asker).menuList.map(({ name, param, orderBy }) => ({
    appMenuId: orderBy,
    name,
    param,
    memo: warnings[name] ?? '',
    state: here && mayUse(world, user, orderBy, siteId) ? 1 : 0,
  }))
}

/** How much waits at a site behind an entry of its menu. */
const waiting: Record<string, (world: World, siteId: unknown) => number> = {
  t: (world, siteId) => tasksAt(world, siteId).filter(({ status }) => status === 1).length,
  fault: openFaultsAt,
}

/** The menu of a site without what the user may not do there. */
export const menuAt = (world: World, account: Account, siteId?: number | string) => ({
  menuList: siteMenu(account)
    .menuList.filter(({ orderBy }) => mayUse(world, account, orderBy, siteId))
    .map(entry => ({ ...entry, count: waiting[entry.param.slice(2)]?.(world, siteId) ?? entry.count })),
})

export interface SiteGrant {
  id: number
  /** 1: the site is the user's. */
  state: number
  menuList?: { appMenuId: number; state: number }[]
}

/** Gives and takes sites and rights; sites that are not named stay as they were. */
export function grant(world: World, user: Account, given: SiteGrant[]) {
  const own = new Set(sitesOf(world, user).map(({ id }) => id))
  const rights = (grants(world)[user.userId] ??= Object.fromEntries(
    [...own].map(id => [id, siteMenu(user).menuList.map(({ orderBy }) => orderBy)]),
  ))
  for (const { id, state, menuList = [] } of given) {
    if (Number(state) === 1) own.add(Number(id))
    else own.delete(Number(id))
    rights[id] = menuList.filter(right => Number(right.state) === 1).map(right => Number(right.appMenuId))
  }
  siteRights(world)[user.userId] = [...own]
}

/** The tiles that can be put into somebody's own menu; messages and settings are everybody's. */
const tilesFor = (account: Account) => personalMenu(account).filter(({ orderType }) => orderType !== 2)

export function ownFunctions(world: World, user: Account) {
  const names = tilesFor(user).flatMap(({ menuList }) => menuList.map(({ name }) => name))
  const own = ownTiles(world)[user.userId]
  return names.map((name, index) => ({ id: index + 1, name, checkStatus: !own || own.includes(name) ? 1 : 0 }))
}
export function setOwnFunctions(world: World, { userId }: Account, list: { name: string; checkStatus: number }[]) {
  ownTiles(world)[userId] = list.filter(({ checkStatus }) => Number(checkStatus) === 1).map(({ name }) => name)
}
export const mayManageWorkflows = ({ enterpriseType, roleType }: Account) => enterpriseType === 1 && roleType === 0

export function ownMenu(world: World, account: Account) {
  const own = ownTiles(world)[account.userId]
  return personalMenu(account).map(group =>
    own && group.orderType !== 2
      ? { ...group, menuList: group.menuList.filter(({ name }) => own.includes(name)) }
      : group,
  )
}
