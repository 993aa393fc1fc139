// Signing in and out, and what the app tells about itself and its failures.
import { accounts, openSession, sessions, type Account } from '../accounts'
import { business, refuse } from '../server'
import { records, type World } from '../world'

export const smsCodes = records('smsCodes', (): { number: string; code: string; sent: number }[] => [])
export const errorLog = records('errorLog', (): Record<string, unknown>[] => [])
export const phoneReports = records('phoneReports', (): Record<string, unknown>[] => [])

const find = (world: World, typed: unknown) =>
  accounts(world).find(({ mobile, account }) => typed === mobile || typed === account)

business.post(
  '/app/smsSend',
  ({ world, body }) => {
    const code = String(Math.floor(100000 + Math.random() * 900000))
    smsCodes(world).unshift({ number: String(body.number), code, sent: Date.now() })
    if (world.byHand) console.log(`短信验证码 ${body.number}: ${code}`)
  },
  { open: true },
)

business.post(
  '/app/login',
  ({ world, body }) => {
    const { number, randCode, account: typed, password } = body
    if (number) {
      const sent = smsCodes(world).find(sms => sms.number === number)
      if (!sent || sent.code !== randCode) refuse('验证码错误')
    }
    const account = find(world, number || typed)
    if (!account) return refuse('账号未注册', 110)
    if (!number && account.password !== password) refuse('账号或密码错误')
    const { uuid } = openSession(world, account, number || typed)
    return { uuid, userId: account.userId, userName: account.name, channelNo: account.channelNo }
  },
  { open: true },
)

export const accountType = ({ roleId, enterpriseType, roleType, propertyId, rfidFlag }: Account) => ({
  roleId,
  enterpriseType,
  roleType,
  propertyId,
  rfidFlag,
  installType: 0,
  airdetectorFlag: 1,
})
business.get('/app/accountType', ({ account }) => accountType(account))

business.get('/app/logOut', ({ world, uuid }) => {
  const all = sessions(world)
  all.splice(
    all.findIndex(session => session.uuid === uuid),
    1,
  )
})

business.post('/app/addAppSystemInfo', ({ world, body }) => void phoneReports(world).push(body))
business.post('/appErrorLog/saveAppErrorLog', ({ world, body }) => void errorLog(world).push(body), { open: true })
