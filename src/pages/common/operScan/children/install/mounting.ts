import type { Choice } from '@/common/choices'

export const unset = -1
type Name = 'wcType' | 'installMode' | 'hardwarePosition' | 'poweredType'
export type Mounting = Record<Name, Choice['key']>

const row = (name: Name, title: string, values: string, ofCubicle = false) => ({
  name,
  title,
  ofCubicle,
  choices: [{ key: unset, value: '请选择' }, ...values.split(' ').map((value, key) => ({ key, value }))],
})

/** The servers know each value by its place. */
export const mountings = [
  row('wcType', '厕位类型', '坐便 蹲便 残疾人坐便 其它', true),
  row('installMode', '安装方式', '免打孔 打孔'),
  row('hardwarePosition', '安装方位', '左手位 右手位', true),
  row('poweredType', '供电方式', '电源 电池'),
]

/** The mounting that a record tells; what it leaves out or empty is unset. */
export function mountingOf(record: Partial<Mounting> = {}, names = mountings.map(({ name }) => name)) {
  const told = (name: Name) => (names.includes(name) ? String(record[name] ?? '') : '')
  return Object.fromEntries(mountings.map(({ name }) => [name, Number(told(name) || unset)])) as Mounting
}
