// Writes settings into a foam machine from the phone itself, for machines that the servers don't reach.
import { masked, showToast } from '@/framework/dialogs'
import * as bluetooth from '@/platform/bluetooth'
import { Attempts } from './attempts'
import { searchFoam } from './searchFoam'

export interface FoamLimits {
  /** How often a bottle may give soap. */
  inductionCountSet: number
  /** After how many times hardly any is left. */
  secondLowerInductionCountSet: number
  /** The voltage, in millivolts, at which hardly any power is left. */
  secondPowerSet: number
}

/** There is only one, for nobody is let in while it searches. */
const attempt = new Attempts().start()
let searching = false

/** Whether the machine of a serial number has taken all its limits; the user has been told why not. */
export async function setLimits(snCode: string, limits: FoamLimits) {
  if (searching) return refuse('正在开锁，请稍等')
  searching = true
  const deviceId = await startFind(snCode).finally(() => (searching = false))
  if (!deviceId || !(await connectBluetooth(deviceId))) return false
  try {
    await attempt.pause(1500)
    return await sendLimits(deviceId, limits)
  } finally {
    void bluetooth.disconnect(deviceId).catch(() => {})
  }
}

function refuse(reason: string, icon?: 'fail') {
  showToast(reason, { icon })
  return false as const
}

async function startFind(snCode: string) {
  // Machines without a name are all around, and none of them is meant.
  if (!snCode) return refuse('未搜索到设备', 'fail')
  try {
    await bluetooth.open(snCode)
  } catch (failure) {
    return refuse(bluetooth.adviceOn(failure) ?? '请打开手机蓝牙')
  }
  try {
    await bluetooth.startDiscovery()
  } catch {
    return refuse('搜索蓝牙设备失败')
  }
  const deviceId = await masked(searchFoam(snCode, attempt), '开始搜索设备')
  void bluetooth.stopDiscovery().catch(() => {})
  if (!deviceId) return refuse('未搜索到设备', 'fail')
  showToast('已找到设备', { icon: 'success' })
  return deviceId
}

async function connectBluetooth(deviceId: string) {
  try {
    await masked(bluetooth.connect(deviceId), '连接中')
  } catch {
    return refuse('连接失败', 'fail')
  }
  showToast('连接成功', { icon: 'success' })
  return true
}

async function sendLimits(deviceId: string, limits: FoamLimits) {
  const { inductionCountSet, secondLowerInductionCountSet, secondPowerSet } = limits
  let service: string | undefined
  try {
    // Most machines listen there.
    service = (await bluetooth.services(deviceId))[2]
  } catch (failure) {
    const isMissing = bluetooth.codeOf(failure) === bluetooth.failures.noService
    return refuse(isMissing ? '没有找到指定服务，请重新尝试开锁' : '设备服务获取失败，请重新尝试开锁')
  }
  const all = service ? await bluetooth.characteristics(deviceId, service).catch(() => []) : []
  const target = all.find(({ properties }) => properties.write)
  const notTaken = () => refuse('指令下发失败，请重新尝试')
  if (!service || !target) return notTaken()

  const send = (frame: string) => bluetooth.write(deviceId, service, target.uuid, frame).then(() => true, notTaken)
  const first = await send(`[08:${inductionCountSet},0]`)
  const second = await send(`[10:${secondLowerInductionCountSet},${secondPowerSet}]`)
  return first && second
}
