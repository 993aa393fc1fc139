// How a site is served and what its customer pays for it.
import { agents } from '../people/agents'
import { areaOf } from './areas'

/** How long customers may take to pay. */
export const billTypes = {
  '1month': '1个月账期',
  '2month': '2个月账期',
  '3month': '3个月账期',
  '4month': '4个月账期',
  quarter: '季度账期',
}
export type BillType = keyof typeof billTypes

export const siteTypes = [
  '地铁站',
  '火车站',
  '机场',
  '景区',
  '公园',
  '购物中心',
  '写字楼',
  '医院',
  '学校',
  '体育场馆',
  '文化场馆',
].map((value, nth) => ({ key: 31 + nth, value }))

/** What the site's own home shows; 0: withheld. */
export const homeFlags = ['visitorFlag', 'paperLengthFlag', 'positionsFlag', 'assignmentFlag', 'cleanFlag'] as const
export type HomeFlag = (typeof homeFlags)[number]

/** What agents enter for a site. */
export interface SiteTerms extends Record<HomeFlag, 0 | 1> {
  province: string
  city: string
  countyseat: string
  /** Within the district. */
  address: string
  contact: string
  phone: string
  mail: string
  memo: string
  /** How many levels of paper are announced, and at how much paper each, in centimetres. */
  warningTime: number
  warning: number
  warning2: number
  warning3: number
  /** 0 by the lump, 1 by use, 2 through a dealer. */
  paperSalesType?: number
  /** 0 own, 1 sold, 2 let. */
  deviceSalesType?: number
  /** 0 tested, 1 under contract, 2 shown to visitors, 3 taken down. */
  districtState?: number
  testDate?: string
  testDays?: number | string
  honourDate?: string
  weaningDate?: string
  attributeId?: number
  attributeName?: string
  consumablesPrice?: number | string
  /** What the lump covers. */
  skuList: { skuNo: string }[]
  /** The day of the month; -1 its last. */
  billDate: number
  billType: BillType
  billTypeStr: string
  serviceCompanyId?: number
  serviceCompany?: string
}

export const newTerms: SiteTerms = {
  province: '',
  city: '',
  countyseat: '',
  address: '',
  contact: '',
  phone: '',
  mail: '',
  memo: '',
  warningTime: 3,
  warning: 850,
  warning2: 510,
  warning3: 170,
  skuList: [],
  billDate: 1,
  billType: '1month',
  billTypeStr: billTypes['1month'],
  visitorFlag: 1,
  paperLengthFlag: 1,
  positionsFlag: 1,
  assignmentFlag: 1,
  cleanFlag: 1,
}

/** As the mall lists it. */
const lumpGood = {
  skuNo: 'SKU1-双层 600 米',
  spuName: '大盘卷纸',
  specifications: 'DP-600',
  skuLable: '双层 600 米',
  spuType: 2,
}

/** Those of a site that has long been served. */
export function sampleTerms(id: number, city: string, name: string): SiteTerms {
  const billType = (Object.keys(billTypes) as BillType[])[id % 5]
  const { key: attributeId, value: attributeName } = siteTypes[id % siteTypes.length]
  const company = agents[id % 4 ? 0 : 1]
  return {
    ...newTerms,
    ...areaOf(city, id),
    address: `${name}服务中心`,
    contact: ['何经理', '陆主任', '顾主管'][id % 3],
    phone: String(13_900_000_000 + id),
    warningTime: 1 + (id % 3),
    paperSalesType: id % 3,
    deviceSalesType: (id + 1) % 3,
    districtState: id % 6 ? 1 : 2,
    honourDate: id % 6 ? '2025-03-01' : undefined,
    attributeId,
    attributeName,
    ...(id % 3 === 0 && { consumablesPrice: 1200 + id, skuList: [lumpGood] }),
    billDate: id % 7 ? 1 + (id % 27) : -1,
    billType,
    billTypeStr: billTypes[billType],
    serviceCompanyId: company.id,
    serviceCompany: company.name,
  }
}
