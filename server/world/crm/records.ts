import type { Customer } from "../customers";
import type { Product } from "../dictionaries";

// The kinds of record from which every statistic and every list of the workbench is computed.
// Each has a `day` ("YYYY-MM-DD") and a `staffId`: when it counts, and for whom.

/** A shop that may become a customer. The codes are those of the dictionaries. */
export interface Opportunity {
  id: number;
  name: string;
  day: string;
  /** Who follows it. */
  staffId: number;
  /** The follower, or an operator who shared it. */
  creatorId: number;
  /** Somebody has reached the shop on WeChat. */
  hasContact: boolean;
  /** 1 with its first follower, 2 with its second, 3 with any later one. */
  followOrder: number;
  customerStateId: number;
  outcome: "open" | "closed" | "closedByOther" | "void";
  /** Of a closed one: the customer that it became, and when. */
  customerId?: number;
  closedDay?: string;
  cityId: number;
  marketId: number;
  /** The bit of the product line that it asks about. */
  intentionSysType: number;
  industryId: number;
  bizTypeId: number;
  intention: number;
  sourceId: number;
  /** The system that it uses so far: a code of `competitors`. */
  customerStatusId: number;
}

export interface Comment {
  id: number;
  staffId: number;
  at: number;
  content: string;
}

/** Has either an `opportunityId` or a `customerId`; with a customer it is a service record. */
export interface FollowUp {
  id: number;
  day: string;
  at: number;
  staffId: number;
  opportunityId?: number;
  customerId?: number;
  isDeep: boolean;
  content: string;
  /** Ids of `world.documents`. */
  pictureIds: string[];
  recording?: { documentId: string; seconds: number };
  comments: Comment[];
  /** Set with a comment: 0 if the follow-up doesn't count. */
  valid?: number;
  /** Set with a comment: 1 if the shop is ready to become a customer. */
  readyForFormal?: number;
}

/** A customer as the CRM sees it. It counts for whoever owns the customer now. */
export interface Deal {
  customer: Customer;
  day: string;
  staffId: number;
  isWholesale: boolean;
  replacedCompetitor: boolean;
  marketId: number;
  bizTypeId: number;
  sourceId: number;
}

/** A product that was recommended to a customer; at most once each. */
export interface Recommendation {
  customerId: number;
  day: string;
  staffId: number;
  product: Product;
  isBought: boolean;
}

export interface Order {
  id: number;
  customerId: number;
  /** 发生 */
  day: string;
  /** 回款; absent while the order is unpaid. */
  payDay?: string;
  /** 竞赛; absent if the order doesn't count in the competition. */
  competeDay?: string;
  /** Who sold it. */
  staffId: number;
  /** The operator who looks after the customer. */
  operatorId?: number;
  kind: "first" | "addOn" | "renewal";
  product: Product;
  devices: number;
  /** Of `performanceClasses`. */
  classId: number;
  /** Whole yuan. */
  amount: number;
}

/** A subscription that runs out on `day`. If it is renewed, there is an order of that day. */
export type RenewalDue = Pick<
  Order,
  "customerId" | "day" | "staffId" | "product" | "devices" | "amount"
>;

/** What the company has agreed with a member of staff. */
export interface Terms {
  enterDay: string;
  /** The last day of somebody who has left. */
  leftDay?: string;
  /** In yuan; 0 for somebody without a target. */
  monthTarget: number;
  /** Own opportunities and deep follow-ups that are expected each day. */
  ownStandard: number;
  deepStandard: number;
}

export interface Facts {
  opportunities: Opportunity[];
  followUps: FollowUp[];
  /** Read them through `recommendationsOf`, which adds the `staffId`. */
  recommended: Omit<Recommendation, "staffId">[];
  orders: Order[];
  renewalsDue: RenewalDue[];
  /** By staff id. */
  terms: Map<number, Terms>;
}
