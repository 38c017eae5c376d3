import { action, computed, makeObservable, observable, observableRef, override } from "mobx";
import type { Load } from "@/core/async/latest";
import { phoneDay } from "@/core/date/phoneDay";
import { ListBaseStore, type PageAnswer, type PageRequest } from "@/core/list/ListBaseStore";
import { isRecord } from "@/core/reading/answer";
import { isSameJson } from "@/core/reading/json";
import { requireSuccess } from "@/core/reading/success";
import { IS_DEMO } from "@/core/settings/config";
import { recordTaskLoad } from "@/core/usage/taskLoadReceipts";
import { getAiTaskList } from "@/session/api/bff/tasks";
import {
  type AiTaskContract,
  parseAiTaskContract,
  type TaskPresentationMode,
} from "@/session/api/taskContract";
import { DemoOverlayStore } from "@/session/demo/DemoOverlayStore";
import type { AiTask, AiTaskCategory } from "../aiTask";
import { BOSS_TASK_TYPE, isBossSummaryName, usesNamedBossTypes } from "../categories/bossTypes";
import { changedCategories, type SnapshotVersions, versionsOfPage } from "./knownVersions";
import { ListFreshness } from "./ListFreshness";
import {
  readTaskPage,
  type SubTypeCount,
  type TaskPage,
  type TypeCount,
  taskKey,
  withoutTasks,
} from "./listAnswers";
import {
  type AiTaskSnapshotMeta,
  type AiTaskSnapshotState,
  categoryForTaskType,
} from "./snapshotMeta";

export interface TaskListOptions {
  sessionId?: string;
  mode?: TaskPresentationMode;
  providerType?: string;
  taskContract?: AiTaskContract;
  getBusinessDate?: () => string;
  /** Whether the login is still the one that the store was made for. */
  isCurrentActor?: () => boolean;
  /** Called with a new contract from the server; the store itself always keeps its own. */
  onTaskContract?: (contract: AiTaskContract) => void;
  isDemo?: boolean;
}

export type Track = "unclosed" | "bound";

interface LoadedPage extends PageAnswer<AiTask> {
  page?: TaskPage;
}

/** The field that identifies a row, since rule tasks lack the key of the others. */
const LIST_KEY = "__purchaseListKey";

class DayChanged extends Error {
  constructor() {
    super("任务日期已更新，请刷新查看");
  }
}

/** Today's AI tasks under one filter: their pages, their counts and the state of their snapshot. */
export class TaskListStore extends ListBaseStore<AiTask> {
  readonly mode: TaskPresentationMode;
  readonly namedBossTypes: boolean;
  readonly isDemo: boolean;
  readonly freshness: ListFreshness;

  currentType = "all";
  currentSubType: string | undefined = undefined;
  currentTrack: Track = "unclosed";

  typeCounts: TypeCount[] = [];
  subTypeCounts: SubTypeCount[] = [];
  renkaCategoryCounts: TaskPage["renkaCategoryCounts"] = undefined;
  /** Nothing in the legacy mode, and while a new filter waits for its first answer. */
  currentSnapshot: AiTaskSnapshotMeta | undefined = undefined;
  modelState: AiTaskSnapshotState | undefined = undefined;

  /** Completed here. They stay hidden, or in the legacy mode ticked, whatever a list still says. */
  completedTaskRefs: ReadonlySet<unknown> = new Set();
  completedOpportunityIds: ReadonlySet<unknown> = new Set();
  readonly completedLegacyIds = new Set<unknown>();

  disposed = false;
  viewBusinessDate: string | undefined = undefined;
  snapshotVersions: SnapshotVersions = {};

  constructor(readonly options: TaskListOptions = {}) {
    super();
    this.mode = options.mode ?? "GOVERNED_MVR";
    this.freshness = new ListFreshness(this.mode);
    this.isDemo = options.isDemo ?? IS_DEMO;
    this.namedBossTypes = usesNamedBossTypes(options.providerType, options.taskContract);
    this.mapKey = LIST_KEY;
    makeObservable(this, {
      currentType: observable,
      currentSubType: observable,
      currentTrack: observable,
      typeCounts: observableRef,
      subTypeCounts: observableRef,
      renkaCategoryCounts: observableRef,
      currentSnapshot: observableRef,
      modelState: observable,
      completedTaskRefs: observableRef,
      completedOpportunityIds: observableRef,
      totalCount: computed,
      dataSource: override,
      dealResponse: override,
      setCategoryFilter: action,
      setCurrentType: action,
      setCurrentTrack: action,
      markSnapshotCompleted: action,
      markManagedCompleted: action,
      markLegacyCompleted: action,
    });
  }

