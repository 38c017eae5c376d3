/*
 * Checks which tasks and demands the notice above the purchase orders counts, and that a count of
 * zero draws nothing.
 */
import { render } from "@testing-library/react";
import { expect, it } from "vitest";
import type { AiTask } from "../aiTask";
import { AiTaskPurchaseOrderReviewSummary } from "./AiTaskPurchaseOrderReviewSummary";

const order = (demands: unknown, taskType = "customer_purchase_order") => ({
  taskType,
  bizData: { purchaseOrderEvidence: { demands } },
});
const notice = (...tasks: AiTask[]) =>
  render(<AiTaskPurchaseOrderReviewSummary tasks={tasks} />).container.textContent;

it("counts the items read from pictures, and says nothing without any", () => {
  // The picture without items counts as 1 and the one with three items as 3, which makes the 4
  // expected below. The other tasks add nothing: a text, demands that are no list, another task
  // type, no `bizData`.
  const pictures = [{ sourceType: "image" }, { sourceType: "image", orderItems: [{}, {}, {}] }];
  const others = [
    order([{ sourceType: "text", orderItems: [{}] }]),
    order("none"),
    order(pictures, "repurchase"),
    { taskType: "customer_purchase_order" },
  ];
  expect(notice(...others)).toBe("");
  expect(notice(order(pictures), ...others)).toContain("其中4条商品信息由图片识别");
});
