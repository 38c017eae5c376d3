/*
 * Turns a table of keys into functions, each of which sends one gateway method. `read` and `write`
 * bind a sender, a key and a form through `call`; nothing is sent until the resulting function is
 * called with its fields. Both senders come from `withoutSession`, and the difference between them
 * is that a write goes out once. Neither the fields nor the answers are checked here, so a wrong
 * key or form shows up only when the method is called.
 */
import type { Envelope } from "@/core/http/jxFetch";
import { type Send, startRequest, withoutSession } from "./request";

// The methods of the CRM gateway, one line for each: its name here, its key without the "tq-brivo-"
// in front, whether it reads or writes, and how it takes its fields. Answers are passed on as they
// come. Keep this table out of start-up: code that runs then loads the file with `import()`.

/** Where the fields go: into `jsonParam`, beside the method's key, or nowhere. */
type Form = "jsonParam" | "flat" | "none";

/**
 * Given the fields `{ id: 3 }`, the key "dict-list" with "flat" sends `{ apiKey:
 * "tq-brivo-dict-list", id: 3 }`. With the default form the same fields would go as `{ apiKey:
 * "tq-brivo-dict-list", jsonParam: { id: 3 } }`.
 */
function call(send: Send, key: string, form: Form) {
  const apiKey = `tq-brivo-${key}`;
  // `Data` is the caller's own claim about the answer and is never verified. Left out, it is
  // `unknown`, which makes the caller narrow the data before using it.
  return <Data = unknown>(fields?: object): Promise<Envelope<Data>> => {
    // Fields given to such a method are dropped without an error. If a method starts to take
    // fields, its form in the table has to change as well.
    if (form === "none") return startRequest(send, { apiKey });
    // The fields are spread after the key, so they must not contain an `apiKey` of their own: it
    // would replace the method's.
    if (form === "flat") return startRequest(send, { apiKey, ...fields });
    // Without fields, `jsonParam` is still sent, as an empty object. The spread also copies the
    // top level, so the caller's own object isn't the one handed on.
    return startRequest(send, { apiKey, jsonParam: { ...fields } });
  };
}

/**
 * The key doesn't tell whether a method is a read: `followLog-followUp` is a write and
 * `encrypt-decryptMobile` a read. Decide by whether sending it twice would do harm.
 */
export const read = (key: string, form: Form = "jsonParam") =>
  call(withoutSession.readFrom, key, form);
/** Creates, changes or sends something, so it is sent once. */
const write = (key: string, form: Form = "jsonParam") => call(withoutSession.writeOnce, key, form);

// Staff and departments
export const fetchAllStaff = read("staff-getAllStaffList", "none");
/**
 * The form belongs to the single method, not to its group: this one is flat, while the next, with
 * the same `staff-` prefix, takes `jsonParam`. Don't copy it from a neighbour.
 */
export const fetchStaffFromDep = read("staff-getStaffListByDepId", "flat");
export const getCcUserFromCache = read("staff-getStaffById");
export const fetchDepTree = read("dep-getDepTree", "none");
export const fetchResignationList = read("dimissionInherit-list");
export const getToJoinStaffNum = read("dimissionInherit-toJoinStaffNum", "none");
/**
 * Listed as a read, so it isn't bound to a single sending as the writes are.
 */
export const refreshSession = read("login-refreshSession", "flat");

// Dictionaries, markets and places
export const fetchDictData = read("dict-getCommonDictList", "none");
export const fetchDictDataByType = read("dict-list", "flat");
export const findItemsByTypeId = read("dict-findItemsByTypeId", "flat");
export const fetchItemsByTypeIdAndRem = read("dict-findItemsByTypeIdAndRem", "flat");
export const findDistrictAndStreet = read("dict-findDistrictAndStreet", "flat");
/**
 * The dictionary methods above take their fields flat; this one and the next wrap them in
 * `jsonParam`, despite the shared `dict-` prefix.
 */
