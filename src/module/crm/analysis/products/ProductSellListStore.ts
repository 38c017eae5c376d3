import { makeAutoObservable, observableRef } from "mobx";
import { type DepAndStaff, DepAndStaffStore } from "@/component/filter/DepAndStaffStore";
import type { OptionValue } from "@/component/select/option";
import { LoadedValue } from "@/core/async/LoadedValue";
import { NavigationService } from "@/core/navigation/NavigationService";
import { asNumber, type Id } from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";
import { dailyStatApi } from "../../statistics/dailyStatApi";
import { detTypeMap } from "../../statistics/options";
import { getDataRange, type IDateTabItem } from "../../statistics/period/dateOptions";
import { getProcessedHeaders, type ProductTab } from "../../statistics/products/productColumns";
import { salesFilter } from "../../statistics/products/productRows";

const fetchRows = async (filter: object) =>
  dataOf(await dailyStatApi.fetchProductLineSaleList(filter)).rows;

type SalesRow = Awaited<ReturnType<typeof fetchRows>>[number];

/** The choices that rows were loaded for. */
interface Asked {
  period: IDateTabItem;
  tab: ProductTab;
  whose: { staffId: OptionValue | undefined; depId: OptionValue | undefined; name: string };
}

/** The amounts that can be pressed: behind a zero there are no customers to show. */
export const getEnablePressKeys = (row: SalesRow): string[] =>
  (Object.keys(detTypeMap) as (keyof typeof detTypeMap)[]).filter((key) => asNumber(row[key]));

/** The sales of a period by product line or by product, of a department or one salesperson. */
export class ProductSellListStore {
  readonly who: DepAndStaffStore;
  /** The last row is the total of the others. */
  readonly answer = new LoadedValue<Asked & { rows: SalesRow[] }>();

  constructor(
    public period: IDateTabItem,
    public tab: ProductTab,
    organisation: DepAndStaff,
  ) {
    this.who = new DepAndStaffStore(organisation);
    makeAutoObservable(
      this,
      { period: observableRef, tab: observableRef, who: false, answer: false },
      { autoBind: true },
    );
  }

  get rows() {
    return this.answer.value?.rows
      .slice(0, -1)
      .map((row) => ({ ...row, enablePressKeys: getEnablePressKeys(row) }));
  }

  get columns() {
    return getProcessedHeaders(this.answer.value?.rows.at(-1), this.tab.key, true);
  }

  private get chosenIds() {
    return { staffId: this.who.staffId || undefined, depId: this.who.depId || undefined };
  }

  /** In `ids`, a choice that has just been cleared is an empty string. */
  async load(ids: object = this.chosenIds): Promise<void> {
    const { period, tab } = this;
    const whose = { ...this.chosenIds, name: this.who.staff.result?.codeName ?? "" };
    const query = { ...getDataRange(period), statType: tab.statType, ...ids };
    const request = fetchRows(query).then((rows) => ({ rows, period, tab, whose }));
    await this.answer.load(request, query);
  }

  choosePeriod(period: IDateTabItem): Promise<void> {
    this.period = period;
    return this.load();
  }

  chooseTab(tab: ProductTab): Promise<void> {
    this.tab = tab;
    return this.load();
  }

  /** Old rows stay while new ones load, so a press uses the choices its row was loaded for. */
  openCustomers(row: { statDimensionId?: Id }, key: string): void {
    if (!this.answer.value) return;
    const { whose, tab, period } = this.answer.value;
    const filterData = { ...whose, ...salesFilter(row, key, tab, period) };
    NavigationService.navigate("FormalListScreen", { filterData });
  }

  dispose(): void {
    this.answer.dispose();
  }
}