  override get dataSource(): AiTask[] {
    const demoId = this.mode === "LEGACY_QNDA" ? "id" : "opportunityId";
    return Array.from(this.datas.values()).filter(
      (task) =>
        !this.completedTaskRefs.has(task.taskRef) &&
        !this.completedOpportunityIds.has(task.opportunityId) &&
        !this.demoCompleted?.has(task[demoId]),
    );
  }

  get totalCount(): number {
    return this.typeCounts.reduce((sum, { cnt }) => sum + cnt, 0);
  }

  /** The last answer listed rule tasks together with the ordinary ones. */
  get mixedSources(): boolean {
    return this.modelState !== undefined;
  }

  get currentCategory(): AiTaskCategory | undefined {
    return categoryForTaskType(this.currentType);
  }

  get businessDate(): string {
    return (this.options.getBusinessDate ?? phoneDay)();
  }

  /** The view is still there, and so is its login. */
  get isActive(): boolean {
    return !this.disposed && this.options.isCurrentActor?.() === true;
  }

  private get demoCompleted() {
    return this.isDemo ? DemoOverlayStore.completedTasks : undefined;
  }

  isStale(ms: number): boolean {
    return this.freshness.isStale(ms);
  }

  /** The rows stay until the next reload. */
  setCategoryFilter(type: string, subType?: string): boolean {
    const isSummary = this.namedBossTypes && type === BOSS_TASK_TYPE && isBossSummaryName(subType);
    const newType = isSummary ? "all" : type;
    const newSubType = newType === "all" ? undefined : subType;
    if (newType === this.currentType && newSubType === this.currentSubType) return false;
    this.changeFilter(newType, newSubType);
    return true;
  }

  setCurrentType(type: string): void {
    if (this.setCategoryFilter(type) && this.mode === "LEGACY_QNDA") this.clearRows();
  }

  setCurrentTrack(track: Track): void {
    if (track === this.currentTrack) return;
    this.currentTrack = track;
    this.changeFilter("all");
    if (this.mode === "LEGACY_QNDA") this.clearRows();
  }

  private changeFilter(type: string, subType?: string): void {
    this.currentType = type;
    this.currentSubType = subType;
    this.currentSnapshot = undefined;
    this.freshness.expireRows();
    this.dropLoads();
  }

  /** Becomes late once the pages that are now loading are no longer wanted. */
  generation(): Load {
    return this.loads.join();
  }

  dropLoads(): void {
    this.loads.dispose();
  }

  dispose(): void {
    this.disposed = true;
    this.dropLoads();
  }

  /** Drops what is loading, and makes the next refresh reload even if no version has changed. */
  suspendSnapshotView(): void {
    if (this.mode !== "GOVERNED_MVR") return;
    this.dropLoads();
    this.freshness.markOutdated();
  }

  /**
   * The rows stay until the answer replaces them, and so does the reader's place, unless the user
   * pulls the list; but in UNIFIED_V1 those of an old category or day go at once. In GOVERNED_MVR
   * the poller and a pull share the reload that runs, while a completion starts its own.
   */
  override reload(keepsPlace = true): Promise<void> {
    const { freshness } = this;
    if (this.mode === "GOVERNED_MVR") {
      if (this.disposed) return Promise.resolve();
      if (freshness.runningReload) return freshness.runningReload;
    } else if (this.mode === "UNIFIED_V1") {
      if (freshness.holdsOldRows) this.clearRows();
      freshness.markOutdated();
    }
    const holdsPlace = keepsPlace && !freshness.holdsOldRows;
    const end: Promise<void> = this.loadFirstPage(holdsPlace).finally(() => {
      // It failed, or was dropped without a successor, for example when the network was lost.
      if (freshness.reloadEnded(end)) this.dropRows();
    });
    freshness.reloadBegan(end, this.generation());
    return end;
  }

  /** A reload that reports no failure: the list then counts as stale instead. */
  reloadQuietly(): Promise<void> {
    return this.reload().catch(() => this.freshness.quietReloadFailed());
  }

  override async loadMore(): Promise<unknown> {
    if (this.freshness.needsFirstPage) return this.reload();
    return super.loadMore().catch((failure) => {
      // Dropped only now, because the failure of a dropped load isn't reported.
      if (failure instanceof DayChanged) {
        this.dropLoads();
        this.paging.fail("first");
      }
      throw failure;
    });
  }

  override formData() {
    const type = this.currentType === "all" ? undefined : this.currentType;
    if (this.mode !== "LEGACY_QNDA")
      return { status: "pending", type, subType: this.currentSubType };
    return { status: "pending", type, track: this.isDemo ? undefined : this.currentTrack };
  }

