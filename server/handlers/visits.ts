/*
 * Shows a customer's visit stages, records visits, corrects those records and lists them. Both
 * writes first go through `visitOf`, which checks the friend, the customer and the named stages
 * and builds a record without storing it. `save` then completes the stages that qualify, while
 * `correct` leaves them alone; both end in `keep`, which stores the record and builds the reply.
 * Records aren't overwritten: a correction is added as a further version under the same root, and
 * the log normally shows the latest one.
 */
import { dayOf, dayStart } from "../businessTime";
import {
  type Call,
  count,
  type Fields,
  type Handlers,
  isFields,
  list,
  Malformed,
  page,
  text,
} from "../call";
import { bindingsOf } from "../world/bindings";
import { findContact } from "../world/contacts";
import { staffOf } from "../world/people";
import { type Task, taskChanged } from "../world/tasks";
import { type Stage, stagesOf } from "../world/visitCards";
import {
  changeStage,
  closeFinishedCard,
  rootRefOf,
  type VisitLink,
  type VisitRecord,
  versionsOf,
  visitCardsOf,
  visitRecordsOf,
} from "../world/visits";
import type { World } from "../world/world";
import { choice, idText } from "./contactFields";
import { customerHistory } from "./crm/followRecords";
import { PlanRefusal, plannerOf, withReceipt } from "./planReceipts";

// Visits after a purchase: a customer's stages, their records, and the two writes.

function friendOf(call: Call) {
  // An unknown contact and a contact of another employee get the same refusal.
  const friend = findContact(call.world, idText(call.body.wxContactId));
  if (friend?.staffId === plannerOf(call)) return friend;
  throw new PlanRefusal("NO_PERMISSION", "无权查看该客户的回访");
}

/** The customer that is named, else the friend's first. */
function customerOf(call: Call) {
  const friend = friendOf(call);
  const named = call.body.customerId;
  // Without a `customerId` the first binding matches. With one, ids are compared as text, so a
  // number and its text form name the same customer.
  const binding = bindingsOf(call.world, friend).find(
    ({ customerId }) => named === undefined || String(customerId) === idText(named),
  );
  if (!binding) throw new PlanRefusal("PERMISSION_CHANGED", "该好友没有绑定这位客户");
  return { friend, customerId: binding.customerId, cards: visitCardsOf(call.world, friend) };
}

/**
 * Ids go back as the client sent them, and a missing `customerId` is filled in from the binding.
 * Sorting works on the new array from `flatMap`, so the stages keep their order on the cards.
 */
function context(call: Call) {
  const { customerId, cards } = customerOf(call);
  return {
    wxContactId: call.body.wxContactId,
    customerId: call.body.customerId ?? customerId,
    nodes: cards.flatMap(stagesOf).sort((one, other) => one.dueDate.localeCompare(other.dueDate)),
  };
}

const records = (body: Fields, name: string): Fields[] =>
  list(body, name).map((one) => {
    if (!isFields(one)) throw new Malformed(`${name}: objects expected`);
    return one;
  });

/**
 * A stage together with the card it belongs to, because completing the stage also means updating
 * and perhaps closing that card.
 */
interface NamedStage {
  task: Task;
  stage: Stage;
  isReached: boolean;
  /** The sale hasn't changed since the employee saw it. */
  isSameSale: boolean;
}

function namedStages(body: Fields, cards: Task[]): NamedStage[] {
  const known = cards.flatMap((task) => stagesOf(task).map((stage) => ({ task, stage })));
  return records(body, "taskRefs").map((named) => {
    const found = known.find(({ stage }) => stage.planTaskRef === text(named, "planTaskRef"));
    // A reference that isn't on the friend's cards has no revision to compare, so it ends in the
    // same conflict as an outdated one. Past this check `found` is defined. A changed sale doesn't
    // refuse the request; it is noted in `isSameSale` for `reasonToLeave`.
    if (found?.stage.expectedRevision !== text(named, "expectedRevision")) {
      throw new PlanRefusal("SUBJECT_VERSION_CONFLICT", "回访节点已变化");
    }
    return {
      ...found,
      isReached: list(body, "reachedTaskRefs").includes(found.stage.planTaskRef),
      isSameSale: found.stage.opportunityVersion === text(named, "opportunityVersion"),
    };
  });
}

/**
 * Gives one CONTACT link for the stage, followed by a REQUIREMENT link for each result that names
 * it. A stage with two confirmed requirements has three links.
 */
