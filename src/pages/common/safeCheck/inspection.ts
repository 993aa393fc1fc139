// Inspections of batteries: what is looked at, and how lists show them.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import { withoutEmpty } from '@/components/filters/filters'
import type { RecordKind } from '@/components/records/kind'
import { openPage } from '@/framework/pages'

/** A battery as it comes to its inspection. Findings are 0 or 1. */
export const newBattery = {
  snCode: '',
  checkRecord1: 0,
  checkRecord2: 0,
  /** Measured, like the next. */
  checkRecord3: '',
  checkRecord4: '',
  checkRecord5: 0,
  checkRecord6: 0,
  checkRecord7: 0,
  checkRecord8: 0,
  checkRecord9: 0,
  checkRecord10: 0,
  checkRecord11: 0,
  checkRecord12: 0,
  /** What becomes of it. */
  checkRecord13: 0,
  checkRecord14: 0,
  productionDate: '',
  memo: '',
}
/**
 * The type is inferred from the initial values, so a field added to newBattery joins it at once,
 * as a number or a string depending on what it starts with.
 */
export type Battery = typeof newBattery

/**
 * Because the field must be a key of Battery, a misspelt one in the checklist fails to compile.
 */
type Check = readonly [field: keyof Battery, label: string, hint?: string]
/**
 * The groups mix both sorts of value: checkRecord3, checkRecord4, productionDate and memo hold
 * text, the others numbers. isFinding tells them apart.
 */
export const checklist: readonly (readonly [title: string, checks: readonly Check[]])[] = [
  [
    '①功能',
    [
      ['checkRecord1', '无法充电', '询问客户'],
      ['checkRecord2', '电量异常', 'APP查看'],
      ['checkRecord3', '电池内阻', '内阻测试仪检测'],
      ['checkRecord4', '测量电压', '内阻测试仪检测'],
    ],
  ],
  [
    '②整体',
    [
      ['checkRecord5', '温度异常', '手触感应'],
      ['checkRecord6', '气味异常'],
      ['checkRecord7', '异物异响', '旋转晃动'],
    ],
  ],
  [
    '③外壳',
    [
      ['checkRecord8', '明显损伤'],
      ['checkRecord9', '鼓包变形'],
      ['checkRecord10', '明显变色'],
    ],
  ],
  [
    '④触点氧化',
    [
      ['checkRecord11', '氧化腐蚀', '清理干净'],
      ['checkRecord12', '异物粘连', '清理干净'],
    ],
  ],
  [
    '其他信息',
    [
      ['productionDate', '生产日期', '螺丝封签处'],
      ['memo', '备注'],
    ],
  ],
  [
    '处理',
    [
      ['checkRecord13', '测量内阻是否处理触点'],
      ['checkRecord14', '是否返回'],
    ],
  ],
]
/**
 * The initial value decides: checkRecord1 starts as 0 and is a finding, checkRecord3 starts as ''
 * and is not. Changing an initial value from one type to the other changes this answer too.
 */
export const isFinding = (field: keyof Battery) => typeof newBattery[field] === 'number'
/** A major inspection can't do without these. */
export const needed = ['checkRecord3', 'checkRecord4', 'productionDate'] as const

export interface Inspection extends Battery {
  id: number
  districtName?: string
  checkUserName?: string
  checkTime?: string
  agentName?: string
  checkType: number
}

/**
 * The filtered list and the search both post to this one address and differ only in their query.
 */
const { pageList } = service.batteryInspection

export const inspection = {
  id: 'id',
  title: '安全检查',
  add: { label: '+电池检查记录', open: () => openPage('/pages/common/safeCheck/addSafeCheck') },
  // In the filters below null means no restriction, while 0 is a real choice (否, 小保养), so the two
  // must not be treated alike on the way to the servers.
  list: query => post(pageList, withoutEmpty(query)),
  filters: [
    {
      title: '是否返回',
      field: 'checkRecord14',
      choices: [
        ['全部', null],
        ['否', 0],
        ['是', 1],
      ],
    },
    { title: '检查日期', start: 'checkTimeStart', end: 'checkTimeEnd' },
    {
      title: '保养方式',
      field: 'checkType',
      choices: [
        ['全部', null],
        ['小保养', 0],
        ['大保养', 1],
      ],
    },
  ],
  search: {
    open: () => openPage('/pages/common/safeCheck/safeCheckSearch'),
    hint: '公司名称\\项目名称\\检查人员\\电池SN号搜索',
    history: 'safeChecks',
    // Sends the typed word as `name` with the page number, 20 rows at a time; the filters play no
    // part here.
    load: (name, page) => post(pageList, { name, page, rows: 20 }),
  },
  // Number lets the type arrive as 1 or '1'. Whatever else comes, a missing value included, reads
  // as 小保养.
  head: ({ checkUserName, agentName, checkType }) => ({
    name: checkUserName ?? '',
    about: agentName ? [agentName] : [],
    sort: Number(checkType) === 1 ? '大保养' : '小保养',
  }),
  // The finding goes through Number before it is tested, since the text '0' would count as true by
  // itself; 0, '0' and a missing value all give 否.
  rows: record => [
    ['电池SN', record.snCode],
    ['项目名称', record.districtName],
    ['生产日期', record.productionDate],
    ['是否返回', Number(record.checkRecord14) ? '是' : '否'],
    ['检查时间', record.checkTime],
  ],
  open: ({ id }) => openPage('/pages/common/safeCheck/safeCheckDetail', { id }),
} satisfies RecordKind<Inspection>
