/*
 * Checks how the store starts, pages, fails and recovers. Most tests put a held request in place
 * of the server, so that loads overlap and each answer or failure comes at a chosen moment, in the
 * order of the requests. The last test runs the store against the local app with its usual request
 * instead.
 */
import { describe, expect, it } from "vitest";
import type { Envelope } from "@/core/http/jxFetch";
import { RefreshState } from "@/core/list/refreshState";
import type { ChatRecordPage, ChatRecordQuery } from "@/session/api/bff/chatRecords";
import { heldCall } from "@/testing/heldCall";
import { startLocalApp } from "@/testing/localApp";
import { addLongChat } from "../../../../server/world/sampleChat";
import { ChatRecordStore } from "./ChatRecordStore";

const { Idle, NoMoreData, Failure } = RefreshState;

/** `length` messages, with ids from `newest` down. */
const from = (newest: number, length: number, content = "") =>
  Array.from({ length }, (_, n) => ({ msgId: String(newest - n), content }));

/**
 * A store for contact 7 with its held server. `answer` wraps a page in a successful envelope, and
 * `ids` lists what the store holds, the newest first.
 */
function chat(anchor?: unknown) {
  const server = heldCall<ChatRecordQuery, Envelope<ChatRecordPage<{ msgId: string }>>>();
  const store = new ChatRecordStore(7, anchor, { request: server.call });
  const answer = (data: ChatRecordPage<{ msgId: string }>) =>
    server.answer({ code: 0, msg: "", data });
  // The load has to start first, so that a request is waiting when the answer is given.
  const open = (data: ChatRecordPage<{ msgId: string }>) => {
    void store.reload();
    return answer(data);
  };
  return { store, server, answer, open, ids: () => store.messages.map(({ msgId }) => msgId) };
}

/**
 * Messages 101, 100 and 99, with a cursor at either end: far fewer than the 30 of a page, though
 * more follows both ways.
 */
const ROUND_100 = { list: from(101, 3), olderCursor: "99", newerCursor: "101", anchorFound: true };

describe("the first page", () => {
  // Only a string that fits a signed 64-bit id is taken: a leading zero, a number and a value one
  // above the maximum all leave the store without an anchor.
  it.each([
    ["0123", undefined],
    [123, undefined],
    ["9223372036854775808", undefined],
    ["9223372036854775807", "9223372036854775807"],
  ])("takes %j as the anchor %j", (given, anchorMsgId) => {
    const { store, server } = chat(given);
    void store.reload();
    void store.reload();
    // The second reload returns at once, since the first has already set `loading`, so one request
    // is expected. An undefined `anchorMsgId` drops out of the JSON on both sides.
    expect(JSON.stringify(server.requests)).toBe(
      JSON.stringify([{ wxContactId: 7, anchorMsgId, pageSize: 30 }]),
    );
  });

  // 29 messages are one short of a page, so the list ends in spite of the cursor. The anchor's
  // stretch has only three and still goes on, because there the cursor alone decides.
  it.each([
    ["a short page", undefined, { list: from(100, 29), olderCursor: "72" }, NoMoreData],
    ["no cursor", undefined, { list: from(100, 30) }, NoMoreData],
    ["the cursor's older name", undefined, { list: from(100, 30), nextCursor: "71" }, Idle],
    ["a short stretch round an anchor", "100", ROUND_100, Idle],
  ])("knows whether more follows after %s", async (_, anchor, page, state) => {
    const { store, open } = chat(anchor);
    // Each answer has a newer cursor, but the store keeps it only with an anchor. That is why
    // `hasNewer` is expected to follow the anchor.
    await open({ newerCursor: "100", ...page });
    expect(store).toMatchObject({ refreshState: state, hasNewer: anchor !== undefined });
  });

  it.each([
    ["isn't confirmed", "100", false],
    ["is confirmed but missing", "500", true],
  ])("shows nothing when the anchor %s", async (_, anchor, anchorFound) => {
    const { store, server, open } = chat(anchor);
    await open({ ...ROUND_100, anchorFound });
    // Neither call may send anything: an unavailable anchor makes the store start with an empty
    // page, which has no cursors. The one request counted below is the first page's.
    await Promise.all([store.loadMore(), store.loadNewer()]);
    expect(store).toMatchObject({ anchorUnavailable: true, messages: [] });
    expect(server.requests).toHaveLength(1);
  });

  it.each(["<html>请先登录无线网络</html>", {}, { code: 1, msg: "系统繁忙" }])(
    "treats %j as a failure, not as an empty chat, a missing anchor or the end",
    async (body) => {
      // With nothing held, a failed first page sets `loadFailed`. `anchorFound` stays undefined,
      // so even with an anchor it isn't reported as missing.
      for (const anchor of [undefined, "100"]) {
        const { store, server } = chat(anchor);
        void store.reload();
        await server.answer(body as never);
        expect(store).toMatchObject({ loadFailed: true, anchorUnavailable: false });
      }
      // Once messages are held, a bad answer to the older page must leave its cursor in place, or
      // there would be nothing to retry with.
      const { store, server, open } = chat();
      await open({ list: from(100, 30), olderCursor: "71" });
      void store.loadMore();
      await server.answer(body as never);
      expect(store).toMatchObject({ refreshState: Failure, olderCursor: "71" });
    },
  );
});

