/*
 * Keeps the scope, kind and filters of the review list and turns them into the fields of its
 * request. The tabs and filters on offer are computed from the scope and from whether the user is
 * a manager. The setters only change state: whoever calls them has to start the reload. The writes
 * on single reviews are here too, so that ReviewActions can be given this store.
 */
import { action, computed, makeObservable, observable } from "mobx";
import { withCachedResults } from "@/component/filter/filterFields";
import type { FilterRecord } from "@/component/filter/types";
import { ListBaseStore, type PageRequest } from "@/core/list/ListBaseStore";
import type { Id } from "@/core/reading/answer";
import { EReviewStatusType, EReviewTabState } from "@/session/enums/staffReview";
import { isManagerPeople } from "@/session/roles";
import type { StaffPreset } from "../routes";
import { presetChoices } from "../staffFilter";
import * as api from "./api";
import { hiddenFilterFields, kindTabs, offeredFilters, scopeTabs } from "./scopes";

interface Opening {
  statusType?: EReviewStatusType | undefined;
  tabState?: EReviewTabState | undefined;
  filterData?: StaffPreset;
}

/** The reviews of one scope and one kind. */
export class ReviewRecordListStore extends ListBaseStore<api.Review> {
  override readonly ranges = { createDate: ["dateBegin", "dateEnd"] } as const;
  statusType: EReviewStatusType;

  constructor({ statusType, tabState, filterData = {} }: Opening = {}) {
    super();
    // A manager starts with TEAM and others with MY, unless the opening names a scope.
    const ownScope = this.isManagerUser ? EReviewStatusType.TEAM : EReviewStatusType.MY;
    this.statusType = statusType ?? ownScope;
    this.tabState = tabState ?? EReviewTabState.ALL;
    // A copy, so that the store doesn't share the object it was opened with.
    this.setFilterData({ ...filterData });
    if (filterData.staffId) this.catchFilterData = presetChoices(filterData);
    makeObservable(this, {
      statusType: observable,
      pageTabItems: computed,
      tabItems: computed,
      filterItems: computed,
      setScope: action,
      setKind: action,
    });
  }

  get isManagerUser(): boolean {
    return isManagerPeople();
  }

  get pageTabItems() {
    return scopeTabs(this.isManagerUser);
  }

  get tabItems() {
    return kindTabs(this.statusType).map((tab) => ({
      ...tab,
      value: this.formatTabCount(tab.key),
    }));
  }

  get filterItems() {
    return withCachedResults(offeredFilters(this.statusType, this.isManagerUser), this);
  }

  /** Clears what the new scope doesn't offer: the user couldn't see why rows are missing. */
  setScope(scope: EReviewStatusType): void {
    this.statusType = scope;
    if (!kindTabs(scope).some(({ key }) => key === this.tabState)) {
      this.tabState = EReviewTabState.ALL;
    }
    const hidden = hiddenFilterFields(scope, this.isManagerUser);
    // Both records lose the same fields, so the request and the remembered choices stay in step.
    this.filterData = without(this.filterData, hidden);
    this.catchFilterData = without(this.catchFilterData, hidden);
  }

  setKind(kind: EReviewTabState): void {
    this.tabState = kind;
  }

  override formData() {
    // Scope and kind come after the spread, so a filter field of the same name can't replace them.
    return { ...this.filterData, statusType: this.statusType, reviewType: this.tabState };
  }

  override executeRequest(request: PageRequest) {
    return api.fetchReviews(request);
  }

  addComment = api.addComment;
  /**
   * Takes the same arguments as addComment, so that ReviewActions can call either one. It needs no
   * `this`, because it is called there detached from the store.
   */
  submitReview = (id: Id, content: string) => api.submitReview({ id, content });
  urgeReview = api.urgeReview;
  fetchReviewDetail = api.fetchReviewDetail;

  dispose(): void {
    this.loads.dispose();
  }
}

/**
 * Returns a new record and leaves the given one as it is: { staffId: 7, depId: 2 } without
 * ["staffId"] is { depId: 2 }.
 */
const without = (fields: FilterRecord, names: string[]): FilterRecord =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => !names.includes(name)));
