/*
 * Lets a supervisor read and set the weekly inspection target and the markets of their
 * salespeople, and tells callers whether they may enter markets. The settings live in the map that
 * `patrolsOf` returns for the world, keyed by staff id: `save` writes it and `configs` reads it.
 * Whoever names a salesperson goes through `namedStaffId`, which relies on `salespeople` for the
 * permission check.
 */
import {
  type Call,
  type Handlers,
  isFields,
  jsonParam,
  list,
  Malformed,
  Refusal,
} from "../../call";
import { chosenId, leads, whoseOf } from "../../world/crm/select";
import { barredFromMarkets, patrolMarkets, patrolsOf } from "../../world/inspection";
import { type Staff, sellers } from "../../world/people";

const MOST_SHOPS = 999;

/** The salespeople whose inspections the caller may set up. */
function salespeople(call: Call): Staff[] {
  if (!leads(call.session.staff)) throw new Refusal("只有主管可以设置巡店任务");
  const whose = whoseOf(call);
  // Leaves out people who have left and those who lead others themselves, even if they are in the
  // caller's scope.
  return sellers(call.world).filter((one) => whose.has(one.staffId) && !one.hasLeft && !leads(one));
}

function namedStaffId(call: Call): number {
  const staffId = chosenId(jsonParam(call), "staffId");
  if (staffId === undefined) throw new Malformed("staffId: id expected");
  if (!salespeople(call).some((one) => one.staffId === staffId)) {
    throw new Refusal("该业务员不在你的部门");
  }
  return staffId;
}

function configs(call: Call) {
  const rows = salespeople(call).map(({ staffId, name }) => {
    // Someone without settings still gets a row, with `targetNum` and `marketList` undefined.
    const patrol = patrolsOf(call.world).get(staffId);
    return {
      staffId,
      staffName: name,
      targetNum: patrol?.targetNum,
      marketList: patrol?.marketIds.map((marketId) => ({
        marketId,
        marketName: patrolMarkets.find(({ codeValue }) => codeValue === marketId)?.codeName,
      })),
    };
  });
  return { rows };
}

/** The ids are sent as strings and must come back as numbers. */
function permittedMarkets(call: Call) {
  // Called for its checks alone: the markets offered are the same for everyone.
  namedStaffId(call);
  return { rows: patrolMarkets.map((one) => ({ ...one, codeValue: String(one.codeValue) })) };
}

function save(call: Call) {
  const staffId = namedStaffId(call);
  const fields = jsonParam(call);
  const { targetNum } = fields;
  // Zero is allowed, so the accepted range is 0 to `MOST_SHOPS`; 2.5 and -1 are malformed, 1000 is
  // refused with a message.
  if (typeof targetNum !== "number" || !Number.isInteger(targetNum) || targetNum < 0) {
    throw new Malformed("targetNum: whole number expected");
  }
  if (targetNum > MOST_SHOPS) throw new Refusal(`每周指标不能超过 ${MOST_SHOPS}`);
  const marketIds = list(fields, "marketList").map((given) => {
    // Strict equality: a `marketId` sent as a string finds no market and fails the whole request.
    const market = patrolMarkets.find((one) => isFields(given) && one.codeValue === given.marketId);
    if (!market) throw new Malformed("marketId: number of a permitted market expected");
    return market.codeValue;
  });
  // Replaces the earlier entry as a whole. It comes after all checks, so a bad market in the list
  // leaves the old settings untouched.
  patrolsOf(call.world).set(staffId, { targetNum, marketIds });
  return {};
}

export const inspection: Handlers = {
  "tq-brivo-market-marketEntryPermission": (call) => {
    jsonParam(call);
    return { val: !barredFromMarkets(call.world).has(call.session.staff.staffId) };
  },
  "tq-brivo-patrol-config-list": configs,
  "tq-brivo-market-permission-getPermissionMarketWithPatrol": permittedMarkets,
  "tq-brivo-patrol-config-save": save,
};
