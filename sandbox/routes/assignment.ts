import { business, whole } from '../server'

const faults = ['不出纸', '纸仓门打不开', '二维码损坏', '出纸长度不对', '屏幕不亮', '语音不响']

/** What users can ask to be done; its answer has no envelope. */
business.get('/assignment/queryAssignmentType', () => whole({ rows: faults.map((content, id) => ({ id, content })) }))
