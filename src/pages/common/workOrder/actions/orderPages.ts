import { openPage, type Params } from '@/framework/pages'

interface Order {
  id?: number | string
  districtName?: string
}

/** Opens pages of a kind's folder for one of its orders; they say which one it is. */
export const orderPages =
  <Row extends Order>(folder: string, orderNo: keyof Row) =>
  (page: string, params: (order: Row) => Params = ({ id }) => ({ id })) =>
  (order: Row) =>
    openPage(`/pages/common/workOrder/${folder}/${page}`, {
      ...params(order),
      about: `${order.districtName ?? ''} ${order[orderNo]}`,
    })