export const getGiftList = read("dict-getGiftList");
export const getPlatformDictList = read("dict-getPlatformDictList");
export const getSysDevType = read("dict-getSysDevType", "none");
export const getPermissionAccount = read("sourceAccount-getPermissionAccount");
export const fetchMarketList = read("market-getMarketDict", "flat");
export const marketEntryPermission = read("market-marketEntryPermission");
export const getBindStallList = read("market-stall-getBindStallList");
export const getShopListBySn = read("shop-getShopListBySn");
export const getLocationByIp = read("position-getIPPositionAddress");
/**
 * The one write in this group, so it is the one call here that goes out once.
 */
export const savePosition = write("position-savePosition");

// Markets, their floors and stalls
export const getPermissionCity = read("market-permission-getPermissionCity", "none");
export const getPermissionMarket = read("market-permission-getPermissionMarket");
export const getPermissionMarketWithPatrol = read(
  "market-permission-getPermissionMarketWithPatrol",
);
export const fetchMarketDetail = read("market-getMarketDetail");
export const getMarketStat = read("market-stat-getMarketStat");
export const cityMarketStallStat = read("market-stat-cityMarketStallStat");
export const getMarketFloorInfo = read("market-floor-getMarketFloorInfo");
export const getMarketFloorList = read("market-floor-getMarketFloorList");
export const getFloorList = read("market-stall-getFloorList");
export const getMarketStallStat = read("market-stall-getMarketStallStat");
export const getStallList = read("market-stall-getStallList");
export const getStallDetail = read("market-stall-getStallDetail");
export const getDepOpStallIds = read("market-stall-log-getDepOpStallIds");
/**
 * The headings don't follow the key prefixes: this key belongs to `customer-serve-log-`, like
 * several under the formal customers. Search by the whole key before adding a line, to avoid a
 * second entry.
 */
export const getLastServeDate = read("customer-serve-log-getLastServeDate");
export const errorCorrectDetail = read("market-stall-errorCorrectDetail");
export const fetchApproveList = read("market-stall-approveList");
export const getApproveNum = read("market-stall-toApproveNum");
/**
 * The group's reads end here and its writes begin. A line moved across this border needs its
 * `read` or `write` checked, as its position has no effect.
 */
export const updateMarketInfo = write("market-update");
export const uploadPlanarPic = write("market-floor-uploadPlanarPic");
export const addStall = write("market-stall-add");
export const updateStall = write("market-stall-update");
export const stallRegister = write("market-stall-stallRegister");
export const bindClient = write("market-stall-bind");
export const errorCorrect = write("market-stall-errorCorrect");
/**
 * These short names concern stalls. Approving a transfer is a different method,
 * `approveTransferApply`, with the key `flow-approve`.
 */
export const approve = write("market-stall-approve");
export const cancel = write("market-stall-cancel");

// Opportunities
export const fetchPotentialList = read("potentialUser-list");
export const searchPotentialList = read("potentialUser-quickList");
/**
 * The same function under a second name, so a change to the key or form above affects the callers
 * of both. `fetchPotentialList` is separate and has a key of its own.
 */
export const quickSearch = searchPotentialList;
export const fetchBusinessDetail = read("potentialUser-detail", "flat");
export const fetchFollowStat = read("potentialUser-stat");
export const fetchPotentialContactsStat = read("potentialUser-potentialContactsStat");
export const editBusiness = write("potentialUser-savePotentialUser");
/**
 * Deleting, restoring and merging take flat fields, while saving, on the line above, wraps them.
 */
export const deleteBusiness = write("potentialUser-delUser", "flat");
export const revertBusiness = write("potentialUser-restoreUser", "flat");
export const mergePotentialUser = write("potentialUser-userMerge", "flat");
export const shareBusiness = write("potentialUser-shareUser");
/**
 * One item and many items have different keys, here as with joining below. The single method isn't
 * a batch of one, so the caller has to choose between them.
 */
export const batchShareUser = write("potentialUser-batchShareUser");
export const handoverBusiness = write("potentialUser-joinUser");
export const batchJoinUser = write("potentialUser-batchJoinUser");
export const potentialBatchAssignUser = write("potentialUser-batchAssignUser");
export const phoneBindPotentialUser = write("potentialUser-bindPhone");
export const contactUnbindPotentialUser = write("potentialUser-contactUnbind");
/**
 * Takes flat fields, unlike `genPotentialByContact` further down, which wraps them although the
 * two names differ only in their source.
 */
