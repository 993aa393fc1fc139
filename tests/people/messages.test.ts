/*
 * Users read, filter and delete their messages, in the shared list with its read and unread tabs
 * and in the lists of each role. The tests change messages at the servers or make a request fail,
 * then check counts, cards and the opened text. The expected numbers rest on the 27 messages that
 * the sandbox holds for the property manager, three of them unread at first.
 */
import { expect, test } from 'vitest'
import type { Message } from '../../sandbox/people/messages'
import { answered, atServers, eventually, openApp, page, trouble } from '../support/app'

const card = (text: string) => page.top().getByRole('button', { name: text })
const messagesOf = (userId: number) =>
  atServers((world, userId) => world.of<Message[]>('messages').filter(one => one.userId === userId), userId)

test('opening a message marks it read, and the lists follow', async () => {
  await atServers(world => {
    for (const message of world.of<Message[]>('messages')) {
      // Signs that mean something in an address. If the text travels to the next page unencoded,
      // it is cut at & or #, or fails to decode at %.
      message.content = 'a=1&b=2 #100% 已离线'
    }
  })
  await openApp('/pages/common/notice/news', 'property')
  await expect.element(page.top().getByText('未读消息(3)')).toBeVisible()
  await card('缺纸提醒').click()
  await expect.element(page.top().getByText('a=1&b=2 #100% 已离线')).toBeVisible()
  await expect.element(page.top().getByRole('heading', { name: '缺纸提醒' })).toBeVisible()
  await page.top().getByLabelText('返回').click()
  // One of three was opened, so two are left. The list must learn this on the way back, without
  // being opened anew.
  await expect.element(page.top().getByText('未读消息(2)')).toBeVisible()
  await expect.element(card('缺纸提醒')).not.toBeInTheDocument()

  await atServers(world => {
    // All messages become unread behind the app's back. Turning to the other tab must fetch the
    // count again and come to 27.
    for (const message of world.of<Message[]>('messages')) message.status = 0
  })
  await page.top().getByText('已读消息').click()
  await expect.element(page.top().getByText('未读消息(27)')).toBeVisible()
})

test('messages are told apart by site, and deleted when the servers agree', async () => {
  await openApp('/pages/common/notice/news', 'property')
  await page.top().getByText('全部站点 >').click()
  await page.top().getByText('西湖断桥公园').click()
  // Of the three unread messages only one belongs to this site, so the count follows the filter,
  // too.
  await expect.element(page.top().getByText('未读消息(1)')).toBeVisible()
  await trouble('/myMessage/deleteMessage', { body: { code: 1, err: '不能删除' } })
  const remove = page.top().getByRole('button', { name: '删除' })
  // `force` skips the wait for a button that can be seen and reached.
  await remove.click({ force: true })
  await expect.element(page.getByText('不能删除')).toBeVisible()
  await expect.element(card('设备离线')).toBeVisible()
  // Waits for the refused request and whatever follows it, so that the next click meets servers
  // that agree.
  await answered()
  await trouble('/myMessage/deleteMessage')
  await remove.click({ force: true })
  await expect.element(page.top().getByText('暂无消息')).toBeVisible()
  // One of the 27 is gone at the servers as well, not only from the screen.
  expect(await messagesOf(2)).toHaveLength(26)
})

test.for(['agent', 'property'] as const)('%s read a message whole', async role => {
  await openApp(`/pages/${role}/children/mine/children/news`, role)
  await card('清洁任务').first().click()
  await expect.element(page.top().getByText('请在15分钟内完成。')).toBeVisible()
  await expect.element(page.top().getByRole('heading', { name: '清洁任务' })).toBeVisible()
})

test('messages that could not be fetched are not said to be none', async () => {
  // Sites and messages come from two requests, and both fail. They are mended one after the other,
  // so each must be able to recover alone.
  await trouble('/myMessage/findAllDistrict', { status: 500 })
  await trouble('/myMessage/messageList', { status: 500 })
  await openApp('/pages/common/notice/news', 'property')
  const retry = page.top().getByRole('button', { name: '重新加载' })
  await expect.element(retry).toBeVisible()
  await trouble('/myMessage/findAllDistrict')
  await retry.click()
  await expect.element(page.top().getByText('未读消息(3)')).toBeVisible()
  // The count is back but the list still fails, so the way to try again has to stay.
  await expect.element(retry).toBeVisible()
  await trouble('/myMessage/messageList')
  await retry.click()
  await expect.element(card('缺纸提醒')).toBeVisible()
})

test('a role has all of its messages in one list, page by page', async () => {
  await openApp('/pages/operation/children/mine/news', 'operation')
  const items = page.top().getByRole('listitem')
  await eventually(() => expect(items.elements()).toHaveLength(20))
  // The browser stops at the end of the content, so a number that is large enough scrolls to the
  // bottom, where the next page is asked for. The first page has 20 entries, the second the other
  // 7.
  document.querySelector('.page.top .content')!.scrollTop = 5000
  await eventually(() => expect(items.elements()).toHaveLength(27))
  await expect.element(page.top().getByText('没有更多了')).toBeVisible()
})
