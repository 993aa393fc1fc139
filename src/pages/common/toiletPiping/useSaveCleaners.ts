import { post } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { useSubmit } from '@/composables/useSubmit'
import { useCommonStore } from '@/store/modules/common'
import { usePropertyStore } from '@/store/modules/property'

export interface ToiletChoice {
  toiletId: number | string
  /** Its short name. */
  no: string
}

/** Says who looks after a restroom. Pages that show it learn of it by the store's `updateToilet`. */
export function useSaveCleaners(
  { toiletId, no }: ToiletChoice,
  ending: { back: number; after: number } | { then(): void; look: null },
) {
  const common = useCommonStore()
  const { siteId: districtId } = usePropertyStore()
  return useSubmit(
    (userIds: (number | string)[]) => {
      common.getUpdateToilet(false)
      const cleaners = { districtId, no, toiletId, userIds: userIds.join(',') }
      return post(direct.toilet.saveClearingUsersByToilet, cleaners).finally(() => common.getUpdateToilet(true))
    },
    { ...ending, done: '保存成功' },
  )
}
