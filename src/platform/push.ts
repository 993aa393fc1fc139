// The push service's name for this phone, by which the servers reach it.
import { Capacitor } from '@capacitor/core'
import { system } from './system'

let clientId = ''
let tellRegistered = () => {}
const registered = new Promise<void>(resolve => (tellRegistered = resolve))

async function register() {
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.addListener('registration', ({ value }) => {
    clientId = value
    tellRegistered()
  })
  await PushNotifications.register()
}
// An Android app that was built without the push service's file ends at once when it asks for the service.
const hasService = system === 'ios' || __ANDROID_PUSH__
if (hasService && Capacitor.isPluginAvailable('PushNotifications')) void register()

/** Empty where there is no push service, as in a browser. */
export const pushClientId = () => clientId

/** Takes the number off the app's icon. */
export async function clearBadge() {
  if (system !== 'ios') return
  // The system refuses before.
  await registered
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.removeAllDeliveredNotifications()
}
