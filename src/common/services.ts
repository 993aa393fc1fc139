// Where every endpoint is: `service` by the name of its group and key, `direct` by the words of its path.
import { GLOBAL } from './config'

// A controller's path with the names of its endpoints, or one endpoint's name with its whole path. "!" stands behind
// those that change something when they are asked by GET.
type Paths = Record<string, string>
/**
 * Takes the mark off a name for the compiler, as known() does at run time: 'deleteMessage!'
 * becomes 'deleteMessage', and a name without the mark stays as it is. The two have to agree, or
 * the compiler would offer names that the tables lack.
 */
type Name<Word extends string> = Word extends `${infer Text}!` ? Text : Word
/**
 * Splits a list at its spaces into a union of names: 'getDuty addDuty' first puts getDuty into
 * Found, then meets the last word, which has no space behind it, and ends as 'getDuty' |
 * 'addDuty'. Carrying the union along in Found keeps the recursion in tail position, which
 * TypeScript follows much deeper than a nested one, so long lists still resolve. Exactly one space
 * may stand between two names: a second would yield an empty name, here as in the split at run
 * time.
 */
type Words<Text extends string, Found = never> = Text extends `${infer Word} ${infer Rest}`
  ? Words<Rest, Found | Name<Word>>
  : Found | Name<Text>
/**
 * The names that a group offers. A misspelt one is a compile error rather than an undefined
 * address in a request.
 */
type Addresses<Group extends Paths> = {
  /**
   * A key with a leading slash vanishes and the names in its list take its place; any other key
   * stays as the name of its one endpoint. In menus, getDistrictMenuList comes from a list and
   * getMyDistrictId from its own key. Only names from lists lose the mark here, so with a single
   * endpoint it belongs behind the path, as in paperDetection, not behind the key.
   */
  readonly [Key in keyof Group as Key extends `/${string}` ? Words<Group[Key]> : Key]: string
}
/**
 * Groups stay apart, so the same endpoint name may occur in several: repair, device and standby
 * each have a createRepairProblem with a path of its own.
 */
type Table<Groups extends Record<string, Paths>> = { readonly [Name in keyof Groups]: Addresses<Groups[Name]> }

/**
 * Filled while the tables below are built, so it has to be declared above the first call of at().
 * It holds whole addresses, with the server and without the mark, and is matched exactly: isChange
 * needs the address as the tables have it, for one with a query behind it is not found. An address
 * listed in several groups is one entry here, and a mark in one of them counts for all.
 */
const changes = new Set<string>()
/** Whether a GET to this address changes something. */
export const isChange = (address: string) => changes.has(address)

/**
 * Builds one server's tables from the short notation and notes the marked addresses on the way.
 * The const type parameter makes the compiler keep each list as its literal text; from a mere
 * string, Words could not tell the names, and misspelt ones would pass. The server goes in front
 * of the path unaltered, so the slash between them has to come from the path.
 */
function at<const Groups extends Record<string, Paths>>(server: string, groups: Groups): Table<Groups> {
  // Makes one pair of name and address for Object.fromEntries. With a list the mark arrives twice,
  // behind the name and behind the path; with a single endpoint it is behind the path alone.
  const known = (name: string, path: string) => {
    // The mark must not reach the server: '/agent/' with 'deleteManagePeople!' gives an address
    // that ends in '/agent/deleteManagePeople'. Only the first exclamation mark is removed, so a
    // path can hold no more than this one.
    const address = server + path.replace('!', '')
    // Tests the path as written, since the address has lost its mark by now, but stores the
    // address, which is what callers have in hand.
    if (path.endsWith('!')) changes.add(address)
    // With the mark left on, the endpoint would be kept under 'deleteMessage!' while its type says
    // deleteMessage, and reading it would give undefined.
    return [name.replace('!', ''), address]
  }
  // Turns one entry of a group into a list of pairs. '/my/' with 'getDuty addDuty' gives two, with
  // the paths '/my/getDuty' and '/my/addDuty'; the key is put in front as it is, so it has to end
  // with a slash. A single endpoint gives one pair, still wrapped in a list, because flatMap takes
  // one level away and would otherwise tear the pair into two loose strings.
  const addresses = ([key, paths]: [string, string]) =>
    key.startsWith('/') ? paths.split(' ').map(name => known(name, key + name)) : [known(key, paths)]
  // All controllers of a group end in one flat record, so their endpoint names must differ: of two
  // alike the later replaces the earlier without an error. In device, airSetDiviceName keeps its
  // address apart from setDiviceName, which belongs to '/hardware/'.
  const group = (paths: Paths) => Object.fromEntries(Object.entries(paths).flatMap(addresses))
  // Object.fromEntries knows nothing of the single names, so the cast states them, unchecked:
  // whoever changes how a name is formed at run time has to change Name, Words and Addresses
  // alike.
  return Object.fromEntries(Object.entries(groups).map(([name, paths]) => [name, group(paths)])) as Table<Groups>
}

