/*
 * Drives AllPagesListStore against a held server whose answers each test releases one at a time,
 * so the store can be checked between two pages. `start` begins a reload at once, and every test
 * then decides what the pages bring: the full total, a repetition, a failure or an answer after
 * disposal.
 */
import { describe, expect, test } from "vitest";
import { heldCall } from "@/testing/heldCall";
import { AllPagesListStore } from "./AllPagesListStore";
import type { PageAnswer, PageRequest } from "./ListBaseStore";

interface Row {
  staffId: number;
}

function start() {
  const server = heldCall<PageRequest, PageAnswer<Row>>();
  const store = new AllPagesListStore<Row>();
  store.mapKey = "staffId";
  store.executeRequest = server.call;
  const answer = (from: number, count: number, total: number) => {
    const rows = Array.from({ length: count }, (_, at) => ({ staffId: from + at }));
    // The sum carries the page's first id, which shows later whose sum the store kept: 1 means the
    // first page's.
    return server.answer({ code: 0, data: { rows, total, sum: { from } } });
  };
  // A failure becomes its message here, so `done` never rejects and can be compared directly.
  return { server, store, answer, done: store.reload().catch((error: Error) => error.message) };
}

describe("a list that is needed whole", () => {
  test("shows nothing until the total is held", async () => {
    const { server, store, answer } = start();
    await answer(1, 20, 45);
    await answer(21, 20, 45);
    expect(store.dataSource).toEqual([]);
    await answer(41, 5, 45);
    expect(server.requests.map(({ pageNo }) => pageNo)).toEqual([1, 2, 3]);
    expect([store.dataSource.length, store.isNoMoreData]).toEqual([45, true]);
    expect(store.sumInfo).toEqual({ from: 1 });
  });

  test("ends at a page that brings no new row", async () => {
    const { server, store, answer } = start();
    await answer(1, 20, 100);
    // The same ids 1 to 20 leave the map at 20 rows, which ends the loop although the total claims
    // 100.
    await answer(1, 20, 100);
    expect([server.requests.length, store.dataSource.length]).toEqual([2, 20]);
  });

  test("fails whole with any page", async () => {
    const { server, store, answer, done } = start();
    await answer(1, 20, 45);
    await server.fail();
    expect([await done, store.dataSource]).toEqual(["网络异常", []]);
  });

  test("asks for no further page once its screen has gone", async () => {
    const { server, store, answer } = start();
    store.dispose();
    await answer(1, 20, 45);
    expect(server.requests).toHaveLength(1);
  });
});
