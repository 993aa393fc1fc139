import { defineStore } from 'pinia'
import { setters } from '../setters'

const state = () => ({
  /** The site record that an agent opened from a customer's details. */
  districtEntitiesItem: {} as Record<string, unknown>,
  /** Something waits to be handled or read. */
  haveMaskNew: false,
  haveNewMsg: false,
})

export const useAgentStore = defineStore('agent', {
  state,
  actions: setters<ReturnType<typeof state>>()({
    setDistrictEntitiesItem: 'districtEntitiesItem',
    setHaveNew: 'haveMaskNew',
    setHaveNewMsg: 'haveNewMsg',
  }),
})