describe("further pages", () => {
  it("load in parallel, and a message that comes twice is kept once", async () => {
    const { store, open, answer, ids } = chat("100");
    await open(ROUND_100);
    // The repeated calls return without a request, as a page is already on its way in their
    // direction.
    void Promise.all([store.loadMore(), store.loadMore(), store.loadNewer(), store.loadNewer()]);
    await answer({ list: from(99, 2, "older"), olderCursor: "98" });
    await answer({ list: from(102, 2, "newer"), newerCursor: "102" });
    expect(ids()).toEqual(["102", "101", "100", "99", "98"]);
    // Of two copies the one from the newer side wins: 101 comes from the newer page, while 99
    // stays as it was held and only 98 is taken from the older page.
    expect(store.messages.map(({ content }) => content).join()).toBe("newer,newer,,,older");
    expect(store).toMatchObject({ anchorIndex: 2, refreshState: NoMoreData, hasNewer: true });
  });

  it("end when a cursor comes back as it was sent", async () => {
    const { store, open, answer } = chat("100");
    await open(ROUND_100);
    // With an anchor, `refresh` asks for newer messages instead of reloading, so both directions
    // are tested here. Both pages are full, which leaves the unchanged cursors as the reason to
    // stop.
    void Promise.all([store.loadMore(), store.refresh()]);
    await answer({ list: from(98, 30), olderCursor: "99" });
    await answer({ list: from(131, 30), newerCursor: "101" });
    expect(store).toMatchObject({ refreshState: NoMoreData, hasNewer: false });
  });

  it("are asked for again after a failure, which keeps the messages", async () => {
    const { store, server, open, ids } = chat("100");
    await open(ROUND_100);
    void Promise.all([store.loadMore(), store.loadNewer()]);
    await server.fail();
    await server.fail();
    expect(store).toMatchObject({ refreshState: Failure, newerLoadFailed: true });
    expect(ids()).toHaveLength(3);
    void Promise.all([store.retry(), store.loadNewer()]);
    // Request 0 was the first page, and 1 and 2 were the older and the newer one. Requests 3 and 4
    // must repeat those two with the same cursors.
    expect(server.requests.slice(3)).toEqual(server.requests.slice(1, 3));
  });

  it("are dropped when a reload has overtaken them", async () => {
    const { store, open, answer, ids } = chat();
    await open({ list: from(100, 30), olderCursor: "71" });
    // Without an anchor `refresh` is a reload, which makes the older page that is still loading
    // late.
    void Promise.all([store.loadMore(), store.refresh()]);
    await answer({ list: from(70, 30), olderCursor: "41" });
    expect(ids()).toHaveLength(30);
    await answer({ list: from(105, 30), olderCursor: "76" });
    // The new first page replaces the list: 30 messages from 105 down to 76, not merged with the
    // 100 to 71 held before.
    expect([ids()[0], ids().length, store.olderCursor]).toEqual(["105", 30, "76"]);
  });
});

it("tries a failed pull again where there is no older page", async () => {
  const { store, server, open, answer, ids } = chat();
  await open({ list: from(2, 2) });
  void store.refresh();
  await server.fail();
  expect(store).toMatchObject({ refreshState: Failure, loadFailed: false });
  // Two messages came without a cursor, so `retry` has no older page to ask for and reloads.
  void store.retry();
  await answer({ list: from(3, 3) });
  expect(ids()).toEqual(["3", "2", "1"]);
});

it("pages both ways through 5,000 messages and holds each once, in order", async () => {
  const { world } = await startLocalApp();
  const { contact, messages } = addLongChat(world, world.devices[0]?.staffId ?? 0, 5000);
  // The anchor lies inside the chat, so there are pages to load on both sides of it.
  const store = new ChatRecordStore(Number(contact.wxContactId), messages[1000]?.msgId);
  await store.reload();
  // Both loops also stop at a failure, so a failing request ends in a failed comparison and not in
  // an endless loop.
  while (store.hasNewer && !store.newerLoadFailed) await store.loadNewer();
  while (store.refreshState === Idle) await store.loadMore();
  expect(store.messages.map(({ msgId }) => msgId)).toEqual(
    messages.map(({ msgId }) => msgId).reverse(),
  );
}, 30_000);
