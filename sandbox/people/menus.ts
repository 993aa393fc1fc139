// What the servers put on the homes of agents and property managers. Together the menus hold a tile for every page
// that nothing else opens.
import * as glyphs from '@mdi/js'
import type { Account } from './accounts'

/**
 * The name is more than a label: forAdministrators and the users' own choices in rights.ts find
 * tiles by it, so a renamed tile must be renamed there as well.
 */
type Tile = [name: string, icon: string, url: string]
interface Group {
  name: string
  /**
   * Groups are sent in the order of the arrays, not sorted by this number. The value 2 has a
   * meaning of its own: rights.ts neither offers such a group for choosing nor filters it, so its
   * tiles stay whatever the user picks.
   */
  orderType: number
  /**
   * Reaches the client as the param of each tile in the group.
   */
  colour: string
  tiles: Tile[]
}

const common = '/pages/common/'
const agent = '/pages/agent/children/'
const property = '/pages/property/children/'

/**
 * Tiles that personalMenu drops for a roleType other than 0. The names must match those in the
 * groups exactly; one that matches nothing has no effect.
 */
const forAdministrators = ['账号及权限管理', '子账号', '物业人员']

/**
 * Two tiles here open the same order page, 代理订单 and 客户订单. Only their names tell them apart when a
 * user's own menu is chosen, so names outside the orderType 2 group must differ from each other.
 */
const agentGroups: Group[] = [
  {
    name: '我的服务',
    orderType: 2,
    colour: '#f5a62d',
    tiles: [
      ['我的处理', 'icon-wodechuli1', `${common}handle/handle`],
      ['我的消息', 'icon-wodexiaoxi', `${common}notice/news`],
      ['全部消息', 'icon-quanbuxiaoxi', `${agent}mine/children/news`],
      ['账号及权限管理', 'icon-zhanghao', `${common}authManage/index`],
      ['子账号', 'icon-zizhanghao', `${agent}mine/children/authManage/index`],
      ['修改密码', 'icon-mima', `${agent}mine/children/editPassword/index`],
      ['设置', 'icon-shezhi', `${common}systemSetting/index`],
      ['关于我们', 'icon-guanyu', `${common}aboutUs/aboutUs`],
    ],
  },
  {
    name: '商城与订单',
    orderType: 1,
    colour: '#f0826d',
    tiles: [
      ['采购商城', 'icon-shangcheng', `${common}purchase/index`],
      ['代客下单', 'icon-daikexiadan', `${common}purchase/daikeOrder`],
      ['我的订单', 'icon-wodedingdan', `${common}order/myOrder`],
      ['代理订单', 'icon-dailidingdan', `${common}order/customer`],
      ['客户订单', 'icon-kehudingdan', `${common}order/customer`],
      ['我的账单', 'icon-zhangdan', `${common}bills/myBills`],
      ['客户账单', 'icon-kehuzhangdan', `${common}bills/billsCustomer`],
      ['我的钱包', 'icon-qianbao', `${common}myWallet/index`],
    ],
  },
  {
    name: '客户与合同',
    orderType: 3,
    colour: '#5b9df5',
    tiles: [
      ['客户管理', 'icon-kehu', `${agent}customer/index`],
      ['合同管理', 'icon-hetong', `${common}contract/index`],
      ['项目报备', 'icon-baobei', `${common}projectReport/index`],
      ['产品清单', 'icon-chanpin', `${common}productInventory/index`],
      ['回款管理', 'icon-huikuan', `${common}paymentManage/index`],
      ['营销提成', 'icon-ticheng', `${common}marketingExpenses/index`],
      ['设备数据', 'icon-shuju', `${common}dataStatistics/deviceData`],
    ],
  },
  {
    name: '现场与维保',
    orderType: 4,
    colour: '#3fae8f',
    tiles: [
      ['工单管理', 'icon-gongdan', `${common}workOrder/index`],
      ['现场勘测', 'icon-kance', `${common}siteInvestigation/index`],
      ['设备管理', 'icon-shebei', `${common}devicesForAgent/index`],
      ['蓝牙网关', 'icon-wangguan', `${common}bluetoothGateWay/index`],
      ['维修管理', 'icon-weixiu', `${common}repair/repair-mange`],
      ['备用机管理', 'icon-beiyongji', `${common}standbyManage/index`],
      ['安全检查', 'icon-anquan', `${common}safeCheck/index`],
      ['设备签章', 'icon-qianzhang', `${common}deviceTesting/deviceTesting`],
      ['初次检测', 'icon-jiance', `${common}deviceTesting/initTestingList`],
      ['扫码检测', 'icon-saoma', `${common}deviceTesting/components/scanOpen`],
      ['出纸禁用', 'icon-fenzhiqi', `${common}separateBumfMachineSet/index`],
      ['无线检测', 'icon-wifi', `${common}fetchWifi/fetchWifi`],
    ],
  },
]

/**
 * Has no group with orderType 3. 我的报修 spells out its whole path because that page lies under
 * neither of the prefixes above.
 */
