import { beforeEach, expect, it, vi } from "vitest";
import { JxError, NetErrorType } from "@/core/http/errors";
import { toast } from "@/core/look/toast";
import { CallFollowUp } from "./CallFollowUp";

type Answer = { data?: { val?: unknown } };

function follow() {
  const onFound = vi.fn();
  const waiting: { id: unknown; answer(answer: Answer | Error): Promise<void> }[] = [];
  let placed = () => {};
  const followUp = new CallFollowUp(onFound, {
    makeCall: (_number, onDone) => {
      placed = () => onDone?.(true);
    },
    findCallLog: ({ formalUserId: id }) =>
      new Promise((resolve, reject) => {
        const answer = async (value: Answer | Error) => {
          if (value instanceof Error) reject(value);
          else resolve(value);
          await vi.advanceTimersByTimeAsync(0);
        };
        waiting.push({ id, answer });
      }),
    currentTime: () => "2026-01-05 09:00:00",
  });
  const call = (id: number) => {
    followUp.makePhone({ id, calleeNumber: "139" });
    placed();
  };
  const leaveAndReturn = () => {
    for (const state of ["background", "active"] as const) followUp.handleAppStateChange(state);
  };
  return { followUp, onFound, waiting, call, leaveAndReturn };
}

beforeEach(() => {
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

it("asks every second after the return until the call is recorded, and reports it once", async () => {
  const { followUp, onFound, waiting, call, leaveAndReturn } = follow();
  followUp.makePhone({ id: 1, calleeNumber: "139" });
  leaveAndReturn();
  call(1);
  followUp.handleAppStateChange("inactive");
  followUp.handleAppStateChange("active");
  vi.advanceTimersByTime(5000);
  expect(waiting).toEqual([]);

  leaveAndReturn();
  vi.advanceTimersByTime(3000);
  expect(waiting).toHaveLength(3);
  await waiting[0]?.answer({});
  await waiting[2]?.answer({ data: { val: "L1" } });
  await waiting[1]?.answer({ data: { val: "L1" } });
  vi.advanceTimersByTime(3000);
  expect([onFound.mock.calls, waiting.length]).toEqual([[["L1"]], 3]);
});

it("answers about an earlier call neither reach the page nor end the wait for the new one", async () => {
  const { onFound, waiting, call, leaveAndReturn } = follow();
  call(1);
  leaveAndReturn();
  vi.advanceTimersByTime(1000);
  call(2);
  await waiting[0]?.answer({ data: { val: "L1" } });
  leaveAndReturn();
  vi.advanceTimersByTime(1000);
  await waiting[1]?.answer({ data: { val: "L2" } });
  expect([waiting[1]?.id, onFound.mock.calls]).toEqual([2, [["L2"]]]);
});

const noConnection = new JxError("网络未连接", { type: NetErrorType.NotInternet });

it("a talk without a connection reaches the page, however long it takes", async () => {
  const { onFound, waiting, call, leaveAndReturn } = follow();
  call(1);
  leaveAndReturn();
  for (let minute = 0; minute < 3; minute += 1) {
    await vi.advanceTimersByTimeAsync(60_000);
    for (const poll of waiting) await poll.answer(noConnection);
  }
  expect([toast.current, waiting.length]).toEqual([null, 68]);
  await vi.advanceTimersByTimeAsync(15_000);
  await waiting[68]?.answer({});
  await vi.advanceTimersByTimeAsync(1000);
  await waiting[69]?.answer({ data: { val: "L1" } });
  expect(onFound.mock.calls).toEqual([["L1"]]);
});

it("asks on after a failed connection, until a refusal or until the screen closes", async () => {
  const { followUp, waiting, call, leaveAndReturn } = follow();
  call(1);
  leaveAndReturn();
  vi.advanceTimersByTime(1000);
  await waiting[0]?.answer(noConnection);
  vi.advanceTimersByTime(1000);
  const refusal = { type: NetErrorType.BusinessError };
  await waiting[1]?.answer(new JxError("没有权限", refusal));
  expect(toast.current?.text).toBe("没有权限");
  call(1);
  leaveAndReturn();
  followUp.resetMakePhoneEvent();
  vi.advanceTimersByTime(5000);
  expect(waiting).toHaveLength(2);
});
