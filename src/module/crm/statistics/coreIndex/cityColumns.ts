import type { Columns } from "@/component/table/types";
import { totalOf } from "@/core/numbers/figure";
import { numberUtils } from "@/core/numbers/numberUtils";
import type { Id } from "@/core/reading/answer";
import { customerDistributeCityHeader } from "../columns";

/** One product's customers in one city. */
interface ProductStat {
  sysType: Id;
  sysName?: string;
  newCustomerNum?: number;
  totalCustomerNum?: number;
}

type Count = "newCustomerNum" | "totalCustomerNum";
const COUNTS: Count[] = ["newCustomerNum", "totalCustomerNum"];
const fieldOf = (count: Count, { sysType }: ProductStat) => `${count}_${sysType}`;

/** The fields that a city's row needs for the columns of `getCustomerDistributeHeader`. */
export const transformDataToTableHeader = (productCustomerStats: readonly ProductStat[]) =>
  Object.fromEntries(
    productCustomerStats.flatMap((stat) =>
      COUNTS.map((count) => [fieldOf(count, stat), stat[count]]),
    ),
  );

/** 城市, then a column for each product of the first city, with the totals of all cities. */
export function getCustomerDistributeHeader(
  rows: readonly { productCustomerStats: readonly ProductStat[] }[],
): Columns {
  const stats = rows.flatMap((row) => row.productCustomerStats);
  const total = (count: Count, { sysType }: ProductStat) =>
    totalOf(
      stats.filter((stat) => stat.sysType === sysType),
      count,
    );
  const products = (rows[0]?.productCustomerStats ?? []).map((product, index) => ({
    label: product.sysName,
    key: fieldOf("newCustomerNum", product),
    subValueKey: fieldOf("totalCustomerNum", product),
    sort: true,
    defaultSort: index === 0,
    value: COUNTS.map((count) => numberUtils.number2W(total(count, product))).join("/"),
  }));
  return [...customerDistributeCityHeader, ...products];
}
