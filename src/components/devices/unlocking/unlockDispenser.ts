// Opens a paper dispenser from the phone itself, without the servers. Each step leaves a line in a log, by which the
// support staff see how far a phone has come.
import { showModal } from '@/framework/dialogs'
import { emit } from '@/framework/events'
import * as bluetooth from '@/platform/bluetooth'
import { openAppSettings } from '@/platform/permissions'
import { system } from '@/platform/system'
import type { Attempt } from '@/utils/attempts'
import { mayUse } from '@/utils/getPermission'

interface Watcher {
  log(line: string): void
  tell(text: string): void
  /** Bluetooth is open: the time that an attempt has begins. */
  begin(): void
  /** The phone connects with this device. */
  found(deviceId: string): void
  /** The dispenser has taken the word to open. */
  opened(): void
  /** The user may try again. */
  release(): void
  /** The same, and what is open gets closed. */
  end(): void
}

const notFound = '未检测到该蓝牙设备，请重新尝试开锁'
const notOpened = '开锁失败，请重新尝试开锁'
const { codeOf } = bluetooth

export async function unlockDispenser(
  name: string,
  { isActive, step, pause }: Attempt,
  { log, tell, begin, found, opened, release, end }: Watcher,
) {
  const fail = (line: string, reason?: string) => {
    log(line)
    if (reason) tell(reason)
    end()
  }
  /** Should the search not stop, the countdown ends the attempt. */
  const endSearch = async (reason: string) => {
    await step(bluetooth.stopDiscovery())
    fail(`ERR:${reason}`, reason)
  }

  if (!(await step(mayStart(), release))) return release()
  await step(bluetooth.open(name), failure => {
    release()
    explain(failure, tell)
  })
  begin()
  log(`1:蓝牙初始化成功-蓝牙名称:${name}`)
  if (system === 'android')
    void bluetooth.onSwitch(isOn => {
      if (!isOn && isActive()) fail('ERR:监听到蓝牙适配器状态发生变化停止开锁')
    })
  await pause(200)

  log('2:检查蓝牙状态')
  const isOn = await step(bluetooth.isOn(), failure => fail(`2-ERR:蓝牙状态异常-错误代码:${codeOf(failure)}`))
  log('2:蓝牙状态正常')
  if (system === 'ios' && !isOn) {
    release()
    return settingBlue()
  }

  log('3:开启蓝牙搜索功能')
  await step(bluetooth.startDiscovery(), failure => fail(`3-ERR:开启蓝牙搜索失败-错误代码:${codeOf(failure)}`))
  log('3.1:蓝牙搜索功能已开启-蓝牙搜索中...')
  log('4:开启循环事件-每隔1秒获取一次蓝牙设备列表')
  let device: bluetooth.Nearby | undefined
  for (let second = 1; !device; second++) {
    await pause(1000)
    if (second === 8) return endSearch(notFound)
    log('5:获取搜索到的蓝牙设备列表')
    const nearby = await step(bluetooth.discovered(), () => endSearch('获取蓝牙设备列表失败，请重新尝试开锁'))
    device = nearby.find(one => one.name === name || one.localName === name)
  }
  log('5.1:匹配到蓝牙设备')
  bluetooth.stopDiscovery().then(
    () => log('5.2:已搜索到蓝牙设备，关闭蓝牙搜索功能'),
    () => {},
  )

  const { deviceId } = device
  found(deviceId)
  log('6:开始连接蓝牙')
  await step(bluetooth.connect(deviceId), () => {
    log('6-ERR:蓝牙连接失败')
    return endSearch('蓝牙连接失败，请重新尝试开锁')
  })
  log('6.1:蓝牙连接成功')
  await pause(2000)

  log('7.获取蓝牙设备服务')
  const services = await step(bluetooth.services(deviceId), failure => {
    const isMissing = codeOf(failure) === bluetooth.failures.noService
    const reason = isMissing ? '没有找到指定服务，请重新尝试开锁' : '设备服务获取失败，请重新尝试开锁'
    fail('7.ERR:设备服务获取失败，请重新尝试开锁', reason)
  })
  log('7.1:获取蓝牙设备服务列表')
  const service = services.find(uuid => uuid.includes('8915') || uuid.includes('FFE0'))
  // Whatever its name, this is no dispenser: the countdown runs out.
  if (!service) return

  log('8.获取蓝牙设备特征值')
  const characteristics = await step(bluetooth.characteristics(deviceId, service), () =>
    fail('8-ERR:获取蓝牙设备特征值失败'),
  )
  const place = placeOf(characteristics.map(({ uuid }) => uuid))
  if (!place) return
  log(`8.1:获取到蓝牙设备特征值characteristicId:${place.taker}`)

  log('9.启用低功耗蓝牙设备特征值变化时的 notify 功能')
  let asked = false
  let taken = false
  let answered = false
  let said = ''
  const hear = (text: string) => {
    said += text
    log(`10.2:监听到特征值最新的值：${said}`)
    if (!isActive()) return
    // Who speaks before being asked to open doesn't open.
    if (!asked) tell(notOpened)
    // A quick answer overtakes the news that the word was taken.
    if (asked && !taken) answered = true
    else end()
  }
  await step(bluetooth.notify(deviceId, service, place.speaker, hear), () =>
    fail('9-ERR:启用低功耗蓝牙设备特征值变化时的 notify 功能失败', notOpened),
  )
  log('9.1:启用低功耗蓝牙设备特征值变化时的 notify 功能成功')
  log('9.2:开启监听蓝牙设备特征值最新的值')
  await pause(1000)

  log('10:开始发送的开锁指令OPEN')
  asked = true
  await step(bluetooth.write(deviceId, service, place.taker, place.frame), () =>
    fail('10-ERR:开锁失败-开锁指令发送失败', notOpened),
  )
  tell('开锁指令已下发')
  log('10.1:开锁成功-开锁指令发送成功')
  emit('bluetoothOpenLock', true)
  taken = true
  opened()
  if (answered) end()
}

/** Which characteristic takes the word to open, which one answers, and the word itself. */
function placeOf(uuids: string[]) {
  const pair = uuids.filter(uuid => uuid.includes('2906')).pop()
  for (const uuid of uuids) {
    if (uuid.includes('FFE1')) return { taker: uuid, speaker: uuid, frame: 'OPEN' }
    if (uuid.includes('8955') && pair) return { taker: pair, speaker: uuid, frame: 'BLE:OPEN' }
  }
}

/** Whether the phone lets the app look for devices; the user has been told why not. */
async function mayStart() {
  if (bluetooth.needsTap())
    await showModal({ title: '提示', content: '请在接下来的列表中选择要开锁的设备', showCancel: false })
  if (system !== 'android') return true
  if (!(await bluetooth.locationIsOn())) {
    await showModal({ title: '提示', content: '请打开定位服务功能', showCancel: false })
    if (!(await bluetooth.locationIsOn())) {
      void bluetooth.openLocationSettings()
      return false
    }
  }
  return mayUse('LOCATION')
}

function explain(failure: unknown, tell: Watcher['tell']) {
  const advice = bluetooth.adviceOn(failure)
  if (advice) tell(advice)
  else if (system === 'ios') void settingBlue()
  else if (codeOf(failure) === bluetooth.failures.unsupported) tell('Android 系统版本低于 4.3 不支持 BLE')
  else tell('请打开手机蓝牙')
}

async function settingBlue() {
  const content = '请检查手机蓝牙与蓝牙权限是否开启，点击确定设置相关权限'
  if (await showModal({ title: '提示', content })) void openAppSettings()
}
