// The provinces with their cities, and these with their districts.
import { dataOf, get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { rowsIn } from '@/composables/useRows'

export interface Area {
  text: string
  value: string
  children?: Area[]
}
/** The three names under which records of all kinds keep an area. */
export interface AreaNames {
  province: string
  city: string
  countyseat: string
}

const area = (name: string, children?: Area[]): Area => ({ text: name, value: name, children })

/** The whole country. */
export async function allAreas(): Promise<Area[]> {
  const { default: provinces } = await import('./areas.json')
  return Object.entries(provinces).map(([province, cities]) =>
    area(
      province,
      Object.entries(cities).map(([city, districts]) =>
        area(
          city,
          districts.split(' ').map(district => area(district)),
        ),
      ),
    ),
  )
}

const namesFrom = async (address: string, params?: object) =>
  rowsIn(await dataOf(get<Envelope<({ value: string } | null)[] | null>>(address, params))).map(({ value }) => value)

/** Among thirty answers one gets lost easily. */
const citiesOf = (province: string, tries = 3): Promise<string[]> =>
  namesFrom(service.order.selectCityAddByProvince, { province }).catch((failure: unknown) =>
    failure === undefined && tries > 1 ? citiesOf(province, tries - 1) : [],
  )

/** What the servers leave of it to agents. A province whose cities can't be fetched is left out. */
export async function servedAreas(): Promise<Area[]> {
  const [all, provinces] = await Promise.all([allAreas(), namesFrom(service.order.selectProvinceAdd)])
  const served = all
    .filter(({ value }) => provinces.includes(value))
    .map(async ({ value: province, children }) => {
      const cities = await citiesOf(province)
      return area(
        province,
        cities.flatMap(name => children!.filter(({ value }) => value === name)),
      )
    })
  return (await Promise.all(served)).filter(({ children }) => children?.length)
}
