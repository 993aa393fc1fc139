/** How the two sorts of entry are called: names of goods (0) and their sizes (1). */
export const itemKind = (type?: string) =>
  Number(type) === 0
    ? { name: '开票物品名称', add: '添加开票名称' }
    : { name: '开票物品规格型号', add: '添加开票规格型号' }