function linksOf(body: Fields, { stage, isReached }: NamedStage): VisitLink[] {
  const { planTaskRef, expectedRevision, opportunityVersion } = stage;
  const named = { planTaskRef, expectedRevision, opportunityVersion };
  const confirmed = records(body, "requirementResults")
    .filter((one) => one.planTaskRef === planTaskRef)
    .map((one): VisitLink => {
      const requirementRef = text(one, "requirementRef");
      return { ...named, linkKind: "REQUIREMENT", coverageResult: "CONFIRMED", requirementRef };
    });
  const coverageResult = isReached ? "REACHED" : "NOT_REACHED";
  return [{ ...named, linkKind: "CONTACT", coverageResult }, ...confirmed];
}

/** The record that a write describes, and the stages that it names. Nothing is changed yet. */
function visitOf(call: Call, origin: VisitRecord["origin"]) {
  const { world, body } = call;
  // Runs before the stages are read, so they are looked up only among the cards of a friend the
  // caller may see.
  const { friend, customerId, cards } = customerOf(call);
  const stages = namedStages(body, cards);
  const record: VisitRecord = {
    recordRef: text(body, "recordRef"),
    staffId: friend.staffId,
    wxContactId: friend.wxContactId,
    customerId,
    origin,
    channel: choice(body, "contactChannel", ["PHONE", "OFFLINE", "WECHAT"]),
    result: text(body, "contactResult"),
    at: Date.parse(text(body, "contactTime")),
    content: text(body, "content"),
    ...(body.customerFeedback !== undefined && {
      customerFeedback: text(body, "customerFeedback"),
    }),
    ...(isFields(body.problem) && { problem: text(body.problem, "summary") }),
    links: stages.flatMap((stage) => linksOf(body, stage)),
  };
  // `Date.parse` gives NaN for unreadable text instead of throwing. Such a time would fail each
  // comparison with a due date and break the order of the log.
  if (Number.isNaN(record.at)) throw new Malformed("contactTime: time expected");
  // The reference must be new among all stored records, so a correction needs a `recordRef` of its
  // own.
  if (visitRecordsOf(world).some(({ recordRef }) => recordRef === record.recordRef)) {
    throw new PlanRefusal("INVALID_ARGUMENT", "该回访记录已存在");
  }
  return { record, stages };
}

/** Why a visit doesn't complete a stage; undefined if it does. */
function reasonToLeave({ stage, isReached, isSameSale }: NamedStage, at: number) {
  // The order decides which reason is given: a cancelled stage that wasn't reached is reported as
  // CANCELLED, not ATTEMPTED. The due day itself counts as due from its start, so a contact one
  // minute before that day gives BEFORE_DUE.
  if (stage.status !== "ACTIVE") return stage.status;
  if (!isReached) return "ATTEMPTED";
  if (!isSameSale) return "SOURCE_VERSION_CHANGED";
  return at < dayStart(stage.dueDate) ? "BEFORE_DUE" : undefined;
}

/**
 * A missing reason is what marks a stage as completed, so a stage that was left alone must come
 * with a non-empty one.
 */
const resultOf = ({ planTaskRef }: Stage, reason: string | undefined) => ({
  planTaskRef,
  completionDisposition: reason ? "RECORD_ONLY" : "COMPLETED",
  reason,
});

/** A problem is followed up on the record's first stage. */
const problemTaskOf = ({ problem, links }: VisitRecord) => problem && links[0]?.planTaskRef;

function keep(world: World, record: VisitRecord, taskResults: Fields[]) {
  // Stored before the versions are counted, so that the revision in the reply includes this
  // record: a correction of a record with one version returns "2".
  visitRecordsOf(world).push(record);
  return {
    recordRef: record.recordRef,
    recordRevision: String(versionsOf(world, rootRefOf(record)).length),
    followupSubjectRef: problemTaskOf(record),
    taskResults,
  };
}

function save(call: Call) {
  const { world, body } = call;
  // Does all the checks that can refuse the visit's fields and stages, before the first stage is
  // changed below.
  const { record, stages } = visitOf(call, body.manualCompletion ? "MANUAL_COMPLETION" : "MANUAL");
  const taskResults = stages.map((named) => {
    const reason = reasonToLeave(named, record.at);
    if (!reason) changeStage(world, named.task, named.stage, { status: "COMPLETED" });
    return resultOf(named.stage, reason);
  });
  // Several stages may sit on the same card; the set makes sure that each card is updated once,
  // after its stages have been changed.
  for (const task of new Set(stages.map((one) => one.task))) {
    taskChanged(world, task, "visit");
    closeFinishedCard(world, task);
  }
  return keep(world, record, taskResults);
}

