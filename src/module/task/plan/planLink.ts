import type { TaskIdentity } from "@/session/identity";
import { planContext, planDetail, planPage, planReceipt, planWrite } from "./protocol/planApi";

export const planTransport = { planContext, planPage, planDetail, planWrite, planReceipt };

export type PlanTransport = typeof planTransport;

/** What all parts of a plan store share: for whom they work, and through which calls. */
export interface PlanLink {
  readonly identity: TaskIdentity;
  readonly transport: PlanTransport;
  /** To check after every `await`: false once the store is disposed, and under another login. */
  active(): boolean;
}
