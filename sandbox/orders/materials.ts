// What the company keeps in its warehouses: the catalogue that work orders choose from.
import { contains } from '../lists'

export interface Material {
  materielDefinitionId: number
  materielIndexId: number
  productSort: string
  materielFullName: string
  specifications: string
  materialNo: string
  /** 1: each piece has a serial number, which begins like the others of its kind. */
  isSn: 0 | 1
  letters?: string
}

/** Under a sort of product, or deeper. */
const groups: Record<string, readonly string[]> = { 安装配件: ['其他'], 供电设备: ['电池', '充电箱'] }

export const materials = (
  [
    ['智慧分纸机器人', '分纸机器人主机', 'FZ-200', 'X1'],
    ['智慧空气检测器', '空气检测器主机', 'KQ-10', 'X4'],
    ['泡沫洗手机', '泡沫机主机', 'PM-30', 'X52'],
    ['蓝牙网关', '网关主机', 'WG-1', 'X7'],
    ['电池', '锂电池', '12V 5Ah', 'DC'],
    ['充电箱', '充电箱', '10路', 'CD'],
    ['电池充电器', '充电器', '12V 2A'],
    ['电源适配器', '电源适配器', '24V 5A'],
    ['其他', '安装支架', '不锈钢'],
    ['其他', '膨胀螺丝', 'M8×80'],
    ['其他', '纸仓钥匙', '通用'],
    ['电池', '铅酸电池', '12V 7Ah', 'QS'],
  ] as const
).map(([productSort, materielFullName, specifications, letters], nth): Material => ({
  materielDefinitionId: nth + 1,
  materielIndexId: 300 + nth,
  productSort,
  materielFullName,
  specifications,
  materialNo: `WL${1001 + nth}`,
  isSn: letters ? 1 : 0,
  letters,
}))
export const materialOf = (definitionId: unknown) =>
  materials.find(({ materielDefinitionId }) => String(materielDefinitionId) === String(definitionId))

interface Node {
  key: number | string
  value: string
  children?: Node[]
}
/** The materials that fit a word, as leaves below their sorts. */
export function catalogue(word: unknown, leaf: (material: Material) => Node): Node[] {
  const found = materials.filter(one => contains(one, word, 'materialNo', 'materielFullName', 'specifications'))
  const under = (sort: string): Node => ({
    key: `sort-${sort}`,
    value: sort,
    children: found.filter(({ productSort }) => productSort === sort).map(leaf),
  })
  const grouped = Object.entries(groups).map(([value, sorts]) => ({
    key: `group-${value}`,
    value,
    children: sorts.length > 1 ? sorts.map(under) : under(sorts[0]).children,
  }))
  const others = [...new Set(materials.map(({ productSort }) => productSort))].filter(
    sort => !Object.values(groups).flat().includes(sort),
  )
  const filled = (nodes: Node[]): Node[] =>
    nodes
      .map(node => (node.children ? { ...node, children: filled(node.children) } : node))
      .filter(({ children }) => !children || children.length)
  return filled([...others.map(under), ...grouped])
}

const warehouses = [
  { key: 1, value: '杭州总仓' },
  { key: 2, value: '宁波分仓' },
  { key: 3, value: '返修仓' },
]
/** Where a material may be kept: what stores power only in the main warehouse. */
export function warehousesFor(definitionId: unknown) {
  const sort = materialOf(definitionId)?.productSort ?? ''
  return groups.供电设备.includes(sort) ? warehouses.slice(0, 1) : warehouses
}
