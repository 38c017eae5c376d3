/*
 * Sends visit requests through the backend's `answer`, as bytes with a JSON header, and checks the
 * data that comes back. The second test also checks the stages in the world, since a right reply
 * alone wouldn't show that they were changed.
 */
import { expect, it } from "vitest";
import { createBackend } from "../backend";
import { DAY } from "../businessTime";
import type { Fields } from "../call";
import { bindingsOf } from "../world/bindings";
import { pick } from "../world/pick";
import { visitedFriends } from "../world/sampleVisits";
import { PHONES, sessionOf } from "../world/sessions";
import { addTask } from "../world/tasks";
import { stagesOf, visitCard } from "../world/visitCards";

function setUp() {
  const { world, answer } = createBackend();
  const friend = visitedFriends(world).newcomer;
  async function call(path: string, body: Fields) {
    const caller = `sessionId=${sessionOf(world, PHONES.first)?.id}&phoneSn=${PHONES.first}`;
    const reply = await answer({
      method: "POST",
      url: `/workphone/api/workphone/tab/task/plan/activity/${path}?${caller}`,
      headers: { "content-type": "application/json" },
      bytes: Buffer.from(JSON.stringify(body)),
    });
    return JSON.parse(String(reply?.body)).data;
  }
  return { world, friend, call };
}

// Runs once with text ids and once with numbers; the reply must keep the type that was sent.
it.each([String, Number])("returns a customer's ids as they were sent (%#)", async (as) => {
  const { world, friend, call } = setUp();
  const { customerId } = pick(bindingsOf(world, friend), 0);
  const ids = { wxContactId: as(friend.wxContactId), customerId: as(customerId) };
  expect(await call("context", ids)).toMatchObject(ids);
});

it("completes only the stages that were reached and are due, and says why not the others", async () => {
  const { world, friend, call } = setUp();
  // The card begins ten days back, so 1, 2 and 3 lie in the past and 30 is still ahead. That gives
  // one stage for each outcome.
  const card = visitCard(friend, {
    at: world.now() - 10 * DAY,
    stages: [
      { title: "未触达", after: 1 },
      { title: "已到期", after: 2 },
      { title: "已取消", after: 3, status: "CANCELLED" },
      { title: "未到期", after: 30 },
    ],
  });
  // These objects are read again after the save, so the last check passes only if the save changes
  // the stages in place.
  const stages = stagesOf(addTask(world, card));
  // The first stage is named in `taskRefs` but left out of `reachedTaskRefs`, which makes it
  // attempted and not reached.
  const receipt = await call("save", {
    idempotencyKey: "key",
    recordRef: "record",
    wxContactId: friend.wxContactId,
    contactChannel: "PHONE",
    contactResult: "COMMUNICATED",
    contactTime: new Date(world.now()).toISOString(),
    content: "聊过了",
    taskRefs: stages,
    reachedTaskRefs: stages.slice(1).map(({ planTaskRef }) => planTaskRef),
    requirementResults: [],
  });
  // Results come in the order of `taskRefs`. The cancelled stage was reached as well, yet its
  // status is what counts.
  expect(receipt.taskResults).toMatchObject([
    { completionDisposition: "RECORD_ONLY", reason: "ATTEMPTED" },
    { completionDisposition: "COMPLETED" },
    { completionDisposition: "RECORD_ONLY", reason: "CANCELLED" },
    { completionDisposition: "RECORD_ONLY", reason: "BEFORE_DUE" },
  ]);
  expect(stages.map(({ status }) => status)).toEqual([
    "ACTIVE",
    "COMPLETED",
    "CANCELLED",
    "ACTIVE",
  ]);
});
