// What is wrong with devices, in the words of those who have looked at them, and how it was dealt with.
import { keepFile, samplePicture } from '../files'
import { refuse, whole, type Call } from '../server'
import { installOf, spotName, spotOf } from '../sites/places'
import { records, type World } from '../world'
import { devices, inRights, type Device } from './devices'

export interface Problem {
  id: number
  snCode: string
  installAddress: string
  /** Empty until it has been described. */
  problem: string
  faultSortIds: string
  imageList: { url: string; fileName: string }[]
  userName: string
  createTime: number
}
/** What had been reported before the first user came: the device, its faults, and what became of them. */
const samples: [device: number, faults: string, state?: 1 | 2][] = [
  [8, '10,51'],
  [12, '90'],
  [17, '13', 1],
  [21, '140', 2],
  [8, '50', 1],
]
const by = (nth: number) => ({ userName: '赵运维', createTime: Date.now() - (nth + 1) * 259_200_000 })
export const problems = records('problems', (world): Problem[] => {
  const installed = devices(world).filter(({ online }) => online === 1)
  return samples.map(([device, faultSortIds], nth) => ({
    ...by(nth),
    id: world.nextId(),
    snCode: installed[device].snCode,
    installAddress: spotName(spotOf(world, installed[device])),
    problem: '',
    faultSortIds,
    imageList: nth ? [] : [{ ...samplePicture(world, '故障'), fileName: 'sample' }],
  }))
})

/** Opens a record for a device, before anything is said of it. */
export function beginProblem({ world, account }: Call, { snCode, toiletId, ...place }: Device) {
  const problem: Problem = {
    id: world.nextId(),
    snCode,
    installAddress: toiletId ? installOf(world, { toiletId, ...place }).address : '',
    problem: '',
    faultSortIds: '',
    imageList: [],
    userName: account.name,
    createTime: Date.now(),
  }
  problems(world).unshift(problem)
  return problem
}

export const machineWith = (world: World, { snCode }: { snCode: string }) =>
  devices(world).find(device => device.snCode === snCode)
export const ownProblems = ({ world, account }: Call) =>
  problems(world).filter(problem => {
    const device = machineWith(world, problem)
    return device && inRights(world, account, device)
  })
export const problemAsked = (call: Call, id: unknown) =>
  ownProblems(call).find(problem => problem.id === Number(id)) ?? refuse('维修记录不存在')

type Pictured = Pick<Problem, 'imageList'>
/** Keeps a picture that goes with a record; some are sent before there is one. */
export async function addPicture(world: World, image?: File, record?: Pictured) {
  if (!image?.size) return whole({ info: '请选择文件' })
  const { fileId, url } = await keepFile(world, image)
  const picture = { url, fileName: String(fileId) }
  record?.imageList.push(picture)
  return whole(JSON.stringify({ info: '上传成功', ...picture }))
}
export function deletePicture(records: Pictured[], fileName: unknown) {
  const is = (picture: { fileName: string }) => picture.fileName === fileName
  const record = records.find(({ imageList }) => imageList.some(is)) ?? refuse('图片不存在')
  record.imageList = record.imageList.filter(picture => !is(picture))
}

/** How one was dealt with. Empty until somebody has said it. */
export interface Resolve {
  id: number
  problemId: number
  recordrNo: string
  /** 0 still to be repaired, 1 repaired, 2 put off. */
  state: 0 | 1 | 2
  memo: string
  imageList: Problem['imageList']
  assembly?: string
  assemblyFault?: string
  accessoryId?: number
  accessoryName?: string
  chipCode?: string
  userName: string
  createTime: number
}
export const resolves = records('repairResolves', (world): Resolve[] => {
  const all = problems(world)
  return samples.flatMap(([, , state], nth) =>
    state
      ? {
          ...by(nth),
          id: world.nextId(),
          problemId: all[nth].id,
          recordrNo: `WX${all[nth].id}`,
          state,
          memo: state === 1 ? '已更换出纸电机，测试正常' : '等待配件到货',
          imageList: [],
          assembly: 'Z1',
          assemblyFault: 'Z1-3',
        }
      : [],
  )
})

export const components = ['出纸组件', '电控组件', '锁具'].map((assemblyName, nth) => ({
  assemblyNo: `Z${nth + 1}`,
  assemblyName,
}))
const elements: Record<string, string[]> = {
  Z1: ['切刀', '压纸轮', '出纸电机'],
  Z2: ['主板', '感应头', '电池'],
  Z3: [],
}
export const elementsOf = (parentNo: string) =>
  (elements[parentNo] ?? []).map((assemblyName, nth) => ({ assemblyNo: `${parentNo}-${nth + 1}`, assemblyName }))

/** What it says of itself, in the servers' words. */
export const textOf = ({ problem, faultSortIds }: Problem) =>
  [
    ...faultSorts.flatMap(({ value }) => value).filter(({ id }) => faultSortIds.split(',').includes(String(id))),
    ...(problem ? [{ details: problem }] : []),
  ]
    .map(({ details }) => details)
    .join('；')

export const stateOf = (world: World, { id }: Problem) =>
  resolves(world).find(({ problemId, memo }) => problemId === id && memo)?.state ?? 0

/** The last kind takes the user's own words. */
const sorts: [id: number, kind: string, faults: string][] = [
  [1, '出纸故障', '不出纸 出纸过长 出纸过短 卡纸 切不断纸'],
  [5, '机身与锁', '纸仓门打不开 纸仓门关不上 外壳破损 锁舌松动'],
  [9, '电路与网络', '不通电 屏幕不亮 设备离线 电池耗电快'],
  [14, '感应与语音', '感应不灵 误感应 语音不响'],
  [22, '其他', ''],
]
export const faultSorts = sorts.map(([id, key, faults]) => ({
  id,
  key,
  value: faults
    .split(' ')
    .filter(Boolean)
    .map((details, nth) => ({ id: id * 10 + nth, details })),
}))
