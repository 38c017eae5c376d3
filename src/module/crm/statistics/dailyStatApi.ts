/*
 * Binds each of the dashboard's server requests to a gateway key and to a reader that checks the
 * data of its answer. The readers are put together from field groups that several answers share,
 * so a change to one group reaches every request that spreads it. A caller picks a method and
 * passes a filter; the filter goes to the gateway, and the answer then goes through withData with
 * the method's reader. The readers also give the methods their result types, so the field lists
 * here are the types that stores and screens work with.
 */
import { asFigure } from "@/core/numbers/figure";
import {
  asFlag,
  asId,
  asNumber,
  asPage,
  asRecord,
  asRows,
  asText,
  type Check,
  isRecord,
  required,
} from "@/core/reading/answer";
import { read } from "@/session/api/gateway";
import { withData } from "@/session/api/request";

/**
 * Works in two calls. The first, made while the module loads, only fixes the key and the reader;
 * nothing is sent until the function it returns gets a filter. Data is inferred from the reader,
 * so no method needs a written result type.
 */
const request =
  <Data>(key: string, readData: Check<Data>) =>
  (filter: object) =>
    read(key)(filter).then(withData(readData));

/**
 * Gives one check to many field names: counts("a", "b") yields { a: asNumber, b: asNumber }.
 * Object.fromEntries forgets the literal names, so the cast brings them back; without it a
 * misspelt field of a row would still compile.
 */
const each =
  <T>(check: Check<T>) =>
  <Name extends string>(...names: Name[]) =>
    Object.fromEntries(names.map((name) => [name, check])) as Record<Name, Check<T>>;
/** What the screens add up. */
const counts = each(asNumber);
/** What they show as it comes. */
const figures = each(asFigure);

/**
 * Spread into the overall record, into each department's prefStat and straight into the staff
 * rows. Both the amounts and their rates are figures, so they are for showing and not for sums.
 */
const PERFORMANCE = figures("proPerf", "proPerfCompleteRate", "payPerf", "payPerfCompleteRate");
/**
 * The overall answer holds these fields at its top level, a department row holds them under
 * potentialStat. The averages are figures because averages of departments don't add up to the
 * overall average.
 */
const OPPORTUNITIES = {
  ...counts("sellerNum", "potentialNum", "selfPotentialNum", "unReachNum"),
  ...figures("avgPotentialNum", "avgSelfPotentialNum"),
};
/**
 * Follows the same pattern as the opportunities, but the department rows add commentFollowNum,
 * which the overall record doesn't read.
 */
const FOLLOW_UPS = {
  ...counts("sellerNum", "followNum", "deepFollowNum", "unReachNum"),
  ...figures("avgFollowNum", "avgDeepFollowNum"),
};
/**
 * The overall record reads just these two; the department rows add sellerNum and serveNum under
 * formalStat.
 */
const DEALS = { formalNum: asNumber, avgFormalNum: asFigure };
/** A department or a salesperson; only a department has a `depId`. */
const UNIT = { id: asId, name: asText, type: asNumber, depId: asId };

/**
 * Shared by the sales lists by product line and by organisation, which differ only in the fields
 * that identify a row. Counts can be summed by a screen, while money and ratios are read as
 * figures. Every name must stay unique across these spreads, since a later one would replace the
 * check of an earlier one.
 */
const SALES = {
  ...counts("newCustomerCount", "oldCustomerCount", "alreadyRenewCount"),
  ...counts("shouldRenewCount", "shouldRenewDeviceCount"),
  ...figures("newCustomerMoney", "oldCustomerMoney", "shouldRenewMoney", "alreadyRenewMoney"),
  ...figures("newCustomerMoneyRatio", "oldCustomerMoneyRatio", "alreadyRenewRatio"),
  contributeRatio: asFigure,
};

/**
 * Stands apart from its request because it may only run on a record: fetchMarketDynamicList tests
 * the data first and passes on undefined for anything else.
 */
const asMarkets = asPage({
  marketName: asText,
  cityName: asText,
  ...counts("stallNum", "newPotentialNum", "totalPotentialNum", "newFormalNum", "totalFormalNum"),
  ...counts("competitorReplaceNum", "totalCompetitorReplaceNum"),
  ...counts("competitorNum", "totalCompetitorNum"),
});

