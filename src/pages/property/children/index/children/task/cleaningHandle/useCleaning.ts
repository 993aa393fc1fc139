// The cleaning of a dispenser's paper channel that is under way, as the servers keep it, for colleagues, too.
import { ref, watch } from 'vue'
import { dataOf, post, Refusal, succeeded, type Envelope } from '@/common/commonRequest'
import { once } from '@/common/once'
import { service } from '@/common/services'
import { pictureStore } from '@/components/attachments/photos'
import { useDelay } from '@/composables/useDelay'
import { useLoader } from '@/composables/useLoader'
import { useSubmit } from '@/composables/useSubmit'
import { onPageHide, onUserLeave } from '@/framework/page'
import { useTriesStore } from '@/store/modules/tries'
import { forThisUser } from '@/store/session'

/** The dispenser before the user. */
export interface Device {
  snCode: string
  address?: string | null
}
interface Cleaning {
  id?: number | string | null
  beforeCleanPicurl?: string | null
  afterCleanPicurl?: string | null
}

/** Photos of it come from the camera alone. */
export const fromCamera = { from: ['camera' as const], enough: 500 }
const { hardwareCleanLogPicUpload, deletehardwareCleanLogPic } = service.device
export const photoStore = pictureStore(hardwareCleanLogPicUpload, {}, deletehardwareCleanLogPic, 'file')

interface Options {
  snCode: string
  assignmentId?: number | string | null
  /** What goes out beside the remark; `type` is 1 for a light cleaning. */
  proof(): { type: 0 | 1 }
  /** Brings in what the servers hold. */
  take?(now: Cleaning, former?: Cleaning | null): void
  /** Whether what is there may be kept before the end. */
  mayKeep?(): unknown
  /** It was kept. */
  kept?(): void
}

export function useCleaning({ snCode, assignmentId = null, proof, take, mayKeep = () => true, kept }: Options) {
  /** Nothing as long as nobody types here: the servers keep what a colleague has written. */
  const memo = ref<string | null>()
  const entered = () => JSON.stringify([proof(), memo.value])
  /** What the servers hold: who only looks at it leaves it to the colleague who has begun. */
  let stored = ''
  /** The name under which its end is noted until an answer comes. */
  const end = `cleaning ${proof().type} of ${snCode}`
  const tries = useTriesStore()

  async function ask() {
    const reply = await post<Envelope<Cleaning | null>>(service.device.gethardwareClearLog, { snCode, assignmentId })
    // That nobody has begun yet may come as a refusal, too.
    return { ...reply, data: { code: 0, data: (succeeded(reply) && reply.data.data) || {} } }
  }
  const { data: record, failed, load } = useLoader<Cleaning>(ask)
  watch(
    record,
    (now, former) => {
      if (now) take?.(now, former)
      if (former === undefined) stored = entered()
    },
    { flush: 'sync' },
  )

  async function store(status: 0 | 1, lacks?: () => string | false) {
    // A colleague may have added a photo since, or taken one away.
    const { data: now } = (await ask()).data
    if (now.id && (!record.value?.id || now.id === record.value.id)) record.value = now
    const missing = lacks?.()
    if (missing) throw new Refusal(missing, '')
    const [sent, proved] = [entered(), proof()]
    const id = record.value?.id ?? ''
    const body = { snCode, status, id, memo: memo.value, ...proved }
    const send = () => post(service.device.sethardwareClearLog, body)
    // The servers would take one that ends without having begun for another.
    const reply = await (status === 1 && !id ? once(end, send) : send())
    if (!succeeded(reply)) return reply
    stored = sent
    Object.assign(record.value!, proved)
    return reply
  }
  let last: Promise<unknown> = Promise.resolve()
  /** "Unfinished" must not overtake the end. */
  function inTurn<Answer>(act: () => Promise<Answer>) {
    const done = last.then(forThisUser(act))
    last = done.catch(() => {})
    return done
  }
  /** Ends it, unless something turns out to be lacking. */
  const { submit, sending } = useSubmit((lacks?: () => string | false) => inTurn(() => store(1, lacks)), {
    mask: true,
    done: '操作成功',
    emit: 'updateList',
    back: 1,
    after: 1500,
  })
  const keep = () =>
    inTurn(async () => {
      // Of a light one that may have ended this would begin another.
      if (proof().type && !record.value?.id && tries.sentAt(end)) return
      if (!record.value || !mayKeep() || sending.value || entered() === stored) return
      await dataOf(store(0), '保存失败')
      kept?.()
    })
  watch(memo, useDelay(keep, 1000))
  onPageHide(keep)
  onUserLeave(keep)

  return { record, failed, load, memo, keep, submit, sending }
}
