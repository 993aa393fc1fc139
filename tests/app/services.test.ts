/*
 * Holds the two endpoint tables, service and direct, against the server addresses in the
 * configuration. One test counts the entries, the other compares chosen addresses in full.
 */
import { expect, test } from 'vitest'
import { GLOBAL } from '@/common/config'
import { direct, service } from '@/common/services'

const { serverSrc: business, ecServerSrc: mall } = GLOBAL

// The numbers are lower limits: new endpoints pass, a loss below them fails.
test('no endpoint is lost', () => {
  const addresses = Object.values(service).flatMap(group => Object.values(group))
  expect(addresses.filter(address => address.startsWith(`${business}/`)).length).toBeGreaterThanOrEqual(188)
  expect(addresses.filter(address => address.startsWith(`${mall}/`)).length).toBeGreaterThanOrEqual(279)
  expect(Object.values(direct).flatMap(group => Object.values(group)).length).toBeGreaterThanOrEqual(191)
})

// Similar names may lead to different servers: contract.del of service goes to the mall,
// contract.delete of direct to the business server.
test.for([
  [service.common.alYunVerify, `${business}/alYunVerify`],
  [service.member.queryMyUserMenu, `${business}/myMenu/queryMyUserMenu`],
  [service.purchase.queryMyUserMenu, `${mall}/myMenu/queryMyUserMenu`],
  [service.contract.del, `${mall}/contract/delete`],
  [direct.contract.delete, `${business}/contract/delete`],
  [service.order.delete, `${mall}/mallShippingAddress/delete`],
  [service.invoiceInfo.addOrUpDate, `${mall}/invoiceInfo/addOrUpdate`],
  [service.foam.findDeviceBySnCode, `${mall}/device/findDeviceBySnCode`],
  [direct.root.getMyMarks, `${business}/getMyMarks`],
])('%s', ([address, expected]) => expect(address).toBe(expected))
