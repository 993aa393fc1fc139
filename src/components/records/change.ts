/** How a page that changed a record ends: the list below hears of it. */
export const change = {
  ask: '您确定要进行提交吗？',
  done: '操作成功',
  emit: 'updateList',
  back: 1,
} as const

/** A form that was sent speaks for itself in the list below. */
export const application = { ask: change.ask, emit: change.emit, back: 1, after: 100 } as const
