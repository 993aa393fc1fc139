/** The companies of the agents, by whose names devices, sites and contracts know them. */
export const agents = [
  { id: 1, name: '浙江洁云设备服务有限公司' },
  { id: 2, name: '上海净界科技有限公司' },
]
