import { asId, asNumber, isRecord } from "../answer";
import { ListBaseStore, type PageAnswer } from "./ListBaseStore";
import { requirePage } from "./pageAnswer";

/**
 * A list that the server pages and the screen needs whole, to sort it or to add it up. A reload
 * fetches page after page and shows them together; a page that fails, fails them all. A subclass
 * sets `mapKey`: by it a page is known to bring nothing new, which ends the list.
 */
export class AllPagesListStore<Row extends object> extends ListBaseStore<Row> {
  override async load(): Promise<PageAnswer<Row>> {
    const load = this.loads.join();
    const fields = { pageSize: this.pageSize, ...this.formData() };
    const rows = new Map<string, Row>();
    let first: PageAnswer<Row> | undefined;
    for (let pageNo = 1; ; pageNo += 1) {
      const answer = requirePage(await this.executeRequest({ pageNo, ...fields }));
      first ??= answer;
      const held = rows.size;
      const { rows: sent, total } = answer.data ?? {};
      for (const row of Array.isArray(sent) ? sent : []) {
        if (isRecord(row)) rows.set(String(asId(row[this.mapKey]) ?? JSON.stringify(row)), row);
      }
      if (load.late || rows.size === held || rows.size >= (asNumber(total) ?? 0)) break;
    }
    return { ...first, data: { ...first.data, rows: [...rows.values()] } };
  }

  /** Everything is held after a reload. */
  override async loadMore(): Promise<void> {}

  dispose(): void {
    this.loads.dispose();
  }
}