const propertyGroups: Group[] = [
  {
    name: '我的服务',
    orderType: 2,
    colour: '#f5a62d',
    tiles: [
      ['我的消息', 'icon-wodexiaoxi', `${common}notice/news`],
      ['全部消息', 'icon-quanbuxiaoxi', `${property}mine/children/news`],
      ['我的积分', 'icon-jinbi', `${common}integral/integral`],
      ['账号及权限管理', 'icon-zhanghao', `${common}authManage/index`],
      ['子账号', 'icon-zizhanghao', `${property}mine/children/authManage/index`],
      ['物业人员', 'icon-renyuan', `${common}propertyStaff/propertyStaff`],
      ['修改密码', 'icon-mima', `${property}mine/children/editPassword/index`],
      ['设置', 'icon-shezhi', `${common}systemSetting/index`],
      ['关于我们', 'icon-guanyu', `${common}aboutUs/aboutUs`],
    ],
  },
  {
    name: '采购与账单',
    orderType: 1,
    colour: '#f0826d',
    tiles: [
      ['采购商城', 'icon-shangcheng', `${common}purchase/index`],
      ['我的订单', 'icon-wodedingdan', `${common}order/myOrder`],
      ['我的账单', 'icon-zhangdan', `${common}bills/myBills`],
      ['我的钱包', 'icon-qianbao', `${common}myWallet/index`],
    ],
  },
  {
    name: '设备与服务',
    orderType: 4,
    colour: '#3fae8f',
    tiles: [
      ['工单管理', 'icon-gongdan', `${common}workOrder/index`],
      ['报事报修', 'icon-weixiu', `${common}tavoRepairs/index`],
      ['我的报修', 'icon-wodebaoxiu', '/pages/cleaning/children/mine/children/repair'],
    ],
  },
]

/** The groups of tiles on a user's "mine" tab; none for roles whose tab is fixed. */
export function personalMenu({ enterpriseType, roleType }: Account) {
  // Any other enterpriseType gets an empty list, whereas siteMenu treats everything but 1 as
  // property.
  const groups = enterpriseType === 1 ? agentGroups : enterpriseType === 2 ? propertyGroups : []
  // Builds new objects for each call, so the shared groups stay unchanged whatever is filtered out
  // for one user.
  return groups.map(({ name, orderType, colour, tiles }) => ({
    name,
    orderType,
    priceAuth: 1,
    menuList: tiles
      .filter(([name]) => roleType === 0 || !forAdministrators.includes(name))
      .map(([name, icon, url]) => ({ name, icon, url, param: colour })),
  }))
}

/**
 * An entry without a glyph gets an empty icon, and count falls back to 0; menuAt replaces it for
 * the entries whose waiting work it can count.
 */
type Entry = [param: string, name: string, url: string, glyph?: keyof typeof glyphs, colour?: string, count?: number]

/** A white glyph on a coloured square. */
function picture(glyph: keyof typeof glyphs = 'mdiViewGrid', colour = '#aaa') {
  // The glyphs are drawn on a 24 by 24 grid. A box from -11 that is 46 wide leaves 11 units on
  // either side: 11 + 24 + 11 = 46.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-11 -11 46 46"><rect x="-11" y="-11" width="46" height="46" rx="13" fill="${colour}"/><path fill="#fff" d="${glyphs[glyph]}"/></svg>`
  // The colours contain "#", which would end the data of such an address and start a fragment if
  // it were not encoded.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}

/** Rights and pages that belong to a site; each role's params begin with a letter of its own. */
const siteEntries: Entry[] = [
  ['scan', '扫码', ''],
  ['t', '清洁任务', `${property}index/children/task/index`, 'mdiClipboardCheckOutline', '#f5a62d'],
  ['t_s', '场所状态', `${property}index/children/state`, 'mdiToilet', '#5b9df5'],
  ['device', '设备', `${common}device/index`, 'mdiPaperRollOutline', '#3fae8f'],
  ['newDevice', '出纸机', `${common}newDevice/index`, 'mdiPaperRoll', '#3fae8f'],
  ['cleaners', '保洁人员', `${property}index/children/cleaners/index`, 'mdiAccountGroupOutline', '#f0826d'],
  ['manage', '场所管配', `${common}toiletPiping/toiletPiping`, 'mdiAccountKeyOutline', '#f0826d'],
  ['pager', '耗材统计', `${common}pager/index`, 'mdiChartBar', '#8c87e8'],
  ['space', '智慧空间', `${common}smartSpace/index`, 'mdiHomeGroup', '#5b9df5'],
  ['report', '用户上报', `${common}userUpload/userUpload`, 'mdiMessageAlertOutline', '#f5a62d'],
  ['battery', '电池管理', `${common}powerFaultDevice/siteList`, 'mdiBattery50', '#3fae8f'],
]
/**
 * Appended after the eleven shared entries, so these become numbers 12, 13 and 14 in siteMenu.
 */
const onlyAgents: Entry[] = [
  ['p_set', '出纸设定', ''],
  ['fault', '运行监控', `${agent}index/children/fault/index`, 'mdiAlertCircleOutline', '#f0826d'],
  ['repairs', '报事报修', `${common}tavoRepairs/index`, 'mdiWrenchOutline', '#8c87e8'],
]
/**
 * Takes number 12, which for agents is p_set. A number therefore names a right only together with
 * the enterpriseType.
 */
const onlyProperty: Entry[] = [
  ['list', '设备列表', `${property}index/children/device/index`, 'mdiFormatListBulleted', '#3fae8f'],
]

/** What a user may do at a site, as their home shows it. */
export function siteMenu({ enterpriseType }: Account) {
  const [letter, more] = enterpriseType === 1 ? ['a', onlyAgents] : ['p', onlyProperty]
  // The position is the id of the right: grants in rights.ts store orderBy, so [1, 2, 3, 4] means
  // scan, t, t_s and device. Inserting or moving an entry changes what grants already given allow.
  // The prefix must stay one letter and an underscore, because menuAt cuts two characters off to
  // find the count: a_fault becomes fault.
  const menuList = [...siteEntries, ...more].map(([param, name, url, glyph, colour, count = 0], index) => ({
    param: `${letter}_${param}`,
    name,
    url,
    icon: glyph ? picture(glyph, colour) : '',
    count,
    orderBy: index + 1,
  }))
  return { menuList }
}
