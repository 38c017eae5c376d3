/*
 * Shows customer counts by city for a chosen period. The period lives in component state; changing
 * it gives `load` a new identity, which reruns the effect and fetches again. Rows and the columns
 * derived from them arrive together as one loaded value, so the header can't belong to another
 * period than the rows. Until there is a value, the table has the fixed default columns.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useState } from "react";
import type { Period } from "@/component/calendar/period";
import { Table } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import { LoadedValue } from "@/core/async/LoadedValue";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { dataOf } from "@/core/reading/success";
import { customerDistributeCityHeader } from "../../statistics/columns";
import {
  getCustomerDistributeHeader,
  transformDataToTableHeader,
} from "../../statistics/coreIndex/cityColumns";
import { dailyStatApi } from "../../statistics/dailyStatApi";
import { rowsOrState } from "../../statistics/load/tableOfLoad";
import {
  asDateItem,
  defaultDateOption,
  getDataRange,
  type IDateTabItem,
} from "../../statistics/period/dateOptions";
import { ReportFrame, TableCard } from "../../widgets/ReportFrame";
import { DatesStrip } from "../DatesStrip";

/** Builds the columns with the rows: their totals and product lines depend on the period. */
async function fetchCities(period: Period) {
  const { rows } = dataOf(await dailyStatApi.findCustomerCityStat(getDataRange(period)));
  // Spread last, the fields made from a row's product stats win over fields of the same name in
  // the row itself.
  return {
    columns: getCustomerDistributeHeader(rows),
    rows: rows.map((row) => ({ ...row, ...transformDataToTableHeader(row.productCustomerStats) })),
  };
}

/** The new customers of a period and all customers, by city and product line. */
export const CustomerCityDistributionScreen = observer(
  ({ navigation, route }: ScreenProps<"CustomerCityDistributionScreen">) => {
    // The route's period is read once, when the state is created; if it can't be read as a date
    // item, the default period is used.
    const [dateItem, setDateItem] = useState<IDateTabItem>(
      () => asDateItem(route.params.dateItem) ?? defaultDateOption(),
    );
    const cities = useOwned(
      () => new LoadedValue<Awaited<ReturnType<typeof fetchCities>>>({ underToast: true }),
    );
    const load = useCallback(
      () => void cities.load(fetchCities(dateItem), dateItem),
      [cities, dateItem],
    );
    // `load` discards its promise with `void`, so React isn't handed one in place of a cleanup
    // function.
    useEffect(load, [load]);
    return (
      <ReportFrame navigation={navigation} title="客户城市分布">
        <DatesStrip dateTab={dateItem} onChange={setDateItem} />
        <TableCard>
          <Table
            keyExtractor="cityId"
            fixedLeftCount={1}
            headerData={cities.value?.columns ?? customerDistributeCityHeader}
            {...rowsOrState(cities, cities.value?.rows, load)}
          />
        </TableCard>
      </ReportFrame>
    );
  },
);
