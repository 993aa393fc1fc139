// The SMS codes on their way. Each is good for one use within a few minutes.
import { refuse } from '../server'
import { records, type World } from '../world'

interface SmsCode {
  number: string
  code: string
  sent: number
  /** When the right code was given back. */
  used?: number
}
export const smsCodes = records('smsCodes', (): SmsCode[] => [])

const minute = 60_000

export function sendCode(world: World, number: string) {
  const code = String(Math.floor(100_000 + Math.random() * 900_000))
  smsCodes(world).unshift({ number, code, sent: Date.now() })
  if (world.byHand) console.log(`短信验证码 ${number}: ${code}`)
}

/** Refuses all but the newest code of a number. */
export function takeCode(world: World, number: string, code: unknown) {
  const newest = smsCodes(world).find(sms => sms.number === number)
  if (!newest || newest.used || newest.code !== code) return refuse('验证码错误')
  if (Date.now() - newest.sent > 5 * minute) refuse('验证码已过期，请重新获取')
  newest.used = Date.now()
}

/** Whether somebody has just shown that the number is theirs. */
export const hasProved = (world: World, number: string) =>
  smsCodes(world).some(sms => sms.number === number && Date.now() - (sms.used ?? 0) < 30 * minute)
