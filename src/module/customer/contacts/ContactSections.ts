import { action, computed, makeObservable, observable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import type { LoadResult } from "@/core/list/PagedRows";
import { RefreshState } from "@/core/list/refreshState";
import { failureText } from "@/core/reading/failureText";
import type { ContactList, ListNeeds } from "./ContactList";
import { buildCustomerRows, type CustomerRow, type Place } from "./customerRows";
import type { GroupCustomerFilter } from "./customersList";
import {
  createGroupExpansionState,
  createSectionExpansionState,
  type GroupExpansionChange,
  isFriendSectionExpanded,
  isGroupExpanded,
  isSupplierLabelExpanded,
  reduceGroupExpansion,
  reduceSectionExpansion,
  type SectionExpansionEvent,
} from "./expansion";
import { GroupCustomersStore } from "./GroupCustomersStore";
import { IdentitySections } from "./IdentitySections";
import { MyCustomersStore } from "./MyCustomersStore";

const { Idle, HeaderRefreshing, FooterRefreshing, NoMoreData, Failure, Waiting } = RefreshState;

export interface SectionsNeeds extends ListNeeds {
  alert(message: string): void;
}

/** The list of the customers tab: which section is open, and which loads when. */
export class ContactSections {
  refreshState = Idle;
  /** Holds the tab, the search and the sort for all sections. */
  readonly friends: MyCustomersStore;
  readonly groups: GroupCustomersStore;
  private groupExpansion = createGroupExpansionState();
  private expansion = createSectionExpansionState();
  private readonly identities: IdentitySections;
  /** Full refreshes and the footer's pages: they share the list's refresh state. */
  private readonly loads = new LatestLoads();

  constructor(
    firstTab: GroupCustomerFilter,
    private readonly needs: SectionsNeeds,
  ) {
    this.friends = new MyCustomersStore(firstTab, undefined, needs);
    this.groups = new GroupCustomersStore(needs);
    this.identities = new IdentitySections(this.friends, needs);
    makeObservable<this, "groupExpansion" | "expansion" | "expandGroups">(this, {
      refreshState: observable,
      groupExpansion: observableRef,
      expansion: observableRef,
      rows: computed,
      refreshAll: action,
      loadAtEnd: action,
      toggle: action,
      expandGroups: action,
    });
  }

  get tab(): GroupCustomerFilter {
    return this.friends.currentFilter === "unbound" ? "unbound" : "bound";
  }

  get rows(): CustomerRow[] {
    const isUnbound = this.tab === "unbound";
    return buildCustomerRows({
      searching: this.friends.appliedSearchKeyword !== "",
      groups: { ...this.groups.snapshot, expanded: this.isOpen({ section: "group" }) },
      friends: { ...this.friends.snapshot, expanded: this.isOpen({ section: "friend" }) },
      friendInlinePaging: isUnbound,
      ...(isUnbound && this.identities.rowsInput(this.expansion)),
    });
  }

  /** The friends' query has changed. */
  noteNewQuery(): void {
    this.expandGroups({ type: "QUERY_SUBMITTED" });
  }

  /**
   * Begins the list at its top or, if it reloads by itself, keeps the reader's place.
   * Resolves to whether the friends have loaded; undefined if a later refresh took over.
   */
  async refreshAll(keepsPlace = false): Promise<boolean | undefined> {
    const load = this.loads.begin();
    const isUnbound = this.tab === "unbound";
    if (!isUnbound) this.identities.stop();
    const showsRows = keepsPlace && this.friends.isAnswered && this.friends.listData.length > 0;
    this.refreshState = showsRows ? Waiting : HeaderRefreshing;
    const [friends, groups] = await Promise.all([
      this.friends.reload(keepsPlace),
      this.reloadGroups(keepsPlace),
      isUnbound && this.identities.reloadColleagues(keepsPlace),
    ]);
    if (load.late) return undefined;
    runInAction(() => {
      this.takeGroupResult(groups);
      this.refreshState = !isUnbound && this.friends.isNoMoreData ? NoMoreData : Idle;
      if (friends.accepted && isUnbound) this.identities.reloadCounted(this.expansion, keepsPlace);
    });
    this.tellFailure(friends);
    return friends.accepted;
  }

  async refreshGroups(): Promise<void> {
    this.takeGroupResult(await this.reloadGroups(true));
  }

  /**
   * Loads the bound friends' next page if their section is open: the list always has headers, so
   * its end can come into view without a friend.
   */
  async loadAtEnd(): Promise<void> {
    const isWanted = this.tab === "bound" && this.isOpen({ section: "friend" });
    const isReloading = this.refreshState === HeaderRefreshing || this.refreshState === Waiting;
    if (!isWanted || isReloading || !this.friends.offersMore || !this.friends.canLoadMore) return;
    const load = this.loads.begin();
    this.refreshState = FooterRefreshing;
    const result = await this.friends.loadMore();
    if (load.late) return;
    runInAction(() => {
      const settled = this.friends.isNoMoreData ? NoMoreData : Idle;
      this.refreshState = result.accepted ? settled : Failure;
    });
    this.tellFailure(result);
  }

  /** For a "load more" row that is pressed or has come into view. */
  async loadNextPage(place: Place): Promise<void> {
    const isShown = this.tab === "unbound" || place.section === "group";
    if (!isShown || !this.isOpen(place)) return;
    const result = await this.at(place).loadMore();
    // The other sections have a row for their failure.
    if (place.section === "friend") this.tellFailure(result);
  }

  async retry(place: Place): Promise<void> {
    if (place.section === "friend") await this.refreshAll();
    else if (place.section !== "group") await this.identities.retry(place);
    else if (this.groups.errorPhase === "loadMore") await this.groups.loadMore();
    else await this.refreshGroups();
  }

  showViewable(rows: readonly CustomerRow[]): void {
    const places: Place[] = [
      { section: "colleague" },
      { section: "group" },
      { section: "friend" },
      ...this.identities.places,
    ];
    for (const place of places) {
      const own = rows.filter((row) => row.section === place.section && row.label === place.label);
      const fires = this.at(place).gate.onViewability({
        sentinelVisible: own.some(({ kind }) => kind === "LOAD_MORE"),
        loadingVisible: own.some(({ kind }) => kind === "LOADING"),
      });
      if (fires) void this.loadNextPage(place);
    }
  }

  toggle(place: Place): void {
    const { section, label } = place;
    if (section === "group") this.expandGroups({ type: "TOGGLE" });
    else if (section === "friend") this.expand({ type: "TOGGLE_FRIEND", filter: this.tab });
    else if (label === undefined) this.expand({ type: "TOGGLE_SECTION", section });
    else this.expand({ type: "TOGGLE_SUPPLIER_LABEL", label });

    const loadsOnDemand = section === "supplier" || section === "peer";
    if (loadsOnDemand && this.isOpen(place)) this.identities.loadExpanded(this.expansion);
  }

  dispose(): void {
    this.loads.dispose();
    this.friends.invalidate();
    this.groups.invalidate();
    this.identities.stop();
  }

  private at(place: Place): ContactList {
    if (place.section === "group") return this.groups;
    return place.section === "friend" ? this.friends : this.identities.at(place);
  }

  private isOpen({ section, label }: Place): boolean {
    if (section === "group") {
      return isGroupExpanded(this.groupExpansion, this.tab, this.friends.appliedSearchKeyword);
    }
    if (section === "friend") return isFriendSectionExpanded(this.expansion, this.tab);
    const isLabelOpen = label === undefined || isSupplierLabelExpanded(this.expansion, label);
    return this.expansion[section] && isLabelOpen;
  }

  private reloadGroups(keepsPlace: boolean): Promise<LoadResult> {
    this.groups.setQuery(this.tab, this.friends.appliedSearchKeyword, this.friends.sort);
    return this.groups.refresh(keepsPlace);
  }

  /** A search that finds groups opens their section. */
  private takeGroupResult(result: LoadResult): void {
    this.expandGroups({
      type: "GROUP_ACCEPTED",
      accepted: result.accepted,
      currentQueryKey: this.groups.currentQueryKey,
      ...(result.accepted && { responseQueryKey: result.queryKey, total: result.total }),
    });
  }

  private expandGroups(change: GroupExpansionChange): void {
    const query = { filter: this.tab, keyword: this.friends.appliedSearchKeyword };
    this.groupExpansion = reduceGroupExpansion(this.groupExpansion, { ...change, ...query });
  }

  private expand(event: SectionExpansionEvent): void {
    this.expansion = reduceSectionExpansion(this.expansion, event);
  }

  private tellFailure(result: LoadResult): void {
    if (result.accepted || !result.error) return;
    this.needs.alert(failureText(result.error, "加载失败，请重试"));
  }
}
