/*
 * Lists opportunities, and assigns batches of opportunities, customers or pool entries to a
 * follower. The first two kinds of batch are reduced to ids by the same rules, either everything
 * the query finds or the ticked rows, while a pool request brings its ids directly. All three then
 * go through one function, which checks the caller's level, the selection and the follower before
 * it writes the first entry. The assignments land in the shared tables that the lists read for
 * their filters and rows.
 */
import { dateTimeOf, dayStart } from "../../businessTime";
import {
  type Call,
  type Fields,
  type Handlers,
  isFields,
  jsonParam,
  list,
  Malformed,
  Refusal,
} from "../../call";
import { type Assignment, workOf } from "../../world/crm/customerWork";
import { factsOf } from "../../world/crm/facts";
import { lastFollowUps, marketName } from "../../world/crm/profiles";
import type { FollowUp, Opportunity } from "../../world/crm/records";
import { chosenId, periodOf, select, whoseOf } from "../../world/crm/select";
import { bizTypes, industries, nameIn } from "../../world/dictionaries";
import { LEVEL, presentStaff, staffOf } from "../../world/people";
import { findCustomers, seenCustomers } from "./customerList";
import { assignInfoOf, filtersOf, pageOf, passing, sorted } from "./listQuery";

/**
 * The latest follow-up is joined to the opportunity once, so that filters, sorting and rows agree
 * on it. It is undefined if nobody has followed up yet.
 */
type Followed = Opportunity & { last: FollowUp | undefined };

/** The list's `flag` of each outcome. */
const FLAGS = { open: 1, closed: 2, closedByOther: -1, void: 0 };
/** How many follow-up labels the dictionary has. */
const LABELS = 5;

function findOpportunities(call: Call, fields: Fields): Followed[] {
  const { world } = call;
  const { within, is, contains, followed, assigned, ifChosen } = filtersOf<Followed>(fields);
  // The map is built once for the whole query, which saves a search through the follow-ups for
  // each opportunity.
  const last = lastFollowUps(world, "opportunityId");
  const seen = select(factsOf(world).opportunities, { whose: whoseOf(call) });
  // The spread makes new objects, so the stored opportunities don't get a `last`. The follow-up
  // label is derived from the id and runs from 1 to 5: id 12 gives 1 + 2 = 3. Ids that 7 divides,
  // such as 14, count as having no mobile number.
  return passing(
    seen.map((one) => ({ ...one, last: last.get(one.id) })),
    [
      is("flag", (one) => FLAGS[one.outcome]),
      within("createdDateBegin", "createdDateEnd", (one) => one.day),
      is("createdBy", (one) => one.creatorId),
      followed("followDateBegin", "followDateEnd", "includeNotFollow", (one) => one.last?.day),
      is("followUserId", (one) => one.staffId),
      is("sourceId", (one) => one.sourceId),
      is("customerStatusId", (one) => one.customerStatusId),
      is("followTagValue", (one) => 1 + (one.id % LABELS)),
      ifChosen("industryId", (one, id) => id === 0 || one.industryId === id),
      is("intention", (one) => one.intention),
      is("bizTypeId", (one) => one.bizTypeId),
      is("cityId", (one) => one.cityId),
      contains("market", (one) => marketName(one.marketId)),
      is("mobileExist", (one) => one.id % 7 > 0),
      is("wxNumberExist", (one) => one.hasContact),
      ...assigned(({ id }) => workOf(world).assigned.opportunities.get(id)),
    ],
  );
}

function opportunityList(call: Call) {
  const { world } = call;
  const fields = jsonParam(call);
  // An opportunity without a follow-up counts as updated at the start of the day it was created,
  // and as last followed at 0, before all real times. The creation day becomes a number that keeps
  // the order of dates: "2020-01-31" gives 20200131, below 20200201.
  const found = sorted(findOpportunities(call, fields), fields, {
    updated_date: (one) => one.last?.at ?? dayStart(one.day),
    created_date: (one) => Number(one.day.replaceAll("-", "")),
    last_follow_date: (one) => one.last?.at ?? 0,
  });
  return pageOf(found, fields, (one) => ({
    id: one.id,
    dimension: 1,
    scSourceId: one.sourceId,
    name: one.name,
    intention: one.intention,
    bizType: nameIn(bizTypes, one.bizTypeId),
    industry: nameIn(industries, one.industryId),
    createdByName: staffOf(world, one.creatorId).name,
    lastFollowDate: one.last && dateTimeOf(one.last.at),
    assignInfo: assignInfoOf(world, fields, workOf(world).assigned.opportunities.get(one.id)),
  }));
}

/** A list of ids, or of records that have one. */
const idsIn = (named: unknown): number[] =>
  Array.isArray(named) ? named.map((one) => Number(isFields(one) ? one.id : one)) : [];

