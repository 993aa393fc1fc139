// What stands around a point of the map.
import axios from 'axios'
import { dataOf, post, type Envelope } from '@/common/commonRequest'
import { GLOBAL } from '@/common/config'
import { direct } from '@/common/services'
import { rowsIn } from '@/composables/useRows'
import type { Point } from '@/platform/location'

export interface Spot extends Point {
  id: number | string
  title: string
  /** A building of a surveyed site; otherwise a restroom that the map knows. */
  own: boolean
}

/** The map's provider knows nothing of the users and their sessions. */
const provider = axios.create({ timeout: 10_000 })

interface Geocode {
  infocode: string | number
  info?: string
  regeocode?: { formatted_address?: string }
}
/** The address of a point, or why there is none. */
export async function addressAt({ latitude, longitude }: Point): Promise<{ address?: string; problem?: string }> {
  if (!GLOBAL.geocoder) return {}
  const params = { key: GLOBAL.geocoderKey, lon: longitude, lat: latitude, location: `${longitude},${latitude}` }
  try {
    const { data } = await provider.get<Geocode>(`${GLOBAL.geocoder}/v3/geocode/regeo`, { params })
    if (Number(data.infocode) === 10_000) return { address: data.regeocode?.formatted_address }
    return { problem: data.info || '地址获取失败' }
  } catch {
    return { problem: '地址获取失败' }
  }
}

interface Places {
  status: number
  data?: { id: string; title: string; location: { lat: number; lng: number } }[]
}
async function restroomsAround({ latitude, longitude }: Point): Promise<Spot[]> {
  if (!GLOBAL.placeSearch) return []
  const params = { keyword: '厕所', location: `${latitude},${longitude}`, key: GLOBAL.placeSearchKey }
  const { data } = await provider.get<Places>(GLOBAL.placeSearch, { params })
  const places = (data.status === 0 && data.data) || []
  return places.map(({ id, title, location }) => ({
    id,
    title,
    latitude: location.lat,
    longitude: location.lng,
    own: false,
  }))
}

async function buildingsAround({ latitude, longitude }: Point): Promise<Spot[]> {
  const place = { lon: longitude, lat: latitude }
  const found = await dataOf(post<Envelope<Omit<Spot, 'own'>[]>>(direct.toilet.queryBuildingPositions, place))
  return rowsIn(found).map(building => ({ ...building, own: true }))
}

/** What one of the two does not tell leaves the other's. */
export async function spotsAround(point: Point) {
  const found = await Promise.allSettled([restroomsAround(point), buildingsAround(point)])
  const spots = found.flatMap(answer => (answer.status === 'fulfilled' ? answer.value : []))
  return spots.filter(({ latitude, longitude }) => latitude && longitude)
}
