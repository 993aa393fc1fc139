// Contracts with customers, kept as scans that somebody has to approve.
import { samplePicture } from '../files'
import { records, type World } from '../world'

export interface ImageContract {
  id: number
  propertyId: number
  contractNo: string
  /** 0 not submitted, 1 waits for approval, 2 approved, 3 rejected. */
  state: 0 | 1 | 2 | 3
  auditMemo: string
  contractImages: { url: string; fileName: string }[]
}

function scan(world: World) {
  const { fileId, url } = samplePicture(world, '合同')
  return { url, fileName: String(fileId) }
}

export const imageContracts = records('imageContracts', (world): ImageContract[] =>
  ([2, 0, 3] as const).map((state, nth) => ({
    id: nth + 1,
    propertyId: nth + 1,
    contractNo: `HT2025${String(nth + 1).padStart(4, '0')}`,
    state,
    auditMemo: state === 3 ? '缺少盖章页' : '',
    contractImages: state ? [scan(world)] : [],
  })),
)
