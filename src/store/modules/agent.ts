import { defineStore } from 'pinia'
import { setters } from '../setters'

const state = () => ({
  /** Something waits to be handled or read. */
  haveMaskNew: false,
  haveNewMsg: false,
})

export const useAgentStore = defineStore('agent', {
  state,
  actions: setters<ReturnType<typeof state>>()({
    setHaveNew: 'haveMaskNew',
    setHaveNewMsg: 'haveNewMsg',
  }),
})
