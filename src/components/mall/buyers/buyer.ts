/** A company that buys, or nobody in particular. */
export interface Buyer {
  id: number | string
  name: string
}
export const everybody = (name: string): Buyer => ({ id: 0, name })
/** What narrows a question to a buyer. */
export const only = (field: string, { id }: Buyer) => (Number(id) ? { [field]: id } : {})
