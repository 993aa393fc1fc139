// What lists and details say about the paper and power of a dispenser.
import { expect, test } from 'vitest'
import { paperOf, type DeviceDetail } from '@/components/deviceDetails/record'
import { batteryBars, paperLeft, powerLeft, type ListedDispenser } from '@/components/dispensers/dispenser'
import { paperGauge, paperWordGauge, rollGauge } from '@/components/dispensers/gauge'

/**
 * The row's fields are spread last, so they win over the defaults: a device has status 1 unless
 * its row names another, such as 2 or 3.
 */
const device = (fields: Partial<DeviceDetail>): DeviceDetail => ({ snCode: 'X1', no: '', status: 1, ...fields })

// A bar stands for a full tenth, rounded down: 19 gives 1 and 99 gives 9. More than 100 is held at
// 10 bars. A level that is missing counts as full, while null counts as 0.
test.for<[level: number | null | undefined, bars: number]>([
  [0, 0],
  [9, 0],
  [10, 1],
  [19, 1],
  [20, 2],
  [99, 9],
  [100, 10],
  [150, 10],
  [undefined, 10],
  [null, 0],
])('a battery at %s has %i bars', ([level, bars]) => expect(batteryBars(level)).toBe(bars))

// What counts as paper differs by machine. With rfidUseFlag 1 and a tag, 0 percent asks for a new
// roll while piState is 0, but gives the remaining count once piState is 1, even a count of 0. An
// empty tag gives the count as well. With neither flag set, piState and paperState decide. The
// last row has a good percentage and no rfidUseFlag, and the row then says nothing.
test.for<[says: string, fields: Partial<ListedDispenser>]>([
  ['纸剩余约120次', { rfidUseFlag: 1, rfid: '', piState: 0, paperPercent: 0, paperShYuCount: 120 }],
  ['纸量极低及时换纸', { rfidUseFlag: 1, rfid: 'T', piState: 0, paperPercent: 0 }],
  ['纸剩余约0次', { rfidUseFlag: 1, rfid: 'T', piState: 1, paperPercent: 0, paperShYuCount: 0 }],
  ['纸剩余极低', { rfidUseFlag: 0, calibratFlag: 1, paperPercent: -2 }],
  ['纸剩余约7次', { rfidUseFlag: 0, calibratFlag: 1, piState: 1, paperPercent: 0, paperShYuCount: 7 }],
  ['纸剩余极低', { rfidUseFlag: 0, calibratFlag: 0, piState: 0, paperState: 1 }],
  ['纸剩余正常', { rfidUseFlag: 0, calibratFlag: 0, piState: 0, paperState: 0 }],
  ['纸剩余无纸', { rfidUseFlag: 0, calibratFlag: 0, piState: 1, paperState: 0 }],
  ['', { calibratFlag: 1, paperPercent: 50 }],
])('a row says "%s"', ([says, fields]) => {
  // paperLeft may return nothing at all. The defaults turn that into '', which is what the last
  // row expects.
  const { label = '', value = '' } = paperLeft(device(fields)) ?? {}
  expect(label + value).toBe(says)
})

// Both conditions must hold for 供电充足: poweredType 0 and a powerSupply of 100. Changing either one,
// to 99 or to type 1, brings the days left instead.
test.for<[says: string, fields: Partial<ListedDispenser>]>([
  ['电源供电充足', { poweredType: 0, powerSupply: 100 }],
  ['电剩余约9天', { poweredType: 0, powerSupply: 99, powerShYuCount: 9 }],
  ['电剩余约9天', { poweredType: 1, powerSupply: 100, powerShYuCount: 9 }],
])('a row says "%s" of the power', ([says, fields]) => {
  // Unlike paperLeft, this must return an object with a label. Without one the joined text would
  // begin with "undefined" and the row would fail.
  const { label, value = '' } = powerLeft(device(fields))
  expect(label + value).toBe(says)
})

const red = '#FF2525'
const grey = '#ababab'
const orange = '#FFA500'
type Ring = [text: string | undefined, color: string | undefined, percent?: number, fill?: string]
/**
 * Turns a gauge into a short tuple that a table row can spell out. No gauge becomes [undefined,
 * undefined], as in the row with paperState 2, and a missing percent counts as 0.
 */
const ringOf = (gauge: ReturnType<typeof paperGauge>): Ring => {
  const { text, color, percent = 0, fill } = gauge ?? {}
  // Of an empty ring nobody sees the colour.
  return percent > 0 ? [text, color, percent, fill] : [text, color]
}

/**
 * A roll whose tag has been read, on a machine with piState 0. Rows spread it first, so that a
 * later rfid: '' or piState: 1 replaces its value.
 */
const tagged = { rfidUseFlag: 1, rfid: 'T', piState: 0 }
// Status 3 greys both the text and the ring, while status 2 on a tagged roll takes away just the
// fill colour. A percent of null reads as 极低, but a missing one gives an empty text. 未知 and 无纸
// change the words and keep the ring at its 50 percent. Without tag or calibration there is no
// figure, so paperState 0 draws a full ring.
test.for<[fields: Partial<ListedDispenser>, ring: Ring]>([
  [{ ...tagged, paperPercent: 75 }, ['75%', undefined, 75, orange]],
  [{ ...tagged, paperPercent: 75, status: 3 }, ['75%', grey, 75, grey]],
  [{ ...tagged, paperPercent: 75, status: 2 }, ['75%', undefined, 75, undefined]],
  [{ ...tagged, paperPercent: null }, ['极低', red]],
  [{ ...tagged }, ['', undefined]],
  [{ ...tagged, rfid: '', paperPercent: 50 }, ['未知', red, 50, undefined]],
  [{ ...tagged, piState: 1, paperPercent: 50 }, ['无纸', '#FF0000', 50, undefined]],
  [{ calibratFlag: 1, paperPercent: 0 }, ['极低', red]],
  [{ calibratFlag: 1, piState: 1, paperPercent: 20, status: 3 }, ['无纸', grey, 20, grey]],
  [{ piState: 0, paperState: 0 }, ['正常', undefined, 100, grey]],
  [{ piState: 0, paperState: 1, status: 2 }, ['极低', grey]],
  [{ piState: 0, paperState: 2 }, [undefined, undefined]],
])('the ring of %j', ([fields, ring]) => expect(ringOf(paperGauge(device(fields)))).toEqual(ring))

