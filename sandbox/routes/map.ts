// Stands for a provider of maps.
import { business, whole } from '../server'

/** Streets and lawns, the same on each tile but for its numbers. */
business.app.get('/map/:z/:x/:tile', c => {
  // The last part of the path may carry a file ending; parseInt reads "6.png" as 6.
  const { z, x, tile } = c.req.param()
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256"><rect width="256" height="256" fill="#f3f0e9"/>
    <rect x="150" y="140" width="84" height="90" rx="10" fill="#d3e8c5"/><path d="M0 64h256M96 0v256" stroke="#fff" stroke-width="18"/>
    <path d="M0 180L256 96" stroke="#fbe3a4" stroke-width="10"/><text x="16" y="36" font-size="12" fill="#b9b3a5">${z}/${x}/${parseInt(tile)}</text></svg>`
  return c.body(svg, 200, { 'Content-Type': 'image/svg+xml' })
})

// They know nothing of the app's users.
business.get(
  '/v3/geocode/regeo',
  ({ query }) => {
    // Longitude comes first here, whereas the search below expects latitude first.
    const [longitude, latitude] = (query.location ?? '').split(',').map(Number)
    // A missing location splits into a single 0 and ends here too. The failure is told in the body
    // by its infocode.
    if (!latitude || !longitude) return whole({ infocode: '20000', info: 'INVALID_PARAMS' })
    // The house number depends only on the position, so the same place keeps its address: 120.1234
    // and 30.2111 add up to 150.3345, which gives 1503345 and so number 345.
    const number = Math.round((latitude + longitude) * 10_000) % 1000
    const regeocode = { formatted_address: `浙江省杭州市体育场路${number}号` }
    return whole({ infocode: '10000', info: 'OK', regeocode })
  },
  { open: true },
)

business.get(
  '/map/search',
  ({ query }) => {
    const [lat, lng] = (query.location ?? '').split(',').map(Number)
    // The places lie at growing distances from the position asked for: the first is 0.0012 degrees
    // north and 0.001 west of it, the second twice as far.
    const places = ['公共厕所', '广场卫生间'].map((title, nth) => ({
      id: `place${nth}`,
      title,
      location: { lat: lat + 0.0012 * (nth + 1), lng: lng - 0.001 * (nth + 1) },
    }))
    return whole({ status: 0, data: places })
  },
  { open: true },
)
