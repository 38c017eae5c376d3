/*
 * Checks three promises of the market list: which parameters a chosen city adds, where the
 * header's totals are written, and what happens to the toast when a store is disposed during a
 * fetch.
 */
import { expect, test } from "vitest";
import { toast } from "@/core/look/toast";
import { answerCalls } from "@/testing/answerCalls";
import { fullMarketStateTableHeader } from "../columns";
import { MarketStateListStore } from "./MarketStateListStore";
import { getTableHeader, ownColumns } from "./marketColumns";

const period = { startDate: "2026-05-01", endDate: "2026-05-31" };

test("a city narrows the request, unless its value is empty", () => {
  const store = new MarketStateListStore(period);
  const params = [4401, 0, ""].map((codeValue) => {
    store.setCityItem({ result: { codeValue } });
    return store.dateParams;
  });
  // `toStrictEqual` also fails on a `cityId` that is present but undefined, so the key must be
  // left out altogether.
  expect(params).toStrictEqual([{ ...period, cityId: 4401 }, period, period]);
});

test("the totals go into the list that was given", () => {
  const columns = ownColumns(fullMarketStateTableHeader);
  const rows = [{ stallNum: 3, newFormalNum: 1, totalFormalNum: 5 }, { stallNum: 4 }];
  expect(getTableHeader(rows, columns)).toBe(columns);
  // The sums are 3 + 4 = 7 and, since the second row lacks the fields, 1/5. A field that no row
  // has counts as 0.
  expect(columns.map(({ value }) => value)).toEqual([undefined, "7", "0/0", "1/5", "0/0", "0/0"]);
});

test("a panel that is closed ends its toast and shows no late failure", async () => {
  answerCalls({ code: -1, msg: "统计繁忙" });
  const store = new MarketStateListStore(period);
  const fetching = store.fetchUnderToast();
  expect(toast.current?.kind).toBe("loading");
  store.dispose();
  await fetching;
  expect(toast.current).toBeNull();
});
