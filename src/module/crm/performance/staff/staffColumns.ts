/*
 * Builds the columns of the staff table for a period. The header list is first fitted to the
 * period, then each column except `indexNum` gets a total over the given rows and the texts of its
 * changes.
 */
import type { TableColumn } from "@/component/table/types";
import { totalOf } from "@/core/numbers/figure";
import { stringUtils } from "@/core/text/stringUtils";
import { staffHeadersV2 } from "../../statistics/coreIndex/performanceColumns";
import { DateType } from "../../statistics/period/dateRange";
import { withChangeTexts } from "../changeTexts";
import { type Amount, type Comparison, headerTotal } from "../comparison";
import { isDaily, type PaymentPeriod } from "../period";
import type { StaffRow } from "./staffRows";

type Column = TableColumn<StaffRow>;

/**
 * A key in this map is also what marks a column as a rate. Each rate is its amount divided by the
 * target, so a daily period drops the rates along with the target.
 */
const AMOUNT_OF_RATE: Record<string, Amount> = {
  proCompleteRate: "proPerformance",
  completeRate: "performance",
  payCompleteRate: "payPerformance",
};

function columnsOfPeriod(period: PaymentPeriod): readonly Column[] {
  if (isDaily(period))
    return staffHeadersV2.filter(({ key }) => key !== "target" && !(key in AMOUNT_OF_RATE));
  if (period.type !== DateType.ThisYear) return staffHeadersV2;
  // The column is copied because the header list is shared; renaming it in place would change the
  // label for other periods too.
  return staffHeadersV2.map((column) =>
    column.key === "target" ? { ...column, label: "年度目标" } : column,
  );
}

function totalOfColumn(rows: readonly StaffRow[], key: string): string | number {
  if (key === "staffName") return rows.length;
  const amount = AMOUNT_OF_RATE[key];
  if (!amount) return headerTotal(rows, key);
  // Rates can't be added up: amounts of 50 and 30 with targets of 100 each give 80 / 200, not the
  // sum of 0.5 and 0.3. Without a target there is nothing to divide by, hence the "/".
  const target = totalOf(rows, "target");
  return target === 0 ? "/" : stringUtils.toPercent(totalOf(rows, amount) / target);
}

export const staffColumns = (
  { rows, changes }: Comparison<StaffRow>,
  period: PaymentPeriod,
): Column[] =>
  columnsOfPeriod(period).map((column) =>
    column.key === "indexNum"
      ? column
      : withChangeTexts(
          { ...column, value: totalOfColumn(rows, String(column.key)) },
          changes,
          (row) => row.staffId,
        ),
  );
