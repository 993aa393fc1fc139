// The sites that a user may see, page by page.
import { initialOf } from '../../src/utils/pinyin'
import { contains, fits, pageOf } from '../lists'
import { buildingsOf } from '../places'
import { business, type Call } from '../server'
import { sitesOf } from '../sites'
import { siteAsked } from './property'

const byPinyin = new Intl.Collator('zh-u-co-pinyin')

export const filteredSites = ({ world, body: { city, lable }, account }: Call) =>
  sitesOf(world, account).filter(
    site => fits(site.city, city, '全部城市') && (!lable || site.districtLabel.includes(lable)),
  )

export function selectDistricts(call: Call) {
  const { districtName, firstCharacter } = call.body
  const found = filteredSites(call)
    .filter(site => contains(site, districtName, 'districtName') && fits(initialOf(site.districtName), firstCharacter))
    .sort((a, b) => byPinyin.compare(a.districtName, b.districtName))
  return pageOf(found, call.body)
}

business.post('/siteSurvey/selectDistricts', selectDistricts)
business.get('/siteSurvey/selectDistrict', ({ world, account }) => sitesOf(world, account))
business.get('/siteSurvey/getBuildToFloor', call =>
  buildingsOf(call.world, siteAsked(call).id).map(({ id, name, floors }) => ({
    id,
    name,
    floors: floors.map(floor => floor.name),
  })),
)
