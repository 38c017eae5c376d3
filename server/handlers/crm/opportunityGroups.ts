/*
 * Counts the opportunities of a period by one of seven attributes. The requested `groupType` picks
 * a pair from `GROUPINGS`: a function that reads the group's id from an opportunity, and the
 * dictionary that names that id. The dictionaries are put together once, when the module loads.
 */
import { type Handlers, jsonParam, Malformed } from "../../call";
import { newOpportunities } from "../../world/crm/goals";
import type { Opportunity } from "../../world/crm/records";
import { chosenId, periodOf, whoseOf } from "../../world/crm/select";
import {
  bizTypes,
  competitors,
  type Entry,
  industries,
  intentions,
  markets,
  nameIn,
  productSystems,
  sources,
} from "../../world/dictionaries";

/**
 * Gives product systems the same shape as the other dictionaries, so that `nameIn` can look them
 * up too.
 */
const productLines = productSystems().map(({ sysTypeName, sysTypeBit }) => ({
  codeName: sysTypeName,
  codeValue: sysTypeBit,
}));

/** By `groupType`: the attribute of an opportunity, and the dictionary that names its values. */
const GROUPINGS: Record<number, [(one: Opportunity) => number, Entry[]]> = {
  1: [(one) => one.industryId, industries],
  2: [(one) => one.bizTypeId, bizTypes],
  3: [(one) => one.marketId, Object.values(markets()).flat()],
  4: [(one) => one.intention, intentions],
  5: [(one) => one.sourceId, sources],
  6: [(one) => one.customerStatusId, competitors],
  7: [(one) => one.intentionSysType, productLines],
};

export const opportunityGroups: Handlers = {
  /** The groups that have an opportunity, the largest first. */
  "tq-brivo-stat-potentialUserGroupStat"(call) {
    const fields = jsonParam(call);
    // A missing `groupType` becomes NaN, which is no key of the table and ends in the error below.
    const grouping = GROUPINGS[Number(fields.groupType)];
    if (!grouping) throw new Malformed("groupType: 1 to 7 expected");
    const [groupOf, names] = grouping;
    const opportunities = newOpportunities(
      call.world,
      periodOf(fields, "createdDateBegin", "createdDateEnd"),
      whoseOf(call, { viewerId: chosenId(fields, "staffId") }),
    );
    // Group ids come from the opportunities themselves, not from the dictionary, so no group is
    // ever empty.
    const rows = [...new Set(opportunities.map(groupOf))].map((groupId) => {
      const members = opportunities.filter((one) => groupOf(one) === groupId);
      // Whatever is no longer open counts as formal: 5 members with 2 open give a `formalNum` of
      // 3.
      const potentialNum = members.filter(({ outcome }) => outcome === "open").length;
      return {
        groupId,
        groupName: nameIn(names, groupId),
        totalNum: members.length,
        potentialNum,
        formalNum: members.length - potentialNum,
      };
    });
    return { rows: rows.sort((one, other) => other.totalNum - one.totalNum) };
  },
};
