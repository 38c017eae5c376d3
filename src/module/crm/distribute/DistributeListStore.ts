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

/** A list from which a manager assigns rows to a follower. It opens on the unassigned rows. */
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

  /** True while the selection is being completed; "分配" is disabled then. */
  get isPreparing(): boolean {
    return false;
  }

  /** Only 已分配 offers "分配跟进": elsewhere nobody could see why rows are missing. */
  protected override tabChanged(): void {
    this.setSelectAllType("");
    delete this.filterData.assignStaffId;
    delete this.catchFilterData.assignStaffId;
  }

  protected override filterChanged(): void {
    this.leaveBatch();
  }

  /** Choosing the active mode again clears the selection. */
  updateSelectAll(key: SelectAllKey): void {
    this.selectAll(key === this.checkAllKey ? "" : key);
  }

  /** Parameters for the form; undefined if the user has moved on meanwhile. */
  async prepareBatch(): Promise<BatchParams | undefined> {
    return this.batchParams;
  }
}
