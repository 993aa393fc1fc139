// A site as agents enter it, and what has to be right before it is stored.
import type { Choice } from '@/common/choices'
import { missingFields, type Missing } from '@/components/forms/checks'
import { heldOf, without } from '@/components/forms/held'

export interface Sku {
  skuNo: string
  spuName?: string
  specifications?: string
  skuLable?: string
}

/** Words by the servers' numbers. */
export const paperSalesTypes = ['大包', '实用实销', '代理']
export const deviceSalesTypes = ['自有', '售卖', '出租']
export const siteStates = ['测试', '履约', '演示', '撤机']
export const choicesOf = (words: readonly string[]): Choice[] => words.map((value, key) => ({ key, value }))

/** The day on which the month's bill is written. */
export const billDay = (day?: number) => (Number(day) === -1 ? '月末' : String(day ?? ''))

/** How far its customer's contract has come, with the days that belong to that. */
export interface SiteState {
  districtState?: number
  testDate?: string
  testDays?: number | string
  honourDate?: string
  weaningDate?: string
}

/** A further field is a line here, and its cell. */
export const newSite = () => ({
  id: '' as number | string,
  districtName: '',
  province: '',
  city: '',
  countyseat: '',
  address: '',
  contact: '',
  phone: '',
  mail: '',
  memo: '',
  /** How many levels of paper are announced, and at how much paper each. */
  warningTime: 3,
  warning: undefined as number | string | undefined,
  warning2: undefined as number | string | undefined,
  warning3: undefined as number | string | undefined,
  onlineState: 0,
  pointState: 1,
  /** 0: its devices can be opened over the network. */
  supervisorId: 1,
  districtLableKeyValue: [] as Choice[],
  paperSalesType: undefined as number | undefined,
  deviceSalesType: undefined as number | undefined,
  attributeId: null as Choice['key'] | null,
  attributeName: '',
  consumablesPrice: undefined as number | string | undefined,
  skuList: [] as Sku[],
  billDate: 1 as number | undefined,
  billType: '1month',
  billTypeStr: '1个月账期',
  serviceCompanyId: undefined as Choice['key'] | undefined,
  serviceCompany: undefined as string | undefined,
  districtState: undefined as number | undefined,
  testDate: undefined as string | undefined,
  testDays: undefined as number | string | undefined,
  honourDate: undefined as string | undefined,
  weaningDate: undefined as string | undefined,
})
export type SiteRecord = ReturnType<typeof newSite> & {
  districtNumber?: string
  createTime?: number
  /** Of its customer, which the customer's page adds. */
  channelNo?: string
}

/** Customers and dealers of these kinds have terms of sale for each site. */
export const hasTerms = (channelNo?: string | null) => channelNo === 'Z' || channelNo === 'F'
export const isLump = ({ paperSalesType }: SiteRecord) => String(paperSalesType) === '0'

/** The fields of the levels, each with the value that a new one begins with. */
export const levels = [
  ['warning', 850],
  ['warning2', 510],
  ['warning3', 170],
] as const

const isLevel = (value: unknown) => /^[1-9]\d*$/.test(String(value ?? ''))
/** Each level in use begins with a value. */
export function fillLevels(site: SiteRecord) {
  for (const [field, first] of levels.slice(0, site.warningTime)) if (!isLevel(site[field])) site[field] = first
  return site
}

/** A copy of a stored record, for the form to change. */
export function editable(stored: Partial<SiteRecord>): SiteRecord {
  const site = JSON.parse(JSON.stringify(stored)) as SiteRecord
  site.warningTime = [2, 3].includes(Number(site.warningTime)) ? Number(site.warningTime) : 1
  site.skuList ??= []
  site.districtLableKeyValue ??= []
  return fillLevels(site)
}

/** What is wrong with the value of a level, the first being 1, while it is typed in or when the site is stored. */
export function wrongLevel(site: SiteRecord, level: number, typing = false) {
  const valueOf = (level: number) => String(site[levels[level - 1][0]] ?? '')
  const value = valueOf(level)
  if (/^0\d*$/.test(value)) return `${typing ? `第${level}纸量` : `纸量第${level}`}报警值不能以0为开头`
  if (!isLevel(value)) return `第${level}纸量报警值不能为0且不能为空`
  // No roll is longer.
  if (Number(value) > 99999) return `第${level}纸量报警值不能大于99999`
  if (level > 1 && Number(value) > Number(valueOf(level - 1)))
    return `纸量第${level}报警值不能大于纸量第${level - 1}报警值`
}

interface Channels {
  /** Of the customer, and of the dealer who enters the site. */
  customer?: string
  own?: string
}
/** What is asked for, in the order in which it is told. */
export function siteChecks(site: SiteRecord, { customer, own }: Channels): Missing[] {
  const address = '站点地址不能为空'
  const terms = {
    billType: '请选择客户账期',
    paperSalesType: '请选择纸销售类型',
    deviceSalesType: '请选择设备销售类型',
    districtState: '请选择站点状态',
    attributeId: '请选择站点类型',
    attributeName: '请选择站点类型',
    ...(isLump(site) && { consumablesPrice: '请输入耗材价格', skuList: '请选择大包商品' }),
    billDate: '请选择出纸日期',
  }
  return [
    ...missingFields(site, {
      districtName: '站点名称不能为空',
      province: address,
      city: address,
      countyseat: address,
      address,
    }),
    ...levels.slice(0, site.warningTime).map(([field], nth): Missing => [field, wrongLevel(site, nth + 1)]),
    ...missingFields(site, hasTerms(customer) ? terms : {}),
    ...missingFields(site, hasTerms(own) ? { serviceCompanyId: '请选择服务公司' } : {}),
  ]
}

/** What the servers store. A new site names its customer, a known one itself. */
export function siteBody(site: SiteRecord, propertyId?: string) {
  const labels = site.districtLableKeyValue
  return {
    ...without(heldOf(newSite(), site) as SiteRecord, 'id', 'districtLableKeyValue'),
    ...(site.id ? { id: site.id } : { propertyId }),
    // Of levels that are not in use, too, unless nonsense was left there.
    ...Object.fromEntries(levels.map(([field]) => [field, isLevel(site[field]) ? Number(site[field]) : undefined])),
    districtLableIds: labels.length ? labels.map(({ key }) => Number(key)) : undefined,
    // Known sites have a switch of their own for it.
    supervisorId: site.id ? undefined : site.supervisorId,
  }
}