/**
 * A group may gather several controllers, and a controller may be spread over several groups:
 * '/userManagement/' is found in authManage, userManagement and menus. The server's address is
 * read once, when this module loads; a later change of GLOBAL.serverSrc does not reach the
 * finished strings.
 */
const business = at(GLOBAL.serverSrc, {
  repair: {
    '/equipmentRepair/':
      'createRepairProblem! getEquipmentRepairList deleteProblemImage! problemImageUpload updateRepairProblem deleteRepairRecord! deleteRepairRecordImage! repairRecordImageUpload updateRepairRecord getEquipmentRepairById createRepairRecord! deleteProblemDesc! findAllDistrict statisState getFirstFaultInfo getSecondFaultById getDisplayFaultSort getFaultSortLevel',
  },
  common: {
    '/agent/': 'selectCitys selectCitysByFirstLetter',
    '/district/': 'checkTodayStatisticsLog',
    '/hardware/': 'scannByCheckCode',
    '/toilet/': 'queryToilettypeByBuildingId',
    '/userProtocol/': 'getContent',
    '/': 'alYunVerify',
  },
  district: {
    '/district/': 'findOneById queryDistrictById firstPageList setFirstPage',
  },
  authManage: {
    '/userManagement/': 'getManagementPersonnel',
    '/agent/': 'deleteManagePeople!',
  },
  userManagement: {
    '/userManagement/': 'getMyMenuPushState updatePushState',
  },
  news: {
    '/myMessage/': 'findAllDistrict statisMessageCount messageList deleteMessage!',
  },
  member: {
    '/app/': 'smsSend login accountType registerOrUpdate existOrgan uploadHeadImage updateHeadImage updateMobile',
    '/my/':
      'baseInfo getHeadInfo getWeiXinBindCode unBindWeiXin! idcardFrontUpload idcardBackUpload setUserIdcard! accountInfo getDeviceAuth',
    '/myMenu/': 'queryMyUserMenu',
  },
  device: {
    '/devicReplace/': 'createRepairProblem! updateRepairProblem getSnCodeByCheckCode replaceDevice!',
    '/hardwareLog/': 'queryByPage',
    '/hardwareClearLog/':
      'hardwareClearLogList gethardwareClearLog hardwareCleanLogPicUpload sethardwareClearLog deletehardwareCleanLogPic! getClearParam',
    '/hardware/':
      'projectModelSet setPaperOutMode! notRfidLenthSet agentCleanRfidStatis getAppDeviceMode agentBuildToFloor agnetFloorToHard setDiviceName findHardwareListBySnCode timerVoiceSet timerPaperOutSet getPaperOutSet',
    '/maintain/':
      'findAllDistrict selectDistricts findBuildByDistrictId findFloorByBuildId findToiletByBuild installAirToilet',
    '/toiletAirQualityDetail/': 'queryDevSetInfo updateSet',
    airSetDiviceName: '/toiletAirQualityDetail/setDiviceName',
  },
  ota: {
    '/ota/': 'listByPage upgrade',
  },
  airQuality: {
    '/toiletAirQualityDetail/':
      'command! airReplace shock! voiceSend! muteSet airqualityTaskFinishParams appShockTimeInterval pilotLightSet',
  },
  standby: {
    '/hardBack/':
      'addScanCheckCode addHardBack! createRepairProblem! deleteProblemImage! problemImageUpload recovery! returnRepair! updateRepairProblem replaceScanCheckCode replaceHardBack! delete! updateMemo',
    '/districtHardwareBack/':
      'queryDistrictHardwareBackCountByAgentId queryDistrictHardwareBackList queryDistrictHardwareBackListBySncode',
    '/maintain/': 'checkHardBack checkHardBackReFa',
    queryHBListByDId: '/districtHardwareBack/queryHardwareBackListByDistrictId',
    queryDistrictHBByDId: '/districtHardwareBack/queryDistrictHardwareBackByDistrictId',
  },
  integral: {
    '/point/': 'queryPointGoodsList queryPointUse insertPointUse getAssignemntType getdutyPoint checkRedeemCode',
    '/my/': 'getUnclaimedUserPoint',
    '/customerManagement/': 'pointOn pointOff',
  },
  cleaner: {
    '/my/': 'getDuty addDuty',
  },
  agent: {
    '/customerManagement/': 'districtLableList getNewSales addDistrictNew',
    '/firstPage/': 'queryStatisticByAgentId',
    '/newInterface/': 'getSales getAgents getFloorFirstName',
  },
  menus: {
    '/myMenu/': 'queryMyUserMenuCheck resetMyUserMenuCheck',
    '/userManagement/': 'getAgentManageDistrict getDistrictMenuList',
    getMyDistrictId: '/userManagement/getManageMenuByPhoneAndDistrictId',
    getDistrictsByPhone: '/userManagement/getManageDistrictsByPhone',
  },
  accessory: {
    '/accessory/': 'accessoryMap accessoryUseLogList addAccessoryUseLog setChipCode getChangeType',
  },
  siteSurvey: {
    '/siteSurvey/': 'selectDistricts',
  },
  appErrorLog: {
    '/appErrorLog/': 'saveAppErrorLog',
  },
  lockMechine: {
    '/illegalUsePaperOrder/': 'queryBySnCode',
  },
  deviceStamp: {
    '/detection/':
      'queryDetectionRecording deleteDetectionRecording! detectionPicUpload addDetectionRecording! getDetectionRecording setDetectionPointState checkDetectionRecording! sendDetectionRecording deleteDetectionPic!',
    scanCode: '/hardware/baseInfo',
    paperDetection: '/hardware/command!',
    getSignLog: '/hardwareLog/signLog',
  },
  eventRepairs: {
    '/eventRepair/':
      'statistics pageList lookDetailById cancel cancellation complete evaluate eventRepairPic deleteFile',
  },
  separateBumfMachineSet: {
    '/paperOutTask/': 'listByPage delete queryToiletByDistrict batchToiletTaskAdd districtAdd update',
  },
  longRangeUnlocking: {
    '/customerManagement/': 'lockOn lockOff',
  },
  customerManagement: {
    '/customerManagement/': 'selectDistrictAttribute',
  },
  battery: {
    '/battery/': 'selectDistrictsWithBattery selectHardwareWithBattery',
  },
  statisticAuthority: {
    '/statisticAuthority/': 'getArea getAgent getHardwareCountByAgent getHardwareCountByArea',
  },
  dropDown: {
    '/dropDown/': 'selectAllAgentByChannelNo selectAgentDept selectPostByDept selectMaterielIndexType',
  },
})

