// Small things that pages of every role need.
import { dataOf, get, post, quietDataOf, Refusal, sessionEnded, type Envelope } from '@/common/commonRequest'
import { direct, service } from '@/common/services'
import { masked, showModal, showToast } from '@/framework/dialogs'
import { relaunch } from '@/framework/pages'
import { setClipboard } from '@/platform/clipboard'
import { networkType } from '@/platform/network'
import { pinia } from '@/store'
import { forgetSession } from '@/store/lifecycle'
import { useCommonStore } from '@/store/modules/common'
import type { Site } from '@/store/modules/property'
import type { AccountType } from '@/store/session'

export { clearIntervals } from '@/store'
export { fomatMoneyStyle, formatMoney, sum, times } from './money'
export { getDate, timeFormat, toDate, type DateForm, type DateValue } from './dates'

/** Copies a text, and says so: nothing else on the screen would. */
export async function copyText(text: string, done = '复制成功') {
  await setClipboard(text)
  showToast(done)
}

export const isPoneAvailable = (text: string) => /^1[3-9]\d{9}$/.test(text)
export const isIdNumber = (text: string) =>
  /^\d{6}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/.test(text)
export const isEmail = (text: string) => /^[A-Za-z\d]+([-_.][A-Za-z\d]+)*@([A-Za-z\d]+[-.])+[A-Za-z\d]{2,4}$/.test(text)

/** The length of a text in which a Chinese sign counts two. */
export const checkStringLength = (text?: string | null) =>
  text ? text.length + (text.match(/[\u0100-\uffff]/g)?.length ?? 0) : 0

interface CleanerInfo {
  name: string
  /** In words. */
  sex: string
}
/** Who a mobile number belongs to. */
export const checkphone = (mobile: string) =>
  get<Envelope<CleanerInfo | null>>(direct.property.getCleaningInfo, { mobile })

/** Whether the signed-in user may calibrate paper. */
export async function getZhiLiangPer() {
  const account = useCommonStore(pinia).phone
  const type = await quietDataOf(get<Envelope<AccountType>>(service.member.accountType, { account }))
  return Number(type?.rfidFlag) === 1
}

/** A site's record, fresh from the servers; none when they refuse. */
export const findOneById = (id: number | string) =>
  quietDataOf(post<Envelope<Site>>(service.district.queryDistrictById, { id }))

/** Signs out, if the user means it. */
export async function logout() {
  if (!(await showModal({ title: '提示', content: '是否退出登录？' }))) return
  try {
    await dataOf(masked(get(direct.app.logOut)), '退出失败')
    showToast('退出成功')
  } catch (failure) {
    if (failure instanceof Refusal || failure === sessionEnded) throw failure
    // Without an answer the session may go on at the servers, but not on this phone.
    if (!(await showModal({ title: '提示', content: '服务器没有响应，是否仅在本机退出登录？' }))) return
  }
  forgetSession()
  relaunch('/pages/login/login?type=logout')
}

/** What the phone is connected by. Without a network it tells the user and rejects with nothing. */
export async function getNetworkType() {
  const type = networkType()
  if (type !== 'none') return type
  showToast('当前网络连接异常，请检查移动网络与wifi是否正常')
  return Promise.reject<never>(undefined)
}
