// What lists know of install, removal and move orders alike: who works on them, and what may be done to them.
import { quietDataOf } from '@/common/commonRequest'
import type { CardKind } from '@/components/records/kind'
import { rowsIn } from '@/composables/useRows'
import type { PageOf } from '@/composables/usePagedList'
import { masked } from '@/framework/dialogs'
import { topPage } from '@/framework/pages'
import { store } from '@/platform/storage'
import type { DispatchUser } from '@/components/people/staff'

/** Who works on an order, so far. */
export interface Staffed {
  id: number | string
  maintenanceUser?: DispatchUser[] | null
  cooperateUser?: DispatchUser[] | null
}
export interface WorkedRow extends Staffed {
  id: number
  districtName: string
  orderState: number
  applyUserName: string
  agentName: string
  applyTime: number
  maintenanceUserName?: string
  cooperateUserName?: string
  /** Whom it waits for. */
  scheduleUserName?: string
  finishDate?: number
  auditButton?: boolean
  modifySubmitButton?: boolean
  cooperateWithButton?: boolean
  dispatchButton?: boolean
  finishButton?: boolean
  cancelButton?: boolean
}

type Action = 'audit' | 'edit' | 'cooperate' | 'dispatch' | 'finish' | 'cancel'

/** The buttons of their cards, in order; each opens a page of the kind. */
export const workedActions = <Row extends WorkedRow>(
  cooperation: string,
  /** Finds the order in the list as it is now. */
  find: (order: Row) => PageOf<Row>,
  open: Record<Action, (order: Row) => unknown>,
): CardKind<Row>['actions'] => [
  { flag: 'auditButton', label: '审核', open: open.audit },
  { flag: 'modifySubmitButton', label: '修改再提交', tone: 'info', open: open.edit },
  {
    flag: 'cooperateWithButton',
    label: cooperation,
    tone: 'info',
    async open(order) {
      const asker = topPage.value
      // Who works on it somebody else may have changed since the list came.
      const found = await masked(quietDataOf(find(order)))
      if (topPage.value !== asker) return
      store('currentCooperateOrder', rowsIn(found?.rows).find(({ id }) => id === order.id) ?? order)
      open.cooperate(order)
    },
  },
  { flag: 'dispatchButton', label: '调度', open: open.dispatch },
  { flag: 'finishButton', label: '结单', tone: 'ok', open: open.finish },
  { flag: 'cancelButton', label: '取消', tone: 'bad', open: open.cancel },
]
