// The one road to the servers: signs requests, reports failures, ends sessions, notices a stopped service.
import axios, { AxiosError, AxiosHeaders, type AxiosResponse, type InternalAxiosRequestConfig } from 'axios'
import md5 from 'blueimp-md5'
import { holdsWork } from '@/framework/entered'
import { pageStack, relaunch, topPage } from '@/framework/pages'
import { showModal, showToast } from '@/framework/dialogs'
import { showWorking } from '@/framework/working'
import { clearIntervals, pinia } from '@/store'
import { useCommonStore } from '@/store/modules/common'
import { loginNumber, storedUuid } from '@/store/session'
import { appVersion } from '@/platform/app'
import { giveUpAfter, networkType, sentOnce } from '@/platform/network'
import { phoneModel } from '@/platform/system'
import { asTheyCame, readCode } from './codes'
import { GLOBAL } from './config'
import { hearServers, missServers } from './contact'
import { addressWithoutSecrets, withoutSecrets } from './secrets'
import { isChange, service } from './services'

/** What nearly every endpoint answers with. `code` may come as text; compare it by value or ask `succeeded`. */
export interface Envelope<Data = unknown> {
  code?: number | string
  data: Data
  err?: string
}
export type Reply<Body> = AxiosResponse<Body>
type Failure = AxiosError | undefined

/** An answer without a code is good unless it gives a reason; a web page or a text is no answer. */
export const succeeded = ({ data }: { data: Partial<Envelope> | null }) =>
  !!data && typeof data === 'object' && Number(data.code ?? (data.err ? NaN : 0)) === 0

/** The servers have said no. Uncaught in a page, its message is told to the user. */
export class Refusal extends Error {
  constructor(
    /** Their reason, when they give one. */
    readonly err: string | undefined,
    text: string,
  ) {
    super(err || text)
  }
}

/** What the servers answer; null when they hold nothing. The text is told when they refuse without a reason. */
export async function dataOf<Data>(asked: Promise<Reply<Envelope<Data>>>, text = '加载失败'): Promise<Data | null> {
  const reply = await asked
  if (!succeeded(reply)) throw new Refusal(reply.data?.err, text)
  return reply.data.data ?? null
}

/** The same of what the user can do without: nothing when the servers refuse, and not a word. */
export const quietDataOf = <Data>(asked: Promise<Reply<Envelope<Data>>>) =>
  dataOf(asked).catch((failure: unknown) => {
    if (!(failure instanceof Refusal)) throw failure
  })

/**
 * For endpoints whose code says little: what they bring counts, whatever it is. So does an empty list; a refusal has a
 * reason.
 */
export async function withAnyCode<Body extends Envelope & { rows?: unknown }>(asked: Promise<Reply<Body>>) {
  const reply = await asked
  const { data, rows, err } = reply.data ?? {}
  return (rows ? !err : data) ? { ...reply, data: { ...reply.data, code: 0 } } : reply
}

/** With this value a request fails whose session the server has ended. Every other one that gets no answer has no value. */
export const sessionEnded = 104
/** With this one what never went out, as the user knows: there was no network, or they have thought better of it. */
export const notSent = 0

export const networkText = '网络连接异常，请确保网络良好'
const emergencyPage = 'pages/common/emergency/index'
const tell = (text: string) => showToast(text)
const tellLate = (text: string) => showToast(text, { late: true })
const hash = (text: string) => md5(text).toUpperCase()

function signature(uuid = storedUuid()) {
  const timeStamp = String(Date.now())
  return { uuid, timeStamp, signature: uuid && hash(hash(uuid) + hash(timeStamp + loginNumber())) }
}

function sign(config: InternalAxiosRequestConfig) {
  if (config.method?.toUpperCase() === 'GET') {
    // An unset parameter is left out; null stays, as an empty one.
    const given = Object.entries((config.params ?? {}) as object).filter(([, value]) => value !== undefined)
    config.params = Object.fromEntries(given.map(([name, value]) => [name, value ?? '']))
    if (isChange(config.url!)) config.headers.set(sentOnce)
  }
  // Few callers name a session of their own.
  config.headers.set(signature((config.headers.get('uuid') as string | null) ?? undefined))
  config.signal ??= giveUpAfter(config.timeout ?? 60_000)
  config.data = asTheyCame(config.data)
  return config
}

