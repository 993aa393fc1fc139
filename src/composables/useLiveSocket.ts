// A live connection to the business server, held while its page or tab is before the user.
import { onScopeDispose, watch } from 'vue'
import { readCode } from '@/common/codes'
import { GLOBAL } from '@/common/config'
import { hearServers } from '@/common/contact'
import { onPageHide, onPageShow, usePage } from '@/framework/page'
import { inForeground } from '@/platform/foreground'
import { parseJson } from '@/platform/storage'
import { pinia } from '@/store'
import { useCommonStore } from '@/store/modules/common'

export interface LiveRequest {
  command: string
  /** Spelt as the servers read it. */
  parmaters?: object
  districtId?: number | string
}
export type LiveReply = {
  command?: string
  data1?: unknown
  data2?: unknown
}

interface Policy {
  /** What the page wants to hear of at present; without it there is no connection. */
  request(): LiveRequest | undefined
  receive(reply: LiveReply): unknown
  /**
   * Milliseconds before a lost connection is replaced. The first loss after the page has come before the user is
   * made good at once, and after each refused attempt it waits twice as long.
   */
  retryAfter: number
  /** It hears also while other pages cover its own, as long as the servers keep its connection beside theirs. */
  covered?: boolean
}

const keepAliveEvery = 540_000
const longestWait = 60_000

export function useLiveSocket({ request, receive, retryAfter, covered }: Policy) {
  const page = usePage()
  const common = useCommonStore(pinia)
  let shown = false
  let wait = 0
  let connection: WebSocket | undefined
  let cancelRetry = () => {}

  function close() {
    cancelRetry()
    connection?.close()
    connection = undefined
  }

  /** Opens a connection for the present request, in place of an earlier one. */
  function open() {
    close()
    if (!request()) return
    const mine = new WebSocket(GLOBAL.socketSrc)
    const keepAlive = setInterval(() => mine.send(JSON.stringify('ping')), keepAliveEvery)
    connection = mine
    mine.onopen = () => {
      wait = Math.min(wait, retryAfter)
      ask()
    }
    mine.onmessage = ({ data }) => {
      hearServers()
      if (mine !== connection || data === 'pong') return
      const reply = parseJson<LiveReply>(data, readCode)
      if (!reply) return
      // Some payloads are JSON within JSON.
      if (typeof reply.data1 === 'string') reply.data1 = parseJson(reply.data1, readCode)
      receive(reply)
    }
    mine.onclose = () => {
      clearInterval(keepAlive)
      if (mine !== connection) return
      connection = undefined
      cancelRetry = page.later(wait, ask)
      wait = Math.min(wait * 2 || retryAfter, longestWait)
    }
  }

  /**
   * Sends the request as it is now. A lost connection is replaced only while the page is before the user: the page
   * above may have taken its place at servers that keep one for each session.
   */
  function ask() {
    const wanted = request()
    if (!connection && shown) open()
    else if (wanted && connection?.readyState === WebSocket.OPEN) {
      const { command, parmaters, districtId } = wanted
      connection.send(JSON.stringify({ command, parmaters, uuid: common.uuid, districtId }))
    }
  }

  function begin() {
    shown = true
    wait = 0
    open()
  }
  function end() {
    shown = false
    if (!covered) close()
  }
  // The former connection may have died without a word.
  onPageShow(begin)
  onPageHide(end)
  if (covered) watch(inForeground, front => (front ? connection || open() : close()))
  onScopeDispose(close)
  return { open, ask }
}
