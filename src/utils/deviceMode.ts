// Whether a site's lists show paper as a percentage or, where two generations of dispensers hang, in words.
import { dataOf, get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'

export const APP_DEVICE_MODE = { NORMAL: 0, MIXED: 1 } as const
type Mode = (typeof APP_DEVICE_MODE)[keyof typeof APP_DEVICE_MODE]

const asking = new Map<string, Promise<Mode>>()

async function ask(districtId: string): Promise<Mode> {
  try {
    const site = await dataOf(
      get<Envelope<{ appDeviceMode?: number }>>(service.device.getAppDeviceMode, { districtId }),
    )
    return Number(site?.appDeviceMode) === 1 ? 1 : 0
  } catch {
    return APP_DEVICE_MODE.NORMAL
  } finally {
    asking.delete(districtId)
  }
}

/** Callers that ask for the same site at the same time share one request. */
export async function fetchAppDeviceMode(siteId?: number | string | null): Promise<Mode> {
  if (!siteId) return APP_DEVICE_MODE.NORMAL
  const key = String(siteId)
  if (!asking.has(key)) asking.set(key, ask(key))
  return asking.get(key)!
}
