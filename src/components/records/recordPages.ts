import { openPage, type Params, type PageAddress } from '@/framework/pages'

const byId = (record: { id?: unknown }): Params => ({ id: record.id })

/** Opens pages for a record; these fields, or what is made of them, tell the user there which one it is. */
export const recordPages =
  <Row extends object>(...about: (keyof Row | ((record: Row) => string))[]) =>
  (page: PageAddress, params: (record: Row) => Params = byId) =>
  (record: Row) =>
    openPage(page, {
      ...params(record),
      about: about.map(field => (typeof field === 'function' ? field(record) : (record[field] ?? ''))).join(' '),
    })