/**
 * Where two controllers share an endpoint name, one of them has an entry of its own. In order,
 * delete is that of '/mallShippingAddress/', while deleteOrder leads to '/mallGoodsOrder/delete';
 * in bills, queryBillDetail is that of '/myBill/' and cqueryBillDetail that of '/customBill/'.
 * Mixing them up compiles, since all are strings. The key of such an entry is free, but the path
 * is sent as written: invoiceInfo offers addOrUpDate and asks for '/invoiceInfo/addOrUpdate'.
 */
const mall = at(GLOBAL.ecServerSrc, {
  purchase: {
    '/mallSpuInfo/': 'mallSpuInfoPage mallSkuInfoPage packageSkuPage',
    '/mallPaymentType/': 'getPayMethod queryBalance getAgentPayMethod',
    '/mallGoodsOrder/':
      'aliPay offlinePay monthPay balancePay selectDistrict selectCustomer beforehandOrder profitBalancePay activityBalancePay getServiceCompany getDefaultServiceCompany getBuyCompany',
    '/mallGoodsShopping/':
      'queryMallGoodsShopping addMallGoodsShopping deleteMallGoodsShoppingAll deleteMallGoodsShopping! changeMallGoodsShoppingAmount checkSkuListStatus',
    '/discount/': 'returnActivitysByOrder',
    '/myMenu/': 'queryMyUserMenu',
    checkPurchase: '/mallGoodsShopping/checkOnlinePurchaseStatus',
  },
  bills: {
    '/mallBillMail/': 'addMail againVerification! delete! queryMailS',
    '/myBill/':
      'queryBill alipay confirmBill! queryBillDetail queryBillState getPayMethod paidRecord offlinePay offPayInfoByReId',
    '/customBill/': 'billStatis queryProperty propertyBillPage queryPropertyNew',
    cqueryBillDetail: '/customBill/queryBillDetail',
  },
  order: {
    '/agentOrder/':
      'queryAgent queryProperty agentOrderStatis propertyOrderStatis orderPage propertyOrderPage beforehandOrderPage mallGoodOrderSubmitCertificate queryAgentNew queryPropertyNew',
    '/mallGoodsOrder/':
      'myOrderPage orderDetail cancel! confirmWarehouseOut! confirmReceipt! confirmSign! startDelivery! aliPayAgain! createOrder offlinePayAgain! myBeforehandOrderPage beforehandOrderConfirm! beforehandOrderDelete! queryLastBeforehandOrder',
    '/mallLogistics/':
      'lookLogistics queryDelivery queryLogisticsCompany logisticsImageUpload deleteImage! verificationOrderNo createLogisticsOrderNo lookLogisticPic',
    '/mallShippingAddress/': 'addOrUpdate getOrderAddress delete selectProvinceAdd selectCityAddByProvince',
    '/weiXin/': 'unifiedorder',
    deleteOrder: '/mallGoodsOrder/delete!',
  },
  discount: {
    '/discount/': 'getActivitys returnDiscountMoney returnActivitysByOrder',
  },
  myWallet: {
    '/account/': 'selectAgentCity getAccountInfo getBalanceDetails getProfitDetails getActivityDetails',
  },
  foam: {
    '/foamDevice/':
      'setDiviceName queryPage getSimpleHardInfo getBuildToFloor getStatisStatus getFloorToHard install command! detailBySnCode transudateSet transudateCounterSetMax transudateCounterSet logByPage getGateWayBySnCode reConnect! remove! networkParamsSet bluetoothParamsSet',
    '/device/': 'findDeviceBySnCode',
  },
  gateWay: {
    '/gateWay/':
      'scanBySn detailBySnCode command! install foamDeviceManage logByPage unNetWorkFoamDevices foamDeviceConnectGateWay scanFoamDevices! getScanFoamDevices gateWayDeviceManage',
  },
  dropDown2: {
    '/dropDown/':
      'selectMaterielIndexType selectMaterielName getInWarehouseDropDown selectDistrictReportAuditUser userPageList',
  },
  customer: {
    '/customer/': 'managementPageList',
  },
  invoice: {
    '/invoice/':
      'invoiceCustomerPageList receivableOrderPage invocieList transferOrderVerify addOrUpDate invoiceApplyPageList lookDetails audit confirm cancelReason cancel toDoCount getInvoiceNameAndNorms addInvoiceNameAndNorms deleteInvoiceNameAndNorms!',
  },
  invoiceInfo: {
    '/invoiceInfo/': 'delete updateJinDieInfo',
    addOrUpDate: '/invoiceInfo/addOrUpdate',
  },
  workFlowSet: {
    '/workFlowSet/': 'getWorkFlowByAgentId update',
    '/agentUser/': 'queryList',
  },
  salerRepayment: {
    '/salerRepayment/':
      'salerRepaymentStatistics salerRepaymentPage salerRepaymentCustomerStatisticsPage salerRepaymentBillPage salerRepaymentCustomerOrderPage isSalerCheck salerRepaymentCustomerStatistics selectBillType',
  },
  installOrder: {
    '/installOrder/':
      'applyPageList addOrUpDate audit cancelReason cancel dispatch installAndCooperate finishAndSubmit getBackDetails pickUpAndSubmit lookDetails getWorkOrderCount customerOrderPage handOrScanSnCode tempSave',
    '/installDictionary/': 'deviceType installPosition installMaterial consumablesType',
    '/agentUser/': 'queryPageZandF',
    '/uploadFile/': 'orderCertificate deleteOrderCertificate! deliverCertificate deleteDeliverCertificate!',
    '/warehouseOutAndIn/': 'lookOutDetail lookInDetail lookAallocationDetail',
  },
  deliveryOrder: {
    '/delivery/': 'deliveryListByPage deliveryOrderDetails deliveryScan deliveryReceipt deliveryOrderScheduleCount',
  },
  pickupOrder: {
    '/pickup/':
      'pickupListByPage pickupScan pickupReceipt pickupInWarehouse pickupInWarehouseConfirm pickupOrderScheduleCount pickupDetailByNo handOrScanSnCode batchAdd getBackDetailsByDistrictId pickUpSubmit cancelPickupOrder getCancelReasonList auditPickup getMaterielBySnCode withdradFinish',
  },
  customerProduct: {
    '/customerProduct/': 'query getBackDetailsByNo',
  },
  batteryInspection: {
    '/batteryInspection/': 'pageList lookDetails add checkSnCode',
  },
  districtReportPre: {
    '/districtReportPre/':
      'districtReportListByPage districtReportScan districtReportSubmit districtReportAudit districtReportDistribution',
  },
  withdrawOrder: {
    '/withdrawOrder/':
      'applyPageList addOrUpDate queryCustomerListCount audit cancelReason cancel dispatch withdrawAndCooperate lookDetails',
  },
  marketingCustermer: {
    '/marketingCustermer/':
      'applyPageList addOrUpDate spuPageList audit confirm cancelReason cancel lookDetails getWorkOrderCount',
    '/customer/': 'districtPageList',
  },
  contract: {
    '/contract/':
      'pageList add companyList propertyList detail audit update stop stopReasonDict uploadFile uploadFileBase64 todoCount renew',
    del: '/contract/delete',
  },
  marketingExpenses: {
    '/marketingOrder/':
      'marketingOrderListByPage marketingCuntomerListByPage marketingMallOrderListByPage getTheoryAmountByMarketingGoodsDetails getPaymentByActualAmount marketingOrderSubmit marketingOrderScan getTotalTheoryAmount cancelMarketingOrder auditMarketingOrder comfirmMarketingOrder financeAuditMarketingOrder',
    '/companyPaymentAccount/': 'companyPaymentAccountListByPage',
    '/userAccount/': 'userAccountListByPage userAccountDelete! userAccountAdd',
  },
  marketingBill: {
    '/marketingBill/': 'summary pageList',
  },
  moveOrder: {
    '/relocationOrder/':
      'applyPageList tempSave addOrUpDate deviceList queryTartarPosition audit cancelReason cancel lookDetails dispatch relocationAndCooperate finish',
  },
})

