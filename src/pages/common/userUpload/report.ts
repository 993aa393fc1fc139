// What users of the restrooms have reported, and what staff write about it.
import { post, withAnyCode, type Envelope, type Reply } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { sendRecord } from '@/components/records/sendRecord'
import { getStored, store } from '@/platform/storage'

export interface UserReport {
  id: number
  position?: string
  snCode: string
  /** The problems, joined by ",_". */
  context?: string | null
  /** 0 not handled, 1 handled, 2 expired. */
  handleState: number
  /** 1: staff have replied to the user. */
  replyState: number
  /** 1: urgent. */
  islockState: number
  /** 99: nothing to unlock. */
  lockState: number
  mobile?: string
  createTime?: number
}

declare module '@/framework/events' {
  interface AppEvents {
    /** Something was written about a report of a restroom's user. */
    updateUserUpload: void
  }
}

/** The pages about a report find it where the list has left it. */
export const openReport = (report: UserReport) => store('currentReport', report)
const reportId = () => getStored('currentReport')?.id

export const [note, reply] = [0, 1]
export const tooEarly = '该问题尚未得到处理，不能回复'

export const entriesOf = (type: number, page: number) =>
  withAnyCode(post(direct.report.queryHandleOrReplyByReportId, { reportId: reportId(), type, page, rows: 15 }))
export const write = (type: number, memo: string): Promise<Reply<Envelope<string | null>>> =>
  sendRecord(direct.report.insertHandleOrReplyByReportId, { memo, reportId: reportId(), type })

/** The agreement's paragraphs, without the looks that its editor gave them. */
export const plain = (html: string) =>
  html
    .replace(/<p\b[\w\s"=/.:;]*?style="[^"]*"\s*>/gi, '<p class="pection">')
    .replace(/<span\b[\w\s"=/.:;]*?style="[^"]*"\s*>/gi, '<span class="contText">')
    .replace(/<\/?strong\b[^>]*>/gi, '')

export interface Month {
  year: number
  /** From 1. */
  month: number
}
export function monthsFrom({ year, month }: Month, by: number): Month {
  const date = new Date(year, month - 1 + by, 1)
  return { year: date.getFullYear(), month: date.getMonth() + 1 }
}
export const monthCode = ({ year, month }: Month) => `${year}${String(month).padStart(2, '0')}`