export const genPotentialByCallRecord = write("potentialUser-genPotentialByCallRecord", "flat");
export const postUserToFormal = write("formal-userFormal", "flat");

// Public pool
export const fetchPublicResourceDetail = read("publicResource-detail", "flat");
export const fetchPublicDistributeStaffs = read("publicResource-distributeStaffs");
/**
 * Sent without fields, so it can't be asked about one particular resource: an id passed in would
 * never leave.
 */
export const publicDistributePermission = read("publicResource-distributePermission", "none");
/**
 * Distributing wraps its fields; claiming, giving back and deleting take them flat.
 */
export const publicResourceDistribute = write("publicResource-distribute");
export const publicResourceClaim = write("publicResource-claim", "flat");
export const publicResourceGiveBack = write("publicResource-giveBack", "flat");
export const publicResourceDelete = write("publicResource-delete", "flat");

// Follow-up logs
export const fetchFollowHistory = read("followLog-followUpLog");
/**
 * This key is the previous one with "List" added. Both are valid, so a shortened key would quietly
 * call the other method.
 */
export const fetchFollowLogs = read("followLog-followUpLogList");
export const addFollowComment = write("followLog-addComment");
export const updateFollowContent = write("followLog-updateFollowContent");
export const postFollow = write("followLog-addFollowUpLog");
/**
 * A method of its own, not `postFollow` with an extra field. A caller uses one or the other for a
 * given log.
 */
export const addFollowUpLogAndUpdateUser = write("followLog-addFollowUpLogAndUpdateUser");
export const picFollowUpWithAI = write("followLog-followUp");
/**
 * A write, although its result is a text to read: it is sent once, so that one request can't start
 * two generations.
 */
export const genAiFollowContent = write("followLog-genAiFollowContent", "flat");
export const handleStopGen = write("followLog-handleStopGen", "flat");
export const fetchAIEntryPermission = read("ai-aiEntryPermission");
export const getRecognitionResult = read("ai-getRecognitionResult", "flat");

// Calls
export const callRecordDetail = read("workPhone-callRecordDetail", "flat");
export const bindPrivateNumber = write("privateNumber-bindAxPrivateNumber", "flat");
export const unBindPrivateNumber = write("privateNumber-unBindAxPrivateNumber", "flat");
/**
 * The virtual number wraps its fields, while the two private number methods above take theirs
 * flat.
 */
export const applyVirtualNumber = write("virtualNumber-applyVirtualNumber");

// Formal customers
export const searchFormalList = read("customer-list");
/**
 * The same function as `searchFormalList`, not a second request: listing and searching differ only
 * in the fields passed.
 */
export const fetchFormalList = searchFormalList;
export const getCustomerInfo = read("customer-info");
export const getFormalUserBySn = read("customer-getFormalUserBySn");
export const fetchFormalStat = read("customer-stat-getFormalUserCountStat");
export const shareCustomer = write("customer-shareCustomer");
export const batchShareCustomer = write("customer-batchShareCustomer");
export const joinCustomer = write("customer-joinCustomer");
export const batchJoinCustomer = write("customer-batchJoinCustomer");
/**
 * Differs from the line above by "To" alone, in both the name and the key. They are separate
 * methods, so check which one a caller means before merging or renaming them.
 */
export const batchToJoinCustomer = write("customer-batchToJoinCustomer");
/**
 * Concerns formal customers. The counterpart for opportunities is `potentialBatchAssignUser`,
 * whose key has the same ending after a `potentialUser-` prefix.
 */
export const batchAssignUser = write("customer-batchAssignUser");
export const fetchToServeList = read("customer-serve-staffToServeList");
export const fetchToJoinList = read("customer-serve-staffToJoinList");
/**
 * The key is the general `customer-serve-list`, so the name can't be found by searching for
 * "inactive" among the gateway's keys.
 */
export const fetchInactiveList = read("customer-serve-list");
export const fetchServedList = read("customer-serve-staffServeLogList");
export const serveCustomer = write("customer-serve-serve");
export const getRecommendProduct = read("customer-serve-getRecommendProduct");
export const fetchFormalHistory = read("customer-serve-log-findFormalUserServeLog");
export const getLastIncompleteCallLogId = read("customer-serve-log-getLastIncompleteCallLogId");
/**
 * The log's writes start here. Reading the same log, as the lines above do, goes through `read`.
 */
