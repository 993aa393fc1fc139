// What the system lets the app use.
import type { PermissionState } from '@capacitor/core'
import { system } from './system'

export type PermissionKind = 'CAMERA' | 'CONTACTS' | 'GALLERY' | 'LOCATION' | 'NOTIFITION' | 'RECORD' | 'SHORTCUT'
/** "notdeny": the system itself asks on first use; "unsupported": the app has no such service. */
export type PermissionStatus = 'authorized' | 'notdeny' | 'denied' | 'undetermined' | 'unknown' | 'unsupported'
export type PermissionAnswer = 'granted' | 'refused' | 'refused for good'

interface Service {
  state(): Promise<PermissionState | 'limited'>
  ask(): Promise<PermissionState | 'limited'>
}

/** Older phones of Apple cannot be asked: they ask the user when the service is used. */
async function browserState(name: string): Promise<PermissionState> {
  const permissions = navigator.permissions as Permissions | undefined
  return (await permissions?.query({ name: name as PermissionName }))?.state ?? 'prompt'
}

async function askForMicrophone(): Promise<PermissionState> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
    stream.getTracks().forEach(track => track.stop())
    return 'granted'
  } catch {
    return 'prompt'
  }
}

// The plug-ins know what each version of the system asks for: picking pictures has needed no permission since
// Android 11, for example.
const services: Partial<Record<PermissionKind, () => Promise<Service>>> = {
  CAMERA: async () => {
    const { Camera } = await import('@capacitor/camera')
    return {
      state: async () => (await Camera.checkPermissions()).camera,
      ask: async () => (await Camera.requestPermissions({ permissions: ['camera'] })).camera,
    }
  },
  GALLERY: async () => {
    const { Camera } = await import('@capacitor/camera')
    return {
      state: async () => (await Camera.checkPermissions()).photos,
      ask: async () => (await Camera.requestPermissions({ permissions: ['photos'] })).photos,
    }
  },
  LOCATION: async () => {
    const { Geolocation } = await import('@capacitor/geolocation')
    return {
      state: async () => (await Geolocation.checkPermissions()).coarseLocation,
      // Asks for the exact place too, without which older systems find no Bluetooth device; the rough one will do.
      ask: async () => (await Geolocation.requestPermissions({ permissions: ['location'] })).coarseLocation,
    }
  },
  NOTIFITION: async () => {
    const { PushNotifications } = await import('@capacitor/push-notifications')
    return {
      state: async () => (await PushNotifications.checkPermissions()).receive,
      ask: async () => (await PushNotifications.requestPermissions()).receive,
    }
  },
  RECORD: async () => ({ state: () => browserState('microphone'), ask: askForMicrophone }),
}

export async function permissionStatus(kind: PermissionKind): Promise<PermissionStatus> {
  const service = services[kind]
  if (!service) return 'unsupported'
  try {
    const state = await (await service()).state()
    if (state === 'granted' || state === 'limited') return 'authorized'
    if (state !== 'prompt') return 'denied'
    return system === 'web' ? 'notdeny' : 'undetermined'
  } catch {
    // A browser that cannot tell asks when the service is used, and so does a phone whose location is switched off.
    return system === 'web' || kind === 'LOCATION' ? 'notdeny' : 'unknown'
  }
}

/** Lets the system ask the user. */
export async function requestPermission(kind: PermissionKind): Promise<PermissionAnswer> {
  const state = await (await services[kind]!()).ask()
  if (state === 'granted' || state === 'limited') return 'granted'
  return state === 'denied' ? 'refused for good' : 'refused'
}

/** Opens the app's own page in the system's settings. */
export async function openAppSettings() {
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
}
