import { shallowReactive } from 'vue'
import { post } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { useSubmit } from '@/composables/useSubmit'
import { openPage } from '@/framework/pages'
import { countdown, nameOf, taskTypes, type Task, type TaskRow } from './task'

/**
 * Reports a task as done, with what the list's servers want changed in its record. Paper paths are cleaned on a page of
 * their own, which does so at its end.
 */
export function useFinish(
  change: (task: Task) => object,
  look: () => unknown,
  /** It leaves the list at once. */
  done?: (row: TaskRow) => unknown,
) {
  const underWay = shallowReactive(new Set<Task['id']>())
  const { submit } = useSubmit(
    (row: TaskRow) => {
      const { id } = row.assignment
      const onTime = countdown(row.assignment).seconds
      underWay.add(id)
      return post(direct.assignment.finishAssignment, {
        ...row,
        assignment: { ...row.assignment, onTime, ...change(row.assignment) },
      }).finally(() => underWay.delete(id))
    },
    {
      each: ({ assignment }) => assignment.id,
      ask: row => ({ title: '提示', about: nameOf(row), content: '该任务已完成?' }),
      done: '已完成',
      refused: '操作失败',
      then: (_, row) => done?.(row),
      look,
    },
  )
  const finish = (row: TaskRow) =>
    row.assignment.typeId === taskTypes.paperPath
      ? void openPage('/pages/property/children/index/children/task/cleaningHandle', { task: row })
      : submit(row)
  return { finish, isFinishing: ({ assignment }: TaskRow) => underWay.has(assignment.id) }
}
