// Signing in, up and out, a user's own data, the sites of cleaners, and what the app tells about itself.
import { randomUUID } from 'node:crypto'
import { accounts, openSession, sessions, type Account } from '../people/accounts'
import { askToJoin, siteByNumber, siteOfCleaner } from '../people/cleaners'
import { memberships } from '../people/memberships'
import { business, refuse, whole, type Call } from '../server'
import { keepHead } from '../people/heads'
import { sites } from '../sites/sites'
import { hasProved, sendCode, takeCode } from '../people/smsCodes'
import { records, type World } from '../world'

/**
 * Resolves what a user typed to an account through owner, and builds sign-in, registration, change
 * of mobile and the account type on that lookup. A number gets its code from smsSend, login or
 * updateMobile takes that code, and register goes on only when hasProved accepts the number. The
 * handlers change the arrays and objects held by the world in place, so one that returns nothing
 * has still done its work. Leaving a site and switching to another both start from ownMembership.
 */
export const errorLog = records('errorLog', (): Record<string, unknown>[] => [])
export const phoneReports = records('phoneReports', (): Record<string, unknown>[] => [])

/**
 * The comparison is strict and account is stored as text, so '80012' finds its owner while the
 * number 80012 finds nobody.
 */
const owner = (world: World, typed: unknown) =>
  accounts(world).find(({ mobile, account }) => typed === mobile || typed === account)

/**
 * Eleven digits, the first a 1 and the second from 3 to 9: 13812345678 passes, 12812345678 does
 * not.
 */
const isMobile = (number: unknown) => /^1[3-9]\d{9}$/.test(String(number))

business.post(
  '/app/smsSend',
  ({ world, body }) => {
    if (!isMobile(body.number)) refuse('手机号格式不正确')
    sendCode(world, body.number)
  },
  { open: true },
)

business.post(
  '/app/login',
  ({ world, body }) => {
    const { number, randCode, account: typed, password } = body
    // The code is taken before the account is looked up, so a number without an account has been
    // through takeCode by the time 110 is answered.
    if (number) takeCode(world, number, randCode)
    const account = owner(world, number || typed)
    if (!account) return refuse('账号未注册', 110)
    // The password counts only when no number was sent; with a number, the code has already been
    // taken in its place.
    if (!number && account.password !== password) refuse('账号或密码错误')
    const { uuid } = openSession(world, account, number || typed)
    return { uuid, userId: account.userId, userName: account.name, channelNo: account.channelNo }
  },
  { open: true },
)

export function accountType(world: World, account: Account) {
  const { roleId, enterpriseType, roleType, propertyId, rfidFlag } = account
  // Only role 2 has a site looked up. For other roles, or without a site, the empty object leaves
  // both fields undefined.
  const { installType, airdetectorFlag } = (roleId === 2 && siteOfCleaner(world, account.userId)) || {}
  return { roleId, enterpriseType, roleType, propertyId, rfidFlag, installType, airdetectorFlag }
}
business.get('/app/accountType', ({ world, account, query }) => {
  // The account objects themselves are compared, so users may ask by mobile or by account number.
  // An unknown name gives undefined and is refused too.
  if (owner(world, query.account) !== account) refuse('只能查询本人的账号')
  return accountType(world, account)
})

function register({ world, body }: Call) {
  const { number, userName, sex, idcard = '', headImage, serialnumber } = body
  if (owner(world, number)) refuse('该手机号已注册')
  if (!hasProved(world, number)) refuse('请先验证手机号')
  // The site is looked up before the account is stored, so a refused serialnumber leaves no
  // half-registered user behind.
  const site = serialnumber && siteByNumber(world, serialnumber)
  const userId = world.nextId()
  // A userId of 12 gives the account '80012'. The random password is not part of the answer, so a
  // new user signs in by code.
  const account: Account = {
    userId,
    mobile: number,
    account: String(80_000 + userId),
    password: randomUUID(),
    name: userName,
    sex,
    idcard,
    headPath: headImage,
    roleId: 2,
    propertyId: site ? site.propertyId : 0,
    rfidFlag: 0,
    channelNo: '',
  }
  accounts(world).push(account)
  if (site) askToJoin(world, userId, serialnumber)
  return { uuid: openSession(world, account, number).uuid, userId }
}

business.post(
  '/app/registerOrUpdate',
  call => {
    const { account, body } = call
    if (body.action === 'add') return register(call)
    // The route is open because somebody registering has no session yet, so updating has to check
    // for the account itself.
    if (!account) refuse('登录已失效', 104)
    Object.assign(account, { name: body.userName, sex: body.sex, idcard: body.idcard })
  },
  { open: true },
)

business.post('/app/updateMobile', ({ world, account, body }) => {
  // Checked before the code is taken, so a number in use does not cost the user a code.
  if (owner(world, body.number)) refuse('该手机号已被使用')
  takeCode(world, body.number, body.randCode)
  account.mobile = body.number
})

business.post('/app/uploadHeadImage', keepHead, { open: true })
business.post('/app/updateHeadImage', call => void (call.account.headPath = keepHead(call)))

business.get('/app/logOut', ({ world, uuid }) => {
  const all = sessions(world)
  all.splice(
    all.findIndex(session => session.uuid === uuid),
    1,
  )
})

business.post('/app/addAppSystemInfo', ({ world, body }) => void phoneReports(world).push(body))
business.post('/appErrorLog/saveAppErrorLog', ({ world, body }) => void errorLog(world).push(body), { open: true })

business.get('/app/queryOrgans', ({ world, account }) => {
  const own = memberships(world).filter(({ userId }) => userId === account.userId)
  // The membership's status comes last in the object and so wins over a status of the site.
  return whole(own.map(({ districtId, status }) => ({ ...sites(world).find(({ id }) => id === districtId), status })))
})
business.get('/app/existOrgan', ({ world, query }) => void siteByNumber(world, query.districtNumber), { open: true })
business.get('/app/addOrgan', ({ world, account, query }) => askToJoin(world, account.userId, query.districtNumber))

/** The asking cleaner's memberships, and which of them the request names. */
function ownMembership({ world, account, query }: Call) {
  const { id } = siteByNumber(world, query.districtNumber)
  const own = memberships(world).filter(({ userId }) => userId === account.userId)
  return { own, named: own.find(({ districtId }) => districtId === id) ?? refuse('您没有申请过该站点') }
}
business.get('/app/delOrgan', call => {
  const all = memberships(call.world)
  // ownMembership refuses before splice runs, and named comes from this same array, so indexOf
  // finds it.
  all.splice(all.indexOf(ownMembership(call).named), 1)
})
business.get('/app/saveOrgan', call => {
  const { own, named } = ownMembership(call)
  if (named.status !== 1) refuse('该站点尚未通过审核')
  // Goes over all of the cleaner's memberships, so that exactly one ends up current and the former
  // one is cleared.
  for (const one of own) one.current = one === named
  return '登录站点已切换'
})
