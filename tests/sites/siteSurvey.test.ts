// Mapping a site before devices are hung there.
import { beforeEach, expect, test, vi } from 'vitest'
import { GLOBAL } from '@/common/config'
import { goBack, openPage, topPage } from '@/framework/pages'
import { ownValue } from '@/platform/storage'
import { makeCurrent } from '@/store/lifecycle'
import { answered, atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { pickFiles, pictureOf } from '../support/codes'
import { loseNetwork } from '../support/lostAnswer'

/**
 * The leading slash is left out because topPage reports its path without one; the calls of
 * openPage put it in front themselves.
 */
const survey = 'pages/common/siteInvestigation'
const on = (path: string) => eventually(() => expect(topPage.value!.path).toBe(`${survey}/${path}`))
/**
 * One locator serves the whole file, since it is looked up anew at each use and so follows
 * whichever page is in front. Sheets and dialogs are looked for through page instead, which is not
 * bound to the front page.
 */
const top = page.top()

// Tiles, addresses and place search are pointed at the same base address as the app's own servers.
// Setting them before each test also brings back the tiles that the last test takes away.
beforeEach(() => {
  GLOBAL.mapTiles = `${GLOBAL.serverSrc}/map/{z}/{x}/{y}.svg`
  GLOBAL.geocoder = GLOBAL.serverSrc
  GLOBAL.placeSearch = `${GLOBAL.serverSrc}/map/search`
  const here = { coords: { latitude: 39.915, longitude: 116.404 } } as GeolocationPosition
  // The browser itself stops asking once other tests have left its question open a few times.
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue({ state: 'granted' } as PermissionStatus)
  // The position is handed over at once, within the call itself, so no test waits for a real
  // device or depends on where it runs.
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation(done => done(here))
  // Vitest runs a function returned from beforeEach once the test is over, so the spies on
  // navigator don't reach the next test.
  return () => vi.restoreAllMocks()
})

/** Opens the survey at a site: the last one has not been surveyed yet. */
async function open(id: number) {
  await openApp('/pages/common/aboutUs/aboutUs', 'operation')
  // The path of the survey carries no site, so the site has to be made current before the page is
  // opened.
  makeCurrent({ id, districtName: '' })
  openPage(`/${survey}/toiletSetup/index`)
  await on('toiletSetup/index')
}

// The steps build on each other: a building, its position, a floor, a restroom on that floor, and
// at last the install page, which has to offer what was entered here.
test('a site is mapped from nothing to a restroom with a picture, and devices can be hung there', async () => {
  await open(144)
  await expect.element(top.getByText('请添加楼座')).toBeVisible()
  await expect.element(top.getByText('暂无卫生间')).toBeVisible()
  await top.getByLabelText('设置楼座').click()
  await top.getByPlaceholder('自定义楼座名称').fill('一号楼')
  // Text is matched in part unless exact is set, and 添加 is also contained in other texts such as
  // 添加成功.
  await top.getByText('添加', { exact: true }).click()
  await said('添加成功')

  // Nobody opens the map here: it comes by itself after a building was added, already asking for
  // the position of the new one.
  await on('map')
  await expect.element(top.getByText('请对“洪崖洞-一号楼”进行定位')).toBeVisible()
  await expect.element(top.getByText(/体育场路/)).toBeVisible()
  await top.getByText('确定').click()
  await said('定位成功')
  const [{ body: located }] = await sentTo('/siteSurvey/updateBuildingCoordinate')
  expect(located).toMatchObject({
    buildingName: '一号楼',
    districtId: 144,
    address: expect.stringContaining('体育场路'),
  })
  // The phone reports 39.915 and 116.404, but 39.916404 and 116.410244 are stored: the shift from
  // GPS coordinates to the GCJ-02 ones of Chinese maps. With five digits the tolerance is 0.000005
  // degrees, so a position stored unconverted would fail.
  expect(located.latitude).toBeCloseTo(39.916404, 5)
  expect(located.longitude).toBeCloseTo(116.410244, 5)
  await expect.element(top.getByText('已定位')).toBeVisible()
  goBack()

  await top.getByLabelText('设置楼层').click()
  // No number is typed, so the one that the field offers is taken. It has to be the first floor,
  // as F1 is what the install page is given further down.
  await top.getByText('添加', { exact: true }).click()
  await said('添加成功')
  goBack()

  await top.getByText('+ 添加卫生间').click()
  // Saving without a name is refused with a message, and the form stays open for the steps that
  // follow.
  await top.getByText('保存').click()
  await said('请填写厕所名称')
  await top.getByLabelText('厕所名称').fill('母婴室')
  await top.getByText('类型：').click()
  await top.getByRole('button', { name: '母婴室' }).click()
  // What goes out of sight is sent all the same.
  await top.getByRole('spinbutton').first().fill('12')
  await top.getByText('布局显示').click()
  await top.getByRole('button', { name: '定制' }).click()
  // By now a single number field is left, so first() is no longer needed. 51 is one above the
  // upper limit of 50 and is refused; 2 is accepted below.
  await top.getByRole('spinbutton').fill('51')
  await top.getByText('保存').click()
  await said('厕位总数应为0-50的整数')
  await top.getByRole('spinbutton').fill('2')
  // The picture is made ready before the taps, because the last of them is what asks for a file.
  pickFiles(await pictureOf('plan'))
  await top.getByLabelText('添加照片').click()
  await page.getByText('从手机相册选择').click()
  // The picture has to have arrived in the form before saving; a plan that is still on its way
  // would hold the restroom back.
  await expect.element(top.getByLabelText('删除照片')).toBeVisible()
  await top.getByText('保存').click()
  await said('添加成功')
  // Taking the first request also shows that the refused attempts were not sent: one with 51 would
  // stand here in place of the 2.
  expect((await sentTo('/siteSurvey/updateToilet'))[0].body).toMatchObject({ leftCount: 0, latrinesCount: 2 })
  await expect.element(top.getByAltText('照片')).toBeVisible()

  // The install page takes site, building and floor from this stored value, so it is written
  // before the page opens. The building's number comes from the request that stored its position.
  ownValue('setUpData').write({ districtId: 144, buildingId: located.buildingId, floor: 'F1' })
  openPage('/pages/common/operScan/children/install', { no: 'X1230100005' })
  await expect.element(top.getByText('一号楼')).toBeVisible()
  await top.getByText('厕所*').click()
  await top.getByRole('button', { name: '母婴室' }).click()
  await top.getByRole('button', { name: '确认' }).click()
  await answered()
  await top.getByText('厕位', { exact: true }).first().click()
  // A latrinesCount of 2 has to become the choices 1 and 2, and the missing third shows that the
  // list ends there.
  for (const offered of ['1号厕位', '2号厕位'])
    await expect.element(top.getByRole('button', { name: offered })).toBeVisible()
  await expect.element(top.getByRole('button', { name: '3号厕位' })).not.toBeInTheDocument()
})

test('a name that exists already leaves the restroom as typed', async () => {
  await open(101)
  await top.getByLabelText('编辑').first().click()
  // F1女厕 is the name of another restroom on the same floor, so the servers' rule against
  // duplicates applies.
  await top.getByLabelText('厕所名称').first().fill('F1女厕')
  await top.getByText('保存').click()
  // The tap on the message does nothing by itself; it waits until the dialog is there, so that 确定
  // is looked for in the right one.
  await page.getByText('该卫生间名称已存在').click()
  await page.getByText('确定').click()
  await expect.element(top.getByLabelText('厕所名称').first()).toHaveValue('F1女厕')
  await top.getByLabelText('厕所名称').first().fill('大厅男卫')
  await top.getByText('保存').click()
  await said('修改成功')
  // The button goes away when the form closes, which tells a stored change from one that is still
  // open.
  await expect.element(top.getByText('保存')).not.toBeInTheDocument()
})

test('a restroom that is being changed stays so while buildings are looked after', async () => {
  await open(101)
  await top.getByLabelText('编辑').first().click()
  await top.getByLabelText('厕所名称').first().fill('大厅男卫')
  await top.getByLabelText('设置楼座').click()
  await top.getByPlaceholder('自定义楼座名称').fill('C座')
  await top.getByText('添加', { exact: true }).click()
  await said('添加成功')
  await on('map')
  // Two pages lie above the survey, the list of buildings and the map that opened after adding, so
  // one step back would end at the list.
  goBack(2)
  // The new building proves that the survey has read its buildings again, so the typed name below
  // has outlived that reading.
  await expect.element(top.getByText('C座')).toBeVisible()
  await expect.element(top.getByLabelText('厕所名称').first()).toHaveValue('大厅男卫')
  await expect.element(top.getByText('保存')).toBeVisible()
})

test('a restroom that is being changed stays so when its neighbours are read again', async () => {
  // The layout is changed at the servers before the survey reads it, so that the restroom offers
  // its photo without any taps on the layout. Object.assign changes the object held there in
  // place.
  await atServers(world => {
    const [toilet] = world.of<Map<number, { floors: { toilets: object[] }[] }[]>>('places').get(101)![0].floors[0]
      .toilets
    Object.assign(toilet, { layoutType: 2 })
  })
  await open(101)
  // The restrooms are taken by position because a region is named after what is typed in it: a
  // locator by name would lose the first one as soon as its name is filled in.
  const [first, second] = [0, 1].map(nth => top.getByRole('region').nth(nth))
  await first.getByLabelText('编辑').click()
  await first.getByLabelText('厕所名称').fill('大厅男卫')
  pickFiles(await pictureOf('plan'))
  await first.getByLabelText('添加照片').click()
  await page.getByText('从手机相册选择').click()
  await expect.element(first.getByLabelText('删除照片')).toBeVisible()
  await second.getByLabelText('编辑').click()
  await second.getByText('删除').click()
  await page.getByText('确定').click()
  await said('删除成功')
  // The deletion makes the floor be read again, and that must replace neither the typed name nor
  // the picture, which is not stored yet. Saving afterwards shows that both were still whole.
  await expect.element(first.getByLabelText('厕所名称')).toHaveValue('大厅男卫')
  await first.getByText('保存').click()
  await said('修改成功')
  await expect.element(first.getByAltText('照片')).toBeVisible()
})

test('a restroom is not stored without a plan that is on its way or has failed, unless the user says so; its neighbours are', async () => {
  await open(101)
  await top.getByText('+ 添加卫生间').click()
  // A new restroom is put in front of the stored ones, so it is the first region and the former
  // first one becomes the second.
  const [added, neighbour] = [0, 1].map(nth => top.getByRole('region').nth(nth))
  await added.getByLabelText('厕所名称').fill('母婴室')
  await added.getByText('布局显示').click()
  await top.getByRole('button', { name: '定制' }).click()
  const upload = '/siteSurvey/imageUpload'
  // The first upload fails. Saving then asks the user, and 取消 keeps the restroom from being sent.
  await trouble(upload, { status: 500 })
  pickFiles(await pictureOf('plan'))
  await added.getByLabelText('添加照片').click()
  await page.getByText('从手机相册选择').click()
  await expect.element(added.getByText('轻触重试')).toBeVisible()
  await added.getByText('保存').click()
  await page.getByRole('alertdialog').getByText('取消').click()

  // The retry gets an answer after a minute, far longer than the test lasts, so the upload is
  // still under way when saving is tried again.
  await trouble(upload, { delay: 60_000 })
  await added.getByText('轻触重试').click()
  await added.getByText('保存').click()
  await said('图片上传中请稍后在试')
  // The empty list covers both attempts, the one cancelled after the failure and the one refused
  // during the upload.
  expect(await sentTo('/siteSurvey/updateToilet')).toEqual([])
  // The unfinished plan belongs to the restroom above it alone, so this one can be stored while
  // the upload is still open.
  await neighbour.getByLabelText('编辑').click()
  await neighbour.getByText('保存').click()
  await said('修改成功')
})

test('a floor that is taken away leaves the user at theirs', async () => {
  await open(101)
  await top.getByText('F3', { exact: true }).click()
  await expect.element(top.getByRole('region', { name: 'F3男厕' })).toBeVisible()
  await top.getByLabelText('设置楼层').click()
  await top.getByText('编辑').click()
  // With F1 gone the floors behind it move up by one place. A choice remembered by position would
  // now point past F3, so it has to follow the floor itself.
  await top.getByLabelText('删除F1').click()
  await page.getByText('确定').click()
  await said('删除成功')
  goBack()
  await expect.element(top.getByRole('button', { name: 'F1', exact: true })).not.toBeInTheDocument()
  await expect.element(top.getByRole('button', { name: 'F3', exact: true })).toHaveAttribute('aria-current', 'true')
  await expect.element(top.getByRole('region', { name: 'F3男厕' })).toBeVisible()
})

test('restrooms that are half typed wait on their floors, wherever the user looks meanwhile', async () => {
  await atServers(world => {
    const places = world.of<Map<number, object[]>>('places')
    // A building without floors is added before the survey opens, to have a place where there is
    // nothing to show between two visits to the drafts.
    places.get(101)!.push({ id: 1019, name: '空楼', floors: [] })
  })
  await open(101)
  const floor = (label: string) => top.getByRole('button', { name: label, exact: true })
  // Reads the name in the foremost restroom. New ones are put in front, so an empty name means a
  // fresh form and a filled one tells whose draft is shown.
  const first = (name: string) => expect.element(top.getByLabelText('厕所名称').first()).toHaveValue(name)

  await floor('F2').click()
  await top.getByRole('region', { name: 'F2女厕' }).getByLabelText('编辑').click()
  // The region is found by its old name up to this line; once filled, it is called 二楼女卫, as the
  // check near the end relies on.
  await top.getByRole('region', { name: 'F2女厕' }).getByLabelText('厕所名称').fill('二楼女卫')
  await top.getByText('+ 添加卫生间').click()
  await first('')
  await top.getByLabelText('厕所名称').first().fill('母婴室')

  // F2 now holds two drafts, a changed restroom and a new one. Neither may show on F1, which gets
  // a draft of its own.
  await floor('F1').click()
  await expect.element(top.getByRole('region', { name: 'F1女厕' })).toBeVisible()
  await expect.element(top.getByRole('region', { name: '母婴室' })).not.toBeInTheDocument()
  await top.getByText('+ 添加卫生间').click()
  await first('')
  await top.getByLabelText('厕所名称').first().fill('值班室')

  await top.getByText('空楼').click()
  await expect.element(top.getByText('暂无卫生间')).toBeVisible()
  await top.getByText('A座').click()
  await first('值班室')

  await top.getByLabelText('设置楼层').click()
  await top.getByText('编辑').click()
  // F1 is deleted together with its draft 值班室. The survey then comes to F2, where 母婴室 has waited
  // untouched.
  await top.getByLabelText('删除F1').click()
  await page.getByText('确定').click()
  await said('删除成功')
  goBack()
  await first('母婴室')

  // Choosing the site that is current already must neither ask a question nor drop the drafts.
  await top.getByText('武林广场地铁站').first().click()
  await on('toiletSetup/selectSite')
  await top.getByRole('searchbox').fill('武林广场')
  await top.getByRole('button', { name: '武林广场地铁站' }).click()
  await on('toiletSetup/index')
  await first('母婴室')
  await expect.element(top.getByRole('region', { name: '二楼女卫' })).toBeVisible()

  // The same way is taken twice with different answers. 继续填写 keeps the old site in front, which
  // the second round needs for its first tap; 放弃 then changes the site and drops the drafts.
  for (const [answer, site] of [
    ['继续填写', '武林广场地铁站'],
    ['放弃', '西湖断桥公园'],
  ]) {
    await top.getByText('武林广场地铁站').first().click()
    await top.getByRole('searchbox').fill('西湖断桥')
    await top.getByRole('button', { name: '西湖断桥公园' }).click()
    await page.getByRole('button', { name: answer }).click()
    await expect.element(top.getByText(site).first()).toBeVisible()
  }
  await expect.element(top.getByRole('region', { name: 'F1男厕' })).toBeVisible()
  await expect.element(top.getByRole('region', { name: '母婴室' })).not.toBeInTheDocument()

  // Nobody has entered anything since.
  await top.getByText('西湖断桥公园').first().click()
  await top.getByRole('searchbox').fill('武林广场')
  await top.getByRole('button', { name: '武林广场地铁站' }).click()
  // The drafts went with 放弃, so no question may stand in the way now; one left open would keep the
  // survey from coming back.
  await on('toiletSetup/index')
  await expect.element(top.getByText('武林广场地铁站').first()).toBeVisible()
})

test('a restroom is changed as it is stored now, and gone though the answer to its deletion was lost', async () => {
  await open(101)
  // The old name has to be on the screen before the servers change it, otherwise the page might
  // read the new one from the start and prove nothing.
  await expect.element(top.getByRole('region', { name: 'F1男厕' })).toBeVisible()
  await atServers(world => {
    const places = world.of<Map<number, { floors: { toilets: object[] }[] }[]>>('places')
    Object.assign(places.get(101)![0].floors[0].toilets[0], { name: '大厅男卫' })
  })
  // Opening the form reads the restroom again: the list still says F1男厕, but the field has to show
  // the name that a colleague stored meanwhile.
  await top.getByLabelText('编辑').first().click()
  await expect.element(top.getByLabelText('厕所名称').first()).toHaveValue('大厅男卫')
  // The deletion is carried out and just its answer is lost, so the restroom has to go from the
  // page although the request seems to have failed.
  await trouble('/siteSurvey/deleteToilet', { lost: true })
  await top.getByText('删除').click()
  await page.getByText('确定').click()
  await expect.element(top.getByRole('region', { name: '大厅男卫' })).not.toBeInTheDocument()
})

test('a new restroom that was not sent for want of a network is dropped', async () => {
  await open(101)
  await top.getByText('+ 添加卫生间').click()
  await expect.element(top.getByText('保存')).toBeVisible()
  await top.getByLabelText('厕所名称').first().fill('值班室')
  loseNetwork()
  await top.getByText('保存').click()
  await said('网络连接异常，请确保网络良好')
  // No question is answered here, unlike in the next test: the request never left the phone, so
  // there is nothing at the servers to delete.
  await top.getByText('删除').click()
  await expect.element(top.getByRole('region', { name: '值班室' })).not.toBeInTheDocument()
})

test('a new restroom whose storing got no answer is deleted where it may be', async () => {
  await open(101)
  await top.getByText('+ 添加卫生间').click()
  await expect.element(top.getByText('保存')).toBeVisible()
  await top.getByLabelText('厕所名称').first().fill('值班室')
  // Here the restroom may have been stored although no answer came. Removing it from the page
  // alone could leave it at the servers, so the deletion is confirmed and sent.
  await trouble('/siteSurvey/updateToilet', { lost: true })
  await top.getByText('保存').click()
  await said('网络连接异常，请确保网络良好')
  const remove = async () => {
    await top.getByText('删除').click()
    await page.getByText('确定').click()
  }
  // A deletion that the servers refuse leaves the restroom in its place, so it can be tried again.
  await trouble('/siteSurvey/deleteToilet', { body: { code: 1, err: '系统繁忙' } })
  await remove()
  await said('系统繁忙')
  await answered()
  await expect.element(top.getByRole('region', { name: '值班室' })).toBeVisible()
  // Without a second argument the trouble is lifted, and the next deletion gets through.
  await trouble('/siteSurvey/deleteToilet')
  await remove()
  await said('删除成功')
  await expect.element(top.getByRole('region', { name: '值班室' })).not.toBeInTheDocument()
  // Going to another floor and back reads F1 again, which shows that the restroom is gone at the
  // servers and not just from the page.
  await top.getByText('F2', { exact: true }).click()
  await top.getByText('F1', { exact: true }).click()
  await expect.element(top.getByRole('region', { name: 'F1男厕' })).toBeVisible()
  await expect.element(top.getByRole('region', { name: '值班室' })).not.toBeInTheDocument()
})

/** Opens the names of a site's buildings for changes. */
async function editBuildings() {
  await open(101)
  await top.getByLabelText('设置楼座').click()
  await top.getByText('编辑').click()
  const name = top.getByLabelText('楼座名称').first()
  const rename = async (typed: string) => {
    // Filling leaves the field focused. A name is stored when the field is left, hence the blur
    // that follows.
    await name.fill(typed)
    ;(name.element() as HTMLElement).blur()
  }
  return { name, rename }
}

test('a building bears the name that the servers hold, after a refusal and a lost answer, too', async () => {
  const { name, rename } = await editBuildings()
  // B座 is the name of the next building. The servers refuse it, and the field goes back to A座.
  await rename('B座')
  await said('该楼座名称已存在')
  await expect.element(name).toHaveValue('A座')
  // 甲座 is stored but its answer is lost. Going back to A座 would be wrong, so the page has to find
  // out what the servers hold.
  await trouble('/siteSurvey/updateBuilding', { lost: true })
  await rename('甲座')
  await said('网络连接异常，请确保网络良好')
  await expect.element(name).toHaveValue('甲座')
  // Where the look fails, too, it is the last name that was stored.
  await answered()
  await trouble('/siteSurvey/updateBuilding')
  await trouble('/siteSurvey/getBuildToFloor', { status: 500 })
  await rename('乙座')
  // The three requests are B座, 甲座 and 乙座. Waiting for the third keeps the failure set below from
  // hitting it, as 乙座 still has to be stored.
  await eventually(async () => expect((await sentTo('/siteSurvey/updateBuilding')).length).toBe(3))
  await answered()
  await trouble('/siteSurvey/updateBuilding', { status: 500 })
  for (const typed of ['丙座', '']) {
    await rename(typed)
    await expect.element(name).toHaveValue('乙座')
  }
})

test('the last name of a building holds, though the one before it is still being stored', async () => {
  const { name, rename } = await editBuildings()
  const update = '/siteSurvey/updateBuilding'
  const sent = async () => (await sentTo<{ buildingName: string }>(update)).map(({ body }) => body.buildingName)
  // The first answer is held back, so the next two names are entered while 甲座 is still being
  // stored.
  let arrive = holdAnswer('post', update)
  await rename('甲座')
  await rename('乙座')
  // The last name equals the one under way. Were it skipped as unchanged, 乙座 would be what remains
  // stored, so three requests are expected in the order of typing.
  await rename('甲座')
  await arrive()
  await expect.poll(sent).toEqual(['甲座', '乙座', '甲座'])
  await said('修改成功')
  await expect.element(name).toHaveValue('甲座')
  await answered()

  // Nor does an answer take away what is being typed, there or in the next row.
  for (const [stored, field] of [
    ['丙座', name],
    ['戊座', top.getByLabelText('楼座名称').last()],
  ] as const) {
    // This also takes away the spies of beforeEach, so from here on nothing can count on the fixed
    // position.
    vi.restoreAllMocks()
    arrive = holdAnswer('post', update)
    await rename(stored)
    await field.fill('丁')
    // The looks are counted before the answer is let go. Waiting for one more makes sure that the
    // list was read again, which is what could overwrite the typed 丁.
    const looks = (await sentTo('/siteSurvey/getBuildToFloor')).length
    await arrive()
    await eventually(async () => expect((await sentTo('/siteSurvey/getBuildToFloor')).length).toBeGreaterThan(looks))
    await said('修改成功')
    await expect.element(field).toHaveValue('丁')
  }
})

test('a floor is added to the building in front, though a colleague has deleted the one before it', async () => {
  await open(101)
  await top.getByText('B座').click()
  // A座 is removed at the servers while the page still lists it. B座 thereby moves from place 1 to
  // 0, and a floor added by place would end up in 地下通道. void keeps the removed building from being
  // returned.
  await atServers(world => void world.of<Map<number, object[]>>('places').get(101)!.shift())
  await top.getByLabelText('设置楼层').click()
  await top.getByRole('spinbutton').fill('-2')
  await top.getByText('添加', { exact: true }).click()
  await said('楼层号应为1-9999999的整数')
  await top.getByRole('spinbutton').fill('9')
  await top.getByText('添加', { exact: true }).click()
  await said('添加成功')
  // Each building is reduced to its name and its last floor, so F9 has to appear behind B座 and
  // nowhere else.
  const buildings = await atServers(world =>
    world
      .of<Map<number, { name: string; floors: { name: string }[] }[]>>('places')
      .get(101)!
      .map(({ name, floors }) => [name, floors.at(-1)!.name]),
  )
  expect(buildings).toEqual([
    ['B座', 'F9'],
    ['地下通道', 'F1'],
  ])
})

test('what belongs to an earlier floor never arrives', async () => {
  await open(101)
  await expect.element(top.getByRole('region', { name: 'F1男厕' })).toBeVisible()
  // The answer is held after F1 has been shown, so that it is F2's that is kept back. F3 is chosen
  // meanwhile, and the late answer for F2 must not replace it.
  const release = holdAnswer('get', '/siteSurvey/getFloorToToilet')
  await top.getByText('F2', { exact: true }).click()
  await top.getByText('F3', { exact: true }).click()
  await release()
  await expect.element(top.getByRole('region', { name: 'F3男厕' })).toBeVisible()
  await expect.element(top.getByRole('region', { name: 'F2男厕' })).not.toBeInTheDocument()
})

test('after the last building was deleted the survey shows the one before', async () => {
  await open(101)
  // The last of three buildings is in front. After its deletion its place no longer exists, so the
  // survey has to fall back to B座 and read the floors there.
  await top.getByText('地下通道').click()
  await top.getByLabelText('设置楼座').click()
  await top.getByText('编辑').click()
  await top.getByLabelText('删除地下通道').click()
  await expect.element(page.getByText(/已安装的设备会自动下线/)).toBeVisible()
  await page.getByText('确定').click()
  await said('删除成功')
  goBack()
  await expect.element(top.getByRole('tab', { name: 'B座', selected: true })).toBeVisible()
  await expect.element(top.getByRole('region', { name: 'F1男厕' })).toBeVisible()
})

// A Chinese character counts as two: eight make 16 and fit, nine make 18 and don't. The English
// name is exactly 16 long with its space and full stop.
test.for([
  ['八个中文字的楼座', '添加成功'],
  ['九个中文字的楼座名', '楼座名称不可超过8个中文字符或16个英文字符'],
  ['Sixteen letters.', '添加成功'],
])('a building named "%s": %s', async ([name, answer]) => {
  await open(101)
  await top.getByLabelText('设置楼座').click()
  await top.getByPlaceholder('自定义楼座名称').fill(name)
  await top.getByText('添加', { exact: true }).click()
  await said(answer)
})

test('a building whose answer got lost shows when it is added again', async () => {
  await open(101)
  await top.getByLabelText('设置楼座').click()
  const add = () => top.getByText('添加', { exact: true }).click()
  await trouble('/siteSurvey/addBuilding', { lost: true })
  await top.getByPlaceholder('自定义楼座名称').fill('C座')
  await add()
  await said('网络连接异常，请确保网络良好')
  await trouble('/siteSurvey/addBuilding')
  // C座 is still in the field and is sent again unchanged. The servers have it from the first
  // attempt and refuse it, upon which the list shows it as the fourth building, behind the three
  // of this site.
  await add()
  await said('该楼座名称已存在')
  await expect.element(top.getByLabelText('楼座名称').nth(3)).toHaveValue('C座')
})

test('the map is moved under its pin; what is stored is the last point with its own address', async () => {
  await open(101)
  const build = { id: 1011, name: 'A座', isLocation: true, latitude: 30.2741, longitude: 120.1551 }
  openPage(`/${survey}/map`, { build })
  const address = top.getByText(/体育场路/)
  await expect.element(address).toBeVisible()
  const before = address.element().textContent

  // The first answer comes when the map has moved on already.
  await expect.element(top.getByRole('application')).toBeVisible()
  const map = top.getByRole('application').element()
  // The height stays at 300 throughout, so the map moves sideways and the latitude must come out
  // unchanged.
  const finger = (event: string, x: number) =>
    map.dispatchEvent(new MouseEvent(event, { bubbles: true, button: 0, clientX: x, clientY: 300 }))
  // The way is split into ten moves, as a finger would make it. A negative distance pulls the map
  // to the left, which brings points further east under the pin.
  const drag = (by: number) => {
    finger('mousedown', 200)
    for (let step = 1; step <= 10; step++) finger('mousemove', 200 + (by * step) / 10)
    finger('mouseup', 200 + by)
  }
  // Each address now takes 300 milliseconds, so the second drag is over before the address of the
  // first point arrives.
  await trouble('/v3/geocode/regeo', { delay: 300 })
  drag(-40)
  drag(-80)
  await expect.element(top.getByText('正在获取地址…')).toBeVisible()
  // While the address is on its way nothing can be confirmed, otherwise the new point could be
  // stored with the address of an earlier one.
  await expect.element(top.getByText('确定')).toBeDisabled()
  await expect.element(address).toBeVisible()
  expect(address.element().textContent).not.toBe(before)

  await trouble('/siteSurvey/updateBuildingCoordinate', { body: { code: 1, err: '位置超出站点范围' } })
  await top.getByText('确定').click()
  await said('位置超出站点范围')
  await on('map')
  const [{ body }] = await sentTo('/siteSurvey/updateBuildingCoordinate')
  expect(body).toMatchObject({ buildingId: 1011, address: address.element().textContent })
  expect(body.latitude).toBeCloseTo(30.2741, 4)
  // 120 points to the east at this scale.
  expect(body.longitude).toBeCloseTo(120.1551 + (120 * 360) / (256 * 2 ** 17), 4)
})

test('the map of a located building shows where the phone is, if the app may know that already', async () => {
  await open(101)
  const build = { id: 1011, name: 'A座', isLocation: true, latitude: 30.2741, longitude: 120.1551 }
  const spot = () => document.querySelectorAll('.page.top path[fill="#2f7cf6"]').length
  openPage(`/${survey}/map`, { build })
  await expect.poll(spot).toBe(1)

  vi.mocked(navigator.permissions.query).mockResolvedValue({ state: 'prompt' } as PermissionStatus)
  // The first map did ask for the position. Its calls are forgotten here, so that the check at the
  // end speaks of the second map alone.
  vi.mocked(navigator.geolocation.getCurrentPosition).mockClear()
  openPage(`/${survey}/map`, { build })
  // The address shows that the second map has done its work; checked earlier, a missing call could
  // simply be one still to come.
  await expect.element(top.getByText(/体育场路/)).toBeVisible()
  expect(navigator.geolocation.getCurrentPosition).not.toHaveBeenCalled()
})

test('without a map the phone still tells the position', async () => {
  // The tiles have to be gone before the map page opens. The building has no coordinates either,
  // so the phone is the one source left for its position.
  GLOBAL.mapTiles = ''
  await open(101)
  openPage(`/${survey}/map`, { build: { id: 1011, name: 'A座' } })
  await expect.element(top.getByText('地图服务未配置，可使用手机当前位置进行定位')).toBeVisible()
  await top.getByText('确定').click()
  await said('定位成功')
})
