/*
 * Checks how reads and unbinds of one friend's Pelmar customers overlap, fail and get reported.
 * The requests stay open until a test answers them by number, so it decides which answer comes
 * first. The bind stamp lives in the shared `CommonStore`, and `openCard` sets it back for each
 * test.
 */
import { expect, it, vi } from "vitest";
import { CommonStore } from "@/session/commonStore";
import { PelmarBindingsStore } from "./PelmarBindingsStore";

const ONE = { items: [{ customerId: "8", customerName: "" }] };

/** A card that has read one customer. `answer` ends the n-th request after that one. */
async function openCard(isPelmarPartnerBuild = false) {
  const waiting: ((data: unknown) => void)[] = [];
  // The first read is answered at once. Later requests wait in `waiting`, in the order they were
  // sent, counted from 0.
  const requestPelmar = vi.fn().mockResolvedValueOnce(ONE);
  requestPelmar.mockImplementation(() => new Promise((resolve) => waiting.push(resolve)));
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  const answer = (n: number, data: unknown) => {
    // Resolving with a rejected promise makes the waiting request reject as well.
    waiting[n]?.(data instanceof Error ? Promise.reject(data) : data);
    return settle();
  };
  const store = new PelmarBindingsStore("5", { requestPelmar, isPelmarPartnerBuild });
  const reports: boolean[] = [];
  const focus = () => store.focus({ onBound: (has) => reports.push(has) });
  focus();
  await settle();
  // With the stamp at 0, any other value later on proves that the unbind has set it.
  CommonStore.setLastBindUpdateTime(0);
  return { store, focus, answer, reports, waiting };
}

it("a read from before an unbind doesn't bring the customer back", async () => {
  const { store, focus, answer, reports, waiting } = await openCard();
  void store.unbind("8");
  // The second unbind sends nothing while the first runs. Request 0 is the unbind, 1 the read by
  // `focus`, and 2 the read that the finished unbind starts anew, hence three in all.
  void store.unbind("8");
  focus();
  await answer(0, { bound: false });
  await answer(1, ONE);
  expect([store.items, reports, waiting.length]).toEqual([[], [true, false], 3]);
  await answer(2, { items: [{ customerId: "9" }] });
  expect(store.items).toMatchObject([{ customerId: "9", customerName: "未命名客户" }]);
});

it("keeps its customers when a read fails, and ignores reads that end without focus", async () => {
  const { store, focus, answer, reports } = await openCard();
  focus();
  await answer(0, { items: "无" });
  expect([store.error, store.items.length]).toEqual(["Pelmar绑定暂时无法读取", 1]);
  // Begins a read and gives up the focus at once. The start has already cleared the error, but the
  // empty list that arrives later is neither shown nor reported.
  focus()();
  await answer(1, { items: [] });
  expect([store.error, store.items.length, reports]).toEqual(["", 1, [true]]);
});

// The customer leaves the list only on `bound: false`. A thrown error leaves it open whether the
// unbind took effect, so the partner build sets the stamp even though the customer stays.
it.each([
  { partner: false, data: { bound: false }, error: "", left: 0, stamps: false },
  { partner: true, data: { bound: false }, error: "", left: 0, stamps: true },
  { partner: true, data: { bound: true }, error: "解绑未保存", left: 1, stamps: false },
  { partner: true, data: {}, error: "解绑未保存", left: 1, stamps: false },
  { partner: true, data: new Error(""), error: "解绑失败", left: 1, stamps: true },
])("an unbind answered $data, partner build: $partner", async ({ partner, data, ...expected }) => {
  const { store, answer } = await openCard(partner);
  void store.unbind("8");
  expect(store.busy).toBe(true);
  await answer(0, data);
  const stamps = CommonStore.lastBindUpdateTime !== 0;
  expect({ error: store.error, left: store.items.length, stamps }).toEqual(expected);
  expect(store.busy).toBe(false);
});
