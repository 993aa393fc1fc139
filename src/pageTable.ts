// Every page of the app: its path, its title and the settings of its window.
import type { PageEntry, TitleButton } from '@/framework/window'

// Letters behind a title: r pull-down with the system's indicator, R with the app's own, H no title bar,
// B no bounce, W white status-bar text. Behind them what else is special, mostly the button in the title bar.
type Line = [title: string, settings?: string, more?: Partial<PageEntry>]

/**
 * Wraps the button in an object with the key button, so that the result can stand as the third
 * part of a row and be spread into the page's entry. The type of look leaves out text, so the
 * label comes from the first argument. Without a look the spread of undefined adds nothing:
 * button('跳过') gives { button: { text: '跳过' } }. A button may also live by its icon, with an empty
 * text, as on addReport.
 */
const button = (text: string, look?: Omit<TitleButton, 'text'>) => ({ button: { text, ...look } })
/**
 * One object serves all the rows that name it. The spread into the table copies only the outer
 * level, so those pages share the same inner button object: changing its text or colour for one
 * page while the app runs would change it for the others too. A page that needs its own look gets
 * its own call of button, as shopCart does.
 */
const cancel = button('取消', { width: '60px' })
/**
 * The same label as cancel, but with a colour and no width, so the two are not interchangeable: a
 * row that swaps one for the other loses the fixed 60px and gains the black, or the reverse. What
 * a button leaves out stays undefined in its entry.
 */
const blackCancel = button('取消', { color: '#000' })
/**
 * Has a text and nothing else, so size, width and colour are left to whatever draws the title bar.
 * The rows that use it mostly have no letters, and must then write an empty string in the second
 * place, because the button is read from the third.
 */
const save = button('保存')
/**
 * Only the declare row uses this one. The paperSet page under scan has the same label but builds
 * its own button, since it wants 24px and bold; adding these here would change declare as well.
 */
const submit = button('提交')
/**
 * Shared by setBuild and setFloor, the two pages that set up buildings and floors, so that both
 * keep the same label and width.
 */
const edit = button('编辑', { width: '60px' })
/**
 * For pages that confirm a choice: changeReason and selectParts. The button of leaveMessage has
 * the same label but sets a size in rpx and no colour. Lengths are plain strings with their unit,
 * and both px and rpx occur in this table, so code that reads them has to cope with either.
 */
const orangeOk = button('确定', { color: '#F5A62D' })

/**
 * The outer key is a folder, the inner key a page in it, and a path is simply the two joined, so
 * each folder must end with a slash. A row without special settings needs only its title; one with
 * a third part must fill the second, if only with an empty string. The compiler checks the shape
 * of a row but not its letters, as these are a plain string. The check is made with satisfies, not
 * with a type on the constant, because that would widen the keys to string and PagePath below
 * would accept any path. A row needs no built page: loadPage then shows UnbuiltPage.
 */
