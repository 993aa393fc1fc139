// The sites that a user may see, page by page, and the survey of their buildings, floors and restrooms.
import { initialOf } from '../../src/utils/pinyin'
import { contains, fits, pageOf } from '../lists'
import { keepFile } from '../files'
import { buildingsOf, find } from '../sites/places'
import { business, refuse, whole, type Call } from '../server'
import { openFaultsAt } from '../sites/faults'
import { siteAsked, sitesOf } from '../sites/sites'
import { cubicles, floorOf, mustSurvey, ownBuilding, plans, surveyed, takeDown } from '../sites/survey'

/**
 * Takes an entry out of the list in place, so whoever holds the same array sees it gone. indexOf
 * compares objects by identity: a copy with equal fields would not be found.
 */
const remove = <T>(list: T[], entry?: T) => {
  const place = list.indexOf(entry!)
  // An entry that is not in the list gives -1, and splice(-1, 1) would cut off the last element
  // instead.
  if (place >= 0) list.splice(place, 1)
}

/**
 * Compares Chinese names by their pinyin rather than by character code. It is built once because
 * every comparison of a sort uses it.
 */
const byPinyin = new Intl.Collator('zh-u-co-pinyin')

/**
 * Starts from the sites of the account, so no filter can widen what a user sees. An empty lable
 * lets each site through. The open faults are counted only for the sites that are left, and on
 * copies, so the stored sites never gain that field.
 */
export const filteredSites = ({ world, body: { city, lable }, account }: Call) =>
  sitesOf(world, account)
    .filter(site => fits(site.city, city, '全部城市') && (!lable || site.districtLabel.includes(lable)))
    .map(site => ({ ...site, maintenanceAssignmentCount: openFaultsAt(world, site.id) }))

/**
 * Narrows the result of filteredSites further by name and by the initial of the name. The sort
 * works on the new array that filter made, so the stored order of the sites stays as it is.
 */
export function selectDistricts(call: Call) {
  const { districtName, firstCharacter } = call.body
  const found = filteredSites(call)
    .filter(site => contains(site, districtName, 'districtName') && fits(initialOf(site.districtName), firstCharacter))
    .sort((a, b) => byPinyin.compare(a.districtName, b.districtName))
  // Paging comes last: the pages are cut from one list that is already filtered and sorted,
  // otherwise each page would have an order of its own.
  return pageOf(found, call.body)
}

business.post('/siteSurvey/selectDistricts', selectDistricts)

// All sites of the account at once, neither filtered nor paged. The name goes out twice, as
// districtName and as sitename.
business.get('/siteSurvey/selectDistrict', ({ world, account }) =>
  sitesOf(world, account).map(({ id, districtName, province, city, countyseat, address }) => ({
    id,
    districtName,
    sitename: districtName,
    province,
    city,
    countyseat,
    address,
  })),
)

// The floors go out as bare names, without their restrooms. A new building has no latitude until
// updateBuildingCoordinate stores one, and isLocation tells the two cases apart; a latitude of 0
// still counts as a location.
business.get('/siteSurvey/getBuildToFloor', call =>
  buildingsOf(call.world, siteAsked(call).id).map(({ floors, ...building }) => ({
    ...building,
    isLocation: building.latitude !== undefined,
    floors: floors.map(({ name }) => name),
  })),
)

/** A name that is still free among its neighbours. */
function freeName(name: unknown, neighbours: { name: string }[], taken: string) {
  // The ?? keeps a missing name from becoming the text "undefined". Trimming comes before the
  // test, so a name of blanks is refused like an empty one, and " A座 " is compared and stored as
  // "A座".
  const text = String(name ?? '').trim() || refuse('名称不能为空')
  // Whoever renames something must leave it out of the neighbours, or its own present name would
  // count as taken.
  return neighbours.some(other => other.name === text) ? refuse(taken) : text
}

business.post('/siteSurvey/addBuilding', call => {
  mustSurvey(call)
  const { world, body } = call
  const buildings = buildingsOf(world, siteAsked(call).id)
  // The id is drawn before the name is checked, so a refused name uses up an id; ids may have
  // gaps.
  const building = { id: world.nextId(), name: freeName(body.buildingName, buildings, '该楼座名称已存在'), floors: [] }
  // The push counts on buildingsOf handing out the stored list itself, as the removal in
  // deleteBuilding does too.
  buildings.push(building)
  return building.id
})
business.post('/siteSurvey/updateBuilding', call => {
  const building = ownBuilding(call, call.body.buildingId)
  // Without the building itself, so that saving it under an unchanged name is not refused.
  const others = buildingsOf(call.world, call.body.districtId).filter(other => other !== building)
  building.name = freeName(call.body.buildingName, others, '该楼座名称已存在')
})
business.post('/siteSurvey/updateBuildingCoordinate', call => {
  const { latitude, longitude, address } = call.body
  // Number.isFinite converts nothing: a coordinate sent as text is refused like a missing one,
  // while 0 passes.
  if (!Number.isFinite(latitude) || !Number.isFinite(longitude)) refuse('请先选择位置')
  Object.assign(ownBuilding(call, call.body.buildingId), { latitude, longitude, address })
})
business.post('/siteSurvey/deleteBuilding', call => {
  const building = ownBuilding(call, call.body.buildingId)
  // The building is not asked which site it belongs to, so the lists of all the user's sites are
  // gone through; remove changes nothing where the building does not stand.
  for (const { id } of sitesOf(call.world, call.account)) remove(buildingsOf(call.world, id), building)
  // The removed object still holds its floors, so their restrooms can be gathered afterwards:
  // floors with 3 and 2 restrooms give one list of 5.
  takeDown(
    call.world,
    building.floors.flatMap(({ toilets }) => toilets),
  )
})

