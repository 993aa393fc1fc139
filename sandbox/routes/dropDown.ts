// Lists to choose from.
import { agents } from '../people/agents'
import { contains, pageOf } from '../lists'
import { catalogue, warehousesFor } from '../orders/materials'
import { staff } from '../people/staff'
import { business, mall } from '../server'

/**
 * Entries nest to any depth; one without children has an empty subList, not a missing one.
 */
interface Entry {
  key: number
  value: string
  subList: Entry[]
}
const department = (key: number, value: string, ...subList: Entry[]): Entry => ({ key, value, subList })

const departments = [
  department(1, '销售中心', department(11, '华东大区'), department(12, '华南大区'), department(13, '大客户部')),
  department(2, '运维中心', department(21, '安装组'), department(22, '维修组')),
  department(3, '财务部'),
  department(4, '仓储物流部'),
]
/**
 * The keys are those of departments above, at both levels. A new department without an entry here
 * simply offers no posts.
 */
const posts: Record<number, string[]> = {
  1: ['销售总监', '销售助理'],
  11: ['审核专员', '区域经理', '客户经理'],
  12: ['区域经理', '客户经理'],
  13: ['大客户经理'],
  2: ['调度', '运维主管'],
  21: ['安装工程师', '实习工程师'],
  22: ['维修工程师', '备件管理员'],
  3: ['会计', '出纳'],
  4: ['仓库管理员'],
}

business.get('/dropDown/selectAgentDept', () => departments)
// A post's key is made of the department's and its place in the list: the second post of
// department 11 gets 11 * 10 + 1 + 1 = 112. Reordering posts therefore changes their keys, and
// more than ten in one department would run into the next one's.
business.get('/dropDown/selectPostByDept', ({ query }) =>
  (posts[Number(query.deptId)] ?? []).map((value, index) => ({ key: Number(query.deptId) * 10 + index + 1, value })),
)

/** The companies that serve sites. */
business.get('/dropDown/selectAllAgentByChannelNo', () => agents.map(({ id: key, name: value }) => ({ key, value })))

// The callback decides what each catalogue entry looks like. Here it is only key and value;
// selectMaterielIndexType adds the remaining fields.
mall.get('/dropDown/selectMaterielName', ({ query }) =>
  catalogue(query.queryStr, ({ materielDefinitionId: key, materielFullName: value }) => ({ key, value })),
)
mall.get('/dropDown/selectMaterielIndexType', ({ query }) =>
  catalogue(query.queryStr, ({ materielDefinitionId: key, materielFullName: value, ...more }) => ({
    key,
    value,
    ...more,
  })),
)
mall.post('/dropDown/getInWarehouseDropDown', ({ body }) => warehousesFor(body.materielDefinitionId))

mall.post('/dropDown/userPageList', ({ world, body }) => {
  const found = staff(world).filter(user => contains(user, body.queryStr, 'userName', 'mobile', 'companyName'))
  // userId and userName are renamed to id and name, and all other fields of the person go out
  // unchanged.
  return pageOf(
    found.map(({ userId: id, userName: name, ...user }) => ({ id, name, ...user })),
    body,
  )
})
