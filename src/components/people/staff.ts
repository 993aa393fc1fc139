/** One of the staff who carry out a work order, whole as the servers gave it. */
export interface DispatchUser {
  userId: number | string
  userName: string
  mobile?: string
  companyName?: string
}

/** Who was picked for which field of a work order. */
export interface StaffChoice {
  type: string
  checkUserList: DispatchUser[]
}
