/*
 * Checks the words in which an offer is shown: its amount, threshold, scope, accounts and uses,
 * all made by activityTexts from one record.
 */
import { expect, test } from 'vitest'
import { activityTexts, type Activity } from '@/pages/common/purchase/offers/activity'

/**
 * The defaults stand for unlimited uses, all kinds of goods and a limit of 200. That limit is the
 * 200 in the thresholds, read as money or as devices depending on limitType.
 */
const offer = (more: Partial<Activity>) =>
  activityTexts({ limitTimes: -1, mallType: 0, limitCount: 200, ...more } as Activity)

test.for<[Partial<Activity>, string, string, string]>([
  [{ type: 0, amount: 5, limitType: 0 }, '5%OFF', '无门槛', '全品类'],
  [{ type: 0, amount: 5, limitType: 1, mallType: 3 }, '5%OFF', '订单满200元', '购买耗材专用类'],
  [{ type: 0, amount: 5, limitType: 2, mallType: 1 }, '5%OFF', '设备满200台', '购买设备专用类'],
  [{ type: 1, amount: 30, limitType: 0 }, '立减30元', '无门槛', '全品类'],
  [{ type: 1, amount: 30, limitType: 1 }, '立减30元', '满200元', '全品类'],
  [{ type: 2, amount: 50, limitType: 0 }, '返送50元', '满200元', '全品类'],
])('the offer %j reads %s %s', ([given, amount, threshold, scope]) => {
  expect(offer(given)).toMatchObject({ amount, threshold, scope })
})

test('accounts and uses are named', () => {
  expect(offer({ balanceAccountFlag: 1, activityAccountFlag: 1, limitTimes: 3 })).toMatchObject({
    accounts: '限余额账户、活动金账户使用',
    usage: '限使用3次',
  })
  expect(offer({})).toMatchObject({ accounts: '限使用', usage: '不限' })
})
