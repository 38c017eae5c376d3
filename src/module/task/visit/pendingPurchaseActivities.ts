import { isVisitEntry, type VisitEntry } from "../plan/protocol/planEntry";
import type { PlanReceipt } from "../plan/protocol/planReceipt";
import type { WrittenVisit } from "../visitModel/activityDraft";
import type { CorrectedRecord } from "../visitModel/activityPayload";
import type { PurchaseFollowupNode } from "../visitModel/purchaseFollowup";
import { demandIdentity } from "./purchaseIdentity";
import {
  type CustomerQuery,
  type CustomerStages,
  type PurchaseSession,
  readCustomerStages,
} from "./purchaseSession";
import type { PurchaseActivityRecord } from "./visitRecord";
import { purchaseActivityList } from "./visitRecordApi";

/** A record as the form corrects it. */
export type Correction = WrittenVisit & CorrectedRecord;

/** An unsettled save for this customer: as far as is known, it hasn't reached the server. */
export interface PendingVisit {
  operation: VisitEntry;
  customerId: string | undefined;
  nodes: PurchaseFollowupNode[];
  correction?: Correction;
}

interface DecidedVisit {
  operation: VisitEntry;
  receipt: PlanReceipt;
}

export interface PendingVisits {
  entries: PendingVisit[];
  /** Saves for this customer whose outcome couldn't be looked up. */
  unverifiedCount: number;
  /** Saves that have turned out committed or refused just now; they have left the journal. */
  receipts: DecidedVisit[];
  context?: CustomerStages;
  contextError?: unknown;
}

interface PendingQuery extends CustomerQuery {
  /** Limits the saves that name neither contact nor customer. */
  taskRefs?: readonly string[] | undefined;
  /** The customer's stages, where they are at hand already. */
  context?: CustomerStages | undefined;
}

/**
 * Looks through the journal for one customer's unconfirmed saves and settles those that it can. It
 * re-sends none. Receipts are read before the customer's stages, so they count even if those fail.
 */
export async function pendingPurchaseActivities(
  session: PurchaseSession,
  asked: PendingQuery,
): Promise<PendingVisits> {
  const query = { ...asked, customerId: asked.customerId || asked.context?.customerId };
  demandIdentity(session.current());
  const operations = (await session.journal.pending()).filter(isVisitEntry);
  demandIdentity(session.current());
  const lookups = new ReceiptLookups(session);
  const { receipts } = lookups;

  let unsettled = 0;
  for (const operation of operations.filter((one) => isExplicitlyMeant(one, query))) {
    if ((await lookups.of(operation)) !== "settled") unsettled += 1;
  }

  let context: CustomerStages;
  try {
    context = query.context ?? (await readCustomerStages(session.identity, query));
    if (!isContextOf(context, query)) throw new Error("回访客户暂不可核实");
  } catch (contextError) {
    demandIdentity(session.current());
    return { entries: [], unverifiedCount: unsettled, receipts, contextError };
  }
  demandIdentity(session.current());

  const entries: PendingVisit[] = [];
  let unverifiedCount = 0;
  for (const operation of operations) {
    if (lookups.hasSettled(operation) || isExcluded(operation, { ...query, ...context })) continue;
    const found = await examine(session, operation, context, lookups);
    if (found === "unverified") unverifiedCount += 1;
    else if (found) entries.push(found);
  }
  return { entries, unverifiedCount, receipts, context };
}

const stageRefs = ({ payload }: VisitEntry) => payload.taskRefs.map((stage) => stage.planTaskRef);
const namesSomebody = ({ payload }: VisitEntry) => !!(payload.wxContactId || payload.customerId);
const sharesStage = (operation: VisitEntry, refs: readonly string[] = []) =>
  stageRefs(operation).some((ref) => refs.includes(ref));

const isContextOf = ({ wxContactId, customerId }: CustomerStages, query: PendingQuery) =>
  wxContactId === query.wxContactId && customerId === (query.customerId ?? customerId);

function isCovered(operation: VisitEntry, context: CustomerStages | undefined): boolean {
  const refs = stageRefs(operation);
  const isKnown = (ref: string) => context?.nodes.some((node) => node.planTaskRef === ref);
  return refs.length > 0 && refs.every(isKnown);
}

