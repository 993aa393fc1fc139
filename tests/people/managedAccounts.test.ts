/*
 * Property managers and agents add, change and delete the accounts that work under them. Both
 * roles run through the same steps, with the role choosing the folder of the pages, the account
 * that is known from the start and the wording of the question. The checks look at the form and
 * its messages as well as at what was sent. Changes made at the servers meanwhile show whether the
 * form asks for fresh data.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Account } from '../../sandbox/people/accounts'
import { atServers, openApp, page, said, sentTo, trouble } from '../support/app'

const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const tick = (name: string) => page.top().getByRole('checkbox', { name, exact: true })
const text = (words: string) => page.top().getByText(words)
const phone = () => page.top().getByPlaceholder('请输入登录手机号')
const note = () => page.top().getByPlaceholder('输入使用者身份信息')

/**
 * The two questions end in different marks, a plain ? here and a full-width ？ for agents. They
 * have to stay as the pages write them.
 */
const property = { role: 'property', known: '郑主管', question: '确认删除此账号?' } as const
const agent = { role: 'agent', known: '吴安装', question: '确定删除此账号？' } as const
const folder = (role: string) => `/pages/${role}/children/mine/children/authManage`

// Only these two are faked; Date, intervals and promises go on as usual.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))

test.for([property, agent])(
  '$role: a number gets functions, a note and where there are any, sites',
  async ({ role }) => {
    await openApp(`${folder(role)}/index`, role)
    await button('+ 添加').click()
    // Each save meets one more filled field, so the answers also fix the order of the checks:
    // number, functions, note and then sites.
    async function save(answer: string) {
      await button('保存').click()
      await said(answer)
    }
    // Eleven digits are not enough: a number that begins with 129 is refused, the same one with
    // 139 passes.
    await phone().fill('12911112222')
    await save('请检查登录手机号')
    await phone().fill('13911112222')
    await save('请设置功能权限')
    await tick('扫码').click()
    await save('请添加身份备注')
    await note().fill('维修人员')
    if (role === 'property') {
      await save('请至少选择一个站点')
      await tick('湖滨银泰').click()
    }
    await save('添加成功')
    await expect.element(text('维修人员')).toBeVisible()
    // Exactly one request may have gone out. The saves that were turned down before must not have
    // reached the servers.
    const [{ body }, ...more] = await sentTo(`/${role}/addPermissions`)
    expect(more).toEqual([])
    const sites = role === 'property' ? ['districtList'] : []
    // An agent's form has no sites, so it must not send the field at all, not even empty.
    expect(Object.keys(body).sort()).toEqual([...sites, 'menuList', 'mobile', 'name'])
  },
)

test.for([property, agent])('$role: an account is changed and deleted', async ({ role, known, question }) => {
  await openApp(`${folder(role)}/index`, role)
  await expect.element(text(known)).toBeVisible()
  // A colleague takes all functions but one away meanwhile.
  await atServers((world, name) => {
    const { userId } = world.of<Account[]>('accounts').find(account => account.name === name)!
    world.of<Record<number, object>>('grants')[userId] = { 101: [2] }
  }, known)
  await text(known).click()
  await expect.element(phone()).toHaveAttribute('readonly')
  await button('删除').click()
  await expect.element(page.getByText(question)).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()
  // Cancelling the question leaves the form open and as it was, with the functions that the
  // servers know now.
  await expect.element(tick('扫码')).not.toBeChecked()
  await note().fill('采购人员')
  await button('保存').click()
  await said('修改成功')
  await text('采购人员').click()
  await expect.element(tick('扫码')).not.toBeChecked()
  await button('删除').click()
  await page.getByRole('button', { name: '确定' }).click()
  await said('删除成功')
  await expect.element(button('+ 添加')).toBeVisible()
  await expect.element(text('采购人员')).not.toBeInTheDocument()
})

test('an account that is listed without its functions keeps its note', async () => {
  // The entry has no list of functions. The form must still open, and take the note from `name`.
  const data = [{ name: '吴安装', mobile: '13800000007' }]
  await trouble('/agent/getManagementPersonnel', { body: { code: 0, data } })
  await openApp(`${folder('agent')}/auth?mobile=13800000007`, 'agent')
  await expect.element(tick('扫码')).toBeVisible()
  await expect.element(note()).toHaveValue('吴安装')
})
