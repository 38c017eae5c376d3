/*
 * Serves the opportunity tables by seller and by operator, plus two pairs of counters for contacts
 * and follow-ups. All of them filter by creation dates through `createdIn` and by the caller's
 * scope. The counters derive their second number by subtraction, so a pair always adds up to the
 * records selected.
 */
import { type Call, type Handlers, jsonParam } from "../../call";
import { factsOf } from "../../world/crm/facts";
import { newOpportunities } from "../../world/crm/goals";
import { countWhere, opportunityTable } from "../../world/crm/opportunityFigures";
import { ALWAYS, chosenId, type Period, periodOf, select, whoseOf } from "../../world/crm/select";
import { pageOf } from "./listQuery";

// The full tables of opportunities by staff, and the counters of the insight screen.

const createdIn = (call: Call, absent?: Period) =>
  periodOf(jsonParam(call), "createdDateBegin", "createdDateEnd", absent);

const table = (kind: "seller" | "operator") => (call: Call) => {
  const fields = jsonParam(call);
  // Without dates the table covers all time, as `ALWAYS` is passed for an absent period; the
  // counters below pass no such default.
  const { rows, sum } = opportunityTable(call.world, kind, {
    period: createdIn(call, ALWAYS),
    whose: whoseOf(call, {
      depId: chosenId(fields, "depId"),
      staffId: chosenId(fields, "staffId"),
    }),
    followOrder: chosenId(fields, "followOrder"),
  });
  // `sum` comes from the whole table, so it stays the same from page to page.
  return { ...pageOf(rows, fields), sum };
};

function contacts(call: Call) {
  const made = newOpportunities(call.world, createdIn(call), whoseOf(call));
  const bindWxNum = countWhere(made, ({ hasContact }) => hasContact);
  return { totalNum: made.length, bindWxNum, unbindWxNum: made.length - bindWxNum };
}

function followUps(call: Call) {
  const made = select(factsOf(call.world).followUps, {
    period: createdIn(call),
    whose: whoseOf(call),
  });
  // A follow-up with a `customerId` counts as service, the rest as opportunity follow-ups: 10 with
  // 4 for customers give 6 and 4.
  const serveCount = countWhere(made, ({ customerId }) => customerId !== undefined);
  return { followCount: made.length - serveCount, serveCount };
}

export const opportunityAnalysis: Handlers = {
  "tq-brivo-stat-sellerPotentialStat": table("seller"),
  "tq-brivo-stat-operationalStaffPotentialStat": table("operator"),
  "tq-brivo-potentialUser-potentialContactsStat": contacts,
  "tq-brivo-stat-staffPotentialChangeStat": followUps,
};
