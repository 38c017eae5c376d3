/*
 * Loads the customer list page by page for a period and, if one is given, a staff member. The base
 * class does the paging and calls executeRequest, which joins the stored choice with the page
 * wanted. Setting the choice loads nothing, so a reload has to follow it.
 */
import { action, makeObservable, observable } from "mobx";
import { ListBaseStore, type PageRequest } from "@/core/list/ListBaseStore";
import type { Id } from "@/core/reading/answer";
import { fetchStatsCustomerList, type StatsCustomer } from "./api";

/** The customers who were talked to in a period, each with their own counts. */
export class WxStatsCustomerListStore extends ListBaseStore<StatsCustomer> {
  startDate: string | undefined = undefined;
  endDate: string | undefined = undefined;
  staffId: Id | undefined = undefined;

  constructor() {
    super();
    // Names the field that tells one customer from another.
    this.mapKey = "customerId";
    makeObservable(this, {
      startDate: observable,
      endDate: observable,
      staffId: observable,
      setQueryParams: action,
      reload: action,
    });
  }

  setQueryParams(startDate: string, endDate: string, staffId?: Id): void {
    this.startDate = startDate;
    this.endDate = endDate;
    this.staffId = staffId;
  }

  override formData() {
    return { startDate: this.startDate, endDate: this.endDate, staffId: this.staffId };
  }

  override executeRequest({ pageNo = 1, pageSize = this.pageSize }: Partial<PageRequest>) {
    return fetchStatsCustomerList({ ...this.formData(), pageNo, pageSize });
  }

  override reload(): Promise<unknown> {
    // Clears the old choice's count before the new load starts.
    this.total = 0;
    return super.reload();
  }

  override loadFirstPage(): Promise<void> {
    return super.loadFirstPage();
  }

  dispose(): void {
    this.loads.dispose();
  }
}
