// Where the phone is.
import { Geolocation } from '@capacitor/geolocation'

export interface Point {
  latitude: number
  longitude: number
}

/** As the maps of China draw it, some hundred metres beside what satellites say. Nothing when the phone doesn't tell. */
export async function currentPosition(): Promise<Point | undefined> {
  const { GCJ02, WGS84, transform } = (await import('gcoord')).default
  try {
    const { coords } = await Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout: 15_000 })
    const [longitude, latitude] = transform([coords.longitude, coords.latitude], WGS84, GCJ02)
    return { latitude, longitude }
  } catch {
    return undefined
  }
}
