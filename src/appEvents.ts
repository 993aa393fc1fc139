// Every message between pages: its name and what it carries.
import type { SiteChoice } from './common/choices'
import type { Site } from './store/modules/property'
import type { CodeCheck } from './utils/scan'

/** A customer has another sales person; inactive: none. */
interface SalerChange {
  sales: true
  active: boolean
  userId: number
  userName: string
  account: string
  site?: undefined
  contract?: undefined
}

declare module './framework/events' {
  interface AppEvents {
    /** The scan page has read a device's code: its check code and the type of the device. */
    sendNo: { no: string; type: string }
    /** The answer to it, on which the scan page opens the device's page. */
    callbakcmsg: CodeCheck & { userType: 'agent' | 'property' | 'operation' | 'cleaner' }
    /** A freshly installed device is being brought into service, and may have newer firmware waiting. */
    checkupdate: { msg: 'done' }
    /** The site for which hours without paper are listed or set. */
    onCheckSite: SiteChoice
    /** A paper dispenser has taken the word to open over Bluetooth. */
    bluetoothOpenLock: true
    /** A gateway has taken a foam machine in. */
    updateConnectFoams: void
    /** An agent works on another site now. */
    siteChange: Site
    /** What an agent keeps of a customer has changed: its sites, or its contracts. */
    siteUpdata: { site?: true; contract?: true } | SalerChange
    /** What is left of the goods that were picked for a lump sum. */
    editCheckSkus: { skuNo: string }[]
    /** What waits behind the entries of an agent's menu may have changed. */
    updateAgentIndex: { msg: '页面更新' }
    /** What the signed-in user sees of themselves has changed. */
    upPage: void
    /** A device's repair records have changed: one was added, or what it was to say has been dropped. */
    updateRecord: { msg: 'haveaddednew' | 'havedeleteone' }
    /** The buildings or floors of the surveyed site may have changed. */
    watchBuildFloor: { msg: true }
    /** A record of the list below has changed. */
    updateList: void
    /** The standby machines of a site have changed; one may have taken the place of a device. */
    updateStandbyList: void
    /** A device has another name or setting: lists that show it look again. */
    refreshList: void
    /** The same of an air detector. */
    airrefreshList: void
  }
}
