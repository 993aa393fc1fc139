// Plans of floors, as the state map shows them.
import { find } from '../sites/places'
import { business, worldOf } from '../server'

const colours = ['#9fd3ea', '#f6b6c4', '#b5dfc0']
/** Draws the restrooms of a floor along its corridor; the kind that is asked about stands out. */
business.app.get('/floorPlan/:floor/:kind', c => {
  const { floor: id, kind } = c.req.param()
  const world = worldOf(c.req.header('host'))
  const toilets = find
    .building(world, Math.floor(Number(id) / 10))
    ?.floors.find(floor => floor.id === Number(id))?.toilets
  const rooms = (toilets ?? []).map(({ name, gender }, nth) => {
    const fill = kind === 'all' || Number(kind) === gender ? colours[Math.min(gender, 2)] : '#eee'
    const x = 20 + nth * 120
    return `<rect x="${x}" y="20" width="110" height="70" rx="4" fill="${fill}"/><text x="${x + 55}" y="60">${name}</text>`
  })
  c.header('Content-Type', 'image/svg+xml')
  return c.body(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 150" font-size="15" text-anchor="middle">
    <rect x="10" y="10" width="380" height="130" rx="6" fill="#fafafa" stroke="#bbb"/>${rooms.join('')}
    <path d="M20 115h350l-8-6m8 6l-8 6" fill="none" stroke="#999"/></svg>`)
})