export const setServeValid = write("customer-serve-log-setValid");
export const addServeComment = write("customer-serve-log-addComment");
export const addCollect = write("interaction-collect");
export const cancelCollect = write("interaction-cancelCollect");

// WeChat contacts
export const fetchWxContacts = read("wx-wxContacts");
export const fetchWxContactDetail = read("wx-contactDetail");
export const fetchWxTalkerMessage = read("wx-talkerMessages");
export const fetchCustomerContactDetail = read("customer-contactDetail");
export const fetchPotentialContactDetail = read("potentialUser-contactDetail");
export const getBoundCustomers = read("customer-boundCustomers");
export const decryptMobile = read("encrypt-decryptMobile");
/**
 * Binding has one key for customers and one for opportunities. The matching unbind methods are
 * `contactUnbindFormalCustomer` and, under the opportunities, `contactUnbindPotentialUser`.
 */
export const bindContactCustomer = write("customer-bindContact");
export const bindContactPotentialUser = write("potentialUser-bindContact");
export const contactUnbindFormalCustomer = write("customer-contactUnbind");
/**
 * The third key that ends in `contactUnbind`. The prefix, here `wx-`, is what tells it from the
 * `customer-` and `potentialUser-` ones, so these functions aren't interchangeable.
 */
export const unbindContactCustomer = write("wx-contactUnbind");
export const genPotentialByContact = write("potentialUser-genPotentialByContact");

// Tasks
export const fetchMyTaskList = read("task-myTaskList");
export const fetchDeptTaskStat = read("task-getDeptTaskStat");
export const fetchDeptStaffTaskStat = read("task-getDeptStaffTaskStat");
export const getStaffTaskDetailList = read("task-getStaffTaskDetailList");
export const getOnceTaskDetailCount = read("task-getOnceTaskDetailCount");
/**
 * Takes no fields, so any filtering of the rules has to happen after the answer arrives.
 */
export const getTaskRules = read("task-rule-list", "none");
export const pressFinish = write("task-pressFinish");
export const removeTask = write("task-removeTask");
/**
 * This key has the extra part `item-`, which the other writes for tasks lack.
 */
export const taskAssign = write("task-item-assign");

// Staff standards, reviews and approvals
export const unReachStaffList = read("staffStandard-unReachStaffList");
export const simpleUnReachStaffList = read("staffStandard-simpleUnReachStaffList");
export const fetchUnReacunReachStathStat = read("staffStandard-unReachStat");
export const fetchStandardStatList = read("staffStandard-stat-list");
export const getStaffShowReview = read("staffStandard-review-getStaffShowReview");
export const initReview = write("staffStandard-review-review");
export const submitReview = write("staffStandard-review-submitReview");
export const urgeReview = write("staffStandard-review-pressReview");
export const addReviewComment = write("staffStandard-review-addComment");
/**
 * From here the keys start with `review-`, no longer `staffStandard-review-`. The two families are
 * separate methods, even where the names look related.
 */
export const fetchReviewList = read("review-getReviewList");
export const getReviewDetail = read("review-getDetail");
export const getStaffLastReview = read("review-getStaffLastReview");
export const getLastCcUsers = read("review-getLastCcUsers", "none");
/**
 * Has a third prefix, `process-`, and takes its fields flat, unlike `getReviewDetail`.
 */
export const getFormDetail = read("process-getProcessReviewInfo", "flat");

// Digital assets, shop inspection and refunds
export const digitalAssetCurrentCheck = read("digitalAsset-check-currentCheck");
export const digitalAssetCheckDetail = read("digitalAsset-check-detail");
export const digitalAssetCheckSubmit = write("digitalAsset-check-submit");
export const getCheckConfig = read("digitalAsset-checkConfig-getConfig");
export const parseScreenShortAccount = read("ocr-parseAccount");
export const fetchMyAsset = read("asset-myAsset");
export const addAsset = write("asset-addAsset");
export const setDefaultAssetMobile = write("digitalAsset-setDefaultMobile");
export const fetchHandoverProcessingAssets = read("asset-getHandoverProcessingAssets", "none");
/**
 * Starting, approving, rejecting and withdrawing are all writes, so each decision is sent once.
 * The three `flow-my…` lists after them are reads.
 */
