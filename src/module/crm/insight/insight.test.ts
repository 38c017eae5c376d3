/*
 * Checks the rings' arithmetic and the order of the performance card's loads, with prepared
 * answers in place of a server.
 */
import { expect, test, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { answerCalls } from "@/testing/answerCalls";
import { ringTotal } from "../statistics/chart/ring";
import { ringOption } from "./insightRing";
import { PerformanceCardStore } from "./PerformanceCardStore";
import { progressArc } from "./progressArc";

test("a negative slice keeps its value and has no share; a fourth slice has no fixed colour", () => {
  // The shares are of 3 + 1 = 4, as -2 counts for nothing.
  const slices = [3, 1, -2, 0].map((value) => ({ name: "类", value }));
  const [series] = ringOption(slices, "¥").series;
  expect(ringTotal(slices)).toBe(4);
  expect(series?.data.map(({ value, rate, itemStyle }) => [value, rate, itemStyle.color])).toEqual([
    [3, "75%", "#FF8633"],
    [1, "25%", "#13A794"],
    [-2, "0%", "#2C5DE8"],
    [0, "0%", undefined],
  ]);
  expect(series?.label.formatter).toContain("|¥{c}}");
});

test("a ring of zeros is empty, not divided into equal parts", () => {
  const slices = ["批发", "零售"].map((name) => ({ name, value: 0 }));
  expect(ringOption(slices, "").series[0]?.data).toEqual([]);
});

// The shift is 1 + progress, with progress held between -1 and 1: 1.5 gives 2 and -1.5 gives 0.
test.each([
  [0.125, 1.125],
  [1.5, 2],
  [-0.2, 0.8],
  [-1.5, 0],
])("a growth of %f shifts the dash by %f rings", (progress, rings) => {
  const { dashOffset, circumference } = progressArc(progress, 120, 10);
  expect(dashOffset / circumference).toBeCloseTo(rings);
});

test("the card shows new amounts even if their growth fails, and never those of another range", async () => {
  const row = (performance: unknown) => ({ code: 0, data: { rows: [{ performance }] } });
  let answerLate = () => {};
  const late = () => new Promise((resolve) => (answerLate = () => resolve(row(1))));
  // Answers are used in order: two for the first load, the held one for the second, and the last
  // two for the third.
  const sent = answerCalls(row(100), row("12.5%"), late, row(200), { code: -1, msg: "服务繁忙" });
  const range = { startDate: "2024-05-01", endDate: "2024-05-31" };
  const store = new PerformanceCardStore(7);
  await store.load(range);
  const earlier = store.load(range);
  // The third request must be out first, or the next load could take the held answer.
  await vi.waitFor(() => expect(sent).toHaveLength(3));
  await store.load(range);
  answerLate();
  await earlier;
  // The late answer's 1 never shows, and the failed growth doesn't take the 200 away.
  expect(store).toMatchObject({ proPerformance: "", performance: "200", growth: undefined });
  expect([sent.length, toast.current?.text]).toEqual([5, "服务繁忙"]);
  // No answer is left, so now the amounts fail as well.
  await store.load(range);
  expect(store).toMatchObject({ proPerformance: "—", performance: "—", growth: undefined });
});
