/*
 * Checks where the to-do store reads its counters from, and what overlapping and failed loads do
 * to them. Answers are faked call by call and the requests recorded, with no server involved.
 */
import { expect, it, vi } from "vitest";
import { jxFetch } from "@/core/http/jxFetch";
import { toast } from "@/core/look/toast";
import { answerCalls } from "@/testing/answerCalls";
import { TodoListStore } from "./TodoListStore";

it("asks the server that the login was routed to, and reads fields outside `data`", async () => {
  // The two values differ, 1 inside `data` and 7 outside, to show which one is read.
  const sent = answerCalls({ code: 0, data: { unfiledCount: 1 }, unfiledCount: 7 });
  jxFetch.setServer("http://routed.test/workphone/");
  const store = new TodoListStore();
  await store.loadTodoList();
  expect(sent[0]?.path).toBe("http://routed.test/workphone/api/workphone/todo/list");
  expect(store.todoData.unfiledCount).toBe(7);
  expect(store.todoData.restockProgress).toBeUndefined();
});

it("keeps the newest counters through a late answer and a failure", async () => {
  let answerLate = (_: object) => {};
  const slow = new Promise((resolve) => {
    answerLate = resolve;
  });
  const sent = answerCalls(() => slow, { code: 0, deletedCount: 2 }, { code: -1, msg: "忙" });
  const store = new TodoListStore();
  const first = store.loadTodoList();
  // The first request must be out before the second load begins, or the slow answer could go to
  // the wrong one.
  await vi.waitFor(() => expect(sent).toHaveLength(1));
  await store.loadTodoList();
  answerLate({ code: 0, deletedCount: 1 });
  await first;
  await store.loadTodoList();
  // The 2 comes from the second load: the late 1 is dropped, and the failed third load changes no
  // counter but still ends the loading.
  expect([store.todoData.deletedCount, store.loading]).toEqual([2, false]);
  expect(toast.current?.text).toBe("忙");
});
