// The accounts that a company's administrators look after. Who is created here can sign in at once.
import { accounts, person, sessions, type Account } from './accounts'
import { grant, rightsAt, type SiteGrant } from './rights'
import { business, refuse, type Call } from '../server'
import { siteRights, sitesOf } from '../sites/sites'
import { records } from '../world'

/**
 * Holds one of two shapes: memo alone, or the four department and post fields. saveAccount writes
 * one or the other as a whole, and postOf shows memo first where there is one.
 */
export interface Job {
  /** The post as typed, where there are no departments. */
  memo?: string
  deptId?: number
  deptName?: string
  postId?: number
  postName?: string
}
/** By user id. */
export const jobs = records('jobs', (): Record<number, Job> => ({
  5: { deptId: 11, deptName: '华东大区', postId: 111, postName: '审核专员' },
  6: { deptId: 2, deptName: '运维中心', postId: 21, postName: '调度' },
  7: { deptId: 21, deptName: '安装组', postId: 211, postName: '安装工程师' },
  8: { memo: '保洁主管' },
  9: { deptId: 4, deptName: '仓储物流部', postId: 41, postName: '仓库管理员' },
  10: { deptId: 3, deptName: '财务部', postId: 31, postName: '会计' },
  18: { deptId: 11, deptName: '华东大区', postId: 113, postName: '客户经理' },
  21: { memo: '保洁班长' },
  22: { memo: '设备巡检' },
}))
/** What a list shows as somebody's post. */
export const postOf = ({ memo, postName }: Job = {}) => memo ?? postName ?? ''

/**
 * Passes only roleType 0. refuse does not return, so whatever follows this call can count on an
 * administrator.
 */
export function onlyAdministrators({ account }: Call) {
  if (account.roleType !== 0) refuse('您不是管理员，不能管理账号')
}

/** Everybody else in the asker's company. */
export function colleagues(call: Call) {
  onlyAdministrators(call)
  const { enterpriseType, propertyId, userId } = call.account
  // The asker is left out, so nobody can change or delete their own account by way of this list.
  // For enterpriseType 1 the propertyId is not compared; for the others it has to match as well.
  return accounts(call.world).filter(
    other =>
      other.userId !== userId &&
      other.enterpriseType === enterpriseType &&
      (enterpriseType === 1 || other.propertyId === propertyId),
  )
}
/** Those who are no administrators themselves. */
export const subAccounts = (call: Call) => colleagues(call).filter(({ roleType }) => roleType === 1)
/**
 * Looks among colleagues only, so a number from another company is refused just like an unknown
 * one. String() lets numeric input match, which matters because the older list hands numbers out
 * as Number.
 */
export const colleague = (call: Call, mobile: unknown) =>
  colleagues(call).find(other => other.mobile === String(mobile)) ?? refuse('账号不存在')

/** A new account in the asker's company, without a site so far. */
function newAccount({ world, account, body }: Call) {
  // The company fields come from the asker and never from the form, so an account cannot be
  // created in somebody else's company. Its rights begin as an empty list, which grant is called
  // on afterwards.
  const { enterpriseType, propertyId, channelNo } = account
  const user = person(world.nextId(), body.name, { enterpriseType, propertyId, channelNo, rfidFlag: 0 })
  accounts(world).push(user)
  siteRights(world)[user.userId] = []
  return user
}

/** Creates an account, or changes the given one. What the form does not mention stays. */
export function saveAccount(call: Call, known?: Account) {
  // Every check stands before the first write: a refusal leaves neither a half-made account nor
  // changed rights behind.
  onlyAdministrators(call)
  const { world, account: asker, body } = call
  const { mobile, name, roleType, districtList = [], memo, deptId, deptName, postId, postName } = body
  if (!/^1[3-9]\d{9}$/.test(mobile) || !name) refuse('账号信息不完整')
  // Compares by identity with the account being changed, so that it may keep its own number.
  if (accounts(world).some(other => other.mobile === mobile && other !== known)) refuse('该手机号已注册')
  // Sites can be given only by somebody who has them. Number() below takes ids that the form sends
  // as strings.
  const own = sitesOf(world, asker).map(({ id }) => id)
  const given = districtList as SiteGrant[]
  if (given.some(({ id }) => !own.includes(Number(id)))) refuse('您没有该站点的权限')

  const user = known ?? newAccount(call)
  // The role falls back from the form to the present one and then to 1. An administrator saved
  // without roleType stays 0, since ?? passes over only null and undefined.
  Object.assign(user, { mobile, name, roleType: Number(roleType ?? known?.roleType ?? 1) })
  // A department wins over a typed post, and the new job replaces the old one whole. With neither,
  // job is falsy and the former entry stays.
  const job = deptId ? { deptId, deptName, postId, postName } : memo && { memo }
  if (job) jobs(world)[user.userId] = job
  grant(world, user, given)
}

export function deleteAccount(call: Call) {
  const user = colleague(call, call.query.phone)
  const remove = <T extends { userId: number }>(all: T[]) => {
    const left = all.filter(({ userId }) => userId !== user.userId)
    // Empties and refills the same array, because the world's own list has to change and not a
    // copy of it.
    all.splice(0, all.length, ...left)
  }
  remove(accounts(call.world))
  // Sessions go too, so that somebody still signed in does not outlast the account.
  remove(sessions(call.world))
}

/** The older account pages: one list of functions for all sites, which property companies choose and agents do not. */
export function serveAccounts(controller: 'agent' | 'property') {
  const path = (name: string) => `/${controller}/${name}`
  const ofAll = ({ world, account }: Call, user?: Account) => {
    // Without a user, as on the form for a new account, no site is ticked and each state is 0.
    const own = user ? sitesOf(world, user) : []
    const districtList = sitesOf(world, account).map(site => ({
      id: site.id,
      name: site.districtName,
      state: own.includes(site) ? 1 : 0,
    }))
    const menuList = rightsAt(world, account, undefined, user)
    return controller === 'property' ? { menuList, districtList } : { menuList }
  }
  // Turns the older form into the one saveAccount expects, by copying the single menuList onto
  // every site. Without a districtList, the sites are those of the changed account, or the asker's
  // own for a new one.
  const save = (call: Call, user?: Account) => {
    const { menuList, districtList } = call.body
    const sites: SiteGrant[] =
      districtList ?? sitesOf(call.world, user ?? call.account).map(({ id }) => ({ id, state: 1 }))
    const body = { ...call.body, districtList: sites.map(site => ({ ...site, menuList })) }
    saveAccount({ ...call, body }, user)
  }
  business.get(path('getManagementPersonnel'), call =>
    subAccounts(call).map(user => ({ name: user.name, mobile: Number(user.mobile), ...ofAll(call, user) })),
  )
  // ofAll checks no role itself, so the check has to run first.
  business.get(path('getBasePermissions'), call => (onlyAdministrators(call), ofAll(call)))
  business.get(path('getPermissions'), call => {
    const user = colleague(call, call.query.phone)
    return { name: user.name, mobile: user.mobile, ...ofAll(call, user) }
  })
  business.post(path('addPermissions'), call => save(call))
  // The number finds the account here, so this path cannot give it another one.
  business.post(path('updatePermissions'), call => save(call, colleague(call, call.body.mobile)))
  business.get(path('deleteManagePeople'), deleteAccount)
}
