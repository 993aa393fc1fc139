// What can be switched at a site, each with an endpoint of its own.
import { direct, service } from '@/common/services'

export interface SwitchKind {
  title: string
  /** The words for off and on. */
  states: readonly [string, string]
  /** The servers' numbers for off and on. */
  values: readonly [number, number]
  addresses: readonly [string, string]
  done(on: boolean, site: string): string
  /** What is lost when it is turned off, and the words for "all the same" and for "rather not". */
  warning: string
  answers: readonly [string, string]
}

export const switches = {
  online: {
    title: '站点上下线状态',
    states: ['未上线', '已上线'],
    values: [0, 1],
    addresses: [direct.customerManagement.offDistrict, direct.customerManagement.onDistrict],
    done: (on, site) => `${site}站点${on ? '上线' : '下线'}成功`,
    warning: '下线后，该站点相关功能将不可用，所安装设备将全部下线；如再次恢复上线，需重新手动逐个上线设备。',
    answers: ['仍要下线', '保持上线'],
  },
  points: {
    title: '积分功能',
    states: ['已关闭', '已开启'],
    values: [0, 1],
    addresses: [service.integral.pointOff, service.integral.pointOn],
    done: on => `积分功能已${on ? '开启' : '关闭'}`,
    warning: '积分功能关闭后，该站点积分相关功能将不可用。',
    answers: ['仍要关闭', '保持开启'],
  },
  unlocking: {
    title: '远程开锁',
    states: ['已关闭', '已开启'],
    values: [1, 0],
    addresses: [service.longRangeUnlocking.lockOff, service.longRangeUnlocking.lockOn],
    done: on => `远程开锁功能已${on ? '开启' : '关闭'}`,
    warning: '开锁功能关闭后，该站点开锁相关功能将不可用。',
    answers: ['仍要关闭', '保持开启'],
  },
} satisfies Record<string, SwitchKind>
