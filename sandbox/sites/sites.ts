// The sites where the devices hang, and who sees which. Other records point to a site by its id.
import type { Account } from '../people/accounts'
import { sitesJoined } from '../people/memberships'
import { refuse, type Call } from '../server'
import { records, type World } from '../world'
import { newTerms, sampleTerms, type SiteTerms } from './terms'

export interface Site extends SiteTerms {
  id: number
  /** The same as `id`: some endpoints know it by this name. */
  districtId: number
  /** What a cleaner types to join. */
  districtNumber: string
  districtName: string
  createTime: number
  propertyId: number
  propertyName: string
  districtLabel: string[]
  /** 0: out of service, with all that hangs there. */
  onlineState: 0 | 1
  /** Devices online. */
  hardwareCount: number
  /** Rolls used this month. */
  paperCount: number
  reportCount: number
  /** 1: devices on the restroom's wall, 0: a place in each cubicle. */
  installType: 0 | 1
  airdetectorFlag: 0 | 1
  foamFlag: 0 | 1
  rfidUseFlag: 0 | 1
  /** 1: no statistics for this site. */
  forbidFunction: 0 | 1
  /** 0: its devices can be opened from their lists. */
  supervisorId: 0 | 1
  /** Seconds between two looks at its devices. */
  districtRefresh: number
  /** 1: dispensers of two generations hang side by side. */
  appDeviceMode: 0 | 1
  /** 1: its cleaners collect points. */
  pointState: 0 | 1
}

/** As the company lists them, not by key. */
export const labels = [
  { key: 3, value: '交通枢纽' },
  { key: 1, value: '重点站点' },
  { key: 5, value: '商场' },
  { key: 2, value: '景区' },
  { key: 4, value: '公园' },
  { key: 6, value: '办公楼' },
  { key: 8, value: '文化场馆' },
  { key: 7, value: '高客流' },
]

/** The names of the property companies that have sites, by their ids. */
export const properties = ['', '安居物业', '绿城服务', '万家物业']

// A property company's sites in a city, each with its labels. 杭州市 fills exactly one page of the site choosers.
const places: [city: string, propertyId: number, names: string][] = [
  [
    '杭州市',
    1,
    `武林广场地铁站 交通枢纽 高客流,西湖断桥公园 景区 重点站点 高客流,湖滨银泰 商场,城站火车站 交通枢纽,钱江新城市民中心 办公楼,
     西溪湿地北门 景区,浙江图书馆 文化场馆,拱宸桥运河广场 公园,萧山机场航站楼 交通枢纽 重点站点 高客流,星光大道 商场,
     灵隐景区 景区 高客流,未来科技城 办公楼,奥体中心 文化场馆,19楼创意园,良渚博物院 文化场馆`,
  ],
  [
    '上海市',
    2,
    `人民广场站 交通枢纽 高客流,虹桥火车站 交通枢纽 重点站点 高客流,正大广场 商场,外滩游客中心 景区 重点站点,1933老场坊 文化场馆,
     豫园商城 商场,徐家汇公园 公园,久光百货 商场,新天地 商场,长风公园 公园`,
  ],
  [
    '北京市',
    3,
    `798艺术区 文化场馆,国贸商城 商场 重点站点,西单大悦城 商场,北京南站 交通枢纽 高客流,颐和园东门 景区 高客流,奥林匹克公园 公园,
     王府井步行街 商场,朝阳公园 公园`,
  ],
  ['深圳市', 2, '福田口岸 交通枢纽 高客流,深圳湾公园 公园,市民中心 办公楼,欢乐海岸 商场,IFC环球中心 办公楼'],
  ['成都市', 3, '春熙路 商场 高客流,宽窄巷子 景区,天府广场 公园,339电视塔 景区'],
  ['重庆市', 3, '解放碑步行街 商场 高客流,洪崖洞 景区 重点站点'],
]

/** What nobody enters: the devices that are to come, and what the company decides for each site. */
const untouched = {
  districtLabel: [],
  onlineState: 0,
  hardwareCount: 0,
  paperCount: 0,
  reportCount: 0,
  installType: 0,
  airdetectorFlag: 1,
  foamFlag: 1,
  rfidUseFlag: 1,
  forbidFunction: 0,
  supervisorId: 1,
  districtRefresh: 10,
  appDeviceMode: 0,
  pointState: 1,
} satisfies Partial<Site>

type NewSite = Pick<Site, 'id' | 'districtName' | 'propertyId' | 'propertyName'> & Partial<Site>
const siteOf = (site: NewSite): Site => ({
  ...newTerms,
  ...untouched,
  districtId: site.id,
  districtNumber: String(600_000 + site.id),
  createTime: Date.now(),
  ...site,
})

export const sites = records('sites', () => {
  const all: Site[] = []
  for (const [city, propertyId, names] of places) {
    for (const place of names.split(',')) {
      const [name, ...districtLabel] = place.trim().split(' ')
      const nth = all.length
      const id = 101 + nth
      all.push(
        siteOf({
          ...sampleTerms(id, city, name),
          id,
          districtName: name,
          createTime: Date.now() - (500 - nth * 9) * 86_400_000,
          propertyId,
          propertyName: properties[propertyId],
          onlineState: 1,
          districtLabel,
          hardwareCount: 12 + ((nth * 17) % 61),
          paperCount: 40 + ((nth * 37) % 260),
          reportCount: (nth * 3) % 5,
          installType: nth % 7 === 5 ? 1 : 0,
          airdetectorFlag: nth % 7 === 5 ? 0 : 1,
          // Some buy rolls without tags.
          rfidUseFlag: nth % 4 === 2 ? 0 : 1,
          forbidFunction: nth % 11 === 10 ? 1 : 0,
          supervisorId: nth % 4 === 3 ? 1 : 0,
          appDeviceMode: nth % 5 === 4 ? 1 : 0,
          pointState: nth % 4 === 1 ? 0 : 1,
        }),
      )
    }
  }
  return all
})

/** The sites of staff who do not see all of their company's, by user id. */
export const siteRights = records('siteRights', (): Record<number, number[]> => ({
  8: [101, 102, 103],
  21: [101],
  22: [102, 111],
  23: [111],
}))

export function sitesOf(world: World, { userId, roleId, enterpriseType, propertyId }: Account) {
  const own = roleId === 2 ? sitesJoined(world, userId) : siteRights(world)[userId]
  if (own) return sites(world).filter(site => own.includes(site.id))
  return enterpriseType === 2 ? sites(world).filter(site => site.propertyId === propertyId) : sites(world)
}

/** The site that a request names, if the user may see it. */
export function siteAsked({ world, account, query, body }: Call) {
  const id = Number(query.districtId ?? body.districtId ?? body.id)
  return sitesOf(world, account).find(site => site.id === id) ?? refuse('您没有该站点的权限')
}

/** Takes a new site in; its survey and its devices are still to come. */
export function openSite(world: World, site: Omit<NewSite, 'id'>) {
  const opened = siteOf({ ...site, id: world.nextId() } as NewSite)
  sites(world).push(opened)
  return opened
}
