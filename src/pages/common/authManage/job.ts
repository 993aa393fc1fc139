import type { Choice } from '@/common/choices'
import { asking } from '@/composables/asking'

/** Where somebody works in a company that has departments. */
export interface Job {
  departments: Choice[]
  post?: Choice
}

/** At most one department; none when the user picked none. */
export const pickDepartment = asking<Choice[]>('/pages/common/authManage/chooseDepartment', {
  event: 'updateDepartments',
})
export const pickPost = asking<Choice>('/pages/common/authManage/choosePost', { event: 'updatePost' })

export const wrongJob = ({ departments, post }: Job) =>
  (!departments.length && '请选择部门') || (!post?.key && '请选择岗位')
