import { isFilledText, isRecord } from "@/core/reading/answer";
import { isVersion } from "@/core/reading/ids";

/** What a write says about a stage, so that the server can tell whether it has changed since. */
export interface StageRef {
  planTaskRef: string;
  expectedRevision: string;
  opportunityVersion: string;
}

/** One stage of the visits after a purchase, such as "首次关怀". Each is a plan task of its own. */
export interface PurchaseFollowupNode extends StageRef {
  title: string;
  /** What is to be confirmed with the customer. */
  requirements: { requirementRef: string; text: string }[];
  materialRequirements: unknown[];
  status?: string;
  /** A day in UTC+8, or a date with a time. */
  dueDate?: string;
  purchaseDate?: string;
  note?: string;
}

/** The field `purchaseFollowup` of a rule card. */
export interface PurchaseFollowup {
  groupRef: string;
  planName?: string;
  /** The first one is the card's own stage. */
  nodes: [PurchaseFollowupNode, ...PurchaseFollowupNode[]];
  materials: unknown[];
}

const isRequirement = (value: unknown) =>
  isRecord(value) && isFilledText(value.requirementRef) && isFilledText(value.text);

const isNode = (value: unknown): value is PurchaseFollowupNode =>
  isRecord(value) &&
  isFilledText(value.planTaskRef) &&
  isVersion(value.expectedRevision) &&
  isVersion(value.opportunityVersion) &&
  isFilledText(value.title) &&
  Array.isArray(value.requirements) &&
  value.requirements.every(isRequirement) &&
  Array.isArray(value.materialRequirements);

export const areDistinctStages = (stages: readonly StageRef[]): boolean =>
  new Set(stages.map((stage) => stage.planTaskRef)).size === stages.length;

/** Well-formed stages, none of them twice; there may be none. */
export const isNodeList = (value: unknown): value is PurchaseFollowupNode[] =>
  Array.isArray(value) && value.every(isNode) && areDistinctStages(value);

export const isPurchaseFollowup = (value: unknown): value is PurchaseFollowup =>
  isRecord(value) &&
  isFilledText(value.groupRef) &&
  isNodeList(value.nodes) &&
  value.nodes.length > 0 &&
  Array.isArray(value.materials);
