// Who the signed-in cleaner is and where they work. Each look at it brings the current site up to date.
import { get, Refusal, succeeded, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { store } from '@/platform/storage'
import { pinia } from '@/store'
import { makeCurrent } from '@/store/lifecycle'
import { useCleaningStore } from '@/store/modules/cleaning'
import type { Site } from '@/store/modules/property'
import { loginRecord } from '@/store/session'

/** The servers may leave out any of it. */
export type CleanerProfile = Partial<{
  name: string
  sex: string
  mobile: string
  /** The current site's; absent for who has joined none. */
  companyName: string
  districtId: number | string
  districtNumber: string
  propertyId: number | string
  installType: number
  airdetectorFlag: number
  weixinBindFlag: number
  weixinName: string
  authenticationFlag: number
  messageCount: number
  reportCount: number
  pointCount: number
  pointState: boolean
  eventRepairFlag: number
  eventRepairCount: number
  /** The restrooms in the cleaner's care. */
  toiletS: { no: string; gender: string }[]
  ontimeCount: number
  overtimeCount: number
  cancelCount: number
  todoCount: number
}>

/** Answers to earlier questions may name the site from which the cleaner has moved since. */
let question = 0

/** The cleaner works at this site from now on, after the next start too. */
export function workAt(site: Site) {
  question++
  const record = loginRecord()!
  const installType = site.installType ?? record.installType
  const airdetectorFlag = site.airdetectorFlag ?? record.airdetectorFlag
  const propertyId = site.propertyId ?? record.propertyId
  store('loginStorage', { ...record, installType, airdetectorFlag, propertyId })
  makeCurrent({ ...site, installType, airdetectorFlag, propertyId })
}

export async function loadProfile() {
  const mine = ++question
  const reply = await get<Envelope<Record<string, unknown> | null>>(service.member.baseInfo)
  if (mine !== question) return
  if (!succeeded(reply)) throw new Refusal(reply.data.err, '获取个人信息失败')
  const known = Object.entries(reply.data.data ?? {}).filter(([, value]) => value !== null)
  const profile: CleanerProfile = Object.fromEntries(known)
  const cleaning = useCleaningStore(pinia)
  cleaning.changeIsJoinOrgan(!!profile.districtId)
  cleaning.changeDistrictNumber(profile.districtNumber ?? '')
  cleaning.changeHaveNewMsg([profile.messageCount ?? 0, profile.reportCount ?? 0, profile.pointCount ?? 0])
  // Who they are is not for the site's record, which stays on the phone.
  const nobody = { name: undefined, mobile: undefined, idcard: undefined }
  workAt({ ...profile, ...nobody, id: profile.districtId ?? '', districtName: profile.companyName ?? '' })
  return profile
}
