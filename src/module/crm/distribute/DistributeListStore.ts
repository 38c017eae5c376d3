import type { Id } from "@/core/reading/answer";
import { BatchListStore, type BatchParams, type SelectAllKey } from "../list/BatchListStore";

export enum tabStateEnum {
  all = "",
  wait = "1",
  allocated = "2",
}

const TABS = [
  { key: tabStateEnum.all, title: "全部" },
  { key: tabStateEnum.wait, title: "未分配", searchValue: { assignFlag: 1 } },
  { key: tabStateEnum.allocated, title: "已分配", searchValue: { assignFlag: 2 } },
];

/** A list whose chosen rows a manager hands to a follower. It opens on those without one. */
export abstract class DistributeListStore<Row extends { id: Id }> extends BatchListStore<Row> {
  readonly checkAllRows: { label: string; key: SelectAllKey }[] = [
    { label: "全选全部", key: "all" },
    { label: "全选已加载", key: "loaded" },
  ];

  constructor(sortItems: BatchListStore<Row>["sortItems"]) {
    super(sortItems);
    this.showTab(tabStateEnum.wait);
  }

  protected tabs() {
    return TABS;
  }

  protected get isAllocatedTab(): boolean {
    return this.tabState === tabStateEnum.allocated;
  }

  /** The selection is being completed: "分配" is dead. */
  get isPreparing(): boolean {
    return false;
  }

  protected override tabChanged(): void {
    this.setSelectAllType("");
  }

  protected override filterChanged(): void {
    this.leaveBatch();
  }

  /** Choosing the way that is active gives it up. */
  updateSelectAll(key: SelectAllKey): void {
    this.selectAll(key === this.checkAllKey ? "" : key);
  }

  /** What the form gets; nothing when the user has turned to something else meanwhile. */
  async prepareBatch(): Promise<BatchParams | undefined> {
    return this.batchParams;
  }
}
