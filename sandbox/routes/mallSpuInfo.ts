// The mall's catalogue.
import { contains, fits, pageOf } from '../lists'
import { offerTo, skus, spus, statusOf } from '../mall/goods'
import { buyerOf } from '../mall/people'
import { mall, whole } from '../server'

// The catalogue is offered in two shapes. The first route gives a row for each product, with its
// variants inside and its price, status and least quantity drawn from the offers made to the
// buyer. The second gives a flat row for each variant, without offers.
mall.post('/mallSpuInfo/mallSpuInfoPage', call => {
  const { world, body } = call
  const buyer = buyerOf(call, body.userId)
  const wanted = spus(world).filter(
    spu =>
      (body.spuType === undefined || spu.spuType === Number(body.spuType)) &&
      contains(spu, body.queryStr, 'spuName', 'spuNo'),
  )
  const rows = wanted.map(spu => {
    // Each product needs at least one variant, since the status falls back on the first offer.
    const skuList = skus(world).filter(({ spuNo }) => spuNo === spu.spuNo)
    const offers = skuList.map(sku => offerTo(buyer, world, sku))
    // Some of it can be bought: then all of it is on sale.
    const status = offers.find(({ status }) => status === 1)?.status ?? offers[0].status
    // The lowest price and the lowest quantity are sought separately and may come from different
    // variants: offers of 80 from 10 pieces and 95 from 2 show as 80 and 2.
    const price = Math.min(...offers.map(({ price }) => price))
    const minCount = Math.min(...offers.map(({ minCount }) => minCount))
    return {
      ...spu,
      price,
      minCount,
      status,
      skuList: skuList.map(sku => ({ ...sku, skuStatus: statusOf(sku), stock: undefined, gone: undefined })),
    }
  })
  return whole(pageOf(rows, body))
})

/** What a lump sum can cover. */
mall.post('/mallSpuInfo/packageSkuPage', ({ world, body }) => {
  const rows = skus(world)
    .filter(({ gone }) => !gone)
    .map(({ skuNo, spuNo, skuLable }) => {
      // Relies on every variant having its product in the list; the type check is overridden here.
      const { spuName, spuModel: specifications, spuType } = spus(world).find(spu => spu.spuNo === spuNo)!
      return { skuNo, spuName, specifications, skuLable, spuType }
    })
    .filter(sku => fits(sku.spuType, body.spuType) && contains(sku, body.skuNo, 'spuName', 'skuNo'))
  return pageOf(rows, body)
})
