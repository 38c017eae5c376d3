/*
 * Holds the market list of the dashboard together with the period and city that narrow it. Both
 * choices flow into dateParams, which is the filter of the request and also decides whether the
 * present rows may stay during a load. The setters only change the choice; the rows follow once a
 * fetch is called.
 */
import { action, computed, makeObservable, observableRef, override } from "mobx";
import type { IFilterItem } from "@/component/filter/FilterView";
import { FullDataListBaseStore } from "@/core/list/FullDataListBaseStore";
import { isSameJson } from "@/core/reading/json";
import { requireSuccess } from "@/core/reading/success";
import { dailyStatApi } from "../dailyStatApi";
import { defaultDateOption, getDataRange, type IDateTabItem } from "../period/dateOptions";

type Answer = Awaited<ReturnType<typeof dailyStatApi.fetchMarketDynamicList>>;
/**
 * NonNullable is needed because the request leaves missing data undefined.
 */
export type MarketRow = NonNullable<Answer["data"]>["rows"][number];

/** The markets of a period, and of one city if one is chosen. */
export class MarketStateListStore extends FullDataListBaseStore<MarketRow> {
  tabItem: IDateTabItem;
  cityItem: IFilterItem = {
    title: "城市",
    key: "cityId",
    datas: [],
    result: { codeValue: undefined, codeName: "" },
    showSearch: true,
    showClear: true,
  };
  /**
   * The filter of the last fetch that was started. It is undefined at first, so the first fetch
   * clears too.
   */
  private asked: object | undefined;

  constructor(dateItem: IDateTabItem = defaultDateOption()) {
    super();
    this.tabItem = dateItem;
    makeObservable(this, {
      tabItem: observableRef,
      cityItem: observableRef,
      dateParams: computed,
      dataSource: override,
      setCityItem: action,
      setTabItem: action,
    });
  }

  /**
   * Without a chosen city the field is left out altogether, which asks for all cities.
   */
  get dateParams() {
    const cityId = this.cityItem.result?.codeValue;
    return { ...getDataRange(this.tabItem), ...(cityId ? { cityId } : {}) };
  }

  /**
   * Adds to copies of the rows the key of the one cell that can be pressed; dataList itself stays
   * as it was loaded.
   */
  override get dataSource() {
    return this.dataList.map((row) => ({ ...row, enablePressKeys: ["marketName"] }));
  }

  /** Clears the rows of another period or city first: they mustn't stay if the load fails. */
  override fetchAllData(): Promise<void> {
    const { dateParams } = this;
    // Compared by content, so reloading the same days through a copied date item keeps the rows on
    // screen.
    if (!isSameJson(dateParams, this.asked)) this.clear();
    this.asked = dateParams;
    return super.fetchAllData();
  }

  override fetchDataFromApi() {
    return dailyStatApi.fetchMarketDynamicList(this.dateParams).then(requireSuccess);
  }

  setCityItem(part: Partial<IFilterItem>): void {
    // Must be a new object: only the reference is observed, so a change inside the old one would
    // go unnoticed.
    this.cityItem = { ...this.cityItem, ...part };
  }

  setTabItem(part: Partial<IDateTabItem>): void {
    this.tabItem = { ...this.tabItem, ...part };
  }

  /** For loads that the user didn't start by pulling. */
  fetchUnderToast(): Promise<void> {
    const fetching = this.fetchAllData();
    return this.fetches.join().underToast(fetching);
  }

  dispose(): void {
    this.fetches.dispose();
  }
}
