import { makeAutoObservable, observable, observableRef, runInAction } from "mobx";
import { LatestLoads, type Load } from "@/core/async/latest";
import type { MomentsAudienceScope } from "@/core/share/momentsEnums";
import { getStableBusinessErrorCode } from "@/session/businessError";
import {
  type AudienceSelection,
  dispatchMomentsMaterial,
  getMomentsAudienceOptions,
  type MomentsCreateDraft,
  type MomentsErrorCode,
  redispatchMomentsMaterial,
} from "../api";
import {
  assertMomentsId,
  type MomentsAudienceItem,
  type MomentsAudiencePageResponse,
  parseMaterialType,
} from "../contract";
import { dispatchKeyFor, keepDispatchKey } from "./dispatchKeys";

const PAGE_SIZE = 20;
const SELECT_ALL_PAGE_SIZE = 100;
const AUDIENCE_CHANGED: MomentsErrorCode = "MOMENTS_TARGET_INVALID";
/** The material was already dispatched under this key, to another audience. */
const DISPATCHED_BEFORE: MomentsErrorCode = "MOMENTS_IDEMPOTENCY_CONFLICT";
const MEDIA_EXPIRED: MomentsErrorCode = "MOMENTS_MEDIA_REF_EXPIRED";

export interface AudienceParams {
  mode: "CREATE" | "REDISPATCH";
  /** The new material of "CREATE". */
  draft?: MomentsCreateDraft;
  /** The existing one of "REDISPATCH". */
  materialId?: string;
  /** What was chosen for this material before, and how to tell the editor of another choice. */
  audienceScope?: MomentsAudienceScope;
  onAudienceScope?: (scope: MomentsAudienceScope) => void;
}

export interface DispatchOutcome {
  materialId: string;
  deliveredCount: number;
  alreadyReceivedCount: number;
}

const real = { getMomentsAudienceOptions, dispatchMomentsMaterial, redispatchMomentsMaterial };

const byTargetRef = (items: MomentsAudienceItem[]) =>
  new Map(items.map((item) => [item.targetRef, item]));

/** Which work phones get a material, and the one dispatch that sends it to them. */
export class MomentsAudienceStore {
  audienceScope: MomentsAudienceScope;
  keyword = "";
  items: MomentsAudienceItem[] = [];
  nextCursor: string | undefined = undefined;
  eligibleCount = 0;
  audienceVersion = "";
  /** The first page of the current search has come. */
  initialized = false;
  loading = false;
  selectingAll = false;
  submitting = false;
  submitted = false;
  errorMessage = "";
  errorCode: string | null = null;
  /** In the order of picking. A row watches only its own entry. */
  private readonly selection = observable.map<string, MomentsAudienceItem>([], { deep: false });
  private readonly searches = new LatestLoads();
  private readonly selectAlls = new LatestLoads();
  /** The same for every retry, so that the server recognises a dispatch whose answer was lost. */
  private readonly idempotencyKey: string;

  constructor(
    readonly params: AudienceParams,
    private readonly needs = real,
  ) {
    this.audienceScope = params.audienceScope ?? "ALL";
    this.idempotencyKey = dispatchKeyFor(params.draft);
    makeAutoObservable<this, "selection" | "needs">(
      this,
      { items: observableRef, params: false, selection: false, needs: false },
      { autoBind: true },
    );
  }

  get selectedItems(): MomentsAudienceItem[] {
    return [...this.selection.values()];
  }

  get targetCount(): number {
    return this.audienceScope === "ALL" ? this.eligibleCount : this.selection.size;
  }

  get canSubmit(): boolean {
    const isNamed = this.audienceScope === "SELECTED" || this.audienceVersion !== "";
    const isOpen = !this.submitting && !this.submitted;
    return this.initialized && this.targetCount > 0 && isNamed && isOpen;
  }

  get audienceSelection(): AudienceSelection {
    const { audienceScope, audienceVersion } = this;
    if (audienceScope === "ALL") return { audienceScope, audienceVersion };
    return { audienceScope, targetRefs: this.selectedItems.map(({ targetRef }) => targetRef) };
  }

  setAudienceScope(scope: MomentsAudienceScope): void {
    this.audienceScope = scope;
    this.params.onAudienceScope?.(scope);
    if (scope === "ALL") this.cancelSelectAll();
  }

  isSelected(targetRef: string): boolean {
    return this.selection.has(targetRef);
  }

  toggle(item: MomentsAudienceItem): void {
    if (item.alreadyDelivered) return;
    if (!this.selection.delete(item.targetRef)) this.selection.set(item.targetRef, item);
  }

  search(keyword: string): Promise<void> {
    this.cancelSelectAll();
    this.keyword = keyword;
    this.items = [];
    this.nextCursor = undefined;
    this.initialized = false;
    return this.loadPage(this.searches.begin(), "工作机列表加载失败，请稍后重试", (rows) => {
      this.items = rows;
      this.initialized = true;
    });
  }

