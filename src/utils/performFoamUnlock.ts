// Tells a connected foam machine to open. The machines' Bluetooth parts differ, so the place that takes the word is
// tried out: first where most have it, then wherever something can be written.
import { showToast } from '@/framework/dialogs'
import * as bluetooth from '@/platform/bluetooth'
import { system } from '@/platform/system'
import type { Attempt } from './attempts'

const unlockFrame = '[01:OPEN]'
const isIphone = system === 'ios'
/** Which service most machines listen at; browsers name no order. */
const usualPlace = { android: 2, ios: 0, web: -1 }[system]

const matchUuid = (uuid: string, part: string) => uuid.replaceAll('-', '').includes(part)

/** The more promising a service, the sooner it is tried. */
const promising = ['8955', '8915', 'FFE0', '6E400001']
const getServicePriority = (uuid: string) => promising.map(part => matchUuid(uuid, part)).lastIndexOf(true)

function sortTargetServices(services: string[]) {
  const sorted = [...services].sort((one, other) => getServicePriority(other) - getServicePriority(one))
  const usual = system === 'android' ? services[usualPlace] : undefined
  return usual ? [usual, ...sorted.filter(service => service !== usual)] : sorted
}

interface Choice {
  /** Takes the word. */
  characteristicId: string
  /** Wants to report before it. */
  notifyId?: string
  writeType: bluetooth.WriteType
}

const isWritable = ({ properties }: bluetooth.Characteristic) => properties.write || properties.writeWithoutResponse

/** Where a service may take the word; nothing when it can't. */
function chooseCharacteristics(all: bluetooth.Characteristic[]): Choice | undefined {
  const nordic = all.filter(one => matchUuid(one.uuid, '6E400002') && isWritable(one)).pop()
  const target = nordic ?? all.find(isWritable)
  if (target) {
    const partner = nordic
      ? all.filter(({ uuid }) => matchUuid(uuid, '6E400003')).pop()
      : all.find(({ properties }) => properties.notify || properties.indicate)
    const writeType = target.properties.writeWithoutResponse ? 'writeWithoutResponse' : 'write'
    return { characteristicId: target.uuid, notifyId: partner?.uuid, writeType }
  }
  // Some take it without saying that they do.
  const pair = all.find(({ uuid }) => uuid.includes('2906'))
  for (const { uuid } of all) {
    const taker = uuid.includes('FFE1') ? uuid : uuid.includes('8955') ? pair?.uuid : undefined
    if (taker) return { characteristicId: taker, notifyId: uuid, writeType: 'writeWithoutResponse' }
  }
}

/** Whether it has opened; the user has been told why not. */
export async function performUnlock(deviceId: string, attempt: Attempt) {
  if (isIphone) await attempt.pause(800)
  const services = await listServices()
  const usual = services[usualPlace]
  if (usual && (await unlockAtUsualPlace(usual))) return true

  let writable = false
  for (const service of sortTargetServices(services)) {
    const choice = chooseCharacteristics(await characteristicsOf(service))
    if (!choice) continue
    writable = true
    if (choice.notifyId) {
      await attempt.succeeds(bluetooth.notify(deviceId, service, choice.notifyId))
      await attempt.pause(isIphone ? 1200 : 800)
    } else await attempt.pause(500)
    if (await sendDataWithRetry(service, choice)) return true
    await attempt.pause(200)
  }
  showToast(services.length && !writable ? '未找到可写蓝牙服务' : '开锁失败，请重试')
  return false

  /** A machine may need a moment before it tells them. */
  async function listServices() {
    let mayReconnect = isIphone
    for (let question = 1; question <= 5; question++) {
      let linkLost = false
      const found = await attempt.try(
        bluetooth.services(deviceId).catch(({ message }: Error) => {
          linkLost = /no device|not connected|device not found/i.test(message)
        }),
      )
      if (found) return found
      if (linkLost && mayReconnect) {
        mayReconnect = false
        await reconnect()
        question = 0
      } else if (question < 5) await attempt.pause(300)
    }
    return []
  }

  async function reconnect() {
    await attempt.succeeds(bluetooth.disconnect(deviceId))
    await attempt.pause(300)
    if (await attempt.succeeds(bluetooth.connect(deviceId))) await attempt.pause(1200)
  }

  async function characteristicsOf(service: string) {
    return (await attempt.try(bluetooth.characteristics(deviceId, service))) ?? []
  }

  async function unlockAtUsualPlace(service: string) {
    const all = await characteristicsOf(service)
    const target = all.find(({ properties }) => properties.write) ?? all.find(isWritable)
    if (!target) return false
    await attempt.pause(500)
    return sendData(service, target.uuid)
  }

  async function sendDataWithRetry(service: string, { characteristicId, writeType }: Choice) {
    const other = writeType === 'write' ? ('writeWithoutResponse' as const) : ('write' as const)
    for (const type of isIphone ? [writeType, other] : [undefined, writeType, other]) {
      if (await sendData(service, characteristicId, type)) return true
      await attempt.pause(200)
    }
    return false
  }

  function sendData(service: string, characteristic: string, type?: bluetooth.WriteType) {
    return attempt.succeeds(bluetooth.write(deviceId, service, characteristic, unlockFrame, type))
  }
}
