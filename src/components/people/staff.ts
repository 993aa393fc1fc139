import { asking } from '@/composables/asking'

/** One of the staff who carry out a work order, whole as the servers gave it. */
export interface DispatchUser {
  userId: number | string
  userName: string
  mobile?: string
  companyName?: string
}

export const pickStaff = asking<DispatchUser[]>('/pages/common/workOrder/installWorkOrder/userList', {
  event: 'updateDispatchUsers',
  key: 'checkedDispatchUsers',
})