const folders = {
  'components/': {
    taskItemNew: [''],
  },
  'pages/agent/': {
    index: ['', 'HB'],
  },
  'pages/agent/children/customer/': {
    index: ['客户管理', 'r'],
    searchHome: ['搜索', 'r', cancel],
  },
  'pages/agent/children/customer/children/': {
    billTypes: ['客户账期'],
    chooseCompanys: ['选择服务公司'],
    chooseDate: ['出账日期'],
    chooseGoods: ['大包商品设置', 'r'],
    chooseSaler: ['选择销售人员'],
    chooseServeCompany: ['选择所属负责公司'],
    chooseState: ['站点状态'],
    customerDetails: ['公司详情'],
    firstPageList: ['首页数据显示状态'],
    haveChooseGoods: ['已选商品'],
    setLabel: ['设置标签'],
    setSales: ['设定销售人员'],
    siteDetails: ['站点详情'],
    siteTypes: ['站点类型', 'B'],
  },
  'pages/agent/children/index/': {
    chooseCity: ['选择城市', 'B'],
    selectSite: ['选择站点'],
    selectSiteNew: ['选择站点'],
  },
  'pages/agent/children/index/children/customer/': {
    index: ['客户'],
  },
  'pages/agent/children/index/children/fault/': {
    index: ['运行监控', 'R'],
  },
  'pages/agent/children/index/children/fault/children/': {
    faultList: ['故障详情', 'R'],
  },
  'pages/agent/children/mine/children/': {
    news: ['我的消息', 'R'],
  },
  'pages/agent/children/mine/children/authManage/': {
    auth: ['设置账号'],
    index: ['账号及权限管理'],
  },
  'pages/agent/children/mine/children/editPassword/': {
    index: ['修改密码'],
  },
  'pages/cleaning/': {
    index: ['', 'RH'],
  },
  'pages/cleaning/children/deveice/children/': {
    deviceList: ['设备详情'],
  },
  'pages/cleaning/children/mine/': {
    cleaningSetting: ['设置'],
  },
  'pages/cleaning/children/mine/children/': {
    check: ['我的打卡', 'R'],
    news: ['我的消息', 'R'],
    newsDetails: [''],
    organManage: ['登录站点管理', '', save],
    repair: ['我的报修', 'R'],
    repairDetails: ['报修详情'],
  },
  'pages/cleaning/children/scan/': {
    index: ['设备详情'],
    punchClock: ['打卡'],
  },
  'pages/cleaning/children/scan/children/': {
    fault: ['故障申报'],
    paperSet: ['出纸设定', '', button('提交', { size: '24px', bold: true })],
  },
  'pages/cleaning/children/task/children/': {
    declare: ['申报', '', submit],
  },
  'pages/index/': {
    index: ['', 'H'],
  },
  'pages/login/': {
    joinOrgan: ['加入站点', '', button('跳过')],
    login: ['', 'H'],
    personal: ['个人信息'],
    reLogin: ['修改手机号'],
    serviceDoc: [''],
  },
  'pages/operation/': {
    index: ['运行监控', 'RH'],
  },
  'pages/operation/children/fault/children/': {
    faultList: ['设备详情'],
  },
  'pages/operation/children/mine/': {
    news: ['我的消息'],
    newsDetails: ['消息详情'],
  },
  'pages/property/': {
    index: ['', 'HB'],
  },
  'pages/property/children/index/children/': {
    purchase: ['采购'],
    state: ['场所状态'],
    workOrder: ['工单'],
  },
  'pages/property/children/index/children/cleaners/': {
    addcleaner: ['添加保洁员'],
    check: ['我的打卡'],
    cleanDetails: ['保洁人员详情', '', { opening: 'zoom-fade-out' }],
    index: ['保洁人员'],
    sitToilet: ['添加位置'],
  },
  'pages/property/children/index/children/device/': {
    index: ['设备', 'R'],
  },
  'pages/property/children/index/children/device/children/': {
    deviceList: ['设备'],
  },
  'pages/property/children/index/children/task/': {
    cleaningHandle: ['纸道清理操作'],
    editTaskSet: ['', '', save],
    index: ['我的任务', 'R'],
    jobUation: ['工作评价'],
    person: ['任务实施人员'],
    sitCleaner: [''],
    sitToilet: ['添加位置'],
    taskDetail: ['任务详情', '', { background: '#f2f2f2' }],
    taskSet: ['任务设置'],
  },
  'pages/property/children/mine/children/': {
    news: ['我的消息'],
  },
  'pages/property/children/mine/children/authManage/': {
    auth: ['设置账号'],
    index: ['账号及权限管理'],
  },
  'pages/property/children/mine/children/editPassword/': {
    index: ['修改密码'],
  },
  'pages/property/children/operScan/': {
    index: ['设备操作'],
  },
  'pages/property/children/operScan/children/': {
    fault: ['故障上报'],
  },
  'pages/common/': {
    airDetection: ['空感监测详情', 'R'],
  },
  'pages/common/aboutUs/': {
    aboutUs: ['关于我们'],
  },
  'pages/common/authentication/': {
    guideVideo: ['微信绑定流程'],
    index: ['身份认证'],
  },
  'pages/common/authManage/': {
    addOneUser: ['设置账号'],
    addUser: ['设置账号'],
    chooseDepartment: ['部门'],
    choosePost: ['岗位'],
    editUserInMoreSite: ['设置账号'],
    editUserInOneSite: ['设置账号'],
    index: ['账号及权限管理'],
  },
  'pages/common/bills/': {
    billCustomerDetail: ['账单详情'],
    billDetail: ['账单详情', 'R'],
    billsCustomer: ['客户账单', 'R', button('规则说明', { width: '80px' })],
    chooseCustomer: ['选择客户', 'r'],
    introduce: ['账单规则说明'],
    myBills: ['我的账单'],
    repayment: ['还款记录'],
  },
  'pages/common/bluetoothGateWay/': {
    index: ['蓝牙网关', 'r'],
    selectSite: ['选择站点'],
    siteList: ['选择站点'],
  },
  'pages/common/communication/': {
    communication: ['设备通信记录', 'R'],
  },
  'pages/common/contract/': {
    index: ['合同管理', 'rH'],
  },
  'pages/common/contract/children/': {
    addContract: ['新增合同'],
    contractDetail: ['合同详情'],
    renewContract: ['续签合同'],
    searchContract: ['搜索', 'r', cancel],
    updateResubmit: ['修改再提交'],
  },
  'pages/common/dataStatistics/': {
    chooseCity: ['选择城市', 'B'],
    chooseCompanys: ['选择公司', 'B'],
    deviceData: ['设备数据'],
  },
  'pages/common/device/': {
    index: ['设备', 'B'],
  },
  'pages/common/device/children/': {
    deviceList: ['设备详情', '', { opening: 'zoom-fade-out' }],
  },
  'pages/common/devicesForAgent/': {
    index: ['设备管理'],
  },
  'pages/common/deviceTesting/': {
    deviceTesting: ['设备签章', 'RHW'],
    index: ['设备检测详情'],
    initTestingList: ['设备检测'],
    numberSearch: ['搜索'],
  },
  'pages/common/deviceTesting/components/': {
    deviceLog: ['日志详情', 'R'],
    scanOpen: ['扫码'],
  },
  'pages/common/emergency/': {
    index: ['应急开锁模式'],
  },
  'pages/common/fetchWifi/': {
    fetchWifi: [''],
  },
  'pages/common/handle/': {
    handle: ['我的处理'],
  },
  'pages/common/integral/': {
    exchangeRecords: ['兑换记录', 'R'],
    integral: ['我的积分', 'R'],
    integralDetails: ['积分明细', 'R'],
  },
  'pages/common/marketingExpenses/': {
    customers: ['客户', 'rH'],
    expenses: ['单据', 'rH'],
    index: ['提成'],
    total: ['汇总', 'rH'],
  },
  'pages/common/marketingExpenses/customers/': {
    addCustomer: ['新建客户'],
    auditCustomers: ['审核'],
    cancleCustomers: ['取消'],
    checkGoods: ['已选商品'],
    confirmCustomers: ['确认'],
    customerOrderDetail: ['客户详情'],
    editCustomers: ['驳回修改'],
    marketingGoods: ['商品', 'r'],
    searchCustomer: ['搜索', 'r', cancel],
    siteList: ['客户名称', 'r'],
  },
  'pages/common/marketingExpenses/expenses/': {
    addexpenses: ['新建单据'],
    addRecieveInfo: ['个人收款信息'],
    auditExpenses: ['单据审核'],
    cancelExpenses: ['取消'],
    checkOrders: ['已选择销售订单'],
    companyPayInfo: ['公司收付款信息', 'r'],
    confirmExpenses: ['确认单据'],
    editExpensess: ['驳回修改'],
    expensesDetail: ['单据详情'],
    marketingGoods: ['商品'],
    marketingOrders: ['选择销售订单', 'r'],
    payExpenses: ['单据付款'],
    personalRecieveInfo: ['个人收款信息'],
    searchExpenses: ['搜索', 'r', cancel],
    siteList: ['客户', 'r'],
  },
  'pages/common/marketingExpenses/total/': {
    searchDistrict: ['搜索', 'r', cancel],
  },
  'pages/common/myWallet/': {
    accountDetail: ['', 'HW'],
    changeList: ['', 'RHW'],
    index: ['我的钱包', 'HW'],
  },
  'pages/common/newDevice/': {
    index: ['设备'],
  },
  'pages/common/notice/': {
    news: ['我的消息'],
    newsDetails: ['消息详情'],
  },
  'pages/common/operScan/': {
    'common-scan': ['扫描二维码', 'H'],
    'device-replace': ['扫码换机'],
    index: ['设备操作'],
    'ota-update': ['OTA升级', 'R'],
    'report-question': ['添加问题描述'],
    'report-question-foragent': ['扫码换机'],
    'scan-imgs': ['扫描二维码'],
  },
  'pages/common/operScan/air-control/': {
    'air-control': ['空感扫码操作'],
    'air-replace': ['扫码换机'],
    airDetail: ['设备详情'],
    install: ['空感安装录入'],
    'params-set': ['空感器参数设置'],
  },
  'pages/common/operScan/bluetooth-gateway-control/': {
    addBluetooths: ['设备列表'],
    addFoam: ['已安装设备列表'],
    communication: ['设备通信记录'],
    connectFoams: ['设备管理', 'r'],
    control: ['设备操作'],
    gateWayDetail: ['设备详情'],
    gateWayInstall: ['安装录入'],
    gateWayLogs: ['设备日志'],
    scanAddFoam: ['扫码添加'],
  },
  'pages/common/operScan/changeParts/': {
    changeReason: ['更换原因', '', orangeOk],
    index: ['更换备件'],
    log: ['备件更换记录', 'R'],
  },
  'pages/common/operScan/children/': {
    actionLog: ['设备日志', 'R'],
    bindQrcode: ['绑定二维码'],
    install: ['安装录入'],
    paperSet: ['出纸设定', '', save],
    repairLog: ['维修记录'],
    select: ['设置', '', save],
  },
  'pages/common/operScan/children/device/children/': {
    deviceList: ['设备详情'],
    siteList: ['选择站点', 'RB'],
  },
  'pages/common/operScan/foam-control/': {
    bluetoothGateWay: ['蓝牙网关信息'],
    communication: ['设备通信记录', 'r'],
    foamControl: ['设备操作'],
    foamControlForCustomer: ['设备操作'],
    foamDetail: ['设备详情'],
    foamInstall: ['安装录入'],
    foamLogs: ['设备日志', 'r'],
    outCounter: ['出液计数器'],
    outWaterSet: ['出液设定'],
  },
  'pages/common/operScan/lockMechine/': {
    lockMechine: ['提示信息'],
    lockMechinePay: ['支付订单'],
    order: ['订单详情'],
    payResult: ['付款结果', '', { backButton: false }],
  },
  'pages/common/operScan/paper-device/': {
    timedPaperOutSetting: ['定时出纸设定'],
    timedVoicePlaySetting: ['定时语音播放'],
  },
  'pages/common/order/': {
    chooseAgents: ['选择代理', 'r'],
    chooseCustomers: ['选择客户', 'r'],
    customer: ['客户订单', 'R'],
    deliver: ['发货信息'],
    logisticsDetails: ['物流详情'],
    myAddress: ['我的收货地址'],
    myOrder: ['我的订单', 'R'],
    orderDetails: ['订单详情'],
    orderUpImg: ['上传凭证'],
    setAddress: ['收货地址详情'],
  },
  'pages/common/pager/': {
    detail: ['使用详情', 'R', { opening: 'zoom-fade-out' }],
    foamDetail: ['使用详情'],
    index: ['耗材统计'],
    toiletPaper: ['用纸'],
  },
  'pages/common/paperVolumeCalibration/': {
    index: ['纸量校准'],
  },
  'pages/common/paymentManage/': {
    collectionManage: ['回款管理', 'rH'],
    index: ['回款管理'],
    invoiceApplication: ['开票申请', 'rH'],
    invoiceManage: ['开票管理', 'rH'],
    workFlowSet: ['工作流设置', 'H'],
  },
  'pages/common/paymentManage/collectionManage/': {
    collectionSearch: ['搜索', 'r', blackCancel],
    collectionTargetDaBao: ['回款目标明细', 'r'],
    collectionTargetDetail: ['回款目标明细', 'rH'],
    collectionTargetDetailSearch: ['搜索', 'r', blackCancel],
    collectionTargetSearch: ['搜索', 'r', blackCancel],
    collectionTargetTotal: ['回款目标汇总', 'rH'],
  },
  'pages/common/paymentManage/invoiceApplication/': {
    addInvoiceInfo: ['开票信息'],
    addMakeInvoiceName: ['添加'],
    checkedReceivables: ['已选开票申请详情'],
    chooseAccountsReceivable: ['开票申请'],
    chooseMakeInvoiceName: ['开票物品名称'],
    editInvoiceInfo: ['开票信息'],
    editJinideName: ['录入金蝶客户名称', '', { barColor: '#fff' }],
    invoiceInfoList: ['开票信息'],
    invoiceOtherInfo: ['开票申请'],
    receivableDetail: ['应收单详情'],
    search: ['搜索', 'r', blackCancel],
    searchReceivables: ['搜索', 'r', blackCancel],
  },
  'pages/common/paymentManage/invoiceManage/': {
    invoiceAudit: ['开票申请审核'],
    invoiceCancel: ['取消开票申请'],
    invoiceConfirm: ['开票申请确认'],
    invoiceDetail: ['开票详情'],
    invoiceEdit: ['开票申请'],
    invoiceSearch: ['搜索', 'r', blackCancel],
  },
  'pages/common/paymentManage/workFlowSet/': {
    agentList: ['请选择'],
    userAgentList: ['代理列表'],
    userList: ['选择人员', 'H'],
  },
  'pages/common/powerFaultDevice/': {
    deviceList: ['电池管理', 'r'],
    siteList: ['电池管理', 'r'],
  },
  'pages/common/productInventory/': {
    index: ['产品清单', 'H'],
    productSearch: ['搜索'],
    selectSite: ['选择站点'],
  },
  'pages/common/projectReport/': {
    addReport: ['Velmora资源合作商报备申请', '', button('', { icon: 'share', size: '24px' })],
    index: ['项目报备', 'rH'],
    reportAudit: ['项目报备申请审核'],
    reportConfirm: ['项目报备申请确认'],
    reportDetail: ['项目报备详情'],
    reportSearch: ['搜索', 'r', cancel],
    userList: ['选择人员', 'r'],
  },
  'pages/common/propertyStaff/': {
    addPropertyStaff: ['添加账号'],
    editPropertyStaff: ['设置账号'],
    propertyStaff: ['物业人员'],
  },
  'pages/common/purchase/': {
    activitys: ['活动列表'],
    checkCompany: ['选择销售公司'],
    chooseBuyCompany: ['选择购方公司'],
    daikeOrder: ['选择客户账号'],
    index: ['商品列表', 'R'],
    leaveMessage: ['买家留言', '', button('确定', { size: '32rpx' })],
    myye: ['加盟费余额'],
    orderFinish: ['下单成功'],
    placeOrder: ['结算下单'],
    placeOrderForAgent: ['结算下单'],
    selectSimpleSite: ['站点选择', 'R'],
    selectSite: ['选择站点'],
    shopCart: ['购物车', '', button('清空', { size: '32rpx', width: '140rpx' })],
  },
  'pages/common/repair/': {
    'add-repair-record': ['添加故障现象'],
    'add-resolve-record': ['添加故障点和修理措施'],
    editChooseFaults: ['添加故障现象'],
    index: ['维修记录', 'R'],
    'repair-mange': ['维修管理'],
    'repair-record-detail': ['维修详情'],
    selectFault: ['选择故障现象'],
    selectParts: ['更换备件', '', orangeOk],
    selectSite: ['站点选择'],
  },
  'pages/common/safeCheck/': {
    addSafeCheck: ['新增电池检查记录', 'H'],
    index: ['安全检查', 'rH'],
    safeCheckDetail: ['电池检查记录', 'H'],
    safeCheckSearch: ['搜索', 'r', cancel],
    siteList: ['站点选择'],
  },
  'pages/common/separateBumfMachineSet/': {
    chooseToilet: ['选择卫生间'],
    chooseType: ['出纸禁用时段设置'],
    index: ['分纸器设置'],
  },
  'pages/common/separateBumfMachineSet/components/': {
    noTimeSet: ['出纸禁用时段设置'],
    paperForbiddenTimeSet: ['出纸禁用时段设置', 'RHW'],
    selectSite: ['选择站点', 'RB'],
    siteTimeSet: ['出纸禁用时段设置'],
    toiletTimeSet: ['出纸禁用时段设置'],
  },
  'pages/common/siteInvestigation/': {
    index: ['现场勘测'],
    map: ['选择位置'],
  },
  'pages/common/siteInvestigation/toiletSetup/': {
    index: ['设置卫生间', 'B'],
    selectSite: ['站点选择'],
    setBuild: ['设置楼座', '', edit],
    setFloor: ['设置楼层', '', edit],
  },
  'pages/common/smartSpace/': {
    index: ['智慧空间', 'r'],
    selectSite: ['选择站点'],
    spaceDetail: [''],
  },
  'pages/common/standbyManage/': {
    'add-standby': ['添加备用机'],
    index: ['备用机管理', 'R'],
    'report-question': ['添加问题描述'],
    'report-question-foragent': ['更换备用机'],
    setMemo: ['添加备注'],
    'standby-action-record': ['备用机操作记录', 'R'],
    'standby-list': ['备用机管理', 'R'],
    'standby-replace': ['换一台备用机'],
  },
  'pages/common/systemSetting/': {
    emailSetting: ['账单接收邮箱设置'],
    index: ['设置'],
  },
  'pages/common/systemSetting/specificSetting/': {
    index: ['推送设置'],
    selectSite: ['选择站点'],
    siteSetting: ['站点消息'],
  },
  'pages/common/tavoRepairs/': {
    index: ['报事报修', 'R'],
    workOrderDetails: ['工单详情'],
  },
  'pages/common/tavoRepairs/components/': {
    orderTransact: ['工单处理'],
  },
  'pages/common/toiletPiping/': {
    mangerSet: ['人员设置'],
    toilet: ['设置保洁员'],
    toiletPiping: ['场所管配'],
  },
  'pages/common/upgrade/': {
    index: ['', 'HB', { background: 'transparent', opening: 'fade-in' }],
  },
  'pages/common/userUpload/': {
    reply: ['添加回复'],
    replyList: ['回复用户', 'R'],
    resolve: ['添加处理说明'],
    resolveList: ['处理记录', 'R'],
    userUpload: ['用户上报', 'R'],
  },
  'pages/common/workOrder/': {
    deliveryWorkOrder: ['送货工单', 'rH'],
    index: ['工单管理'],
    installWorkOrder: ['装机工单', 'rH'],
    moveOrder: ['移机工单', 'rH'],
    pickUpWorkOrder: ['取货工单', 'rH'],
    removeWorkOrder: ['撤机工单', 'rH'],
  },
  'pages/common/workOrder/deliveryWorkOrder/': {
    deliveryOrderDetail: ['送货工单详情'],
    deliveryOrderSearch: ['搜索'],
    deliveryOrderSign: ['送货工单签收'],
  },
  'pages/common/workOrder/installWorkOrder/': {
    addInstallApplication: ['客户装机申请'],
    chooseSaleOrders: ['选择销售订单', 'r'],
    endOrder: ['选择结单方式'],
    installOrderSearch: ['搜索', '', blackCancel],
    itemsReturn: ['装机工单结单'],
    noItemsReturn: ['装机工单结单'],
    orderCancel: ['取消客户装机申请'],
    orderDispatch: ['装机工单调度'],
    orderReturnEdit: ['客户装机工单'],
    searchSncode: ['搜索'],
    siteList: ['选择站点'],
    tempApplication: ['客户装机申请'],
    userList: ['选择人员', 'r'],
    warehouseOrderDetail: ['详情'],
    workCooperate: ['装机协同'],
    workOrderAudit: ['装机工单审核'],
    workOrderDetail: ['装机工单详情'],
  },
  'pages/common/workOrder/moveOrder/': {
    addMoveOrder: ['移机申请'],
    checkDevices: ['移机源列表'],
    editMoveOrder: ['移机申请'],
    endOrder: ['移机工单'],
    moveDeviceOrigan: ['选择移机源位置'],
    moveDeviceTarget: ['选择移机至目标位置'],
    moveOrderAudit: ['移机工单审核'],
    moveOrderCancle: ['取消移机申请'],
    moveOrderCooperate: ['移机协同'],
    moveOrderDispathch: ['移机工单调度'],
    searchCheckDevices: ['移机源地址'],
    searchMoveOrder: ['搜索', 'r', cancel],
    searchOriganDevices: ['搜索', '', cancel],
    searchSncode: ['搜索'],
    searchTargetDevices: ['搜索'],
    tempApplication: ['移机申请'],
    workOrderDetail: ['移机工单详情'],
  },
  'pages/common/workOrder/pickUpWorkOrder/': {
    addBackGoods: ['添加撤机物品', '', button('选择', { color: '#000' })],
    addPickUpOrder: ['取货工单'],
    chooseMaterils: ['选择物品'],
    chooseMaterilsMore: ['选择物品'],
    orderPickup: ['取货工单取货'],
    orderStore: ['取货工单入库'],
    pickUpOrderAudit: ['取货工单审核'],
    pickUpOrderCancel: ['取消取货工单'],
    pickUpOrderDetail: ['取货工单详情'],
    pickUpOrderEdit: ['取货工单'],
    pickUpOrderSearch: ['搜索'],
    searchSncode: ['搜索'],
    siteList: ['站点选择'],
  },
  'pages/common/workOrder/removeWorkOrder/': {
    addRemoveOrder: ['撤机申请'],
    endOrder: ['撤机工单结单'],
    orderCancel: ['取消撤机申请'],
    orderDispatch: ['撤机工单调度'],
    orderReturnEdit: ['撤机工单'],
    productList: ['产品清单'],
    productSearch: ['搜索'],
    removeOrderSearch: ['搜索', 'r', cancel],
    searchSncode: ['搜索'],
    siteLists: ['选择站点'],
    workCooperate: ['撤机协同'],
    workOrderAudit: ['撤机工单审核'],
    workOrderDetail: ['撤机工单详情'],
  },
} satisfies Record<string, Record<string, Line>>

