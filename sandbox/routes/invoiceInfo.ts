// What customers have printed on their invoices, and their names in the books.
import { customerOf } from '../finance/customers'
import { emptyTitle, titles } from '../finance/titles'
import { fieldsOf } from '../orders/workOrders'
import { mall, refuse } from '../server'

mall.post('/invoiceInfo/addOrUpdate', ({ world, account, body }) => {
  const form = fieldsOf(emptyTitle, body)
  const customer = customerOf(world, body.customerId) ?? refuse('客户不存在')
  if (!form.invoiceName) refuse('请输入开票名称')
  // Only invoiceType 0 needs the tax number; other types are stored without it.
  if (form.invoiceType === 0 && !form.identificationNumber) refuse('请输入纳税人识别号')
  const change = { ...form, modifyName: account.name, modifyTime: Date.now() }
  // A missing id becomes NaN, which equals nothing, so title stays undefined and a new one is made
  // below. An id that was given but not found is refused instead of creating a title.
  let title = titles(world).find(({ id }) => id === Number(body.id))
  if (body.id && !title) refuse('开票信息已删除')
  if (title) Object.assign(title, change)
  else titles(world).push((title = { ...change, id: world.nextId(), customerId: customer.id }))
  if (!form.defaultFlag) return
  // A customer keeps one default at most: saving a title as default clears the flag on the others.
  // Saving without the flag returns earlier and leaves the others alone.
  for (const other of titles(world)) if (other !== title && other.customerId === customer.id) other.defaultFlag = 0
})
mall.post('/invoiceInfo/delete', ({ world, body }) => {
  const place = titles(world).findIndex(({ id }) => id === Number(body.id))
  // An index of -1 would let splice remove the last title, hence the refusal before it.
  if (place < 0) refuse('开票信息已删除')
  titles(world).splice(place, 1)
})
mall.post('/invoiceInfo/updateJinDieInfo', ({ world, body }) => {
  const customer = customerOf(world, body.id) ?? refuse('客户不存在')
  // The refusal sits inside the expression, so an empty name never reaches the assignment and the
  // old one stays.
  customer.jinideName = String(body.jinideName || refuse('金蝶客户名称不能为空'))
})
