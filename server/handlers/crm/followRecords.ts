/*
 * Shows the follow-ups of customers and opportunities, newest first, and lets staff comment on
 * them or rewrite their text. Both kinds are the same records in one list; whether a record has a
 * customer or an opportunity decides where it appears. The readers filter that list and turn the
 * records into rows, and the writers look up one record among those the caller may see and change
 * it in place. A later read therefore shows the change.
 */
import { dateTimeOf } from "../../businessTime";
import {
  type Call,
  type Fields,
  type Handlers,
  jsonParam,
  Malformed,
  Refusal,
  text,
} from "../../call";
import { factsOf } from "../../world/crm/facts";
import type { FollowUp } from "../../world/crm/records";
import { chosenId, select, whoseOf } from "../../world/crm/select";
import { type Customer, findCustomer } from "../../world/customers";
import { staffOf } from "../../world/people";
import type { World } from "../../world/world";
import { pageOf, sorted } from "./listQuery";

/**
 * The opportunity list sends the same number with its rows, and together with the id it names an
 * opportunity when assigning.
 */
const OPPORTUNITY_DIMENSION = 1;

/**
 * The part that both kinds of row share. A record without a recording leaves the two audio fields
 * undefined.
 */
const commonFields = (world: World, { id, recording, comments }: FollowUp) => ({
  id,
  audioId: recording?.documentId,
  audioDuration: recording?.seconds,
  commentList: comments.map(({ id, staffId, at, content }) => ({
    id,
    staffId,
    staffName: staffOf(world, staffId).name,
    createdDate: dateTimeOf(at),
    content,
  })),
});

const serviceRecordRow = (world: World, record: FollowUp, customer: Customer) => ({
  ...commonFields(world, record),
  name: customer.name,
  serveDate: dateTimeOf(record.at),
  serveStaffName: staffOf(world, record.staffId).name,
  serveContent: record.content,
  servePicId: record.pictureIds.join(","),
});

/**
 * A record that nobody has judged yet is shown as valid and as not ready. `??` replaces just a
 * missing value, so a stored 0 for `valid` stays 0.
 */
const followLogRow = (world: World, record: FollowUp) => ({
  ...commonFields(world, record),
  name: factsOf(world).opportunities.find(({ id }) => id === record.opportunityId)?.name,
  detailId: record.opportunityId,
  dimension: OPPORTUNITY_DIMENSION,
  followDate: dateTimeOf(record.at),
  staffName: staffOf(world, record.staffId).name,
  followContent: record.content,
  followPicId: record.pictureIds.join(","),
  valid: record.valid ?? 1,
  readyForFormal: record.readyForFormal ?? 0,
});

/**
 * `sorted` gets empty fields on purpose: an `orderBy` in the request has no influence here, and
 * the default order by time applies. The paging does use the request's fields.
 */
const newestFirst = (records: FollowUp[], fields: Fields, rowOf: (one: FollowUp) => object) =>
  pageOf(sorted(records, {}, { time: (one) => one.at }), fields, rowOf);

/**
 * Tells two failures apart: a request without an id is malformed, while an id that belongs to no
 * customer is refused with a message.
 */
export function customerNamed(world: World, fields: Fields, name: string): Customer {
  const id = chosenId(fields, name);
  if (id === undefined) throw new Malformed(`${name}: id expected`);
  const customer = findCustomer(world, id);
  if (!customer) throw new Refusal("客户不存在");
  return customer;
}

/** A customer's history, whoever served it. */
export function customerHistory({ world, body }: Call) {
  const customer = customerNamed(world, body, "formalUserId");
  // There is no selection by staff here, unlike in `followLogs`, where the caller gets just the
  // records within their reach.
  const records = factsOf(world).followUps.filter((one) => one.customerId === customer.customerId);
  return newestFirst(records, body, (one) => serviceRecordRow(world, one, customer));
}

/** The follow-ups of opportunities; with a `formalUserId`, of the one that became this customer. */
function followLogs(call: Call) {
  const { world } = call;
  const fields = jsonParam(call);
  const { followUps, opportunities } = factsOf(world);
  const customerId = chosenId(fields, "formalUserId");
  // Without a customer id all opportunities are wanted. The type admits undefined so that records
  // without an opportunity can be looked up too; undefined isn't in the set, so they drop out.
  const wanted = new Set<number | undefined>(
    opportunities
      .filter((one) => customerId === undefined || one.customerId === customerId)
      .map(({ id }) => id),
  );
  const records = select(followUps, { whose: whoseOf(call) });
  const found = records.filter(({ opportunityId }) => wanted.has(opportunityId));
  return newestFirst(found, fields, (one) => followLogRow(world, one));
}

/**
 * Finds the record to be changed. An id that doesn't exist and one outside the caller's reach get
 * the same refusal. The callers write into the result, so it has to be the stored record and not a
 * copy.
 */
function recordOf(call: Call): FollowUp {
  const id = chosenId(jsonParam(call), "id");
  const seen = select(factsOf(call.world).followUps, { whose: whoseOf(call) });
  const record = seen.find((one) => one.id === id);
  if (!record) throw new Refusal("跟进记录不存在");
  return record;
}

function addComment(call: Call) {
  const fields = jsonParam(call);
  const record = recordOf(call);
  // Comment ids count from 1 within their record: after two comments the next is 3. They stay
  // unique as long as comments aren't removed. The text is read before `push` runs, so if that
  // throws, no comment is added.
  record.comments.push({
    id: record.comments.length + 1,
    staffId: call.session.staff.staffId,
    at: call.world.now(),
    content: text(fields, "commentContent"),
  });
  // A comment may also carry a judgement. A field that isn't sent keeps the earlier value, whereas
  // a sent 0 replaces it.
  record.valid = chosenId(fields, "valid") ?? record.valid;
  record.readyForFormal = chosenId(fields, "readyForFormal") ?? record.readyForFormal;
  return {};
}

function updateContent(call: Call) {
  const record = recordOf(call);
  // The new text replaces the old one, and the reply returns what is now stored.
  record.content = text(jsonParam(call), "followContent");
  return { followContent: record.content };
}

/**
 * Comments on opportunities and on customer services share one handler, because both are found by
 * id in the same list of follow-ups.
 */
export const followRecords: Handlers = {
  "tq-brivo-followLog-followUpLogList": followLogs,
  "tq-brivo-followLog-addComment": addComment,
  "tq-brivo-customer-serve-log-addComment": addComment,
  "tq-brivo-followLog-updateFollowContent": updateContent,
};