/** What every answer about opportunities by staff has, in its rows and in its sum. */
export const BY_STATE = {
  ...counts("newPotentialCount", "noContactCount", "formalCount"),
  states: asRows({
    stateId: required(asId),
    stateName: asText,
    potentialNum: asNumber,
    ...figures("rate", "rateStr"),
  }),
};
/**
 * Identifies a salesperson's row in the performance list and in both opportunity lists. Those two
 * also hand BY_STATE to asPage a second time, for the sum, which has no staff fields.
 */
const STAFF = { staffId: asId, staffName: asText };

/** The requests behind the daily dashboard. A filter goes out as it is given. */
export const dailyStatApi = {
  fetchCoreIndexPref: request(
    "daily-coreIndex-pref",
    asRecord({ prefTargetName: asText, prefTargetStr: asText, ...PERFORMANCE }),
  ),
  fetchCoreIndexDepPref: request(
    "daily-coreIndex-depPref",
    asPage({
      ...UNIT,
      hasNext: asFlag,
      prefStat: asRecord({ sellerNum: asNumber, prefTarget: asFigure, ...PERFORMANCE }),
    }),
  ),
  fetchCoreIndexStaffPref: request(
    "daily-coreIndex-staffPref",
    asPage({ ...STAFF, prefTarget: asFigure, ...PERFORMANCE }),
  ),
  fetchCoreIndexPotential: request("daily-coreIndex-potential", asRecord(OPPORTUNITIES)),
  fetchCoreIndexDepPotential: request(
    "daily-coreIndex-depPotential",
    asPage({ ...UNIT, potentialStat: asRecord(OPPORTUNITIES) }),
  ),
  fetchCoreIndexFollow: request("daily-coreIndex-follow", asRecord(FOLLOW_UPS)),
  fetchCoreIndexDepFollow: request(
    "daily-coreIndex-depFollow",
    asPage({ ...UNIT, followStat: asRecord({ ...FOLLOW_UPS, commentFollowNum: asNumber }) }),
  ),
  fetchCoreIndexFormal: request("daily-coreIndex-formal", asRecord(DEALS)),
  fetchCoreIndexDepFormal: request(
    "daily-coreIndex-depFormal",
    asPage({ ...UNIT, formalStat: asRecord({ ...DEALS, ...counts("sellerNum", "serveNum") }) }),
  ),
  /** The last row holds the totals. */
  fetchProductLineSaleList: request(
    "daily-findProductLineSaleList",
    asPage({ statDimensionId: asId, statDimensionName: asText, ...SALES }),
  ),
  fetchOrgProductLineSaleList: request(
    "daily-findOrgProductLineSaleList",
    asPage({ orgId: asId, orgName: asText, orgType: asNumber, ...SALES }),
  ),
  /** Missing `data` stays missing: the list store of the markets takes that for a failure. */
  fetchMarketDynamicList: request("daily-marketDynamic-list", (data) =>
    isRecord(data) ? asMarkets(data) : undefined,
  ),
  fetchStaffPerfRuleStat: request(
    "daily-findStaffPerfRuleStat",
    asPage({
      depId: asId,
      depName: asText,
      hasNext: asFlag,
      perfRuleStats: asRows({
        groupRuleId: required(asId),
        groupRuleName: asText,
        staffCount: asNumber,
        ...figures("totalPerf", "perfRatio"),
      }),
    }),
  ),
  findCustomerCityStat: request(
    "daily-findCustomerCityStat",
    asPage({
      cityId: asId,
      city: asText,
      productCustomerStats: asRows({
        sysType: required(asId),
        sysName: asText,
        ...counts("newCustomerNum", "totalCustomerNum"),
      }),
    }),
  ),
  findSellerStaffPotentialStat: request(
    "stat-sellerPotentialSimpleStat",
    asPage({ ...STAFF, ...BY_STATE }, BY_STATE),
  ),
  findOperationStaffPotentialStat: request(
    "stat-operationalStaffPotentialSimpleStat",
    asPage(
      { ...STAFF, ...BY_STATE, validClueCount: asNumber },
      { ...BY_STATE, validClueCount: asNumber },
    ),
  ),
  fetchRecommendProdStat: request(
    "customer-recommend-recommendProdStat",
    asPage({
      productLineId: asId,
      productId: asId,
      name: asText,
      ...counts("customerNum", "formalNum", "notFormalNum", "formalRate"),
    }),
  ),
};
