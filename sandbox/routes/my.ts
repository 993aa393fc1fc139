// What signed-in users see of themselves, and how they prove who they are.
import { siteAsked } from '../sites/sites'
import { serveStatic } from '@hono/node-server/serve-static'
import { accounts, sessions, type Account } from '../people/accounts'
import { siteOfCleaner, teamOf, toiletsInCare } from '../people/cleaners'
import { ownDevice } from '../devices/devices'
import { dutiesOf, dutyToday, punch } from '../people/duties'
import { defaultHead } from '../people/heads'
import { pageOf } from '../lists'
import { ownCompany } from '../mall/companies'
import { authorityOf } from '../mall/orders'
import { unreadOf } from '../people/messages'
import { earnByClockingIn, perSwap, unclaimed } from '../people/points'
import { spotName, spotOf } from '../sites/places'
import { userReports, type UserReport } from '../sites/userReports'
import { business, refuse, whole, type Call } from '../server'
import { mayManageWorkflows } from '../people/rights'
import { rules, tasksAt } from '../people/tasks'
import { records, type World } from '../world'
import { cleanerAsked } from './property'

/** What a cleaner has done and what waits for them, before their first day. */
const beginner = {
  eventRepairFlag: 0,
  eventRepairCount: 0,
}
/** By user id. */
export const cleanerFigures = records('cleanerFigures', (): Record<number, typeof beginner> => ({
  1: {
    eventRepairFlag: 1,
    eventRepairCount: 2,
  },
}))

/**
 * The part that baseInfo and accountInfo share. The flags are numbers, 0 or 1, and a missing
 * weixinName becomes empty text, so the field is present either way.
 */
const person = ({ name, sex, mobile, idcard, weixinName, verified }: Account) => ({
  name,
  sex,
  mobile,
  idcard,
  weixinBindFlag: Number(!!weixinName),
  weixinName: weixinName ?? '',
  authenticationFlag: Number(!!verified),
})

/** How their tasks have ended, and which restrooms they look after. */
function workOf(world: World, { userId }: Account, districtId?: number) {
  // Only tasks that name the user count. A task shared by several cleaners therefore counts for
  // each of them.
  const own = tasksAt(world, districtId).filter(({ userIds }) => userIds.includes(userId))
  // States that are not asked for below appear in no count.
  const ended = (state: number) => own.filter(({ status }) => status === state).length
  return {
    ontimeCount: ended(2),
    overtimeCount: ended(3),
    cancelCount: ended(5),
    todoCount: ended(1),
    toiletS: toiletsInCare(world, districtId, userId).map(({ toilet: { no, gender } }) => ({
      no,
      gender: String(gender),
    })),
  }
}
/** Points that wait for a cleaner. */
const toClaim = (world: World, { userId }: Account, districtId: number) =>
  unclaimed(world, userId, tasksAt(world, districtId))
    .filter(({ assignmentTypeId }) => assignmentTypeId !== perSwap)
    .reduce((sum, { point }) => sum + point, 0)
// Gives the full list of waiting points, including those of the type perSwap, which toClaim leaves
// out of the sum shown in baseInfo.
business.get('/my/getUnclaimedUserPoint', ({ world, account, query }) =>
  unclaimed(world, account.userId, tasksAt(world, query.districtId)),
)

business.get('/my/baseInfo', ({ world, account }) => {
  // A cleaner may have no site yet. The spread of undefined then adds nothing, and the points come
  // to 0.
  const site = siteOfCleaner(world, account.userId)
  const work = workOf(world, account, site?.id)
  const figures = cleanerFigures(world)[account.userId] ?? beginner
  const messageCount = unreadOf(world, account)
  // Points are added up only where the site has them switched on through pointState.
  const pointCount = site?.pointState ? toClaim(world, account, site.id) : 0
  const isOpen = ({ districtId, handleState }: UserReport) => districtId === site?.id && !handleState
  // The order of the spreads matters, since later fields win. The site comes first and the person
  // last, so that the name, for one, is the user's own whatever the site holds.
  return {
    ...site,
    companyName: site?.districtName,
    ...work,
    reportCount: userReports(world).filter(isOpen).length,
    ...figures,
    messageCount,
    pointCount,
    ...person(account),
  }
})
// A head of the user's own is passed on as it stands; the default is a path and needs the origin
// in front.
business.get('/my/getHeadInfo', ({ account, origin }) => ({ headPath: account.headPath || origin + defaultHead }))

// For other enterprise types the condition gives false, and spreading that adds nothing. The ids
// stand after the company's fields so that those cannot replace them.
business.get('/my/accountInfo', ({ account }) => ({
  ...person(account),
  ...(account.enterpriseType === 1 && { ...ownCompany, authorityType: authorityOf(account) }),
  userId: account.userId,
  propertyId: account.propertyId,
  channelNo: account.channelNo,
}))

business.get('/my/getWeiXinBindCode', ({ world, account }) => {
  // The code is returned at once, while the name is set later by the callback. Until then person
  // still reports weixinBindFlag 0.
  world.later('the messenger passes the bind code on', () => (account.weixinName = `${account.name}的微信`), 20_000)
  return `VM${world.nextId()}`
})
business.app.get('/video/bindWeixin.mp4', serveStatic({ path: 'sandbox/media/bindWeixin.mp4' }))
business.get('/my/unBindWeiXin', ({ account }) => {
  if (!account.weixinName) refuse('', 1, '当前账号未绑定微信')
  account.weixinName = undefined
})

/** What was read from the sides of a user's identity card, by user id. */
const cards = records('identityCards', (): Record<number, { front?: object; back?: object }> => ({}))