  async loadMore(): Promise<void> {
    if (this.loading || !this.nextCursor) return;
    await this.loadPage(this.searches.join(), "加载更多工作机失败", (rows) => {
      const listed = byTargetRef(this.items);
      for (const row of rows) if (!listed.has(row.targetRef)) listed.set(row.targetRef, row);
      this.items = [...listed.values()];
    });
  }

  /** Loads the pages after the listed rows, and selects nothing until it has them all. */
  async selectAllCurrentSearch(): Promise<void> {
    if (this.selectingAll) return;
    const load = this.selectAlls.begin();
    this.selectingAll = true;
    this.setError("");
    const collected = [...this.items];
    const cursors = new Set<string>();
    try {
      for (let cursor = this.nextCursor; cursor; ) {
        if (cursors.has(cursor)) throw new Error("moments_audience_cursor_repeated");
        cursors.add(cursor);
        const page = await this.fetchPage(cursor, SELECT_ALL_PAGE_SIZE);
        if (load.late) return;
        this.takeAudience(page);
        collected.push(...page.items);
        cursor = page.nextCursor;
      }
      this.selectAndList(collected);
    } catch (error) {
      if (!load.late) this.setError("全选当前搜索结果失败，请重试", error);
    }
    if (!load.late) this.cancelSelectAll();
  }

  cancelSelectAll(): void {
    this.selectAlls.dispose();
    this.selectingAll = false;
  }

  /** `audience` is what the user has confirmed: a page that comes later may name another version. */
  async submit(audience = this.audienceSelection): Promise<DispatchOutcome | undefined> {
    if (!this.canSubmit) return undefined;
    this.submitting = true;
    this.setError("");
    const sending =
      this.params.mode === "REDISPATCH" ? this.redispatch(audience) : this.dispatch(audience);
    const outcome = await sending.catch((error) => this.reportRefusal(audience, error));
    runInAction(() => {
      this.submitted = outcome !== undefined;
      this.submitting = false;
    });
    return outcome;
  }

  dispose(): void {
    this.searches.dispose();
    this.selectAlls.dispose();
  }

  private async fetchPage(cursor: string | undefined, pageSize: number) {
    const { mode, materialId } = this.params;
    const { data } = await this.needs.getMomentsAudienceOptions({
      keyword: this.keyword || undefined,
      cursor,
      pageSize,
      materialId: mode === "REDISPATCH" ? materialId : undefined,
    });
    if (!data) throw new Error("moments_audience_data_required");
    return data;
  }

  private async loadPage(load: Load, failure: string, list: (rows: MomentsAudienceItem[]) => void) {
    this.loading = true;
    this.setError("");
    const page = await this.fetchPage(this.nextCursor, PAGE_SIZE).catch((error) => {
      if (!load.late) this.setError(failure, error);
    });
    if (load.late) return;
    runInAction(() => {
      this.loading = false;
      if (!page) return;
      list(page.items);
      this.nextCursor = page.nextCursor;
      this.takeAudience(page);
    });
  }

  private takeAudience({ eligibleCount, audienceVersion }: MomentsAudiencePageResponse): void {
    this.eligibleCount = eligibleCount;
    this.audienceVersion = audienceVersion;
  }

  private selectAndList(collected: MomentsAudienceItem[]): void {
    this.items = [...byTargetRef(collected).values()];
    this.nextCursor = undefined;
    for (const item of this.items) {
      if (!item.alreadyDelivered) this.selection.set(item.targetRef, item);
    }
  }

  private async dispatch(audience: AudienceSelection): Promise<DispatchOutcome> {
    const { idempotencyKey, needs } = this;
    const { draft } = this.params;
    const materialType = parseMaterialType(draft?.materialType);
    const request = { ...draft, materialType, idempotencyKey, ...audience };
    const forgetKey = keepDispatchKey(draft, idempotencyKey);
    const answer = await needs.dispatchMomentsMaterial(request);
    if (!answer.data) throw answer;
    forgetKey();
    const { materialId, deliveredCount } = answer.data;
    return { materialId, deliveredCount, alreadyReceivedCount: 0 };
  }

  private async redispatch(audience: AudienceSelection): Promise<DispatchOutcome> {
    const answer = await this.needs.redispatchMomentsMaterial({
      materialId: assertMomentsId(this.params.materialId),
      ...audience,
    });
    if (!answer.data) throw answer;
    const { materialId, newCount, alreadyReceivedCount } = answer.data;
    return { materialId, deliveredCount: newCount, alreadyReceivedCount };
  }

  private async reportRefusal(audience: AudienceSelection, error: unknown): Promise<undefined> {
    const code = getStableBusinessErrorCode(error);
    let message = "派发失败，已保留本次选择，请重试";
    if (code === DISPATCHED_BEFORE) message = "该素材已派发，请在素材详情中再次派发";
    if (code === MEDIA_EXPIRED) message = "图片或视频已过期，请返回后移除并重新选择";
    if (code === AUDIENCE_CHANGED && audience.audienceScope === "ALL") {
      await this.search(this.keyword);
      message = "工作机范围已变化，请重新确认";
    }
    this.setError(message, error);
  }

  private setError(message: string, error?: unknown): void {
    this.errorMessage = message;
    this.errorCode = getStableBusinessErrorCode(error) ?? null;
  }
}