/** An opportunity's id is valid only with its dimension; assigning one needs its source too. */
function opportunitiesNamed(fields: Fields, name: string, ...parts: string[]): unknown[] {
  const named = list(fields, name);
  // A part counts as present when `chosenId` finds a value for it, and one incomplete record
  // rejects the whole list. An empty list passes; `assign` refuses it later if nothing is
  // selected.
  const isWhole = (one: unknown) =>
    isFields(one) && parts.every((part) => chosenId(one, part) !== undefined);
  if (!named.every(isWhole)) throw new Malformed(`${name}: ${parts.join(", ")} expected`);
  return named;
}

/**
 * What a batch may be chosen from. The two row sources are functions because a request needs just
 * one of them, and each runs a whole query.
 */
interface Batch {
  /** The rows that match the request's query. */
  queried(): { id: number }[];
  /** All rows that the caller may choose from. */
  seen(): { id: number }[];
  /**
   * The ticked rows, which count unless everything is selected.
   */
  checked: unknown;
  /**
   * The rows taken out again after selecting everything; otherwise they are ignored.
   */
  unchecked: unknown;
}

function chosenIds(fields: Fields, { queried, seen, checked, unchecked }: Batch): number[] {
  // With everything selected, the query runs again here and the exceptions are removed: 40001,
  // 40002 and 40003 without 40002 leave 40001 and 40003. These ids need no further check, since
  // the query itself starts from what the caller may see.
  if (fields.checkAll === 1) {
    const excluded = new Set(idsIn(unchecked));
    return idsIn(queried()).filter((id) => !excluded.has(id));
  }
  const allowed = new Set(idsIn(seen()));
  // One id outside the caller's rows refuses the whole batch, so nothing is assigned in part.
  // Something that isn't a number becomes NaN, which isn't among the allowed ids either.
  if (!idsIn(checked).every((id) => allowed.has(id))) throw new Refusal("所选记录不存在或无权分配");
  return idsIn(checked);
}

/**
 * The checks run in a fixed order, level, selection, follower, and the first that fails gives the
 * reason. They must all stay ahead of the loop, because there is no undoing of entries already
 * written.
 */
function assign(call: Call, table: Map<number, Assignment>, followerId: unknown, ids: number[]) {
  const { world, session } = call;
  const { level } = session.staff;
  if (level !== LEVEL.manager && level !== LEVEL.boss) throw new Refusal("只有主管可以分配跟进");
  if (ids.length === 0) throw new Refusal("请选择要分配的记录");
  // The request names the follower by `crmId`, but the table stores the `staffId`. Comparing as
  // strings lets 880202 and "880202" find the same person.
  const follower = presentStaff(world).find(({ crmId }) => String(crmId) === String(followerId));
  if (!follower) throw new Refusal("跟进人不存在");
  // The same field is both ends of the period, so the deadline is the end of that one day.
  const deadLine = periodOf(jsonParam(call), "deadLine", "deadLine").end;
  // An id that is already in the table gets the new follower and deadline in place of the old
  // ones.
  for (const id of ids) table.set(id, { staffId: follower.staffId, deadLine });
  return { val: ids.length };
}

function assignOpportunities(call: Call) {
  const fields = jsonParam(call);
  const ids = chosenIds(fields, {
    queried: () => findOpportunities(call, fields),
    // No fields means no filters, so ticked rows are checked against all opportunities that the
    // caller may see, even if they don't match the current query.
    seen: () => findOpportunities(call, {}),
    checked: opportunitiesNamed(fields, "checkedRecord", "id", "dimension", "scSourceId"),
    unchecked: opportunitiesNamed(fields, "uncheckedRecord", "id", "dimension"),
  });
  // This request wraps the follower in an object. Its `staffId` is compared with `crmId`, just
  // like `assignStaffId` for customers.
  const follower = isFields(fields.distributeUser) ? fields.distributeUser.staffId : undefined;
  return assign(call, workOf(call.world).assigned.opportunities, follower, ids);
}

/** Here `assignStaffId` is the new follower, so it can't be the list's filter of that name. */
function assignCustomers(call: Call) {
  const { assignStaffId, ...fields } = jsonParam(call);
  const ids = chosenIds(fields, {
    queried: () => findCustomers(call, fields),
    // Ticked customers are checked against everything the caller sees, not against the filtered
    // list, so changing a filter after ticking doesn't spoil the selection.
    seen: () => seenCustomers(call),
    checked: fields.checkedRecordIds,
    unchecked: fields.uncheckedRecordIds,
  });
  return assign(call, workOf(call.world).assigned.customers, assignStaffId, ids);
}

function assignFromPool(call: Call) {
  const { staffId, ids } = jsonParam(call);
  return assign(call, workOf(call.world).assigned.pool, staffId, idsIn(ids));
}

export const distribution: Handlers = {
  "tq-brivo-potentialUser-list": opportunityList,
  "tq-brivo-potentialUser-batchAssignUser": assignOpportunities,
  "tq-brivo-customer-batchAssignUser": assignCustomers,
  "tq-brivo-publicResource-distribute": assignFromPool,
};
