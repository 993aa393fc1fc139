/** What an air detector can measure: its name on the tab, at the detector's probe, by code, and in the answer. */
const quantities = [
  ['温度', 'temp', 0, 'tempPolylineData'],
  ['湿度', 'hum', 1, 'humPolylineData'],
  ['烟雾', 'smoke', 10, 'somkePolylineData'],
  ['异味', 'odour', 11, 'odorPolylineData'],
  ['PM2.5', 'pm2d5', 2, 'pm2d5PolylineData'],
  ['氨气', 'ammonia', 3, 'ammoniaPolylineData'],
  ['硫化氢', 'hydrogensulfide', 4, 'hydrogensulfidePolylineData'],
  ['PM10', 'Pm10', 5, 'pm10PolylineData'],
  ['PM1.0', 'Pm1d0', 6, 'pm1d0PolylineData'],
  ['CO2', 'co2', 7, 'co2PolylineData'],
  ['TVOC', 'Tvoc', 8, 'tvocPolylineData'],
].map(([name, enName, type, field]) => ({
  name: String(name),
  enName: String(enName),
  type: Number(type),
  field: String(field),
}))

/** Those of a detector, in its own order; all when nobody says which it has. */
export const quantitiesNamed = (names?: string) =>
  names ? names.split(',').flatMap(name => quantities.filter(({ enName }) => enName === name)) : quantities
