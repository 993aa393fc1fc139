// Single sites, some with a web page of their own that shows which cubicles are taken.
import { business, refuse, worldOf } from '../server'
import { siteAsked, sitesOf } from '../sites/sites'
import { sessions } from '../people/accounts'
import { homeFlags, type HomeFlag } from '../sites/terms'
import { countedToday } from '../sites/usage'
import { records } from '../world'

business.post('/district/queryDistrictById', siteAsked)

/**
 * The list is kept for each world and starts with site 102 alone. Other sites get null from
 * findH5UrlById.
 */
export const sitesWithPage = records('sitesWithPage', () => [102])

business.get('/district/findH5UrlById', ({ world, query, origin }) =>
  sitesWithPage(world).includes(Number(query.districtId)) ? `${origin}/siteState` : null,
)

const restrooms = ['一楼 男卫', '一楼 女卫', '二楼 男卫', '二楼 女卫']
// This page is registered on the app itself and gets the bare request context, not a call with
// world and account. Both have to be found here: the world from the host header, the session from
// the uuid in the address.
business.app.get('/siteState', c => {
  const { uuid } = c.req.query()
  const session = sessions(worldOf(c.req.header('host'))).find(session => session.uuid === uuid)
  if (!session) return c.html('<p>请重新登录</p>')
  const cards = restrooms.map(name => {
    // Nothing is measured: each of the six cubicles is taken with a chance of 0.35, so about two
    // per restroom, drawn anew on every load.
    const taken = Array.from({ length: 6 }, () => Math.random() < 0.35)
    const cubicles = taken.map(isTaken => `<i class="${isTaken ? 'taken' : ''}">${isTaken ? '使用中' : '空闲'}</i>`)
    return `<section><h2>${name}</h2>${cubicles.join('')}</section>`
  })
  // The refresh tag reloads the same address every ten seconds, uuid included, so the page needs
  // no script and asks for a new login once the session is gone.
  return c.html(`<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <meta http-equiv="refresh" content="10"><title>场所状态</title>
    <style>
      body { margin: 12px; background: #f5f5f5; font: 14px sans-serif }
      section { margin-bottom: 12px; padding: 14px; border-radius: 10px; background: #fff }
      h2 { margin: 0 0 10px; font-size: 15px }
      i { display: inline-block; width: 30%; margin: 1%; padding: 12px 0; border-radius: 6px; background: #e9f7ec;
        color: #1a9a34; font-style: normal; text-align: center }
      .taken { background: #fdeceb; color: #c9372c }
    </style>${cards.join('')}`)
})
business.get('/district/queryDistrictByUser', ({ world, account }) => sitesOf(world, account))

business.get('/district/checkTodayStatisticsLog', ({ world }) => countedToday(world).flag)

// Which figures the site's home shows.
business.get('/district/firstPageList', call => {
  const site = siteAsked(call)
  // The answer follows the order of homeFlags, not that of the site's fields.
  return homeFlags.map(key => ({ key, status: site[key] }))
})
business.post('/district/setFirstPage', call => {
  const { key, status } = call.body
  // This check makes the cast below true. Without it a request could write to any field of the
  // site.
  if (!homeFlags.includes(key)) refuse('统计项不存在')
  // The flag is stored as 0 or 1: "2" becomes 1, while "0", an empty text or one that is no number
  // becomes 0.
  siteAsked(call)[key as HomeFlag] = Number(status) ? 1 : 0
})
