// What customers have printed on their invoices.
import { records, type World } from '../world'
import { invoiceCustomers } from './customers'

export const emptyTitle = {
  /** 0 a company, 1 a person. */
  invoiceType: 0 as 0 | 1,
  invoiceName: '',
  identificationNumber: '',
  accountName: '',
  accountBank: '',
  accountNo: '',
  invoiceContact: '',
  invoiceAddress: '',
  memo: '',
  defaultFlag: 0 as 0 | 1,
}
export interface Title {
  id: number
  customerId: number
  modifyName: string
  modifyTime: number
}
type WholeTitle = Title & typeof emptyTitle

/** Every third customer has none yet. Some have one that the books don't know them by. */
export const titles = records('titles', world =>
  invoiceCustomers(world)
    .filter(({ jinideName }, nth) => jinideName && nth % 3 !== 1)
    .flatMap(({ id, jinideName }): WholeTitle[] => {
      const title = (more: Partial<typeof emptyTitle>): WholeTitle => ({
        ...emptyTitle,
        id: world.nextId(),
        customerId: id,
        identificationNumber: `91330100MA2${id}X8K`,
        accountBank: '中国工商银行杭州分行',
        accountNo: `1202026209900${id}`,
        invoiceContact: `0571-8800${id}`,
        invoiceAddress: '杭州市上城区解放路 18 号',
        modifyName: '韩销售',
        modifyTime: Date.now() - 30 * 86_400_000,
        ...more,
      })
      return [
        title({ invoiceName: jinideName!, accountName: jinideName!, defaultFlag: 1 }),
        title({
          invoiceName: '杭州城市服务集团有限公司',
          accountName: '杭州城市服务集团有限公司',
          memo: '集团统一开票',
        }),
        title({ invoiceType: 1, invoiceName: '何采购', accountName: '何采购', identificationNumber: '' }),
      ]
    }),
)

/** Those that fit a category of invoice: who wants the tax back has to be a company. */
export const titlesFor = (world: World, customerId: unknown, category: unknown) =>
  titles(world).filter(
    title => title.customerId === Number(customerId) && (Number(category) !== 0 || title.invoiceType === 0),
  )

/** Names and sizes under which goods stand on invoices. */
export const invoiceItems = records('invoiceItems', world => {
  const entry = (type: 0 | 1, value: string) => ({ key: world.nextId(), type, value })
  return [
    ...['卫生用纸', '洗涤剂', '清洁用品'].map(value => entry(0, value)),
    ...['箱', '桶', '瓶'].map(value => entry(1, value)),
  ]
})