/**
 * The spread is shallow: of a group named in both tables only the mall's would remain, not a union
 * of the two. No name is in both now; the mall's '/dropDown/' list goes by dropDown2, beside the
 * business server's dropDown.
 */
export const service = { ...business, ...mall }

/**
 * Here each group has a single controller and is named like its path, letter case included:
 * direct.my.dutyList ends in '/my/dutyList'. Only root stands for the bare '/', so
 * direct.root.myHandle ends in '/myHandle'. A group may share its name with one in service and
 * still hold other endpoints: contract is on the business server here and on the mall's there. One
 * address may also be in both: direct.hardware.command equals service.deviceStamp.paperDetection.
 */
const directBusiness = at(GLOBAL.serverSrc, {
  root: { '/': 'auditReason getContractDetails getMyMarks myHandle submitAudit' },
  agent: {
    '/agent/':
      'addPermissions getBasePermissions getManagementPersonnel getMenuList queryFoamUseLogBySncode queryUserUseDetailBySncode selectDefaultDistrict selectDistricts selectDistrictsToPush selectSite updatePassword updatePermissions',
  },
  app: { '/app/': 'addAppSystemInfo addOrgan! delOrgan! logOut! queryOrgans saveOrgan!' },
  AppLog: { '/AppLog/': 'queryPaperUseLogBySncode' },
  assignment: {
    '/assignment/':
      'TestPushPostONline assignmentCountByState checkAssignment deleteAssignment! finishAssignment getAssignmentById getAssignmentType insertAssignment queryAssignment queryAssignmentByProperty queryAssignmentObject queryAssignmentType queryBuildingByDistrictId queryFloorsByBuildings queryToiletsByAssignment',
  },
  contract: { '/contract/': 'addContract! contractImageUpload delete! deleteContractImage! submitAudit!' },
  customerManagement: {
    '/customerManagement/':
      'addProperyt deleteDistrict deleteProperyt getPropertyInfo getSales offDistrict onDistrict updateDistrict updateProperyt',
  },
  district: { '/district/': 'findH5UrlById queryDistrictByUser' },
  firstPage: { '/firstPage/': 'queryAppLog queryStatisticInfo' },
  hardware: {
    '/hardware/':
      'bindingCheckCode bjFloorMap bjToiletList bluetoothLogAdd checkBind checkUpgrade command! detailBySnCode getBJBuildToFloor getBJFloorToHard getBJSimpleHardInfo getBJStatisStatus getBuildToFloor getFloorToHard getPaperSet getSimpleHardInfo getStatisStatus handPaperSet paperClean! paperSet queryHardBySnCode queryHardware queryKongGanBySnCode rfidLenthSet snCodePermission statisHardwareStatus upgrade',
  },
  hardwareLog: { '/hardwareLog/': 'socketLogByPage' },
  kevra: { '/kevra/': 'kevraDevControl kevraGroupList queryDevByType' },
  maintain: {
    '/maintain/':
      'checkDistance checkDownState downCommand! findDistrictByProperyId findPositionsByToiletId getInstall updatePositions',
  },
  maintenanceAssignment: {
    '/maintenanceAssignment/':
      'addMaintenanceAssignment queryMaintenanceAssignmentByAgent queryMaintenanceAssignmentDetail updateMaintenanceAssignment!',
  },
  my: { '/my/': 'cleaningLogout! dutyList getUserByIds lookMessage! messageList queryUserByPropertyAssignmentParamId' },
  myMessage: { '/myMessage/': 'messageCount' },
  point: { '/point/': 'queryMyPoint queryPointByUser queryPointLog' },
  property: {
    '/property/':
      'addCleaning addPermissions auditCleaning buildMap deleteCleaning deleteManagePeople! detailPosition floorMap getBasePermissions getCleaningInfo getConsumableTypeByDistrictId getManagementPersonnel getMembers getMenuList getPermissions hardwareList queryBuildByDistrictId queryDistrictByPropertyId queryFloorByCurBuilding queryFloorToilet queryStatisticsPropertyLog saveClearingToilets statisHardware statisToiletStatus toiletMap updatePassword updatePermissions',
  },
  PropertyAssignmentParam: {
    '/PropertyAssignmentParam/':
      'addPropertyAssignmentParam announcePropertyAssignmentParam deletePropertyAssignmentParam getToiletByIds queryPropertyAssignmentParamList',
  },
  report: { '/report/': 'insertHandleOrReplyByReportId listByPage queryHandleOrReplyByReportId queryReportById' },
  siteSurvey: {
    '/siteSurvey/':
      'addBuilding addFloor addToilet! deleteBuilding deleteContractImage! deleteFloor deleteToilet getBuildToFloor getFloorToToilet imageUpload selectDistrict updateBuilding updateBuildingCoordinate updateToilet',
  },
  toilet: {
    '/toilet/':
      'clearToiletUserByBuildingId! detailPosition getManageUser queryBuildingPositions queryFloorToilet queryToiletByDistrictAndManage queryToiletByProperty queryToiletGroupByuserId queryToiletManageById queryToiletUser saveClearingUsersByToilet statisStatus',
  },
  toiletAirQualityDetail: {
    '/toiletAirQualityDetail/': 'findDevByNo getBuildToFloor getFloorToDevice getStatisStatus queryPolyline',
  },
  userManagement: {
    '/userManagement/':
      'addPermissions addPermissionsByAgent batchUpdatePushStateByDistrictId! deleteManagePeople! getBasePermissions getPermissions getProperBasePermissions getProperUserPermissions getPushStateByDistrictId isExistPhone propertyUserList updatePermissions updateProperytPermissions',
  },
  version: { '/version/': 'upgradeCheck' },
})

const directMall = at(GLOBAL.ecServerSrc, {
  foamDevice: { '/foamDevice/': 'scanBySn' },
})

/**
 * As with service, a group named in both parts would be replaced whole by the mall's. By now all
 * four tables are built and their marks noted, so isChange answers for addresses from service and
 * direct alike.
 */
export const direct = { ...directBusiness, ...directMall }
