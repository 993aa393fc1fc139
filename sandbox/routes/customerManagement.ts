// Agents keep their customers and these' sites.
import {
  closeSite,
  customerAsked,
  customers,
  removeCustomer,
  removeSite,
  siteNamed,
  wholeCustomer,
  wholeSite,
  type Customer,
} from '../customers/customers'
import { imageContracts } from '../customers/imageContracts'
import { agents } from '../people/agents'
import { contains } from '../lists'
import { accounts } from '../people/accounts'
import { business, refuse, type Call } from '../server'
import { labels, openSite, sites, type Site } from '../sites/sites'
import { billTypes, siteTypes } from '../sites/terms'

// Lets agents enter, change and remove customers and the sites below them. Adding and updating
// share one builder for each kind, customerFields and siteFields, which check the body before
// anything is stored. The target is found through customerAsked or siteNamed and then changed in
// place. Deleting needs roleType 0, and the small switches at the end share one helper.
business.get('/customerManagement/districtLableList', () => labels)
business.get('/customerManagement/selectDistrictAttribute', ({ query }) =>
  siteTypes.filter(type => contains(type, query.name, 'value')),
)
// Only accounts with enterpriseType 1 are offered as sellers, and the field account carries their
// mobile number.
business.get('/customerManagement/getSales', ({ world }) =>
  accounts(world)
    .filter(({ enterpriseType }) => enterpriseType === 1)
    .map(({ userId, name, mobile, sex }) => ({ userId, userName: name, account: mobile, sex })),
)

const onlyAdministrators = ({ account }: Call) => account.roleType === 0 || refuse('无操作权限，请联系管理员。')

// Customers.
business.get('/customerManagement/getPropertyInfo', call => {
  const { world, query } = call
  const customer = customerAsked(call, query.propertyId)
  // Works for both sites and scanned contracts, as each carries the propertyId of its customer.
  const belongs = ({ propertyId }: { propertyId: number }) => propertyId === customer.id
  return {
    properytEntity: wholeCustomer(world, customer),
    districtEntities: sites(world).filter(belongs).map(wholeSite),
    contracts: imageContracts(world).filter(belongs),
  }
})

/**
 * known is the customer being updated. It is left out of the search for equal names, so saving
 * without a new name is not refused.
 */
function customerFields({ world, body }: Call, known?: Customer) {
  const { name, province, city, countyseat, address, contact, phone, mail, memo } = body
  if (!name?.trim()) refuse('公司名称不能为空')
  if (customers(world).some(other => other !== known && other.name === name)) refuse('该名称已存在')
  if (!agents.some(({ id }) => id === Number(body.agentId))) refuse('客户所属负责公司不存在')
  // A missing or unreadable userId becomes 0, meaning no seller. Adding refuses that, updating
  // accepts it.
  const userId = Number(body.userId) || 0
  return {
    name,
    province,
    city,
    countyseat,
    address,
    contact,
    phone,
    mail,
    memo,
    userId,
    agentId: Number(body.agentId),
  }
}
business.post('/customerManagement/addProperyt', call => {
  const { world, account } = call
  const fields = customerFields(call)
  if (!fields.userId) refuse('负责销售人员不能为空')
  // The id also makes the serialnumber: 57 gives '880057'.
  const id = world.nextId()
  // The dealer's customers are served as the dealer is.
  customers(world).unshift({ ...fields, id, serialnumber: String(880_000 + id), channelNo: account.channelNo })
  return id
})
business.post('/customerManagement/updateProperyt', call => {
  // The body must name an existing agent even here, because customerFields checks agentId before
  // the old one is put back.
  const customer = customerAsked(call, call.body.id)
  // Their dealer stays.
  Object.assign(customer, customerFields(call, customer), { agentId: customer.agentId })
  // Sites carry a copy of the customer's name, which would go stale after a renaming.
  for (const site of sites(call.world)) if (site.propertyId === customer.id) site.propertyName = customer.name
})
business.post('/customerManagement/deleteProperyt', call => {
  // Stands before the lookup, so others are refused without learning whether the customer exists.
  onlyAdministrators(call)
  removeCustomer(call.world, customerAsked(call, call.body.id))
})

// Their sites.
const termFields = [
  'districtName province city countyseat address contact phone mail memo onlineState warningTime warning warning2',
  'warning3 pointState deviceSalesType paperSalesType districtState testDate testDays honourDate weaningDate',
  'attributeId attributeName consumablesPrice billDate skuList serviceCompany serviceCompanyId billType billTypeStr',
].flatMap(line => line.split(' '))

function siteFields({ world, body }: Call, known?: Site) {
  // These five must be sent with every save, updates included; text of spaces alone counts as
  // empty.
  for (const field of ['districtName', 'province', 'city', 'countyseat', 'address'])
    if (!body[field]?.trim()) refuse('站点名称和地址不能为空')
  if (sites(world).some(other => other !== known && other.districtName === body.districtName)) refuse('该名称已存在')
  if (!(body.billType in billTypes)) refuse('客户账期不存在')
  const keys: number[] = body.districtLableIds ?? []
  // Only term fields present in the body are copied, so an update leaves the others as they were.
  // The labels are rebuilt each time, and without districtLableIds they end up empty.
  return {
    ...Object.fromEntries(termFields.filter(field => field in body).map(field => [field, body[field]])),
    districtLabel: labels.filter(({ key }) => keys.includes(key)).map(({ value }) => value),
  } as Partial<Site> & Pick<Site, 'districtName'>
}
business.post('/customerManagement/addDistrictNew', call => {
  const { id: propertyId, name: propertyName } = customerAsked(call, call.body.propertyId)
  // Any supervisorId that is sent is reduced to 1, the value lockOff sets; otherwise it is 0, as
  // after lockOn.
  const supervisorId = call.body.supervisorId ? 1 : 0
  return openSite(call.world, { ...siteFields(call), supervisorId, propertyId, propertyName }).id
})
business.post('/customerManagement/updateDistrict', call => {
  const site = siteNamed(call, call.body.id)
  // onlineState is held back from the plain copy so that a change goes through goOnline or
  // closeSite, the same functions that onDistrict and offDistrict use.
  const { onlineState, ...fields } = siteFields(call, site)
  Object.assign(site, fields)
  if (Number(onlineState) !== site.onlineState) (onlineState ? goOnline : closeSite)(call.world, site)
})
business.post('/customerManagement/deleteDistrict', call => {
  onlyAdministrators(call)
  removeSite(call.world, siteNamed(call, call.body.id))
})

/**
 * updateDistrict above uses this too, which works because handlers run only after the whole module
 * has loaded.
 */
const goOnline = (_: unknown, site: Site) => void (site.onlineState = 1)
/**
 * Registers one route per switch and finds the site through siteNamed, so each act receives a site
 * already looked up for this user.
 */
const change = (path: string, act: (world: Call['world'], site: Site) => void) =>
  business.post(`/customerManagement/${path}`, call => act(call.world, siteNamed(call, call.body.id)))
change('onDistrict', goOnline)
change('offDistrict', closeSite)
change('pointOn', (_, site) => (site.pointState = 1))
change('pointOff', (_, site) => (site.pointState = 0))
// The values run opposite to the point switches: on stores 0 and off stores 1.
change('lockOn', (_, site) => (site.supervisorId = 0))
change('lockOff', (_, site) => (site.supervisorId = 1))
