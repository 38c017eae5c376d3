import type { Contact } from "./contacts";
import { worldPart } from "./part";
import { arrangeToday, batchOf } from "./plan";
import { sampleVisitRecords } from "./sampleVisits";
import { addTask, completeTask, deskOf, isOpen, isRuleTask, type Task, taskChanged } from "./tasks";
import { cardWith, descriptorOf, type Stage, stagesOf } from "./visitCards";
import type { World } from "./world";

/** Links a record to a stage as the stage was then. */
export interface VisitLink {
  planTaskRef: string;
  expectedRevision: string;
  opportunityVersion: string;
  linkKind: "CONTACT" | "REQUIREMENT";
  coverageResult: "REACHED" | "NOT_REACHED" | "CONFIRMED";
  requirementRef?: string;
}

/** One contact with a customer. A correction is a record of its own, which names the first one. */
export interface VisitRecord {
  recordRef: string;
  correctionOfRecordRef?: string;
  staffId: number;
  wxContactId: string;
  customerId: number;
  origin: "MANUAL" | "MANUAL_COMPLETION" | "MANUAL_CORRECTION" | "WECHAT_AUTO";
  channel: string;
  result: string;
  at: number;
  content: string;
  customerFeedback?: string;
  problem?: string;
  /** The chat message that the record was made from. */
  anchorMessageId?: string;
  links: VisitLink[];
}

/** In the order in which they were written. */
export const visitRecordsOf = worldPart<VisitRecord[]>(sampleVisitRecords);

export const rootRefOf = (record: VisitRecord) => record.correctionOfRecordRef ?? record.recordRef;

/** A visit's original record, then its corrections. The visit's revision is their total number. */
export const versionsOf = (world: World, rootRef: string): VisitRecord[] =>
  visitRecordsOf(world).filter((one) => rootRefOf(one) === rootRef);

/** Open and completed ones. */
export const visitCardsOf = (world: World, { staffId, wxContactId }: Contact): Task[] =>
  deskOf(world, staffId).tasks.filter((one) => isRuleTask(one) && one.wxContactId === wxContactId);

/** Raises the stage's revision, so what a phone has of the stage is outdated. */
export function changeStage(world: World, task: Task, stage: Stage, change: Partial<Stage> = {}) {
  Object.assign(stage, change, { expectedRevision: String(Number(stage.expectedRevision) + 1) });
  taskChanged(world, task);
}

/** Completes a card whose first stage is closed. Stages that are still open move to a new card. */
export function closeFinishedCard(world: World, task: Task): void {
  const descriptor = descriptorOf(task);
  if (!isOpen(task) || descriptor.nodes[0]?.status === "ACTIVE") return;
  const open = stagesOf(task).filter(({ status }) => status === "ACTIVE");
  const isArranged = batchOf(world, task.staffId).taskIds.includes(task.id);
  if (open.length > 0) {
    const card = cardWith(task.card, { ...descriptor, nodes: open });
    const next = addTask(world, { ...task, effects: [], card });
    if (isArranged) arrangeToday(world, next);
    descriptor.nodes = descriptor.nodes.filter((stage) => !open.includes(stage));
  }
  completeTask(world, task);
}
