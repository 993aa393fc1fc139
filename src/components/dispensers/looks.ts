// How a paper dispenser is told of in a list. The lists differ in what they can know of its paper.
import { paperColorOf } from './paperState'
import type { Fact } from '@/components/deviceLists/DeviceRow.vue'
import { paperLeft, type ListedDispenser } from './dispenser'
import { paperGauge, paperWordGauge, rollGauge, type Gauge } from './gauge'

export interface Look {
  /** Whether the site's rolls bear tags does not matter, unless the servers say it of the dispenser. */
  asSent?: boolean
  gauge(device: ListedDispenser): Gauge | undefined
  paper(device: ListedDispenser): Fact | undefined
  usedRolls(device: ListedDispenser): string
  /** Nobody can tell which roll is in it. */
  isUntagged(device: ListedDispenser): boolean
}

const usedRolls = ({ cleanRfidCount }: ListedDispenser) => `未清理已用纸${cleanRfidCount ?? 0}卷`
const untaggedAtSite = ({ rfidUseFlag, rfid }: ListedDispenser) => rfidUseFlag === 1 && rfid === ''

/** Where all dispensers are of one generation. */
export const plainLook: Look = { gauge: paperGauge, paper: paperLeft, usedRolls, isUntagged: untaggedAtSite }

/** The colours of the paper states, dark enough for text. */
const inText: Record<string, string> = {
  '#67CA7A': 'var(--ok)',
  '#F5A62D': 'var(--accent-text)',
  '#FF2525': 'var(--danger)',
}

/** Where two generations hang side by side, the servers find the words. */
export const mixedLook: Look = {
  gauge: paperWordGauge,
  paper(device) {
    const color = paperColorOf(device)
    return device.paperStateText ? { label: device.paperStateText, color: inText[color] ?? color } : undefined
  },
  usedRolls: ({ cleanText }) => cleanText ?? '',
  isUntagged: () => false,
}

/** For the page that tells of every roll alike, whatever the site buys. */
export const countingLook: Look = {
  asSent: true,
  gauge: paperGauge,
  paper: ({ piState, paperShYuCount }) => ({
    label: '纸剩余约',
    value: `${Number(piState) === 0 ? (paperShYuCount ?? 0) : 0}次`,
  }),
  usedRolls,
  isUntagged: ({ rfid }) => rfid === '',
}

/** Cleaners are the ones who load the rolls: they hear of a missing tag first, and everywhere. */
export const cleanerLooks = {
  plain: { ...plainLook, gauge: rollGauge } satisfies Look,
  mixed: { ...mixedLook, isUntagged: untaggedAtSite } satisfies Look,
}
