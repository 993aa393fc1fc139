/*
 * Looks up a city's province and districts in the app's own list of areas, and joins the parts of
 * a place into one line of address.
 */
import areas from '../../src/components/address/areas.json'

/** A city with its province and one of its districts. */
export function areaOf(city: string, nth: number) {
  // The city must be in the list under its exact name; for another one find gives undefined and
  // the destructuring throws.
  const [province, cities] = Object.entries(areas as Record<string, Record<string, string>>).find(
    ([, cities]) => city in cities,
  )!
  // The remainder lets nth run past the end: with 3 districts, 4 gives the second.
  const districts = cities[city].split(' ')
  return { province, city, countyseat: districts[nth % districts.length] }
}
/**
 * A city that is its own province is named once.
 */
export const wholeAddress = (place: { province: string; city: string; countyseat: string; address: string }) =>
  (place.province === place.city ? '' : place.province) + place.city + place.countyseat + place.address
