// What has to be right before a site is stored, and what the servers then get.
import { expect, test } from 'vitest'
import {
  editable,
  fillLevels,
  newSite,
  siteBody,
  siteChecks,
  type SiteRecord,
} from '@/pages/agent/children/customer/site/site'

/**
 * A site that passes every check, as the first case below shows. What is passed in comes last and
 * overrides, so each case names just what differs. The warning levels come from fillLevels.
 */
const entered = (more: Partial<SiteRecord> = {}): SiteRecord => ({
  ...fillLevels(newSite()),
  districtName: '东站',
  province: '浙江省',
  city: '杭州市',
  countyseat: '上城区',
  address: '天城路 1 号',
  paperSalesType: 1,
  deviceSalesType: 0,
  districtState: 0,
  attributeId: 32,
  attributeName: '火车站',
  serviceCompanyId: 1,
  ...more,
})
/**
 * With these channels the bill term, the bill day, the type and the serving company are asked for.
 * With the other pair, the cases below pass without them.
 */
const dealers = { customer: 'Z', own: 'F' }
const others = { customer: 'D', own: 'A' }
/**
 * Selling paper as a lump (paperSalesType 0) calls for a price and at least one item of goods, and
 * this has both.
 */
const lump = { paperSalesType: 0, consumablesPrice: '900', skuList: [{ skuNo: '1' }] }

// Each case gives a title, the changes to a complete site, the channels and the message expected;
// without a message the site has to pass. Cases with several faults also fix which one is told
// first: a level of '0' is reported for its leading zero, not for being zero. The level '100'
// after '90' must be refused by number, because as text '100' sorts before '90'.
test.for<[what: string, site: Partial<SiteRecord>, channels: typeof dealers, wrong?: string]>([
  ['all that is needed', {}, dealers],
  ['no name, nor anything else', newSite(), dealers, '站点名称不能为空'],
  ['a name of blanks', { districtName: '  ' }, dealers, '站点名称不能为空'],
  ['no district', { countyseat: '' }, dealers, '站点地址不能为空'],
  ['no street', { address: '', warning: 0 }, dealers, '站点地址不能为空'],
  ['a level of 0', { warning: '0' }, dealers, '纸量第1报警值不能以0为开头'],
  ['a level that begins with 0', { warning2: '012' }, dealers, '纸量第2报警值不能以0为开头'],
  ['an empty level', { warning: '' }, dealers, '第1纸量报警值不能为0且不能为空'],
  ['a level in parts', { warning3: '1.5' }, dealers, '第3纸量报警值不能为0且不能为空'],
  ['a negative level', { warning3: '-3' }, dealers, '第3纸量报警值不能为0且不能为空'],
  ['a level beyond any roll', { warning: '8500000' }, dealers, '第1纸量报警值不能大于99999'],
  ['two equal levels', { warning: 90, warning2: '90', warning3: 1 }, dealers],
  ['a level above the one before', { warning: '90', warning2: '100' }, dealers, '纸量第2报警值不能大于纸量第1报警值'],
  ['nonsense in a level that is not used', { warningTime: 1, warning2: '-3' }, dealers],
  ['no bill term', { billType: '', paperSalesType: undefined }, dealers, '请选择客户账期'],
  ['no way to sell paper', { paperSalesType: undefined, deviceSalesType: undefined }, dealers, '请选择纸销售类型'],
  ['no way to sell devices', { deviceSalesType: undefined }, dealers, '请选择设备销售类型'],
  ['no state', { districtState: undefined, attributeId: null }, dealers, '请选择站点状态'],
  ['no type', { attributeId: null }, dealers, '请选择站点类型'],
  [
    'no terms where there are none',
    { billType: '', billDate: undefined, attributeId: null, paperSalesType: 0 },
    others,
  ],
  ['a lump without price and goods', { paperSalesType: 0 }, dealers, '请输入耗材价格'],
  ['a lump without goods', { ...lump, skuList: [] }, dealers, '请选择大包商品'],
  ['a lump', lump, dealers],
  ['no bill day', { billDate: undefined }, dealers, '请选择出纸日期'],
  ['the last day of the month', { billDate: -1 }, dealers],
  ['nobody who serves it', { serviceCompanyId: '' }, dealers, '请选择服务公司'],
  ['nobody who serves it, where nobody asks', { serviceCompanyId: undefined }, others],
])('a site with %s', ([, site, channels, wrong]) => {
  // Only the first check with a message counts. When none has one, the result is undefined, which
  // equals the message left out of the case.
  expect(siteChecks(entered(site), channels).find(([, message]) => message)?.[1]).toBe(wrong)
})

test('a stored site is changed in a copy, with one level unless it has two or three', () => {
  // The list of goods needs a copy of its own: with a shallow copy, the push below would also
  // reach the stored site.
  const stored = { ...entered(), id: 7, skuList: [{ skuNo: '1' }] }
  const copy = editable(stored)
  copy.skuList.push({ skuNo: '2' })
  copy.address = ''
  expect(stored).toMatchObject({ address: '天城路 1 号', skuList: [{ skuNo: '1' }] })
  // The cast lets in values that the type rules out. 0, undefined and null all become 1, and the
  // text '2' becomes the number 2.
  const counts = [0, 1, 2, 3, undefined, null, '2'].map(count => editable({ ...stored, warningTime: count as number }))
  expect(counts.map(({ warningTime }) => warningTime)).toEqual([1, 1, 2, 3, 1, 1, 2])
})

test('the servers get numbers, levels out of use too, and no labels where there are none', () => {
  const labels = [
    { key: '3', value: '交通枢纽' },
    { key: 12, value: '商场' },
  ]
  // Only the first level is in use here. The second is sent all the same, while '-3' is no valid
  // level and is left out.
  const site = entered({ warningTime: 1, warning: '600', warning2: 510, warning3: '-3', districtLableKeyValue: labels })
  // Going through JSON drops the fields that are undefined, as happens to a request body, so the
  // checks for missing fields see what would be sent.
  const sent = JSON.parse(JSON.stringify(siteBody(site, '5')))
  expect(sent).toMatchObject({
    propertyId: '5',
    warning: 600,
    warning2: 510,
    districtLableIds: [3, 12],
    attributeId: 32,
  })
  expect(sent).not.toHaveProperty('warning3')
  expect(sent).not.toHaveProperty('id')
  // With an id the site is already known, so the id goes along and propertyId does not. An empty
  // list of labels is left out altogether.
  const known = JSON.parse(JSON.stringify(siteBody({ ...site, id: 9, districtLableKeyValue: [] }, '5')))
  expect(known).toMatchObject({ id: 9 })
  for (const field of ['propertyId', 'districtLableIds', 'supervisorId']) expect(known).not.toHaveProperty(field)
})
