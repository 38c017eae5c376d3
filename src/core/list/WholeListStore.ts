import { runInAction } from "mobx";
import type { Load } from "../async/latest";
import { requireSuccess } from "../reading/success";
import { ListBaseStore, type PageAnswer } from "./ListBaseStore";

/**
 * A list that the server pages and the phone sums or sorts, so that a part of it would mislead. A
 * reload shows nothing until it has every page, and one failed page fails the whole load.
 */
export class WholeListStore<Row extends object> extends ListBaseStore<Row> {
  protected override loadFirstPage(): Promise<void> {
    return this.paging.first(async (load) => {
      const data = await this.loadAllPages(load);
      if (load.late) return;
      runInAction(() => {
        this.dealResponse({ data }, true);
        this.place.readWhole(this.total);
        this.paging.finish(load);
      });
    });
  }

  /** There is no next page. */
  override async loadMore(): Promise<void> {}

  private async loadAllPages(load: Load): Promise<NonNullable<PageAnswer<Row>["data"]>> {
    const filter = this.formData();
    const rows = new Map<string, Row>();
    const first = await this.load(true);
    let page = first;
    for (let pageNo = 2; !load.late; pageNo += 1) {
      const held = rows.size;
      for (const row of page.data?.rows ?? []) if (row) rows.set(this.rowKey(row), row);
      const total = Number(page.data?.total ?? first.data?.total ?? 0);
      if (rows.size === held || rows.size >= total) break;
      page = requireSuccess(
        await this.executeRequest({ pageNo, pageSize: this.pageSize, ...filter }),
      );
    }
    return { ...first.data, rows: [...rows.values()], total: rows.size };
  }

  /** Rows without a key are told apart by their content, so that paging always ends. */
  private rowKey(row: Row): string {
    return String((row as Record<string, unknown>)[this.mapKey] ?? JSON.stringify(row));
  }
}
