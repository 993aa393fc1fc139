// How dates, amounts and states are written, and which texts pass as numbers and addresses.
import { expect, test } from 'vitest'
import {
  checkStringLength,
  fomatMoneyStyle,
  formatMoney,
  sum,
  times,
  getDate,
  isEmail,
  isIdNumber,
  isPoneAvailable,
  timeFormat,
} from '@/utils'
import { paperColorOf, paperStateOf } from '@/components/dispensers/paperState'

/**
 * Months count from 0, so 2 is March. The moment is built in local time, so the expected texts
 * hold in whatever time zone the tests run.
 */
const moment = new Date(2024, 2, 5, 8, 7, 9).getTime()
/**
 * Ten digits as text are read as seconds, while the thirteen digits of String(moment) are read as
 * milliseconds.
 */
const seconds = String(moment / 1000)

// A missing form means the same as 'full'. Date and time are parted by two spaces, and what cannot
// be read as a date gives an empty text.
test.for([
  [moment, undefined, '2024-03-05  08:07:09'],
  [seconds, undefined, '2024-03-05  08:07:09'],
  [String(moment), 'date', '2024-03-05'],
  [moment, 'time', '08:07'],
  [moment, 'h:m:s', '08:07:09'],
  [moment, 'y-m-d h:m', '2024-03-05  08:07'],
  ['2024-03-05 08:07:09', 'full', '2024-03-05  08:07:09'],
  // Ten signs, but no seconds; and a day of this place, not of Greenwich.
  ['2024-03-05', 'full', '2024-03-05  00:00:00'],
  ['2024/3/5 8:07', 'y-m-d h:m', '2024-03-05  08:07'],
  // A number is always read as milliseconds.
  [new Date(1970, 0, 20, 12).getTime(), 'date', '1970-01-20'],
  ['', 'full', ''],
  [null, 'full', ''],
  ['明天', 'full', ''],
] as const)('the date %s as %s is %s', ([value, form, text]) => expect(getDate(value, form)).toBe(text))

const day = 86_400_000
// Seconds are rounded first: 59,999 ms become 60 seconds and so one minute, and 400 ms become
// nothing. Larger units are cut off, so 13 days are still one week.
test.for([
  [59_999, '1分钟'],
  [1_500, '2秒'],
  [400, ''],
  [0, ''],
  [-5_000, ''],
  [13 * day, '1星期'],
  [365 * day, '1年'],
] as const)('%s ms last %s', ([duration, text]) => expect(timeFormat(duration)).toBe(text))

// Only the digits before the decimal point are grouped, signs around the number stay, and a tiny
// remainder of arithmetic reads as 0, not in exponent form.
test.for([
  [999, '999'],
  [-1234567, '-1,234,567'],
  ['1234.5678', '1,234.5678'],
  [1234567.891, '1,234,567.891'],
  ['￥1000.00元', '￥1,000.00元'],
  [1.8e-12, '0'],
  [null, ''],
] as const)('the amount %s reads %s', ([amount, text]) => expect(fomatMoneyStyle(amount)).toBe(text))

// A negative remainder that rounds to zero must lose its minus sign too.
test.for([
  [12, '12.00'],
  ['0.1', '0.10'],
  [5.555, '5.56'],
  [-1.8e-12, '0.00'],
  [undefined, ''],
] as const)('%s yuan are due as %s', ([amount, text]) => expect(formatMoney(amount)).toBe(text))

// Texts count as numbers and null as nothing. The total is not cut to cents, as 1.095 shows, yet a
// remainder such as 1.8e-12 disappears.
test.for([
  [[1234.56, 0.1], 1234.66],
  [['0.1', 0.2, null, 3], 3.3],
  [[-0.005, 1.1], 1.095],
  [[1234.56, 1.8e-12], 1234.56],
  [[], 0],
] as const)('%j add up to %s', ([amounts, total]) => expect(sum(amounts)).toBe(total))

// toBe wants the exact number, and plain 0.1 * 3 would give 0.30000000000000004.
test.for([
  [0.1, 3, 0.3],
  ['1234.56', 100, 123456],
  [1.005, '1.5', 1.5075],
  [null, 2, 0],
] as const)('%s each, %s cost %s', ([price, count, total]) => expect(times(price, count)).toBe(total))

test.for([
  ['mobile number', isPoneAvailable, ['13800000001', '19912345678'], ['1380000000', '12800000001', '1380000000a', '']],
  [
    'identity number',
    isIdNumber,
    ['11010519491231002X', '11010519491231002x'],
    ['110105194913310021', '1101051949123100'],
  ],
  [
    'e-mail address',
    isEmail,
    ['li.na_1@mail.velmora.cn', 'a@b-c.info'],
    ['a+b@c.cn', 'a@c.store', '.a@c.cn', 'a@cn', 'a b@c.cn'],
  ],
] as const)('a %s is told from other texts', ([, passes, right, wrong]) => {
  // Comparing lists instead of booleans makes a failing test name the texts that were misjudged.
  expect(right.filter(text => !passes(text))).toEqual([])
  expect(wrong.filter(passes)).toEqual([])
})

test('a Chinese sign takes the place of two letters', () => {
  // The full-width digit counts two and the accented letter one, which makes 3.
  expect(['', undefined, 'ab中', '１é'].map(checkStringLength)).toEqual([0, 0, 4, 3])
})

// The rows also fix which field wins: piState '1' beats paperStatus, and paperStateText beats it
// with the state named last. A ring percentage below 100 is already low, and 0 is lowest.
test.for([
  [undefined, '', ''],
  [{ piState: '1', paperStatus: '充足' }, '无纸', '#000000'],
  [{ paperStatus: ' 较低 ' }, '较低', '#F5A62D'],
  [{ paperStatus: '正常', paperStateText: '由较低变为充足' }, '充足', '#67CA7A'],
  [{ paperRingPercent: '未知' }, '未知', '#ababab'],
  [{ paperRingPercent: 100 }, '充足', '#67CA7A'],
  [{ paperRingPercent: '99.5' }, '较低', '#F5A62D'],
  [{ paperRingPercent: 0 }, '极低', '#FF2525'],
  [{ paperRingPercent: '加纸中', paperPercent: 0 }, '极低', '#FF2525'],
  [{ paperPercent: 50 }, '', ''],
] as const)('a dispenser with %j has paper: %s', ([device, state, colour]) => {
  expect(paperStateOf(device)).toBe(state)
  expect(paperColorOf(device)).toBe(colour)
})