  override async executeRequest({ pageNo, ...query }: PageRequest): Promise<LoadedPage> {
    if (this.disposed) throw new Error("任务页面已更新");
    const { mode } = this;
    const { sessionId, taskContract } = this.options;
    const visibleVersion = taskContract?.visibleVersion;
    const isUnified = mode === "UNIFIED_V1";
    const generation = this.generation();
    const answer = await getAiTaskList({
      ...query,
      ...(isUnified && { taskContractVersion: 1, visibleVersion, sessionId }),
      pageIndex: pageNo,
    });
    if (generation.late) return { code: 0 };

    // The legacy list has no error state: an invalid answer would look like a day without tasks.
    if (mode === "LEGACY_QNDA") requireSuccess(answer);
    const data = isRecord(answer?.data) ? answer.data : {};
    if (isUnified && this.meetsOtherContract(parseAiTaskContract(data.taskContract))) {
      throw new Error("任务列表已更新，请刷新查看");
    }
    const { businessDate: today, completedLegacyIds, demoCompleted } = this;
    const reader = { mode, today, visibleVersion, completedLegacyIds, demoCompleted };
    const page = readTaskPage(data, reader);
    const heldDay = this.viewBusinessDate;
    if (isUnified && heldDay && page.businessDate !== heldDay) {
      this.freshness.expireRows();
      if (pageNo > 1) throw new DayChanged();
      // The reload then ends with this page, as for a new filter.
      this.clearRows();
    }
    const rows = page.rows.map((task) => ({ ...task, [LIST_KEY]: taskKey(task, mode) }));
    return { code: 0, data: { rows, total: page.total }, sent: page.sent, page };
  }

  isOwnContract(contract: AiTaskContract): boolean {
    return isSameJson(contract, this.options.taskContract);
  }

  /** Passes on a contract that isn't the store's own; the screen then makes a new store. */
  meetsOtherContract(contract: AiTaskContract): boolean {
    if (this.isOwnContract(contract)) return false;
    this.options.onTaskContract?.(contract);
    return true;
  }

  override dealResponse(loaded: LoadedPage, replace = false): void {
    const { page } = loaded;
    if (!page || this.disposed) return;
    const isBroken = !page.modelState && page.snapshot?.snapshotState === "SYSTEM_ERROR";
    const isFirst = replace || this.datas.size === 0;
    this.freshness.pageTaken({ isFirst, isBroken, hasMoved: this.noteVersions(page) });

    this.viewBusinessDate = page.businessDate;
    this.currentSnapshot = page.snapshot;
    this.modelState = page.modelState;
    this.typeCounts = page.typeCounts;
    this.subTypeCounts = page.subTypeCounts;
    this.renkaCategoryCounts = page.renkaCategoryCounts;
    // The error state takes the place of the earlier pages too: never half a list.
    super.dealResponse(loaded, replace || isBroken);

    const { sessionId } = this.options;
    if (page.taskLoadProof && sessionId && this.isActive) {
      const shown = this.dataSource.map((task) => String(task.opportunityId));
      recordTaskLoad(sessionId, page.taskLoadProof, shown);
    }
  }

  /**
   * Notes the page's versions. Returns whether a known one changed: the next check compares with
   * the new ones, and wouldn't notice.
   */
  private noteVersions({ snapshot, modelState, rows }: TaskPage): boolean {
    if (!snapshot || modelState) return false;
    const isSameDay = (this.viewBusinessDate ?? snapshot.businessDate) === snapshot.businessDate;
    const held = isSameDay ? this.snapshotVersions : {};
    const seen = versionsOfPage(snapshot, this.currentCategory, rows);
    this.snapshotVersions = { ...held, ...seen };
    return changedCategories(held, seen).some((category) => category in held);
  }

  /** Notes the version that a completion returned; the reload after it comes anyway. */
  noteVersion(category: AiTaskCategory, snapshotVersion: string): void {
    this.snapshotVersions = { ...this.snapshotVersions, [category]: snapshotVersion };
  }

  markSnapshotCompleted({ opportunityId }: { opportunityId: number }): void {
    this.completedOpportunityIds = new Set([...this.completedOpportunityIds, opportunityId]);
    this.dropLoads();
  }

  markManagedCompleted({ taskRef }: { taskRef: string }): void {
    this.completedTaskRefs = new Set([...this.completedTaskRefs, taskRef]);
  }

  /**
   * The task's row stays, ticked; the demo hides it instead. Rows and counts of another track know
   * nothing of the task.
   */
  markLegacyCompleted(task: AiTask, track: Track): void {
    this.completedLegacyIds.add(task.id);
    this.dropLoads();
    if (this.isDemo) DemoOverlayStore.completeTask(task.id, task);
    if (track !== this.currentTrack) return;
    this.isReloadEnd = true;
    const row = this.datas.get(String(task.id));
    if (!row || row.status === "completed") return;
    if (!this.isDemo) {
      this.replaceOne({ ...row, status: "completed" });
      this.place.rowRemoved();
    }
    this.typeCounts = withoutTasks(this.typeCounts, [task]);
    if (this.currentType === "all" || this.currentType === task.taskType) {
      this.total = Math.max(0, this.total - 1);
    }
  }
}
