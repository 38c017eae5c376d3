import {
  anything,
  asDate,
  asId,
  asList,
  asNumberOrZero,
  asOptionalRecord,
  asRecord,
  asRows,
  asText,
  type Checked,
  list,
  maybe,
  parse,
  record,
  safeCount,
  text,
  where,
} from "@/core/reading/answer";
import { isVersion64 } from "@/core/reading/ids";
import { TaskPlanError } from "./protocol/planError";
import { type PlanItem, planItem } from "./protocol/planItem";
import { type PlanSummary, planSummary } from "./protocol/planReceipt";

export const PAGE_SIZE = 20;

const countRows = asRows({ taskType: asText, subType: asText, count: asNumberOrZero });

/** Open items of one task type, or of one of its sub-types. */
export type CategoryCount = Checked<typeof countRows>[number];

/** What can be used of a page, whatever else is wrong with it. */
export const asPlanPage = asRecord({
  items: asList(planItem),
  totalCount: asNumberOrZero,
  summary: maybe(planSummary),
  /** Today's arrangement; while its status is "PARTIAL" it is still being made. */
  batch: asOptionalRecord({ batchId: asId, revision: asId, businessDate: asText, status: asText }),
  trackingRevision: asId,
  categoryCounts: countRows,
  renkaCategoryCounts: anything,
  taskLoadProof: maybe(record({ phoneSn: text, token: text, ids: asList(text) })),
  asOf: asDate,
});

export type PlanPage = Checked<typeof asPlanPage>;

const wholePage = record({
  items: where(list(planItem), (items) => items.length <= PAGE_SIZE),
  totalCount: safeCount,
});

const revisionChanged = () => new TaskPlanError("REVISION_CHANGED");

/** Checks an answer as the page of that number; `previous` is the list that it is to continue. */
export function checkedPage(answer: unknown, number: number, previous?: PlanPage): PlanPage {
  parse(wholePage, answer, () => new Error("任务返回不完整，请重试"));
  const page = asPlanPage(answer);
  const endsEarly =
    number > 1 && page.items.length === 0 && (number - 1) * PAGE_SIZE < page.totalCount;
  if (endsEarly || (previous && !isSameList(previous, page))) throw revisionChanged();
  return {
    ...page,
    summary: page.summary && addsUp(page.summary) ? page.summary : undefined,
    // A write has to name the revision that it expects.
    items: page.items.map((item) =>
      isVersion64(item.subjectRevision) ? item : { ...item, allowedActions: [] },
    ),
  };
}

const isSameList = (one: PlanPage, other: PlanPage) =>
  one.totalCount === other.totalCount &&
  one.batch?.batchId === other.batch?.batchId &&
  one.batch?.revision === other.batch?.revision &&
  one.trackingRevision === other.trackingRevision;

const addsUp = ({ closedCount, followedCount, ...rest }: PlanSummary) =>
  rest.handledCount === closedCount + followedCount &&
  rest.effectiveCount === rest.handledCount + rest.pendingCount;

/** A task that comes twice shows that the list has moved between the two pages. */
export function joinPages(held: PlanPage, next: PlanPage): PlanPage {
  const items = [...held.items, ...next.items];
  if (new Set(items.map((item) => item.planTaskRef)).size < items.length) throw revisionChanged();
  return { ...next, items };
}

export const hasPageAfter = (list: PlanPage, pages: number, lastPageSize: number): boolean =>
  lastPageSize === PAGE_SIZE && pages * PAGE_SIZE < list.totalCount;

/** Older task types that are counted under their newer names. */
const COUNTED_AS = new Map<unknown, string>([
  ["activate_customer", "activation"],
  ["repurchase_care", "repurchase"],
]);

export const oneLess = (count: number): number => Math.max(0, count - 1);

export function countsWithout(counts: CategoryCount[], { card }: PlanItem): CategoryCount[] {
  const taskType = COUNTED_AS.get(card.taskType) ?? card.taskType;
  return counts.map((row) =>
    row.taskType === taskType && (!row.subType || row.subType === card.subType)
      ? { ...row, count: oneLess(row.count) }
      : row,
  );
}

export function pageWithout(page: PlanPage | undefined, item: PlanItem): PlanPage | undefined {
  const items = page?.items.filter((other) => other.planTaskRef !== item.planTaskRef);
  if (!page || !items || items.length === page.items.length) return page;
  return {
    ...page,
    items,
    totalCount: oneLess(page.totalCount),
    categoryCounts: countsWithout(page.categoryCounts, item),
  };
}
