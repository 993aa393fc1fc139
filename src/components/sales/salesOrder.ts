// What a customer has bought, as other records show it.
import { asking } from '@/composables/asking'

export interface Receiver {
  reveiveName?: string
  reveiveNumber?: string
  address?: string
  orderMemo?: string
}

export interface Material {
  materialNo: string
  materielFullName: string
  specifications?: string
  beenOutCount: number
  notOutCount: number
}

export interface SalesOrder {
  orderNo: string
  orderTime: string
  orderDetailOutput: {
    picUrl?: string
    spuName: string
    skuLable: string
    /** 1: paid by the month. */
    goodsType: number
    price: number
    count: number
  }[]
  materials?: Material[]
  addressInfo?: Receiver
}

export const pickSalesOrder = asking<SalesOrder>('/pages/common/workOrder/installWorkOrder/chooseSaleOrders', {
  event: 'updateCheckOrder',
})
