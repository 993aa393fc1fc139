import { defineStore } from 'pinia'
import { setters } from '../setters'

export interface Fault {
  id: number | string
  name: string
  checked: boolean
}
export interface FaultCategory {
  id: number | string
  name: string
  subCategoryList: Fault[]
  selectCount: number
  memo: string
}

/** The category in which users describe a fault in their own words. */
export const otherCategory = 22

const state = () => ({
  scanType: '',
  scanSelect: '',
  faults: [] as FaultCategory[],
  checkFaultCount: 0,

  // No page of ours reads these; whoever adds one may count on them under these names.
  /** Turns true when the fault list should start again. */
  faultOnPull: false,
  /** Turns true when it should load its next page. */
  faultOnReach: false,
})

export const useOperationStore = defineStore('operation', {
  state,
  getters: {
    otherMemo: ({ faults }) => faults.filter(category => Number(category.id) === otherCategory).at(-1)?.memo ?? '',
    /** How many faults are named, one in the user's own words included. */
    faultCount(): number {
      return this.checkFaultCount + (this.otherMemo ? 1 : 0)
    },
    allChoseFaults: ({ faults }) => faults.flatMap(category => category.subCategoryList.filter(fault => fault.checked)),
  },
  actions: {
    ...setters<ReturnType<typeof state>>()({
      changeScanType: 'scanType',
      changeScanSelect: 'scanSelect',
      changeFaults: 'faults',
      changeFaultOnPull: 'faultOnPull',
      changeFaultOnReach: 'faultOnReach',
    }),
    changeSubCat({ catIndex, subCatIndex }: { catIndex: number; subCatIndex: number }) {
      const category = this.faults[catIndex]
      const fault = category.subCategoryList[subCatIndex]
      fault.checked = !fault.checked
      const step = fault.checked ? 1 : -1
      category.selectCount += step
      this.checkFaultCount += step
    },
    memoChange({ index, value }: { index: number; value: string }) {
      this.faults[index].memo = value
    },
    delOtherMemo() {
      for (const category of this.faults) if (Number(category.id) === otherCategory) category.memo = ''
    },
    clearFaults() {
      this.faults = []
      this.checkFaultCount = 0
    },
  },
})
