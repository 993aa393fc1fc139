// What a site holds of the company's products, or has on its way.
import { loginRecord } from '@/store/session'

export interface Product {
  state?: number | string | null
  installAddress?: string
  snCode?: string
  specifications?: string
  /** Of what is only counted. */
  materielFullName?: string
  currentInventory?: number
  onTheWay?: number
}
export interface ProductGroup {
  productSort: string
  details?: Product[] | null
}

export interface ProductState {
  state: number
  name: string
  colour: string
}
const inUse = (name: string) => ({ state: 4, name, colour: '#59CA74' })
const onTheWay = { state: -1, name: '在途', colour: '#FF9934' }
const away = [
  { state: 2, name: '返修', colour: '#EF7979' },
  { state: 3, name: '返厂', colour: '#F04944' },
]
const deviceStates = [inUse('上线'), { state: 5, name: '未使用', colour: '#49A1FF' }, ...away, onTheWay]
const standbyStates = [
  { state: 0, name: '可用', colour: '#49A1FF' },
  { state: 1, name: '待检', colour: '#FF9934' },
  ...away,
  onTheWay,
]
const states: Record<string, readonly ProductState[] | undefined> = {
  智慧分纸机器人: deviceStates,
  智慧空气检测器: deviceStates,
  泡沫洗手机: deviceStates,
  蓝牙网关: deviceStates,
  备用机: standbyStates,
  电池: [onTheWay],
  充电箱: [onTheWay],
}
/** The states that products of a kind can be in; nothing for what is only counted. */
export const statesOf = ({ productSort }: ProductGroup) => states[productSort]

export const isIn = (state: number | undefined) => (product: Product) =>
  state === undefined || String(product.state) === String(state)

export const isAgent = () => loginRecord()?.type === 'agent'
export const hint = () => (isAgent() ? '搜索产品名称/规格型号/产品编号/SN号' : '搜索产品名称/产品SN号')
