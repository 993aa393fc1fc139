/** How tasks end, in the order in which they are counted and drawn. */
export const endings = [
  { title: '按时完成', colour: '#3bcd66' },
  { title: '超时完成', colour: '#f5a62d' },
  { title: '已撤销', colour: '#a9cdf2' },
  { title: '待完成', colour: '#e4e4e4' },
] as const

/** A number for each ending. */
export type TaskCounts = readonly (number | null | undefined)[]
