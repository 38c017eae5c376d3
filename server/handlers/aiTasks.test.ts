/*
 * Drives the task list and task completion together through whole requests, as the state one
 * leaves behind decides what the other answers. Each test starts from a phone whose tasks have
 * been removed, so counts and versions depend only on the tasks that it adds.
 */
import { expect, it } from "vitest";
import { createBackend } from "../backend";
import type { Fields } from "../call";
import { PHONES, sessionOf } from "../world/sessions";
import { addTask, holderOf, removeAllTasks, withholdTasks } from "../world/tasks";

function setUp() {
  const { world, answer } = createBackend();
  const staffId = holderOf(world, PHONES.first);
  removeAllTasks(world, PHONES.first);
  const promise = (subType?: string) =>
    addTask(world, { staffId, taskType: "promise_followup", subType });
  async function call(path: string, body: Fields) {
    const reply = await answer({
      method: "POST",
      url: `/workphone/api/workphone/${path}?sessionId=${sessionOf(world, PHONES.first)?.id}`,
      headers: { "content-type": "application/json" },
      bytes: Buffer.from(JSON.stringify(body)),
    });
    // Puts the HTTP status beside the envelope's own fields, so that one match can check both.
    return { status: reply?.status, ...JSON.parse(String(reply?.body)) };
  }
  const list = async (filter: Fields = {}) =>
    (await call("tab/task/list", { status: "pending", ...filter })).data;
  return { world, promise, call, list };
}

it("gives a known key its first answer, and an outdated version a conflict", async () => {
  const { promise, call, list } = setUp();
  const [one, other] = [promise(), promise()];
  const { snapshotVersion } = (await list()).list[0];
  const complete = (opportunityId: number, idempotencyKey: string) =>
    call("ai-task/complete", { opportunityId, snapshotVersion, idempotencyKey });

  // Completing the first task changes the snapshot version. The same request again therefore
  // succeeds only because its key is known, while the second task, sent with the now outdated
  // version under a new key, is refused.
  const first = await complete(one.id, "a");
  expect(first.data.snapshotVersion).not.toBe(snapshotVersion);
  expect(await complete(one.id, "a")).toEqual(first);
  expect(await complete(other.id, "b")).toMatchObject({ status: 409, code: 409 });
  expect([one.effects, other.effects]).toEqual([["complete"], []]);
  const receipt = await call("ai-task/complete/receipt", { idempotencyKey: "b" });
  expect(receipt.data.status).toBe("NOT_FOUND");
});

it("says why a list is empty", async () => {
  const { world, promise, call, list } = setUp();
  promise("邀约到店");
  // The filter leaves out the only open task, yet `countByType` still counts it, because counts
  // are taken before the filter applies.
  const others = { type: "promise_followup", subType: "__exclude_invite_visit__" };
  expect(await list(others)).toMatchObject({
    reasonCode: "NO_ELIGIBLE",
    countByType: [{ cnt: 1 }],
  });

  // Without a subtype, this task passes the filter; completing it by `aiTaskId` needs neither key
  // nor version. The reason then changes, though the list was empty before and after.
  await call("ai-task/complete", { aiTaskId: promise().id });
  const done = { reasonCode: "COMPLETED_TODAY", completedInFilterCount: 1 };
  expect(await list(others)).toMatchObject(done);

  // The first task is still open, so the list is empty only because tasks are withheld.
  withholdTasks(world, PHONES.first, "BINDING_REFRESH");
  expect(await list()).toMatchObject({ list: [], snapshotState: "COMPUTING" });
});
