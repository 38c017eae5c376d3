import { DAY, dayOf } from "../businessTime";
import type { Fields } from "../call";
import type { Contact } from "./contacts";
import type { NewTask, Task } from "./tasks";

// Rule cards: the visits that a plan asks for after a purchase. A card holds its stages' states.

export interface Stage {
  planTaskRef: string;
  /** Rises with every change of the stage. */
  expectedRevision: string;
  /** Rises with every change of the sale. */
  opportunityVersion: string;
  title: string;
  status: "ACTIVE" | "COMPLETED" | "CANCELLED";
  purchaseDate: string;
  dueDate: string;
  note?: string;
  requirements: { requirementRef: string; text: string }[];
  materialRequirements: [];
}

interface Descriptor {
  groupRef: string;
  planName: string;
  nodes: Stage[];
  materials: Fields[];
}

export interface StagePlan extends Partial<Pick<Stage, "status" | "note">> {
  title: string;
  /** Days after the purchase. */
  after: number;
  asks?: string[];
}

export interface Purchase {
  at: number;
  stages: StagePlan[];
  materials?: Fields[];
  suggestedReply?: string;
}

export function visitCard(friend: Contact, purchase: Purchase): NewTask & Pick<Task, "card"> {
  const { at, materials = [], suggestedReply } = purchase;
  const groupRef = `purchase-${friend.wxContactId}-${dayOf(at)}`;
  const nodes = purchase.stages.map(
    ({ after, asks = [], ...stage }): Stage => ({
      planTaskRef: `${groupRef}-day${after}`,
      expectedRevision: "1",
      opportunityVersion: "5",
      status: "ACTIVE",
      purchaseDate: dayOf(at),
      dueDate: dayOf(at + after * DAY),
      requirements: asks.map((text, n) => ({ requirementRef: `ask-${n + 1}`, text })),
      materialRequirements: [],
      ...stage,
    }),
  );
  const purchaseFollowup = { groupRef, planName: "拿货后回访", nodes, materials };
  return {
    staffId: friend.staffId,
    wxContactId: friend.wxContactId,
    taskType: "customer_service_followup",
    subType: "消费回访",
    card: cardWith({ bizData: { suggestedReply } }, purchaseFollowup),
  };
}

/** The card's own plan task is that of its first stage. */
export const cardWith = (card: Fields, purchaseFollowup: Descriptor): Fields => ({
  ...card,
  generationMode: "RULE",
  planTaskRef: purchaseFollowup.nodes[0]?.planTaskRef,
  purchaseFollowup,
});

export const descriptorOf = ({ card }: Pick<Task, "card">) => card.purchaseFollowup as Descriptor;

export const stagesOf = (task: Pick<Task, "card">): Stage[] => descriptorOf(task).nodes;