// The same fields are judged differently here. An unread tag wins over piState 1 and empties the
// ring, as 无纸 does. The fill stays orange at status 2 and 3, where paperGauge drops or greys it.
// On a calibrated machine status 2 greys the text of 75% but leaves 极低 red; that one turns grey at
// status 3.
test.for<[fields: Partial<ListedDispenser>, ring: Ring]>([
  [{ ...tagged, rfid: '', piState: 1, paperPercent: 50 }, ['未知', red]],
  [{ ...tagged, rfid: '', status: 2 }, ['未知', grey]],
  [{ ...tagged, paperPercent: 0, status: 2 }, ['极低', grey]],
  [{ ...tagged, paperPercent: 75, status: 2 }, ['75%', undefined, 75, orange]],
  [{ ...tagged, paperPercent: 75, status: 3 }, ['75%', grey, 75, orange]],
  [{ calibratFlag: 1, paperPercent: 75, status: 2 }, ['75%', grey, 75, orange]],
  [{ calibratFlag: 1, paperPercent: 0, status: 2 }, ['极低', red]],
  [{ calibratFlag: 1, paperPercent: 0, status: 3 }, ['极低', grey]],
  [{ calibratFlag: 1, piState: 1, paperPercent: 20 }, ['无纸', '#FF0000']],
  [{ piState: 0, paperState: 0 }, ['正常', undefined, 100, grey]],
])('for who changes the rolls, the ring of %j', ([fields, ring]) =>
  expect(ringOf(rollGauge(device(fields)))).toEqual(ring),
)

const [green, amber] = ['#67CA7A', '#F5A62D']
// A word decides text and colour, a number just the size of the ring. 150 is cut to 100, -5 to an
// empty ring, and 'abc' falls back to the 100 of 充足. For 较低 the percent is taken out of the
// sentence if it has one, otherwise it is 30. With no word to go by, the figures or paperState
// speak, and 正常 at 0 percent still draws 5 percent in red.
test.for<[fields: Partial<ListedDispenser>, ring: Ring]>([
  [{ paperStatus: '充足', paperRingNum: 150 }, ['充足', green, 100, green]],
  [{ paperStatus: '充足', paperRingNum: -5 }, ['充足', green]],
  [{ paperStatus: '充足', paperRingNum: 'abc' }, ['充足', green, 100, green]],
  [{ paperRingPercent: 100 }, ['充足', green, 100, green]],
  [{ paperStateText: '纸量较低，约剩10%' }, ['较低', amber, 10, amber]],
  [{ paperStateText: '纸量较低' }, ['较低', amber, 30, amber]],
  [{ paperStatus: '无纸' }, ['无纸', grey]],
  [{ paperPercent: 35 }, ['35%', undefined]],
  [{ paperPercent: 35, status: 3 }, ['35%', grey]],
  [{ piState: 0, paperState: 0, paperPercent: 0 }, ['正常', undefined, 5, red]],
])('where two generations hang, the ring of %j', ([fields, ring]) =>
  expect(ringOf(paperWordGauge(device(fields)))).toEqual(ring),
)

// A row without a colour expects it to be undefined. On a calibrated machine piState 1 turns 极低
// into a plain 0%. With two generations, piState 1 overrules even the word 充足, but it is grey just
// where there was a word. Ring numbers are split at 5 and 6: 5 is still 极低, 6 is 较低, and 0 means
// 无纸. With nothing to go by the answer is 未知.
test.for<[mixed: boolean, fields: Partial<DeviceDetail>, text: string, color?: string]>([
  [false, { piState: 1 }, '无纸'],
  [false, { paperState: 1 }, '极低', red],
  [true, { paperState: 0 }, '正常'],
  [false, { calibratFlag: 1, paperPercent: 0 }, '极低', red],
  [false, { calibratFlag: 1, paperPercent: 40 }, '40%'],
  [false, { calibratFlag: 1, paperPercent: 0, piState: 1 }, '0%'],
  [false, { rfidUseFlag: 1, rfid: '', paperPercent: 0 }, '0%', red],
  [false, { rfidUseFlag: 1, rfid: 'T', paperPercent: 0 }, '极低', red],
  [true, { calibratFlag: 1, paperStatus: '较低' }, '较低', amber],
  [true, { calibratFlag: 1, piState: 1, paperStatus: '充足' }, '无纸', grey],
  [true, { calibratFlag: 1, piState: 1 }, '无纸'],
  [true, { calibratFlag: 1, paperRingNum: 5 }, '极低'],
  [true, { calibratFlag: 1, paperRingNum: 6 }, '较低'],
  [true, { calibratFlag: 1, paperRingNum: 0 }, '无纸'],
  [true, { calibratFlag: 1 }, '未知'],
])('the details (two generations: %s) of %j say "%s"', ([mixed, fields, text, color]) =>
  expect(paperOf(device(fields), mixed)).toEqual({ text, color }),
)
