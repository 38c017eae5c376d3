import type { Envelope, RequestOptions } from "../../core/http/jxFetch";
import { ONCE, startRequest } from "./request";

/**
 * The methods of the CRM gateway: `gateway.pressFinish({ taskId })`. A line gives the method's key
 * without its "tq-brivo-", whether it reads or writes, and how it takes its fields. Answers are
 * passed on as they come. Start-up must not carry this table: what it reaches loads the file with
 * `import()`.
 */

/** In a field `jsonParam`, beside the method's key, or not at all. */
type Form = "jsonParam" | "flat" | "none";

interface Method {
  key: string;
  form: Form;
  options?: RequestOptions;
}

type GatewayCall = <Data = unknown>(fields?: object) => Promise<Envelope<Data>>;

const read = (key: string, form: Form = "jsonParam"): Method => ({ key, form });
/** Creates, changes or sends something, so it is sent once. */
const write = (key: string, form: Form = "jsonParam"): Method => ({ key, form, options: ONCE });

const quickList = read("potentialUser-quickList");
const formalList = read("customer-list");

const methods = {
  // Staff and departments
  fetchAllStaff: read("staff-getAllStaffList", "none"),
  fetchStaffFromDep: read("staff-getStaffListByDepId", "flat"),
  getCcUserFromCache: read("staff-getStaffById"),
  fetchDepTree: read("dep-getDepTree", "none"),
  getToJoinStaffNum: read("dimissionInherit-toJoinStaffNum", "none"),
  refreshSession: read("login-refreshSession", "flat"),

  // Dictionaries, markets and places
  fetchDictData: read("dict-getCommonDictList", "none"),
  fetchDictDataByType: read("dict-list", "flat"),
  findItemsByTypeId: read("dict-findItemsByTypeId", "flat"),
  fetchItemsByTypeIdAndRem: read("dict-findItemsByTypeIdAndRem", "flat"),
  findDistrictAndStreet: read("dict-findDistrictAndStreet", "flat"),
  getGiftList: read("dict-getGiftList"),
  getPlatformDictList: read("dict-getPlatformDictList"),
  getSysDevType: read("dict-getSysDevType", "none"),
  getPermissionAccount: read("sourceAccount-getPermissionAccount"),
  fetchMarketList: read("market-getMarketDict", "flat"),
  marketEntryPermission: read("market-marketEntryPermission"),
  getBindStallList: read("market-stall-getBindStallList"),
  getShopListBySn: read("shop-getShopListBySn"),
  getLocationByIp: read("position-getIPPositionAddress"),
  savePosition: write("position-savePosition"),

  // Opportunities
  searchPotentialList: quickList,
  quickSearch: quickList,
  fetchBusinessDetail: read("potentialUser-detail", "flat"),
  fetchFollowStat: read("potentialUser-stat"),
  fetchPotentialContactsStat: read("potentialUser-potentialContactsStat"),
  editBusiness: write("potentialUser-savePotentialUser"),
  deleteBusiness: write("potentialUser-delUser", "flat"),
  revertBusiness: write("potentialUser-restoreUser", "flat"),
  mergePotentialUser: write("potentialUser-userMerge", "flat"),
  shareBusiness: write("potentialUser-shareUser"),
  batchShareUser: write("potentialUser-batchShareUser"),
  handoverBusiness: write("potentialUser-joinUser"),
  batchJoinUser: write("potentialUser-batchJoinUser"),
  potentialBatchAssignUser: write("potentialUser-batchAssignUser"),
  phoneBindPotentialUser: write("potentialUser-bindPhone"),
  contactUnbindPotentialUser: write("potentialUser-contactUnbind"),
  genPotentialByCallRecord: write("potentialUser-genPotentialByCallRecord", "flat"),
  postUserToFormal: write("formal-userFormal", "flat"),

  // Public pool
  fetchPublicResourceDetail: read("publicResource-detail", "flat"),
  fetchPublicDistributeStaffs: read("publicResource-distributeStaffs"),
  publicDistributePermission: read("publicResource-distributePermission", "none"),
  publicResourceDistribute: write("publicResource-distribute"),
  publicResourceClaim: write("publicResource-claim", "flat"),
  publicResourceGiveBack: write("publicResource-giveBack", "flat"),
  publicResourceDelete: write("publicResource-delete", "flat"),

  // Follow-up logs
  fetchFollowHistory: read("followLog-followUpLog"),
  postFollow: write("followLog-addFollowUpLog"),
  addFollowUpLogAndUpdateUser: write("followLog-addFollowUpLogAndUpdateUser"),
  picFollowUpWithAI: write("followLog-followUp"),
  genAiFollowContent: write("followLog-genAiFollowContent", "flat"),
  handleStopGen: write("followLog-handleStopGen", "flat"),
  fetchAIEntryPermission: read("ai-aiEntryPermission"),
  getRecognitionResult: read("ai-getRecognitionResult", "flat"),

  // Calls
  callRecordDetail: read("workPhone-callRecordDetail", "flat"),
  bindPrivateNumber: write("privateNumber-bindAxPrivateNumber", "flat"),
  unBindPrivateNumber: write("privateNumber-unBindAxPrivateNumber", "flat"),
  applyVirtualNumber: write("virtualNumber-applyVirtualNumber"),

  // Formal customers
  searchFormalList: formalList,
  fetchFormalList: formalList,
  getCustomerInfo: read("customer-info"),
  getFormalUserBySn: read("customer-getFormalUserBySn"),
  fetchFormalStat: read("customer-stat-getFormalUserCountStat"),
  shareCustomer: write("customer-shareCustomer"),
  batchShareCustomer: write("customer-batchShareCustomer"),
  joinCustomer: write("customer-joinCustomer"),
  batchJoinCustomer: write("customer-batchJoinCustomer"),
  batchToJoinCustomer: write("customer-batchToJoinCustomer"),
  batchAssignUser: write("customer-batchAssignUser"),
  getRecommendProduct: read("customer-serve-getRecommendProduct"),
  fetchFormalHistory: read("customer-serve-log-findFormalUserServeLog"),
  getLastIncompleteCallLogId: read("customer-serve-log-getLastIncompleteCallLogId"),
  setServeValid: write("customer-serve-log-setValid"),
  addCollect: write("interaction-collect"),
  cancelCollect: write("interaction-cancelCollect"),

  // Tasks
  fetchMyTaskList: read("task-myTaskList"),
  fetchDeptTaskStat: read("task-getDeptTaskStat"),
  fetchDeptStaffTaskStat: read("task-getDeptStaffTaskStat"),
  getStaffTaskDetailList: read("task-getStaffTaskDetailList"),
  getOnceTaskDetailCount: read("task-getOnceTaskDetailCount"),
  getTaskRules: read("task-rule-list", "none"),
  pressFinish: write("task-pressFinish"),
  removeTask: write("task-removeTask"),
  taskAssign: write("task-item-assign"),

  // Staff standards, reviews and approvals
  unReachStaffList: read("staffStandard-unReachStaffList"),
  simpleUnReachStaffList: read("staffStandard-simpleUnReachStaffList"),
  fetchUnReacunReachStathStat: read("staffStandard-unReachStat"),
  getStaffShowReview: read("staffStandard-review-getStaffShowReview"),
  initReview: write("staffStandard-review-review"),
  submitReview: write("staffStandard-review-submitReview"),
  urgeReview: write("staffStandard-review-pressReview"),
  addReviewComment: write("staffStandard-review-addComment"),
  getReviewDetail: read("review-getDetail"),
  getStaffLastReview: read("review-getStaffLastReview"),
  getLastCcUsers: read("review-getLastCcUsers", "none"),
  getFormDetail: read("process-getProcessReviewInfo", "flat"),

  // Digital assets, shop inspection and refunds
  digitalAssetCurrentCheck: read("digitalAsset-check-currentCheck"),
  digitalAssetCheckDetail: read("digitalAsset-check-detail"),
  digitalAssetCheckSubmit: write("digitalAsset-check-submit"),
  getCheckConfig: read("digitalAsset-checkConfig-getConfig"),
  parseScreenShortAccount: read("ocr-parseAccount"),
  fetchPatrolConfigList: read("patrol-config-list", "none"),
  savePatrolConfig: write("patrol-config-save"),
  patrolShop: write("patrol-patrolShop"),
  scanRefundEnroll: write("enroll-scanRefundEnroll"),

  // Performance
  depPerformanceSimpleStat: read("performance-stat-depPerformanceSimpleStat"),
  depPerformanceDetStat: read("performance-stat-depPerformanceDetStat"),
  depPerformanceDetStatV2: read("performance-stat-depPerfDetStat"),
  depPerfIncreaseStat: read("performance-stat-depPerfIncreaseStat"),
  findPerformanceClassList: read("performance-stat-findPerformanceClassList", "none"),
  staffCardInfoStat: read("performance-stat-staffCardInfoStat"),
  staffCardPerfStat: read("performance-stat-staffCardPerfStat"),
  staffHomePagePerfStat: read("performance-stat-staffHomePagePerfStat"),
  staffMonthPerformanceStat: read("performance-stat-staffMonthPerformanceStat"),
  staffTodayPerformanceStat: read("performance-stat-staffTodayPerformanceStat", "none"),
  staffPerformanceSimpleStat: read("performance-stat-staffPerformanceSimpleStat"),
  staffPerformanceDetailStat: read("performance-stat-staffPerformanceDetailStat"),
  staffPerformanceDetStat: read("performance-stat-staffPerformanceDetStat"),
  staffPerformanceDetStatV2: read("performance-stat-staffPerfDetStat"),
  staffPerfIncreaseStat: read("performance-stat-staffPerfIncreaseStat"),
  staffPerformanceConsistStat: read("performance-stat-staffPerformanceConsistStat"),
  staffPerformanceTrendStat: read("performance-stat-staffPerformanceTrendStat"),

  // Statistics
  potentialUserGroupStat: read("stat-potentialUserGroupStat"),
  getSellerPotentialOverview: read("stat-sellerPotentialOverview"),
  getCustomerStateList: read("stat-customerStateList"),
  getFollowGroupSimpleStat: read("stat-followGroupSimpleStat"),
  staffSalesDailyStat: read("stat-staffSalesDailyStat"),
  fetchSimpleStatic: read("stat-staffPotentialSimpleChangeStat"),
  fetchStaticCard: read("stat-staffPotentialChangeStat"),
  fetchStaticListByClue: read("stat-staffPotentialChangeStatByCondition"),
  fetchStaticListByStaff: read("stat-staffPotentialChangeDetStat"),
  fetchStaticListByDep: read("stat-depPotentialChangeDetStat"),
} satisfies Record<string, Method>;

const callOf =
  ({ key, form, options }: Method): GatewayCall =>
  (fields) => {
    const apiKey = `tq-brivo-${key}`;
    if (form === "none") return startRequest({ apiKey }, options);
    if (form === "flat") return startRequest({ apiKey, ...fields }, options);
    return startRequest({ apiKey, jsonParam: { ...fields } }, options);
  };

export const gateway = Object.fromEntries(
  Object.entries(methods).map(([name, method]) => [name, callOf(method)]),
) as Record<keyof typeof methods, GatewayCall>;