/**
 * Only the type of the upload is looked at; what counts as read from the card is handed in by the
 * route. A file that is missing or no image is answered with code 1 inside the data, not through
 * refuse. Uploading a side again replaces what was stored for it.
 */
function readCard({ world, account, files: { file } }: Call, side: 'front' | 'back', found: object) {
  if (!file?.type.startsWith('image/')) {
    return whole({ code: 1, data: { info: '未识别到身份证，请重新拍摄' } })
  }
  ;(cards(world)[account.userId] ??= {})[side] = found
  return { ...found, direction: 0, info: '上传成功' }
}
business.post('/my/idcardFrontUpload', call =>
  readCard(call, 'front', { name: call.account.name, idcard: call.account.idcard || '330106199003072418' }),
)
business.post('/my/idcardBackUpload', call =>
  readCard(call, 'back', { startDate: '2016/05/20', endDate: '2036/05/20' }),
)
business.get('/my/setUserIdcard', ({ world, account }) => {
  // A user who has uploaded nothing has no entry, hence the empty object.
  const { front, back } = cards(world)[account.userId] ?? {}
  if (!front || !back) refuse('请先上传身份证照片')
  // The front carries the name and number, which are written to the account. The back only has to
  // be there. From now on person reports authenticationFlag 1.
  Object.assign(account, front, { verified: true })
})

business.get('/my/cleaningLogout', ({ world, account, query }) => {
  // Both checks must pass before anything is removed: the number has to be that of the signed-in
  // account, and the account has to be a cleaner's, which is roleId 2.
  if (query.mobile !== account.mobile) refuse('只能注销本人的账号')
  if (account.roleId !== 2) refuse('当前账号不是保洁账号')
  // Removes the account from the shared list itself, so that other readers of the list miss it
  // too.
  accounts(world).splice(accounts(world).indexOf(account), 1)
  const others = sessions(world).filter(({ userId }) => userId !== account.userId)
  // Empties the list of sessions and refills it in place with those of other users. This ends
  // every session of the removed account, the present one included.
  sessions(world).splice(0, Infinity, ...others)
})

/** Which kinds of device a user sees, by user id; those who stand not here see all. */
export const deviceRights = records('deviceRights', (): Record<number, object> => ({}))
// What is recorded for the user comes last and overrides the defaults: an entry with
// foamFunctionAuth 0 takes that one away and leaves the rest. Two of the defaults already depend
// on the account.
business.get('/my/getDeviceAuth', ({ world, account }) => ({
  czjFunctionAuth: 1,
  kgFunctionAuth: 1,
  foamFunctionAuth: 1,
  noCleanUsePaperAuth: account.enterpriseType === 1 ? 1 : 0,
  flowAuth: mayManageWorkflows(account) ? 1 : 0,
  ...deviceRights(world)[account.userId],
}))

business.get('/my/getDuty', ({ world, account }) => {
  const duty = dutyToday(world, account.userId)
  const { ondutyTime, offdutyTime } = duty
  // A shift that has not ended is counted up to now, and one that has not begun gives 0. The
  // result is rounded to a tenth below: from 8:00 to 16:45 is 8.75 hours, shown as 8.8.
  const hours = ondutyTime ? ((offdutyTime ?? Date.now()) - ondutyTime) / 3_600_000 : 0
  // dutyCount tells how many of the two punches are there: 0, 1 or 2.
  return {
    ...duty,
    dutyCount: [ondutyTime, offdutyTime].filter(Boolean).length,
    hourCount: Math.round(hours * 10) / 10,
  }
})
business.post('/my/addDuty', call => {
  // The place is taken from the spot of the device that ownDevice gives for this call, not from a
  // place name in the body.
  const place = spotName(spotOf(call.world, ownDevice(call, call.body)))
  punch(call.world, call.account.userId, call.body.action, place)
  // Only clocking in earns points, and only after punch has returned.
  if (call.body.action === 'on') earnByClockingIn(call.world, call.account.userId)
})
/** The punch card of the asking cleaner, or for their managers that of another. */
business.post('/my/dutyList', call => {
  const { world, account, body } = call
  const userId = Number(body.userId ?? account.userId)
  // Nobody needs permission for their own card. For another's, cleanerAsked has to agree before
  // the duties are read.
  if (userId !== account.userId) cleanerAsked(call, userId)
  return whole({ code: 0, err: '', ...pageOf(dutiesOf(world, userId), body) })
})

// The ids come as one text, such as "3,8", and are compared as whole texts, so 3 does not match
// 13. Accounts other than cleaners are left out even when asked for.
business.get('/my/getUserByIds', ({ world, query }) =>
  accounts(world)
    .filter(({ userId, roleId }) => roleId === 2 && query.ids.split(',').includes(String(userId)))
    .map(({ userId, name, sex, mobile }) => ({ id: userId, name, sex, mobile })),
)
/** The cleaners of a site: those whom a rule for tasks names, and the others. */
business.get('/my/queryUserByPropertyAssignmentParamId', call => {
  const { world, query } = call
  const { id } = siteAsked(call)
  const rule = rules(world).find(rule => rule.id === Number(query.propertyAssignmentParamId))
  // The rule's toiletIds is a comma-separated text, matched here against the ids of the team.
  // Without such a rule nobody is named, and the whole team lands in the second list.
  const named = rule?.toiletIds.split(',') ?? []
  const team = teamOf(world, id)
  return {
    manageUserList: team.filter(({ id }) => named.includes(String(id))),
    unmanageUserList: team.filter(({ id }) => !named.includes(String(id))),
  }
})
