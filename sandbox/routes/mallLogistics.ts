// How orders of the mall are shipped, and where they are.
import { files, keepFile } from '../files'
import { toShip } from '../mall/order'
import { isBuyer, orderBy, sells, sent } from '../mall/orders'
import { addressOf, nameOf } from '../mall/photos'
import { accounts } from '../people/accounts'
import { mall, refuse, whole, type Call } from '../server'
import { records } from '../world'

/**
 * These routes take an order from the seller's hands to its shipment and let both sides follow it.
 * The seller uploads pictures, has the courier's number checked, and then ships with
 * createLogisticsOrderNo, which refuses an order without pictures, so the upload has to come
 * first. The picture names are kept in shippingPhotos by order number and turned into addresses by
 * photosOf. The routes that show, add or remove pictures or ship an order pass through toSend,
 * while lookLogistics has a wider check of its own.
 */
const couriers = ['顺丰速运', '中通快递', '圆通速递', '京东物流', '德邦快递'].map((name, nth) => ({
  id: nth + 1,
  logisticsId: nth + 1,
  name,
}))
mall.get('/mallLogistics/queryLogisticsCompany', () => couriers)

/** The seller's own people, as the table of deliveries holds them. */
mall.get('/mallLogistics/queryDelivery', ({ world, account }) =>
  accounts(world)
    .filter(({ enterpriseType }) => enterpriseType === account.enterpriseType)
    .map(({ userId, name, mobile }) => ({ userId, deliverName: name, deliverNumber: mobile, orderNo: null })),
)

/**
 * Only the answer 'ships' from sells will do. Another truthy answer is enough to look at an order
 * in lookLogistics, but not to handle its shipment.
 */
function toSend(call: Call, orderNo: unknown) {
  const order = orderBy(call.world, orderNo)
  if (sells(call.world, order, call.account) !== 'ships') refuse('您无权操作该订单')
  return order
}

/** What was photographed before an order went out, by its number: the names of the pictures. */
export const shippingPhotos = records('shippingPhotos', (): Record<string, string[]> => ({}))
/**
 * Goes through the stored files and keeps those whose names are recorded for the order. The
 * pictures therefore come in the order of the file store, and a recorded name without a file drops
 * out. An order without a record gives an empty list.
 */
const photosOf = ({ world, origin }: Call, orderNo: string) =>
  files(world)
    .filter(file => shippingPhotos(world)[orderNo]?.includes(nameOf(file)))
    .map(file => addressOf(origin, file))

mall.get('/mallLogistics/lookLogisticPic', call =>
  photosOf(call, toSend(call, call.query.orderNo).orderNo).map(fileName => ({ fileName })),
)
mall.post('/mallLogistics/logisticsImageUpload', async call => {
  const { orderNo } = toSend(call, call.body.orderNo)
  if (!call.files.image) refuse('请选择图片')
  // The file has to be kept first, since its name comes from the stored file. The order's list is
  // created with its first picture.
  const file = await keepFile(call.world, call.files.image)
  ;(shippingPhotos(call.world)[orderNo] ??= []).push(nameOf(file))
  return whole({ url: addressOf(call.origin, file), fileName: nameOf(file) })
})
mall.get('/mallLogistics/deleteImage', call => {
  const { fileName } = call.query
  // The request names only the picture, so the order is found by searching the lists of all
  // orders. The right to change it can be checked only after that, and must be checked before the
  // name is removed.
  const found = Object.entries(shippingPhotos(call.world)).find(([, names]) => names.includes(fileName))
  if (!found) return refuse('图片不存在')
  toSend(call, found[0])
  // Changes the recorded list in place. The stored file itself is not removed here, but photosOf
  // no longer finds it for this order.
  found[1].splice(found[1].indexOf(fileName), 1)
})

mall.post('/mallLogistics/verificationOrderNo', ({ body }) => {
  if (!couriers.some(({ id }) => id === Number(body.logisticsCompanyId))) refuse('请选择快递公司')
  // Eight to twenty letters, digits or hyphens: "SF12345678" passes, while "SF 123" fails for its
  // space and its length.
  if (!/^[A-Za-z0-9-]{8,20}$/.test(body.logisticsOrderNo)) refuse('快递单号有误，请核对后重新填写')
})

mall.post('/mallLogistics/createLogisticsOrderNo', call => {
  const { world, body } = call
  const order = toSend(call, body.orderNo)
  // The page may have been open for a while, so the state is checked again at the moment of
  // shipping.
  if (order.orderState !== toShip) refuse('订单状态已变更，请刷新后重试')
  const photos = photosOf(call, order.orderNo)
  if (!photos.length) refuse('请拍照备案')
  // Mode 0 goes by courier and needs both a known courier and a number. Any other value falls
  // through to delivery by a person.
  if (Number(body.sendMode) === 0) {
    const courier = couriers.find(({ logisticsId }) => logisticsId === Number(body.logisticsId))
    if (!courier || !body.logisticsOrderNo) return refuse('请填写快递信息')
    const { logisticsOrderNo } = body
    return sent(world, order, { sendMode: 0, logisticsName: courier.name, logisticsOrderNo }, photos)
  }
  const person = accounts(world).find(({ userId }) => userId === Number(body.userId)) ?? refuse('请选择派送人员')
  // There is no courier's number in this mode, so one is made from the order's id: order 57 gets
  // ZP57. The person's mobile goes along with it.
  sent(world, order, { sendMode: 1, logisticsSelfNo: `ZP${order.id}`, mobile: person.mobile }, photos)
})

mall.get('/mallLogistics/lookLogistics', ({ world, account, query }) => {
  const order = orderBy(world, query.orderNo)
  // Either side of the sale may look: the buyer, or an account for which sells gives any truthy
  // answer.
  if (!isBuyer(order, account) && !sells(world, order, account)) refuse('您无权查看该订单')
  const { sendMode, logisticsName, logisticsOrderNo, logisticsSelfNo, details } = order
  return { sendMode, logisticsName, logisticsOrderNo, logisticsSelfNo, details }
})
