// What the phone keeps for the next start, or for a page that opens later: its key and what lies under it.
import type { DeviceDetail } from './components/deviceDetails/record'
import type { Gateway } from './components/gateways/gateway'
import type { SellerAccount } from './components/mall/orders/useViewer'
import type { TaskObj } from './components/tasks/task'
import type { PaidGood } from './pages/common/marketingExpenses/terms/terms'
import type { FoamMachine } from './pages/common/operScan/foam-control/foam'
import type { SurveySite } from './pages/common/siteInvestigation/survey'
import type { Staffed } from './pages/common/workOrder/workedOrder'
import type { AccountInfo } from './store/modules/common'
import type { Receivable } from './store/modules/accountReceivable'
import type { Site } from './store/modules/property'
import type { BuyCompany, CustomerInfo } from './store/modules/shopCart'
import type { LoginRecord } from './store/session'

type Id = number | string

declare module './platform/storage' {
  interface Stored {
    // Who is signed in, and where they work. Pages ask the stores for the session and the current site.
    uuid: string
    loginStorage: LoginRecord
    currentSite: Site & { uuid?: string }
    accountInfo: Partial<AccountInfo>
    /** The account as the lists of those who sell know it. */
    accountType: SellerAccount
    /** The sites of a property company, and the one that its manager has picked. */
    propertySites: Site[]
    siteId: Id
    installType: number | null
    /** The app has been opened before; it outlives the account. */
    firstUse: unknown

    // Devices in hand.
    scanFoam: FoamMachine
    scanGateWay: Gateway
    /** The device whose place a standby is to take. */
    currentDevice: Pick<DeviceDetail, 'snCode' | 'districtId' | 'deviceType'>
    /** The device that is being tested, and its record. */
    scanCode: string
    scanRecordingId: number

    // What the next page is about.
    taskObj: TaskObj & { name?: string }
    checkSite: { uuid: string; site: SurveySite }
    integral: { userId?: Id }
    siteMarketingGoods: PaidGood[]
    currentCooperateOrder: Staffed
    currentReport: { id: Id }
    chooeAccountRecevable: { receivable: Receivable }
    /** The user has a single site, or none. */
    siteCount: boolean

    // The mall.
    orderType: string
    customerInfo: CustomerInfo
    needConfirm: Id
    buyCompany: BuyCompany
  }
}
