/** How a page that changed a record ends: the list below hears of it. */
export const change = {
  ask: '您确定要进行提交吗？',
  done: '操作成功',
  emit: 'updateList',
  back: 1,
} as const