/**
 * Takes the type from the object itself, with its literal folder and page names. A row added above
 * is thereby known to the types below without a second list to keep in step, and a row removed
 * makes its path unknown to them.
 */
type Folders = typeof folders
/**
 * Builds the union of all paths in two steps. The mapped type gives each folder the union of its
 * own paths, and the index at the end gathers these into one union. Going folder by folder keeps
 * names with their folder: 'pages/login/' with login gives 'pages/login/login', while joining all
 * folders with all names at once would also allow 'pages/login/shopCart'. The intersection with
 * string is there because keyof may also yield numbers and symbols, and a symbol cannot stand in a
 * template.
 */
type PagePath = { [Folder in keyof Folders]: `${Folder}${keyof Folders[Folder] & string}` }[keyof Folders]

/**
 * Merges the app's paths into the AppPages interface of the framework, so the list is supplied
 * from here and the framework need not name any page. It must stay an interface, as type aliases
 * do not merge, and the module path must lead to the file that declares it. The keys begin with a
 * slash, '/pages/login/login', unlike those of pageTable, so a path in this form must lose its
 * slash before it is looked up there. The value true carries no meaning beyond the key being
 * present. Nothing of this block remains at run time.
 */
declare module './framework/pages' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface AppPages extends Record<`/${PagePath}`, true> {}
}

