/*
 * Renders ProductSellView against canned answers, and calls getProcessedHeaders and productPress
 * directly with plain data. The view tests rest on one convention: the last row of an answer is
 * the total, which feeds the column headers and is not listed with the others. The remaining tests
 * pin down the columns of a tab and the screen that a pressed cell leads to.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { answerCalls } from "@/testing/answerCalls";
import { ProductSellView } from "./ProductSellView";
import { getProcessedHeaders, tabItems } from "./productColumns";
import { productPress } from "./productRows";

// Vitest lifts this call above the imports, so the view already loads with an empty module in
// place of the list library.
vi.mock("@shopify/flash-list", () => ({}));

const dateItem = { startDate: "2026-05-01", endDate: "2026-05-31" };

test("the last row is the total: it stands in the header and goes to the host", async () => {
  const total = { statDimensionName: "合计", alreadyRenewMoney: 1.5, alreadyRenewRatio: "75%" };
  const sent = answerCalls({ code: 0, data: { rows: [{ statDimensionName: "收银" }, total] } });
  const report = vi.fn();
  render(<ProductSellView hideTab dateItem={dateItem} callbackSumDate={(row) => report(row)} />);
  await screen.findByText("收银");
  screen.getByText("1.5w/75%");
  expect([screen.queryByText("合计"), screen.queryByRole("tab")]).toEqual([null, null]);
  // One call with the total as its sole argument, and one request for the whole render.
  expect([report.mock.calls, sent.length]).toEqual([[[total]], 1]);
});

test("rows and totals outlast a failed reload of their tab, but not another tab's", async () => {
  const rows = [{ statDimensionName: "收银" }, { newCustomerMoney: 3, newCustomerCount: 2 }];
  answerCalls({ code: 0, data: { rows } }, { code: -5, msg: "统计繁忙" });
  render(<ProductSellView dateItem={dateItem} />);
  const shown = () => ["收银", "2/3w"].map((text) => screen.queryByText(text) !== null);
  const reload = async (name: string) => {
    // Both reloads end in the same message. Without clearing it, the second poll would pass at
    // once on the toast of the first.
    toast.show("");
    fireEvent.click(screen.getByRole("tab", { name }));
    await expect.poll(() => toast.current?.text).toBe("统计繁忙");
    return shown();
  };
  await screen.findByText("收银");
  // Array elements are evaluated from left to right, so the state before any press is read first
  // and the two reloads run one after the other.
  expect([shown(), await reload("产品线"), await reload("产品")]).toEqual([
    [true, true],
    [true, true],
    [false, false],
  ]);
});

test("the columns follow the tab and the sort switch, and missing totals are 0", () => {
  expect(
    getProcessedHeaders({}, "product", true).map((one) => [one.label, one.value, one.sort]),
  ).toEqual([
    ["产品", undefined, undefined],
    ["新客", "0/0w", true],
    ["老客", "0/0w", true],
    ["应续费", "0/0w", true],
    ["已续费", "0w/0", true],
    ["收入贡献", undefined, true],
  ]);
});

test("a name opens the sales list, an amount its customers", () => {
  const row = { orgId: 110, orgName: "东门", orgType: 1, statDimensionId: 201 };
  expect(productPress(row, "statDimensionName", tabItems[1], dateItem)).toEqual([
    "ProductSellListScreen",
    { dateItem, sysTab: "product", orgData: { depId: 110, depName: "东门" } },
  ]);
  // toMatchObject compares the listed fields and lets further ones in filterData pass.
  expect(productPress(row, "newCustomerMoney", tabItems[1], dateItem)).toMatchObject([
    "FormalListScreen",
    { filterData: { depId: 110, statType: 1, statDimensionId: 201, detType: 0, scope: 5 } },
  ]);
});
