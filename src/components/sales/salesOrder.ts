// What a customer has bought, as other records show it.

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
