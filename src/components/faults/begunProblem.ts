// A fault whose record the servers have opened with its page, before anything was said of it.
import { dataOf, get, getSilent, notSent, succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { service } from '@/common/services'
import { named, pictureStore, type NamedPicture, type PhotoStore } from '@/components/attachments/photos'
import { emit } from '@/framework/events'
import { onUserLeave, usePage } from '@/framework/page'

type Id = number | string | undefined

/** A record that says nothing is of no use to anybody. */
export async function dropProblem(id: Id) {
  if (succeeded(await get(service.repair.deleteProblemDesc, { id }))) emit('updateRecord', { msg: 'haveaddednew' })
}

/** For the request that opens it: who has left before the answer leaves no record behind either. */
export function useOpening() {
  const { isOpen } = usePage()
  return async <Found extends { id: number | string }>(asked: Promise<Reply<Envelope<Found | null>>>) => {
    const reply = await asked
    if (reply.data.data && !isOpen()) void dropProblem(reply.data.data.id)
    return reply
  }
}

/** Who leaves before its description is stored takes the record along. Gives what stores it. */
export function useBegunProblem(id: () => Id) {
  /** Also when the answer was lost, or is still out. */
  let mayBeStored = false
  onUserLeave(() => id() && !mayBeStored && dropProblem(id()))
  return async (store: () => Promise<Reply<Envelope>>) => {
    const before = mayBeStored
    mayBeStored = true
    const reply = await store().catch((failure: unknown) => {
      if (failure === notSent) mayBeStored = before
      throw failure
    })
    mayBeStored = before || succeeded(reply)
    return reply
  }
}

/** The pictures that go with it. */
export const problemPhotos = (
  id: Id,
  {
    problemImageUpload,
    deleteProblemImage,
  }: Record<'problemImageUpload' | 'deleteProblemImage', string> = service.repair,
): PhotoStore<NamedPicture> => ({
  ...pictureStore(problemImageUpload, { problemId: id ?? '' }, deleteProblemImage),
  async kept() {
    type Problem = { imageList?: NamedPicture[] | null } | null
    const problem = await dataOf(getSilent<Envelope<Problem>>(service.repair.getEquipmentRepairById, { id }))
    return problem && named(problem.imageList)
  },
  passing: true,
})
