import { getDate } from '@/utils/dates'

export interface PaperUse {
  createTime: number | string
  /** 0 given out, 1 failed, 2 the roll was changed. */
  state?: number | string | null
  /** Centimetres. */
  paperlength?: number | null
}

/** When a dispenser was used, how that went, and how much paper it gave. */
export function paperLine({ createTime, state, paperlength }: PaperUse) {
  const word = ['出纸成功', '出纸失败'][Number(state ?? 2)] ?? '换纸'
  const length = word !== '换纸' && Number(paperlength ?? 0) ? `${(Number(paperlength) / 100).toFixed(2)}米` : ''
  return `${getDate(createTime)} ${word} ${length}`.trimEnd()
}
