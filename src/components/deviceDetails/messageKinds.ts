// What devices and servers talk about: the kinds by which the records of it can be searched.

export interface MessageKind {
  /** The servers' number for it. */
  code: number
  text: string
}

/** A kind's place is its code. */
export const dispenserMessages: MessageKind[] = [
  '上下线',
  '出纸动作',
  'RFID事件',
  '报警事件',
  '故障事件',
  '有人无人',
  '背景值检测',
  '锁状态',
  '上纸动作',
  '设备升级',
  '设备电量',
  '出纸开关',
  '出纸口清理',
  '出纸模式设定',
].map((text, code) => ({ code, text }))

export const gatewayMessages: MessageKind[] = [
  { code: 101, text: '指示灯' },
  { code: 102, text: '网关OTA' },
  { code: 110, text: '扫描' },
  { code: 111, text: '连接' },
  { code: 113, text: '获取连接' },
  { code: 112, text: '移除' },
  { code: 114, text: '开锁' },
  { code: 115, text: '运行模式' },
  { code: 116, text: '设备测距' },
  { code: 117, text: '读取配置' },
  { code: 118, text: '设备OTA' },
  { code: 121, text: '设置出液' },
  { code: 122, text: '设置计数器' },
  { code: 123, text: '下发出液' },
  { code: 124, text: '出液禁用' },
  { code: 125, text: '低电和低液' },
  { code: 1, text: '网关上线' },
  { code: 2, text: '网关信号' },
  { code: 3, text: '扫描设备' },
  { code: 4, text: '连接设备' },
  { code: 10, text: '设备上线' },
  { code: 11, text: '设备离线' },
  { code: 12, text: '锁状态' },
  { code: 13, text: '故障' },
  { code: 21, text: '设备心跳' },
  { code: 22, text: '上液状态' },
  { code: 23, text: '出液' },
  { code: 24, text: '设备配置' },
]

/** What only a gateway talks about. */
const withoutMachine = [101, 102, 110, 113, 1, 2, 3, 4]
/** Foam machines talk through their gateway. */
export const foamMessages = gatewayMessages.filter(({ code }) => !withoutMachine.includes(code))