export const startTransferApply = write("flow-start");
export const fetchFlowDetail = read("flow-getDetail");
export const approveTransferApply = write("flow-approve");
export const rejectTransferApply = write("flow-reject");
export const withdrawTransferApply = write("flow-withdraw");
export const mySubmitTransferApply = read("flow-mySubmit");
export const myApprovingTransferApply = read("flow-myApproving");
export const myRelatedTransferApply = read("flow-myRelated");
export const fetchPatrolConfigList = read("patrol-config-list", "none");
export const savePatrolConfig = write("patrol-config-save");
export const patrolShop = write("patrol-patrolShop");
export const scanRefundEnroll = write("enroll-scanRefundEnroll");

// Performance
export const depPerformanceSimpleStat = read("performance-stat-depPerformanceSimpleStat");
export const depPerformanceDetStat = read("performance-stat-depPerformanceDetStat");
/**
 * "V2" appears in the name but not in the key, which is told apart by the shorter `Perf`. Both
 * versions stay callable, and `staffPerformanceDetStatV2` follows the same pattern.
 */
export const depPerformanceDetStatV2 = read("performance-stat-depPerfDetStat");
export const depPerfIncreaseStat = read("performance-stat-depPerfIncreaseStat");
export const findPerformanceClassList = read("performance-stat-findPerformanceClassList", "none");
export const staffCardInfoStat = read("performance-stat-staffCardInfoStat");
export const staffCardPerfStat = read("performance-stat-staffCardPerfStat");
export const staffHomePagePerfStat = read("performance-stat-staffHomePagePerfStat");
export const staffMonthPerformanceStat = read("performance-stat-staffMonthPerformanceStat");
/**
 * Takes no fields, unlike the monthly figures above, so a staff member or a date passed in would
 * be dropped.
 */
export const staffTodayPerformanceStat = read("performance-stat-staffTodayPerformanceStat", "none");
export const staffPerformanceSimpleStat = read("performance-stat-staffPerformanceSimpleStat");
export const staffPerformanceDetailStat = read("performance-stat-staffPerformanceDetailStat");
export const staffPerformanceDetStat = read("performance-stat-staffPerformanceDetStat");
export const staffPerformanceDetStatV2 = read("performance-stat-staffPerfDetStat");
export const staffPerfIncreaseStat = read("performance-stat-staffPerfIncreaseStat");
export const staffPerformanceConsistStat = read("performance-stat-staffPerformanceConsistStat");
export const staffPerformanceTrendStat = read("performance-stat-staffPerformanceTrendStat");

// Statistics
export const potentialUserGroupStat = read("stat-potentialUserGroupStat");
export const getSellerPotentialOverview = read("stat-sellerPotentialOverview");
export const sellerPotentialStat = read("stat-sellerPotentialStat");
export const operationalStaffPotentialStat = read("stat-operationalStaffPotentialStat");
export const getCustomerStateList = read("stat-customerStateList");
export const getFollowGroupSimpleStat = read("stat-followGroupSimpleStat");
export const staffSalesDailyStat = read("stat-staffSalesDailyStat");
export const pageStaffSalesDailyDet = read("stat-pageStaffSalesDailyDet");
export const pageOpsNewCustomerStat = read("stat-pageOpsNewCustomerStat");
export const fetchSimpleStatic = read("stat-staffPotentialSimpleChangeStat");
export const fetchStaticCard = read("stat-staffPotentialChangeStat");
/**
 * "Clue" in the name stands against "ByCondition" in the key. Both this and the previous method
 * start with `stat-staffPotentialChangeStat`, so compare the keys to their end.
 */
export const fetchStaticListByClue = read("stat-staffPotentialChangeStatByCondition");
export const fetchStaticListByStaff = read("stat-staffPotentialChangeDetStat");
/**
 * Staff and departments have separate keys, so the caller picks the level by choosing the function
 * and not by a field.
 */
export const fetchStaticListByDep = read("stat-depPotentialChangeDetStat");
