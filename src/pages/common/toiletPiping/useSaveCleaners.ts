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
export function useSaveCleaners({ toiletId, no }: ToiletChoice, options: { back?: number; then?(): void }) {
  const common = useCommonStore()
  const { siteId: districtId } = usePropertyStore()
  const show = () => common.getUpdateToilet(true)
  const change = {
    done: '保存成功',
    then() {
      show()
      options.then?.()
    },
    look: show,
  }
  return useSubmit(
    (userIds: (number | string)[]) => {
      common.getUpdateToilet(false)
      return post(direct.toilet.saveClearingUsersByToilet, { districtId, no, toiletId, userIds: userIds.join(',') })
    },
    options.back ? { ...change, back: options.back, after: 1500 } : change,
  )
}
