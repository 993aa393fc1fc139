// Requests for a session that the caller names. They report nothing and leave the reply's code to the caller. No page of
// ours needs them now; whoever sends on behalf of another session may count on them.
import { showToast as toast } from '@/framework/dialogs'
import { endSession, logClient, networkText, sessionEnded, type Envelope, type Reply } from './commonRequest'

/** A toast of two seconds. A second text takes the place of the first. */
export const showToast = (text: string, instead?: string | null) => toast(instead || text, { duration: 2000 })

async function exchange<Body>(uuid: string, request: { method: string; url: string; params?: object; data?: object }) {
  const config = { ...request, headers: { uuid }, validateStatus: () => true }
  const reply = await logClient.request<Body>(config).catch(() => Promise.reject<Reply<Body>>(undefined))
  if (reply.status === 200) return reply
  showToast(networkText)
  return Promise.reject<Reply<Body>>(undefined)
}

export const get = <Body extends Envelope>(url: string, uuid: string, params?: object) =>
  exchange<Body>(uuid, { method: 'GET', url, params })

/** Posts. Without a session nothing is sent. */
export async function ajax<Body extends Envelope>(url: string, data: object, uuid: string) {
  if (!uuid) return Promise.reject<Reply<Body>>(undefined)
  const reply = await exchange<Body>(uuid, { method: 'POST', url, data })
  if (Number(reply.data.code) !== sessionEnded) return reply
  endSession(uuid, reply.data.err)
  return Promise.reject<Reply<Body>>(sessionEnded)
}