export const client = axios.create({ timeout: 60_000, parseReviver: readCode })
/** Sends without any handling of failures: reports and the question whether the service runs. */
export const logClient = axios.create({ timeout: 30_000, parseReviver: readCode })
client.interceptors.request.use(sign)
logClient.interceptors.request.use(sign)
client.interceptors.response.use(
  reply => {
    hearServers()
    useCommonStore(pinia).changeServiceFlag('true')
    return reply
  },
  (failure: AxiosError) => {
    if (failure.response) hearServers()
    else missServers()
    if (!isSilent(failure.config)) onNetworkFailure(failure)
    return Promise.reject(failure)
  },
)

const silentHeader = { 'x-silent': '1' }
const isSilent = (config?: InternalAxiosRequestConfig) => AxiosHeaders.from(config?.headers).get('x-silent') === '1'

interface FailedCall {
  errorNo?: number | string
  serviceUrl: string
  serviceParam: unknown
  message: unknown
}

/** Adds a failure to the business server's error log; what becomes of the report itself is nobody's concern. */
export function report(record: Record<string, unknown>) {
  const whole = { ...record, phoneModel: phoneModel(), version: appVersion }
  logClient.post(service.appErrorLog.saveAppErrorLog, whole).catch(() => {})
}

function reportCall({ errorNo, serviceUrl, serviceParam, message }: FailedCall) {
  report({
    errorType: 1,
    errorUrl: topPage.value?.path,
    errorNo,
    serviceUrl: addressWithoutSecrets(serviceUrl),
    serviceParam: serviceParam === undefined ? undefined : JSON.stringify(withoutSecrets(serviceParam)),
    message: withoutSecrets(message),
  })
}

const parsed = (body: unknown) => {
  try {
    return typeof body === 'string' ? JSON.parse(body) : body
  } catch {
    return body
  }
}

function onNetworkFailure({ config, status, response, code }: AxiosError) {
  console.log('请求失败', addressWithoutSecrets(config?.url ?? ''), code)
  const isGet = config?.method?.toUpperCase() === 'GET'
  const params = isGet ? config?.params : parsed(config?.data)
  reportCall({
    errorNo: status ?? response?.status ?? 0,
    serviceUrl: config?.url ?? '',
    serviceParam: params && Object.keys(params).length ? params : undefined,
    message: response?.data ?? '',
  })
  if (useCommonStore(pinia).serviceFlag === 'true') void askWhetherServiceRuns()
}

/** Says why all pages are about to close. What was entered is lost with its page: the user may want to note it down. */
function tellAndLeave(content: string, confirmText: string, after: number, leave: (leaves?: boolean) => void) {
  if (pageStack.some(holdsWork)) {
    return void showModal({ content, cancelText: '留在此页', confirmText, markClose: false }).then(leave)
  }
  tell(content)
  setTimeout(leave, after)
}

const askEmergencyFlag = () => logClient.get<{ success?: boolean; data?: unknown }>(GLOBAL.emergencyServer)

const inEmergency = () => pageStack.some(page => page.path === emergencyPage)
let switching = false

async function askWhetherServiceRuns() {
  const common = useCommonStore(pinia)
  let resetDone = false
  const resetFlagLater = () =>
    setTimeout(() => {
      resetDone = true
      common.changeServiceFlag('true')
    }, 3000)
  resetFlagLater()
  try {
    const { data } = await askEmergencyFlag()
    if (data.success !== true) return
    if (data.data !== 'false') return tellLate(networkText)
    // One switch at a time, and none under the hands of somebody who is unlocking a machine.
    if (switching || inEmergency()) return
    switching = true
    common.changeServiceFlag('false')
    clearIntervals()
    tellAndLeave('服务已停止，即将打开应急开锁界面！', '应急开锁', 2000, (leaves = true) => {
      switching = false
      if (leaves && !inEmergency()) relaunch(`/${emergencyPage}`)
    })
  } catch {
    common.changeServiceFlag('false')
    // The timer that would have set the flag back may have run already.
    if (resetDone) resetFlagLater()
    tellLate(networkText)
  }
}

let ending = false

/** The server has ended a session: say it once, and not for a session that the user has left already. */
export function endSession(uuid: string, err?: string) {
  if (ending || !uuid || uuid !== storedUuid()) return
  ending = true
  clearIntervals()
  tellAndLeave(`${err ?? ''},请重新登录`, '重新登录', 1500, (leaves = true) => {
    ending = false
    // Meanwhile the user may have signed out and in again.
    if (leaves && uuid === storedUuid()) relaunch('/pages/login/login?type=logout')
  })
}

interface Handling<Body> {
  url: string
  sent?: unknown
  silent?: boolean
  onSuccess?(reply: Reply<Body>): void
  onFailure?(failure: Failure): void
}

