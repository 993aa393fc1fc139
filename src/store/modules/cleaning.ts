import { defineStore } from 'pinia'
import { setters } from '../setters'

/** A message of the live socket, as it arrived. */
export type SocketReply = Record<string, unknown> | ''

const state = () => ({
  isJoinOrgan: true,
  /** True while the home SHOWS its tab bar. */
  tabbarHidden: true,
  stateData: '' as SocketReply,
  buildingId: '' as number | string,
  floor: '' as number | string,
  toiletType: '' as number | string,
  taskData: '' as SocketReply,
  districtNumber: '',
  haveNewMsg: false,

  // No page of ours reads these; whoever adds one may count on them under these names.
  deveiceData: '' as SocketReply,
  /** True while the home shows its "mine" tab. */
  meHidden: false,
  screenData: {} as Record<string, unknown>,
  airQualityDetail: false,
  foamDetail: false,
  /** Turns true when the device list may begin to refresh itself. */
  timeTask: false,
})

export const useCleaningStore = defineStore('cleaning', {
  state,
  actions: {
    ...setters<ReturnType<typeof state>>()({
      changeIsJoinOrgan: 'isJoinOrgan',
      changeTabbarHidden: 'tabbarHidden',
      changeStateData: 'stateData',
      changeBuildingId: 'buildingId',
      changeFloor: 'floor',
      changeToiletType: 'toiletType',
      changeTaskData: 'taskData',
      changeDistrictNumber: 'districtNumber',
      changeDeveiceData: 'deveiceData',
      changeMeHidden: 'meHidden',
      changeScreenData: 'screenData',
      openTimeTask: 'timeTask',
    }),
    changeHaveNewMsg(counts: number[]) {
      // The servers may leave a count out.
      this.haveNewMsg = counts.some(count => Number(count) > 0)
    },
    upDataAirQualityDetail(count: number) {
      this.airQualityDetail = count > 0
    },
    upDataFoamDetail(count: number) {
      this.foamDetail = count > 0
    },
  },
})
