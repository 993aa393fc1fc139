import type { Choice } from '@/common/choices'

/** Where somebody works in a company that has departments. */
export interface Job {
  departments: Choice[]
  post?: Choice
}

export const wrongJob = ({ departments, post }: Job) =>
  (!departments.length && '请选择部门') || (!post?.key && '请选择岗位')
