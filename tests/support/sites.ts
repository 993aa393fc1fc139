// Opens pages about a site, as the menus of the homes do.
import { expect } from 'vitest'
import { openNamed, topPage, type Params } from '@/framework/pages'
import { makeCurrent } from '@/store/lifecycle'
import type { Site } from '../../sandbox/sites/sites'
import { atServers, openApp, type people } from './app'

/** Changes a site's record, the current one of the first site when no other is named. */
export const changeSite = (change: Partial<Site>, id = 101) =>
  atServers(
    (world, { id, change }) => {
      const site = world.of<Site[]>('sites').find(site => site.id === id)!
      return Object.assign(site, change)
    },
    { id, change },
  )

export async function openAtSite(
  who: keyof typeof people,
  path: string,
  { site = {}, id, ...params }: Params & { site?: Partial<Site>; id?: number } = {},
) {
  await openApp('/pages/common/aboutUs/aboutUs', who)
  makeCurrent({ ...(await changeSite(site, id)) })
  openNamed(path, params)
  await expect.poll(() => topPage.value?.shown && `/${topPage.value.path}`).toBe(path)
}
