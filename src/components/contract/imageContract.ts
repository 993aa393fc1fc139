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
  sourceUrl?: string
  fileName: string
}
export const [collecting, waiting, approved, rejected] = [0, 1, 2, 3]
