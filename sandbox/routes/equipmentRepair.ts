// Faults by their kinds, and the pictures that go with them.
import { keepFile } from '../files'
import { faultSorts, problems } from '../devices/repairs'
import { business, refuse, whole } from '../server'

business.get('/equipmentRepair/getFaultSortLevel', () => faultSorts)

/** Other reports keep their pictures and voice notes here, too, before there is a record. */
business.post('/equipmentRepair/problemImageUpload', async ({ world, body, files: { image } }) => {
  if (!image?.size) return whole({ info: '请选择文件' })
  const { fileId, url } = await keepFile(world, image)
  const picture = { url, fileName: String(fileId) }
  problems(world)
    .find(({ id }) => id === Number(body.problemId))
    ?.imageList.push(picture)
  return whole(JSON.stringify({ info: '上传成功', ...picture }))
})
business.get('/equipmentRepair/deleteProblemImage', ({ world, query }) => {
  const of = problems(world).find(({ imageList }) => imageList.some(({ fileName }) => fileName === query.fileName))
  if (!of) refuse('图片不存在')
  of.imageList = of.imageList.filter(({ fileName }) => fileName !== query.fileName)
})
business.get('/equipmentRepair/deleteProblemDesc', ({ world, query }) => {
  const all = problems(world)
  const place = all.findIndex(({ id }) => id === Number(query.id))
  if (place < 0) refuse('维修记录不存在')
  all.splice(place, 1)
})
business.post('/equipmentRepair/updateRepairProblem', ({ world, body }) => {
  const stored = problems(world).find(({ id }) => id === Number(body.id)) ?? refuse('维修记录不存在')
  const { problem = '', faultSortIds = '' } = body
  if (!problem && !faultSortIds) refuse('请选择故障现象')
  Object.assign(stored, { problem, faultSortIds })
})