async function handled<Body>(
  exchange: Promise<Reply<Body>>,
  { url, sent, silent, onSuccess, onFailure }: Handling<Body>,
) {
  const isOffline = networkType() === 'none'
  const fail = (why?: typeof notSent) => {
    if (!silent) tell(networkText)
    // Whoever waits learns only that there is no reply: the user has been told.
    return Promise.reject<Reply<Body>>(why)
  }
  let reply: Reply<Body>
  try {
    reply = await (silent ? exchange : showWorking(exchange))
  } catch (failure) {
    onFailure?.(failure as Failure)
    // The phone may be wrong about its network: what got as far as a server, or took its time, may have gone out.
    return fail(isOffline && (failure as AxiosError).code === AxiosError.ERR_NETWORK ? notSent : undefined)
  }
  if (reply.status !== 200) return fail()
  const { code, err } = (reply.data ?? {}) as Partial<Envelope>
  if (Number(code) === sessionEnded) {
    endSession(String(reply.config.headers.uuid ?? ''), err)
    return Promise.reject<Reply<Body>>(sessionEnded)
  }
  // Whoever asked has signed out since: nothing of theirs may reach the next user.
  const asker = reply.config.headers.uuid
  if (asker && asker !== storedUuid()) return Promise.reject<Reply<Body>>(undefined)
  if (Number(code) === 4 && !silent) reportCall({ errorNo: 4, serviceUrl: url, serviceParam: sent, message: err })
  try {
    onSuccess?.(reply)
  } catch (fault) {
    onFailure?.(fault as Failure)
    return fail()
  }
  return reply
}

let quiet = false
export const isQuiet = () => quiet
/** Runs a look that nobody has called for. When what it asks at once fails, the user hears nothing of it. */
export function quietly<Answer>(look: () => Answer) {
  quiet = true
  try {
    return look()
  } finally {
    quiet = false
  }
}

type Callbacks<Body> = Pick<Handling<Body>, 'onSuccess' | 'onFailure'>

// The body's type is the caller's word for what the endpoint answers.
/* eslint-disable @typescript-eslint/no-explicit-any */

export function get<Body = Envelope<any>>(
  url: string,
  params?: object,
  { silent = quiet, ...callbacks }: Callbacks<Body> & { silent?: boolean } = {},
) {
  const exchange = client.get<Body>(url, { params, headers: silent ? silentHeader : {} })
  return handled(exchange, { url, sent: params, silent, ...callbacks })
}

/** Shows no network message, reports nothing; an ended session ends all the same. */
export const getSilent = <Body = Envelope<any>>(url: string, params?: object) =>
  get<Body>(url, params, { silent: true })

export function post<Body = Envelope<any>>(
  url: string,
  body?: object,
  { timeout, ...callbacks }: Callbacks<Body> & { timeout?: number } = {},
) {
  const exchange = client.post<Body>(url, body ?? {}, {
    timeout: timeout ?? 60_000,
    headers: quiet ? silentHeader : {},
  })
  return handled(exchange, { url, sent: body, silent: quiet, ...callbacks })
}

export function ajax<Body = Envelope<any>>(url: string, data?: object, method = 'GET') {
  const sent = method.toUpperCase() === 'GET' ? { params: data } : { data: data ?? {} }
  const headers = { 'Content-Type': 'application/json' }
  return handled(client.request<Body>({ url, method, ...sent, headers, timeout: 10_000 }), { url, sent: data })
}

/** Hands on whatever comes, the failure included, and does nothing else. */
export const postSilent = <Body = Envelope<any>>(url: string, body?: object, timeout = 10_000) =>
  client.post<Body>(url, body ?? {}, { timeout, headers: silentHeader })

/* eslint-enable @typescript-eslint/no-explicit-any */

export interface Upload {
  url: string
  file: Blob
  /** The form field that holds the file. */
  name: string
  formData?: Record<string, string | number>
  timeout?: number
}

/** Sends a file. The answer comes as text, for the endpoints differ; nothing is handled on the way. */
export async function uploadFile({ url, file, name, formData = {}, timeout = 60_000 }: Upload) {
  const form = new FormData()
  for (const [field, value] of Object.entries(formData)) form.append(field, String(value))
  form.append(name, file, file instanceof File ? file.name : 'image.jpg')
  const reply = await showWorking(
    axios.post<string>(url, form, {
      timeout,
      signal: giveUpAfter(timeout),
      headers: signature(),
      responseType: 'text',
    }),
  )
  return reply.data
}

export const config = (name?: keyof typeof GLOBAL) => (name ? GLOBAL[name] : undefined)
