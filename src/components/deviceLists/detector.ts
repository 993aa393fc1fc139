import type { Probe } from '@/components/air/AirProbes.vue'

export interface Detector {
  /** Its device number. */
  airmac: string
  runState?: number
  state?: number
  positionNumber?: string
  address?: string
  gender?: number
  probeOutputList?: Probe[] | null
}

export const marks = {
  normal: { icon: 'checked', color: '#67ca7a', title: '正常' },
  fault: { icon: 'fault', color: '#fc575b', title: '故障' },
  offline: { icon: 'offline', color: '#929292', title: '离线' },
}

/** Cleaners are told of a fault that the servers found, the others of what the detector reports itself. */
export function markOf({ runState, state }: Detector, forCleaner: boolean) {
  if (forCleaner) return runState === 1 ? marks.normal : runState === 2 ? marks.fault : marks.offline
  if (runState !== 1) return marks.offline
  return state === 1 ? marks.normal : marks.fault
}
