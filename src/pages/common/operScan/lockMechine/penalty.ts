/** What has to be paid for a locked machine. It goes back to the servers as it came. */
export interface Penalty {
  /** Yuan. */
  orderMoney: number
  orderNo: string
  orderTime: number
  snCode: string
}
