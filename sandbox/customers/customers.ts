// The property companies to which agents sell, with their sites. The first ones have some.
import { agents } from '../people/agents'
import { airDetectors } from '../devices/airDetectors'
import { devices, foamMachines } from '../devices/devices'
import { gateways } from '../devices/gateways'
import { accounts, type Account } from '../people/accounts'
import { memberships } from '../people/memberships'
import { refuse, type Call } from '../server'
import { areaOf } from '../sites/areas'
import { labels, properties, sites, sitesOf, type Site } from '../sites/sites'
import { records, type World } from '../world'

/**
 * Keeps the customers of a world, decides which of them an account may handle, and closes or
 * removes sites with what hangs there. customersOf is the gate: customerAsked searches only its
 * result, as siteNamed does with sitesOf. Removal runs downwards, from a customer to its sites and
 * from a site to its machines and memberships. It changes the stores' own arrays in place.
 */
export interface Customer {
  id: number
  serialnumber: string
  name: string
  province: string
  city: string
  countyseat: string
  address: string
  contact: string
  phone: string
  mail: string
  memo: string
  /** Who sells to them; 0 nobody. */
  userId: number
  /** The dealer that looks after them, and what kind of dealer it is. */
  agentId: number
  channelNo: string
}

const others = `西子物业,金桂保洁,云栖物业,之江城建服务,南湖公园管理处,运河商管,清波物业,钱塘后勤,城东客运站,良渚文旅,湘湖景区,
  半山医院后勤,滨江商业,下沙大学城,临平体育中心,富春物业,天目旅游,桐江服务,新安物业,江南会展,青山湖管委会,三墩物业`

const cities = ['杭州市', '杭州市', '上海市', '北京市']
/**
 * The first entry of properties is skipped, so a customer's id equals the index of its name there:
 * properties[1] becomes id 1. The further names follow on from that, trimmed because their list
 * runs over a line break. Sellers take turns, so there must be at least one account with
 * enterpriseType 1.
 */
export const customers = records('customers', (world): Customer[] => {
  const sellers = accounts(world).filter(({ enterpriseType }) => enterpriseType === 1)
  const names = [...properties.slice(1), ...others.split(',').map(name => name.trim())]
  return names.map((name, nth) => ({
    id: nth + 1,
    serialnumber: String(880_001 + nth),
    name,
    ...areaOf(cities[(nth + 1) % cities.length], nth),
    address: `解放路 ${18 + nth} 号`,
    contact: ['何经理', '陆主任', '顾主管'][nth % 3],
    phone: String(13_800_001_000 + nth),
    mail: `office${nth + 1}@example.com`,
    memo: '',
    userId: sellers[nth % sellers.length].userId,
    agentId: agents[0].id,
    channelNo: ['Z', 'F', 'D'][nth % 3],
  }))
})

/** Administrators see all customers, sales staff their own. */
export const customersOf = (world: World, { userId, roleId, enterpriseType, roleType }: Account) =>
  roleId !== 1 && enterpriseType !== 1
    ? refuse('您没有管理客户的权限')
    : customers(world).filter(customer => roleId === 1 || roleType === 0 || customer.userId === userId)

export const customerAsked = (call: Call, id: unknown) =>
  customersOf(call.world, call.account).find(customer => customer.id === Number(id)) ?? refuse('客户不存在')

/** With the names that belong to its ids. */
export function wholeCustomer(world: World, customer: Customer) {
  // Nobody is found when userId is 0, and the seller's fields then become empty strings.
  const seller = accounts(world).find(({ userId }) => userId === customer.userId)
  return {
    ...customer,
    userName: seller?.name ?? '',
    account: seller?.mobile ?? '',
    agentName: agents.find(({ id }) => id === customer.agentId)?.name ?? '',
  }
}

/** As the forms of agents know it. */
export const wholeSite = (site: Site) => ({
  ...site,
  districtLableKeyValue: labels.filter(({ value }) => site.districtLabel.includes(value)),
})

const machines = (world: World) => [devices(world), airDetectors(world), foamMachines(world), gateways(world)]

/** All that hangs there goes out of service with it, and comes back one by one. */
export function closeSite(world: World, site: Site) {
  site.onlineState = 0
  site.hardwareCount = 0
  // Machines with online at 0 are left as they are; the others go to 2.
  for (const machine of machines(world).flat()) if (machine.districtId === site.id && machine.online) machine.online = 2
}

/**
 * Works on the array itself, since the stores hand out that same array to other code. With five
 * entries of which four stay, splice takes out five and puts four back; the filter has run before
 * anything is removed.
 */
const keepOnly = <T>(all: T[], stays: (one: T) => boolean) => void all.splice(0, all.length, ...all.filter(stays))

export function removeSite(world: World, { id }: Site) {
  for (const kind of [...machines(world), memberships(world)])
    keepOnly(kind as { districtId: number }[], ({ districtId }) => districtId !== id)
  keepOnly(sites(world), site => site.id !== id)
}
export function removeCustomer(world: World, { id }: Customer) {
  // filter makes a new array to walk through. Looping over sites(world) itself would skip entries,
  // because removeSite shortens it on the way.
  for (const site of sites(world).filter(({ propertyId }) => propertyId === id)) removeSite(world, site)
  // Contracts keep the id of a removed customer; wholeContract then shows an empty name.
  keepOnly(customers(world), customer => customer.id !== id)
}

export const siteNamed = ({ world, account }: Call, id: unknown) =>
  sitesOf(world, account).find(site => site.id === Number(id)) ?? refuse('站点不存在')
