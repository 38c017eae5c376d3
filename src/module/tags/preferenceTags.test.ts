/*
 * Checks how raw preference entries are cleaned, ranked, grouped and written out, with one shared
 * list for the first two tests.
 */
import { expect, it } from "vitest";
import {
  groupPreferenceTags,
  normalizePreferenceTags,
  preferenceSummaryText,
} from "./preferenceTags";

/**
 * Frozen, so sorting the received list in place would throw.
 */
const received = Object.freeze([
  { tag: "低价", dim: "price", source: "Order" },
  { tag: "连衣裙", dim: "style", source: "chat" },
  { tag: "复古", dim: " style ", source: "chat" },
  { tag: " 连衣裙 ", dim: "category", source: "order", weight: 3 },
  { tag: "外套", dim: "category", source: "order" },
  { tag: "晚上联系", dim: " ", source: 5 },
  ...[{ tag: " " }, { tag: 7 }, { dim: "style" }, null],
]);

// Only the exact "order" and "chat" have a rank of their own, so "Order" comes after the chat tag.
it("keeps each text once, from its best source", () => {
  expect(normalizePreferenceTags(received)).toEqual([
    { tag: "连衣裙", dim: "category", source: "order", weight: 3 },
    { tag: "外套", dim: "category", source: "order" },
    { tag: "复古", dim: "style", source: "chat" },
    { tag: "低价", dim: "price", source: "Order" },
    { tag: "晚上联系", dim: "other", source: "" },
  ]);
});

it("writes one line, with a group for each dimension", () => {
  // The dimensions price and other have no title of their own: they stay two groups under the same
  // title.
  expect(preferenceSummaryText(received)).toBe(
    "常拿品类：连衣裙、外套；偏好风格：复古；其他偏好：低价；其他偏好：晚上联系",
  );
});

it.each([null, {}, "连衣裙"])("has no groups for %j", (list) => {
  expect(groupPreferenceTags(list)).toEqual([]);
});
