/*
 * Turns the loosely typed params of the staff detail screen into complete values for its store.
 * Every choice gets a fallback, so the store needs no checks of its own.
 */
import { DateChooseMode, periodAt } from "@/component/calendar/period";
import { dayjs } from "@/core/date/dayjs";
import type { GivenParams } from "@/core/navigation/routeTable";
import {
  asFlag,
  asId,
  asList,
  asNumber,
  asRecord,
  asText,
  record,
  required,
} from "@/core/reading/answer";
import { EPerfType, EStaffPerfStatType } from "../../statistics/enums";
import { asDateItem, getDataRange } from "../../statistics/period/dateOptions";

/**
 * A column is of no use without its key, which is matched with group ids; the rest may be absent.
 */
const readColumns = asList(
  record({
    key: required(asText),
    label: asText,
    subValueKey: asText,
    sort: asFlag,
    width: asNumber,
  }),
);
const readDepartment = asRecord({ depId: asId, depName: asText });

export function readDetailParams(params: GivenParams<"StaffAnalysisDetailListScreen">) {
  // Without a readable date item, the period is `periodAt` for months at offset 0.
  const month = getDataRange(asDateItem(params.dateItem) ?? periodAt(DateChooseMode.month, 0));
  // The strip's place follows from the dates, so the marked month is always the loaded one.
  const offset = dayjs(month.startDate).startOf("month").diff(dayjs().startOf("month"), "month");
  const { PERFORMANCE, YEAR_OF_EMPLOYMENT } = EStaffPerfStatType;
  // The strip counts three months to a page, rounded to the nearest: two months ago is offset -2,
  // and -2 / 3 rounds to page -1, while offsets -1 to 1 share page 0.
  return {
    month,
    strip: { currentOffset: offset, page: Math.round(offset / 3) },
    department: readDepartment(params.filterData),
    statType: asNumber(params.statType) === YEAR_OF_EMPLOYMENT ? YEAR_OF_EMPLOYMENT : PERFORMANCE,
    perfType:
      asNumber(params.perfType) === EPerfType.PAYMENT ? EPerfType.PAYMENT : EPerfType.HAPPEN,
    headerData: readColumns(params.headerData),
  };
}

export type DetailParams = ReturnType<typeof readDetailParams>;
