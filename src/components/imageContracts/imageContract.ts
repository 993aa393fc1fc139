/** A contract with a customer, kept as scans that somebody has to approve. */
export interface ImageContract {
  id: number | string
  contractNo: string
  /** 0 not submitted, 1 waits for approval, 2 approved, 3 rejected. */
  state: number
  auditMemo?: string | null
  contractImages?: ContractImage[] | null
}
export interface ContractImage {
  url: string
  /** The same picture in full size. */
  sourceUrl?: string | null
  fileName: string
}
/** With a small one for its row, and the large one for those who open it. */
export const photosOf = ({ contractImages }: ImageContract) =>
  (contractImages ?? []).map(image => ({ ...image, url: image.sourceUrl || image.url, small: image.url }))
export const [collecting, waiting, approved, rejected] = [0, 1, 2, 3]
