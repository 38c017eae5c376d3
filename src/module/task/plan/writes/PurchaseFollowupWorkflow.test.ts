/*
 * Checks how a visit and its follow-up are kept as one stored flow: when a second save finds the
 * first, which marks allow a follow-up to be changed or dropped, and what is refused with storage
 * left as it was. The workflow is given no storage, so it uses `localStorage`; clearing that
 * before each test lets the tests share one instance.
 */
import { beforeEach, expect, it } from "vitest";
import { sha256Hex } from "@/core/text/sha256";
import type { ActivityPayload } from "../../visitModel/activityPayload";
import {
  type Arrangement,
  PurchaseFollowupWorkflow,
  purchaseFlowMatches,
} from "./PurchaseFollowupWorkflow";

const KEY = `@workphone/purchase-followup-flow/v1/${sha256Hex("scope")}`;
const VISIT = {
  planTaskRef: "t",
  wxContactId: "3",
  customerId: "5",
  recordRef: "r",
} as ActivityPayload;
const LATER: Arrangement = {
  waitingType: "APPOINTMENT",
  nextCheckAt: "2026-03-09T00:00:00.000+08:00",
};

const flows = new PurchaseFollowupWorkflow("scope");
const committed = (idempotencyKey: string) =>
  ({ idempotencyKey, receiptStatus: "COMMITTED", recordRef: "r" }) as const;

beforeEach(() => localStorage.clear());

// The two saves start together, yet the second finds the flow of the first, because `prepare`
// reads and writes within one journal step. Below, customer 6 fails against 5 although contact 3
// agrees: the first field that both sides fill in decides alone.
it("keeps one flow for a customer, matched by customer, else contact, else task", async () => {
  const [{ flow }, second] = await Promise.all([
    flows.prepare(VISIT, LATER),
    flows.prepare({ ...VISIT, planTaskRef: "other" }, { ...LATER, note: "另一条" }),
  ]);
  expect(second).toEqual({ flow, existing: true });
  const asked = [
    { customerId: "6", wxContactId: "3" },
    { wxContactId: "3" },
    { planTaskRef: "t" },
    {},
  ];
  expect(asked.map((one) => purchaseFlowMatches(flow, one))).toEqual([false, true, true, false]);
});

// An emoji takes two code units, so 1001 of them make 2002 and exceed the limit of 2000, while
// 1000 fit exactly.
it("counts a note in code units", async () => {
  await expect(flows.prepare(VISIT, { ...LATER, note: "😀".repeat(1001) })).rejects.toThrow(
    "请选择后续状态和有效的跟进日期",
  );
  await flows.prepare(VISIT, { ...LATER, note: "😀".repeat(1000) });
});

it("lets a follow-up be changed or given up only once it is known to be refused", async () => {
  const { flow } = await flows.prepare(VISIT, LATER);
  await flows.update(flow.id, { activityReceipt: committed(flow.id) });
  await expect(flows.reviseFollowup(flow.id)).rejects.toThrow("暂不能修改");
  await expect(flows.abandonFollowup(flow.id)).rejects.toThrow("不能放弃");
  await expect(flows.remove(flow.id)).rejects.toThrow("请先重试");

  await flows.update(flow.id, { followupRejected: true });
  const revised = await flows.reviseFollowup(flow.id);
  expect(revised.followup).toEqual(LATER);
  expect(revised.followupIdempotencyKey).not.toBe(flow.followupIdempotencyKey);
  expect(revised).not.toHaveProperty("followupRejected");

  // Revising has cleared the refusal, so it must be marked again before the flow may be given up.
  await flows.update(flow.id, { followupRejected: true });
  await flows.abandonFollowup(flow.id);
  expect(await flows.pending()).toEqual([]);
});

it("stores no mark out of order, and never repairs a damaged list", async () => {
  const { flow } = await flows.prepare(VISIT, LATER);
  const followupReceipt = committed(flow.followupIdempotencyKey);
  await expect(flows.update(flow.id, { followupReceipt })).rejects.toThrow("本地回访安排记录异常");
  expect(await flows.pending()).toEqual([flow]);

  const damaged = JSON.stringify([{ ...flow, actorScope: "another" }]);
  localStorage.setItem(KEY, damaged);
  await expect(flows.remove(flow.id, true)).rejects.toThrow("本地回访安排记录异常");
  expect(localStorage.getItem(KEY)).toBe(damaged);
});
