import { loginRecord } from '@/store/session'

/** What the servers compare a word with when products are searched. */
export const productHint = () =>
  loginRecord()?.type === 'agent' ? '搜索产品名称/规格型号/产品编号/SN号' : '搜索产品名称/产品SN号'