function isExcluded(operation: VisitEntry, query: PendingQuery): boolean {
  const { wxContactId, customerId } = operation.payload;
  if (wxContactId && wxContactId !== query.wxContactId) return true;
  if (customerId && query.customerId && customerId !== query.customerId) return true;
  return (
    !namesSomebody(operation) && !!query.taskRefs?.length && !sharesStage(operation, query.taskRefs)
  );
}

function isExplicitlyMeant(operation: VisitEntry, query: PendingQuery): boolean {
  const { wxContactId, customerId } = operation.payload;
  const namesThem = !!wxContactId || (!!customerId && customerId === query.customerId);
  const hasTheirStages =
    sharesStage(operation, query.taskRefs) || isCovered(operation, query.context);
  return !isExcluded(operation, query) && (namesThem || hasTheirStages);
}

/** Nothing for a save that is settled now, or that has nothing to do with this customer. */
async function examine(
  session: PurchaseSession,
  operation: VisitEntry,
  context: CustomerStages,
  lookups: ReceiptLookups,
): Promise<PendingVisit | "unverified" | undefined> {
  const { payload } = operation;
  const refs = stageRefs(operation);
  const nodes = refs.flatMap((ref) => context.nodes.find((one) => one.planTaskRef === ref) ?? []);
  const isTheirs = namesSomebody(operation) || isCovered(operation, context);
  const corrects = operation.action === "activity/correct";

  // A save that names nobody is the customer's only if all its stages are theirs, or if one of
  // their records says so.
  const needsRecord = corrects || !isTheirs;
  let record: PurchaseActivityRecord | undefined;
  if (needsRecord && (!isTheirs || (await lookups.of(operation)) === "open")) {
    const ref = corrects ? payload.correctionOfRecordRef : payload.recordRef;
    record = ref ? await findRecord(session, context, ref) : undefined;
    if (!record) return isTheirs || nodes.length > 0 ? "unverified" : undefined;
  }

  const state = await lookups.of(operation);
  if (state !== "open") return state === "unverified" ? state : undefined;
  const pending: PendingVisit = { operation, customerId: context.customerId, nodes };
  if (corrects) {
    pending.correction = {
      ...record,
      ...payload,
      recordRevision: payload.expectedRecordRevision,
      rootRecordRef: payload.correctionOfRecordRef,
      rootRecordRevision: payload.expectedRecordRevision,
    };
  }
  return pending;
}

/**
 * Returns undefined if there is no such record, and also if the search fails: one save that can't
 * be examined doesn't stop the others.
 */
async function findRecord(session: PurchaseSession, customer: CustomerStages, recordRef: string) {
  const { wxContactId, customerId } = customer;
  const query = { wxContactId, customerId, recordRef, pageNo: 1, pageSize: 20 };
  const found = await purchaseActivityList(session.identity, query).catch(() => undefined);
  demandIdentity(session.current());
  return found?.rows.find(
    (row) =>
      row.customerId === customerId &&
      (!row.wxContactId || String(row.wxContactId) === wxContactId) &&
      (row.recordRef === recordRef || row.rootRecordRef === recordRef),
  );
}

type Lookup = "settled" | "open" | "unverified";

/** Asks for each save's receipt once. */
class ReceiptLookups {
  readonly receipts: DecidedVisit[] = [];
  private readonly known = new Map<VisitEntry, Lookup>();

  constructor(private readonly session: PurchaseSession) {}

  hasSettled(operation: VisitEntry): boolean {
    return this.known.get(operation) === "settled";
  }

  async of(operation: VisitEntry): Promise<Lookup> {
    const state = this.known.get(operation) ?? (await this.ask(operation));
    demandIdentity(this.session.current());
    this.known.set(operation, state);
    return state;
  }

  private async ask(operation: VisitEntry): Promise<Lookup> {
    try {
      const receipt = await this.session.visits.lookupActivityReceipt(operation);
      if (!receipt || receipt.receiptStatus === "NOT_FOUND") return "open";
      this.receipts.push({ operation, receipt });
      return "settled";
    } catch {
      return "unverified";
    }
  }
}