/** A correction changes what the record says, never what the visit has done to its stages. */
function correct(call: Call) {
  const { world, body } = call;
  const { record, stages } = visitOf(call, "MANUAL_CORRECTION");
  const correctionOfRecordRef = text(body, "correctionOfRecordRef");
  const versions = versionsOf(world, correctionOfRecordRef);
  // The client sends the number of versions it has seen. If there are two by now and it sends "1",
  // someone has corrected the record in between and the write is refused.
  const isPresent = String(versions.length) === text(body, "expectedRecordRevision");
  // With no versions at all, an expected revision of "0" would pass the first check; the missing
  // first version stops it here. Comparing the contact keeps a correction with the friend whom
  // `visitOf` has checked.
  if (!isPresent || versions[0]?.wxContactId !== record.wxContactId) {
    throw new PlanRefusal("RECORD_VERSION_CHANGED", "回访记录已变化");
  }
  // The anchor message is taken over from the first version, as the request doesn't supply it.
  // Stages get the reason CORRECTION, so none is reported as completed.
  return keep(
    world,
    { ...record, correctionOfRecordRef, anchorMessageId: versions[0].anchorMessageId },
    stages.map(({ stage }) => resultOf(stage, "CORRECTION")),
  );
}

/** Each visit as last corrected, the newest first. A `recordRef` gets exactly that record. */
function serviceLog(call: Call) {
  const { world, body } = call;
  choice(body, "scope", ["ACTIVITY"]);
  const { wxContactId } = friendOf(call);
  const { customerId, recordRef, taskRefs, channel, result, dateFrom, dateTo } = body;
  // Empty filters are skipped. Days are compared as text with both ends included, which keeps
  // calendar order only if the year comes first and months and days are padded.
  const isWanted = (record: VisitRecord) =>
    record === versionsOf(world, rootRefOf(record)).at(-1) &&
    (!channel || record.channel === channel) &&
    (!result || record.result === result) &&
    (!dateFrom || dayOf(record.at) >= String(dateFrom)) &&
    (!dateTo || dayOf(record.at) <= String(dateTo)) &&
    (!Array.isArray(taskRefs) || record.links.some((link) => taskRefs.includes(link.planTaskRef)));
  // Asking by `recordRef` skips `isWanted`, so an older version can be fetched too, but the record
  // must still belong to this friend and to the customer, if one is named.
  const found = visitRecordsOf(world)
    .filter((one) => one.wxContactId === wxContactId)
    .filter((one) => customerId === undefined || String(one.customerId) === idText(customerId))
    .filter((one) => (recordRef ? one.recordRef === recordRef : isWanted(one)))
    .sort((one, other) => other.at - one.at);
  const shown = page(found, count(body, "pageNo", 1), count(body, "pageSize", 20));
  return { rows: shown.map((record) => rowOf(world, record)), count: found.length };
}

/**
 * Expects the stored object itself: `indexOf` compares by identity, and a copy would get the
 * revision "0".
 */
function rowOf(world: World, record: VisitRecord) {
  const { staffId, at, content, problem, ...fields } = record;
  const versions = versionsOf(world, rootRefOf(record));
  // The second of three versions has `recordRevision` "2" and `rootRecordRevision` "3". For
  // `contactTime` the instant is moved by eight hours before it is printed, so 02:00 UTC reads
  // 10:00 with the offset +08:00.
  return {
    ...fields,
    recordRevision: String(versions.indexOf(record) + 1),
    rootRecordRef: rootRefOf(record),
    rootRecordRevision: String(versions.length),
    staffName: staffOf(world, staffId).name,
    contactTime: new Date(at + 8 * 3_600_000).toISOString().replace("Z", "+08:00"),
    serveContent: content,
    problem: problem && { summary: problem },
    followupSubjectRef: problemTaskOf(record),
  };
}

/**
 * The writes are handed to `withReceipt` as functions, so they run when it calls them and not
 * before.
 */
export const visits: Handlers = {
  "/api/workphone/tab/task/plan/activity/context": context,
  "/api/workphone/tab/task/plan/activity/save": (call) => withReceipt(call, () => save(call)),
  "/api/workphone/tab/task/plan/activity/correct": (call) => withReceipt(call, () => correct(call)),
  // The CRM's customer detail asks at the same path.
  "/api/workphone/customerServeLog/list": (call) =>
    "formalUserId" in call.body ? customerHistory(call) : serviceLog(call),
};
