import { openPage, type Params, type PageAddress } from '@/framework/pages'

const byId = (record: { id?: unknown }): Params => ({ id: record.id })

/**
 * Opens pages of a kind's folder for one of its records; these fields, or what is made of them, tell the user there which
 * one it is.
 */
export const recordPages =
  <Row extends object>(folder: string, ...about: (keyof Row | ((record: Row) => string))[]) =>
  (page: PageAddress, params: (record: Row) => Params = byId) =>
  (record: Row) =>
    openPage(`${folder}/${page}` as PageAddress, {
      ...params(record),
      about: about.map(field => (typeof field === 'function' ? field(record) : (record[field] ?? ''))).join(' '),
    })
