// Which page a device opens for whom, however it was found: by camera, in a picture, in a list.
import type { PageAddress } from '@/framework/pages'

interface Route {
  /** The kind of device, as its code names it; every kind when absent. */
  type?: string
  roles?: readonly string[]
  /** Only for a machine that is locked until a penalty is paid. */
  locked?: true
  /** Without one, these users have no page for this kind. */
  page?: PageAddress
}

const folder = '/pages/common/operScan/'
const agents = ['agent']
const staff = ['agent', 'operation']

/** The first line that fits counts. */
const routes: readonly Route[] = [
  { type: 'X5', roles: agents, page: `${folder}foam-control/foamControl` },
  { type: 'X5', page: `${folder}foam-control/foamControlForCustomer` },
  { type: 'X7', roles: agents, page: `${folder}bluetooth-gateway-control/control` },
  { type: 'X7' },
  { type: 'd2', roles: staff, page: `${folder}index` },
  { type: 'a1', roles: staff, page: `${folder}air-control/air-control` },
  { roles: staff },
  { locked: true, page: `${folder}lockMechine/lockMechine` },
  { page: '/pages/property/children/operScan/index' },
]

export const deviceRoute = (device: { type: string; lockMachineState?: unknown }, role = '') =>
  routes.find(
    ({ type = device.type, roles, locked }) =>
      type === device.type && (!roles || roles.includes(role)) && (!locked || Number(device.lockMachineState) === 1),
  )
export const devicePage = (device: { type: string }, role?: string) => deviceRoute(device, role)?.page