/**
 * Written like the keys of pageTable, without a slash in front, and also a member of homePages
 * below. openToAll expects the slash, so it matches this page only as '/pages/login/login'. The
 * constant is not checked against PagePath: whoever renames or moves the login page must change it
 * here by hand. It has to stand above homePages, which reads it while the module loads.
 */
export const entryPage = 'pages/login/login'

/**
 * Filled by the loops below while the module loads, so whoever imports it once that is done finds
 * it complete. Keys have no leading slash and no file ending, which is the form loadPage expects:
 * 'pages/login/login' becomes './pages/login/login.vue'. A path that is not in the table gives
 * undefined, so a lookup has to allow for that.
 */
export const pageTable = new Map<string, PageEntry>()
// The type argument widens the table on purpose. Here the exact names no longer matter, and
// without it each folder would have its own object type, with rows typed by the parts they happen
// to have; the second and third part could then not be taken out of every row alike. Folders and
// pages come in the order in which they are written, and the Map keeps that order.
for (const [folder, lines] of Object.entries<Record<string, Line>>(folders)) {
  // A missing second part becomes an empty string, so the tests for letters below can run on every
  // row and all find nothing: the page has a title bar and bounces, its status bar is not white,
  // and it cannot be pulled down. A missing third part stays undefined, which the spread below
  // takes as nothing to add.
  for (const [name, [title, settings = '', more]] of Object.entries(lines)) {
    // H and B switch something off, hence the negations; W switches something on. Case counts, so
    // R and r are different letters, and R wins if a row had both. The third part is spread last
    // and so overrides what the title and letters gave. For example, detail in
    // 'pages/common/pager/' has 'R' and an opening: its entry gets bar true, bounce true,
    // whiteStatus false, pull 'app' and opening 'zoom-fade-out'. With 'RHW', as for changeList,
    // bar is false, whiteStatus true and pull again 'app'. A path set twice would keep only its
    // later entry.
    pageTable.set(folder + name, {
      title,
      bar: !settings.includes('H'),
      bounce: !settings.includes('B'),
      whiteStatus: settings.includes('W'),
      pull: settings.includes('R') ? 'app' : settings.includes('r') ? 'system' : undefined,
      ...more,
    })
  }
}

/** Going back from these leaves the app; from any other first page it leads home. */
export const homePages = new Set([
  entryPage,
  'pages/index/index',
  'pages/cleaning/index',
  'pages/common/emergency/index',
])

/** Pages that need nobody signed in. */
export const openToAll = /^\/pages\/(login\/|common\/emergency\/)/
