// Where the mall delivers to.
import areas from '../../src/components/address/areas.json'
import { addresses, served } from '../mall/addresses'
import { buyerOf } from '../mall/people'
import { mall, refuse } from '../server'

// These routes keep the delivery addresses of buyers and list the provinces and cities to choose
// from. Those for addresses first settle through buyerOf whose addresses are meant, then match on
// that user's id, so an address id alone does not reach the entry of another user. Adding,
// changing and deleting work directly on the shared list from addresses.
mall.get('/mallShippingAddress/getOrderAddress', call => {
  const { userId } = buyerOf(call, call.query.userId)
  return addresses(call.world).filter(address => address.userId === userId)
})

mall.post('/mallShippingAddress/addOrUpdate', call => {
  const { world, body, account } = call
  const buyer = buyerOf(call, body.userId)
  const { reveiveName, reveiveNumber, province, city, countyseat, address, districtId = null } = body
  // A mobile number is a 1 followed by ten digits. The province, countyseat and districtId may be
  // missing.
  if (!reveiveName || !/^1\d{10}$/.test(reveiveNumber) || !city || !address) refuse('请填写完整的收货地址')
  // Holds an account of enterpriseType 1 to the served provinces only when it buys for itself.
  // When it orders for somebody else, buyer is another object and the check is skipped.
  if (buyer === account && account.enterpriseType === 1 && !served.some(name => name === province)) {
    refuse('该地区不在您的代理范围内')
  }
  // The fields are picked by name, so that the body cannot overwrite the id or the owner of an
  // address.
  const fields = { reveiveName, reveiveNumber, province, city, countyseat, address, districtId }
  if (!body.id) return void addresses(world).push({ id: world.nextId(), userId: buyer.userId, ...fields })
  const known = addresses(world).find(({ id, userId }) => id === Number(body.id) && userId === buyer.userId)
  Object.assign(known ?? refuse('收货地址不存在'), fields)
})

mall.post('/mallShippingAddress/delete', call => {
  const { userId } = buyerOf(call, call.body.userId)
  const all = addresses(call.world)
  const place = all.findIndex(address => address.id === Number(call.body.id) && address.userId === userId)
  // This must stand before the splice, which at -1 would remove the last address of the list.
  if (place < 0) refuse('收货地址不存在')
  all.splice(place, 1)
})

mall.get('/mallShippingAddress/selectProvinceAdd', () => served.map(value => ({ value })))
mall.get('/mallShippingAddress/selectCityAddByProvince', ({ query }) => {
  const province = served.find(name => name === query.province) ?? refuse('该省份暂未开通')
  return Object.keys(areas[province]).map(value => ({ value }))
})
