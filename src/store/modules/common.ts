import { defineStore } from 'pinia'
import { getStored, store } from '@/platform/storage'
import { setters } from '../setters'
import { loginRecord } from '../session'

/** A way into another page, as the servers offer it to the user. */
export interface MenuTile {
  name?: string | null
  /** Nothing where no page belongs to it yet. */
  url?: string | null
  icon?: string | null
  /** The colour of its square. */
  param?: string | null
  /** How many things wait there. */
  orderCount?: number | null
}

/** A group of the user's menu. */
export interface MenuGroup {
  name?: string
  priceAuth?: number
  orderType?: number
  menuList?: MenuTile[] | null
  /** Unfolded. */
  isShowSub?: boolean
}

/** The user's own record. */
export interface AccountInfo {
  name: string
  mobile: string
  channelNo: string
  agentId?: number
  agentName?: string
  /** 1: bound, to the account of the name beside it. */
  weixinBindFlag: number
  weixinName?: string
  /** 1: the identity is verified. */
  authenticationFlag: number
}

export type Timer = number

const state = () => ({
  isAdmin: false,
  uuid: '',
  userId: loginRecord()?.userId ?? '',
  phone: '',
  /** Turns true when the cleaners of a restroom were saved. */
  updateToilet: false,
  /** 1: devices on the restroom's wall, 0: a place in each cubicle. */
  installType: 0 as number | null,
  airdetectorFlag: 0 as number | string,
  /** The periodic refreshes now running. */
  timers: [] as Timer[],
  /** Whether the user may scan at the current site; unknown until its menu has come. */
  scanPer: undefined as boolean | undefined,
  /** Whose orders the user looks at: those of customers or of agents. Also after a reload. */
  orderType: getStored('orderType') ?? '',
  menuData: [] as MenuGroup[],
  accountInfo: {} as Partial<AccountInfo>,
  isFirstApp: false,
  serviceFlag: 'true' as 'true' | 'false',
  isScanImg: true,

  // No page of ours reads these; whoever adds one may count on them under these names.
  module: '',
  screenHeight: '' as number | '',
  statusHeight: '' as number | '',
  paperSetPer: false,
  agentMessage: '' as Record<string, unknown> | '',
  propertyMessage: '' as Record<string, unknown> | '',
  cleaningMessage: '' as Record<string, unknown> | '',
  isShowAirSet: true,
})

export const useCommonStore = defineStore('common', {
  state,
  getters: {
    isShowPrice: ({ menuData }) => Number(menuData[0]?.priceAuth) === 1,
  },
  actions: {
    ...setters<ReturnType<typeof state>>()({
      changeIsAdmin: 'isAdmin',
      changeUuid: 'uuid',
      changeUseId: 'userId',
      changePhone: 'phone',
      getUpdateToilet: 'updateToilet',
      changeInstallType: 'installType',
      changeAirdetectorFlag: 'airdetectorFlag',
      changeScanPer: 'scanPer',
      setMenuData: 'menuData',
      setFirstApp: 'isFirstApp',
      changeServiceFlag: 'serviceFlag',
      setScanImg: 'isScanImg',
      changeModule: 'module',
      getScreenHeight: 'screenHeight',
      getStatusHeight: 'statusHeight',
      changePaperSetPer: 'paperSetPer',
      reciveAgentMessage: 'agentMessage',
      recivePropertyMessage: 'propertyMessage',
      reciveCleaningMessage: 'cleaningMessage',
      setShowAirSet: 'isShowAirSet',
    }),
    setOrderType(icon: string) {
      this.orderType = icon
      store('orderType', icon)
    },
    /** Other pages find it in the phone's storage. */
    setAccountInfo(account: Partial<AccountInfo>) {
      this.accountInfo = account
      store('accountInfo', account)
    },
    /** Notes a running refresh; callers name themselves behind its id for the reader. */
    changeTimers([id]: [id: Timer, name?: string]) {
      if (!this.timers.includes(id)) this.timers.push(id)
    },
    clearSingleTimer(id: Timer) {
      this.timers = this.timers.filter(timer => timer !== id)
    },
    clearTimer() {
      this.timers = []
    },
  },
})