business.post('/siteSurvey/addFloor', call => {
  const { floors } = ownBuilding(call, call.body.buildingId)
  // Floors are asked for by name, not by id, so two of the same name in one building could not be
  // told apart. Other buildings may use the name again.
  floors.push({ id: call.world.nextId(), name: freeName(call.body.floorName, floors, '该楼层已存在'), toilets: [] })
})
business.post('/siteSurvey/deleteFloor', call => {
  const building = ownBuilding(call, call.body.buildingId)
  const floor = floorOf(building, call.body.name)
  // Only the floor leaves the building here; its restrooms are handed to takeDown from the object
  // that is still at hand.
  remove(building.floors, floor)
  takeDown(call.world, floor.toilets)
})

business.get('/siteSurvey/getFloorToToilet', call =>
  floorOf(ownBuilding(call, call.query.buildingId), call.query.floor).toilets.map(toilet =>
    surveyed(call.world, toilet),
  ),
)
// Hands out an id and stores nothing. The restroom comes into being when updateToilet is called
// with this id and isNew; until then imageUpload can already file pictures under it.
business.get('/siteSurvey/addToilet', ({ world }) => world.nextId())
business.post('/siteSurvey/updateToilet', call => {
  const { buildingId, floor, gender, layoutType, leftCount, rightCount, latrinesCount, isNew } = call.body
  const { toilets } = floorOf(ownBuilding(call, buildingId), floor)
  const id = Number(call.body.toiletId)
  // The stored restroom decides between change and creation, not isNew: if the id is already on
  // this floor, the entry is changed even when isNew is set, so it is never doubled.
  const stored = toilets.find(toilet => toilet.id === id)
  if (!isNew && !stored) refuse('卫生间不存在')
  const others = toilets.filter(toilet => toilet !== stored)
  const name = freeName(call.body.name, others, '该卫生间名称已存在')
  // The number joins the floor and the first two characters of the name: floor "3F" and name
  // "男卫生间" give "3F-男卫".
  const kind = { name, no: `${floor}-${name.slice(0, 2)}`, gender: Number(gender) }
  // What hangs there keeps its cubicle: a stored restroom keeps its layout.
  if (stored) return void Object.assign(stored, kind)
  // A layoutType of 0 has two rows, so 3 on the left and 4 on the right make 7 cubicles; with
  // another number latrinesCount is taken as it is. The two counts must arrive as numbers, since +
  // would join texts.
  const count = Number(layoutType) ? latrinesCount : leftCount + rightCount
  toilets.push({ id, ...kind, layoutType, leftCount, positions: cubicles(id, count) })
})
business.post('/siteSurvey/deleteToilet', call => {
  // The search goes by the id alone and knows nothing of the user. That is why ownBuilding
  // follows, called for its check and not for its result, before anything is removed.
  const spot = find.toilet(call.world, call.body.toiletId) ?? refuse('卫生间不存在')
  ownBuilding(call, spot.building.id)
  remove(spot.floor.toilets, spot.toilet)
  takeDown(call.world, [spot.toilet])
})

business.post('/siteSurvey/imageUpload', async ({ world, body, files: { image } }) => {
  // A missing file ends here too, because the optional chain then gives undefined. The answer is
  // an ordinary one that carries a message, not a refusal.
  if (!image?.type.startsWith('image/')) return whole({ info: '请上传图片' })
  const { fileId, url } = await keepFile(world, image)
  const plan = { url, fileName: `${fileId}.jpg` }
  const id = Number(body.toiletId)
  // The id is turned into a number because a Map would keep "12" and 12 as two keys. Earlier
  // pictures stay; the new one goes to the end.
  plans(world).set(id, [...(plans(world).get(id) ?? []), plan])
  // The answer is a text that holds JSON, so the receiver has to parse it.
  return whole(JSON.stringify({ info: '上传成功', ...plan }))
})
business.get('/siteSurvey/deleteContractImage', ({ world, query }) => {
  const all = [...plans(world).values()]
  // Only the file name is known, not the restroom, so the lists of all restrooms are searched.
  // Inside the callback, plans means one such list and hides the imported function.
  const list = all.find(plans => plans.some(({ fileName }) => fileName === query.fileName)) ?? refuse('图片不存在')
  // The list is changed in place and stays in the Map, even when its last picture goes.
  remove(
    list,
    list.find(({ fileName }) => fileName === query.fileName),
  )
})
