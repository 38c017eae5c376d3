import { expect, it } from "vitest";
import { startLocalApp } from "@/testing/localApp";
import { products } from "../../../../server/world/dictionaries";
import { dailyStatApi } from "./dailyStatApi";
import { getDataRange, getDateOptions } from "./period/dateOptions";

it.each(Object.entries(dailyStatApi))("%s is known to the server", async (_name, request) => {
  await startLocalApp();
  const period = getDataRange(getDateOptions()[1]);
  const { data } = await request({
    ...period,
    createdDateBegin: period.startDate,
    createdDateEnd: period.endDate,
    statType: 1,
    statDimensionId: products[0]?.devType,
    perfType: 0,
  });
  // Even a wrong answer is read as an empty list, so there has to be a row.
  const content = data && "rows" in data ? data.rows[0] : data;
  expect(content ?? {}).not.toEqual({});
});
