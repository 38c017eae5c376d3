import { action, makeObservable, reaction } from "mobx";
import { alert } from "@/component/alert/AppAlert";
import { TAB_STALENESS } from "@/core/async/polling";
import { NavigationService } from "@/core/navigation/NavigationService";
import { BIND_CUSTOMER_SCREEN, WX_FRIEND_DETAIL_SCREEN } from "@/core/navigation/routeNames";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse, trackUse } from "@/core/usage/usageTracker";
import type { IdentityKind } from "@/session/api/bff/friends";
import type { ChangeStamps } from "@/session/changeStamps";
import { CommonStore } from "@/session/commonStore";
import type { ContactIdentity } from "../identity/contactIdentity";
import { ColleagueDecisions } from "./ColleagueDecisions";
import { listNeeds } from "./ContactList";
import { ContactSections } from "./ContactSections";
import type { Place } from "./customerRows";
import type { GroupCustomerFilter, RequestCustomers } from "./customersList";

export interface SwipeHandle {
  close(): void;
}

type Stamps = Readonly<
  Pick<
    ChangeStamps,
    | "lastBindUpdateTime"
    | "lastBindChange"
    | "lastColleagueUpdateTime"
    | "setLastColleagueUpdateTime"
  >
>;

const real = {
  ...listNeeds,
  alert: (message: string) => alert(message),
  stamps: CommonStore as Stamps,
  usage: { trackUse, trackResultUse, trackResult },
};

/**
 * The tab 客户: what the user does there, and how changes made elsewhere reach its list. It knows
 * which row is swiped open; the rest is held by:
 *
 * - `sections`: which sections are open, when each loads, and the rows of the whole list
 * - `sections.friends`: the chosen tab, the search and the sort, which the other sections follow,
 *   and the counts of both tabs
 * - each section's own `ContactList`: its contacts, their paging and its failure
 * - `colleagueDecisions`: the friends that are being marked as colleagues
 */
export class CustomersTabStore {
  readonly sections: ContactSections;
  readonly colleagueDecisions: ColleagueDecisions;
  /** Not in the partner edition, whose friends are samples. */
  readonly canMarkColleagues: boolean;
  private readonly needs: typeof real;
  private isVisited = false;
  private isDisposed = false;
  private returningFromRow = false;
  private seenBindUpdateTime = 0;
  private seenColleagueUpdateTime = 0;
  private openSwipe: SwipeHandle | undefined;

  constructor(requestCustomers?: RequestCustomers, needs: Partial<typeof real> = {}) {
    this.needs = { ...real, ...needs, ...(requestCustomers && { request: requestCustomers }) };
    this.canMarkColleagues = !requestCustomers;
    this.sections = new ContactSections(requestCustomers ? "unbound" : "bound", this.needs);
    const { stamps, usage } = this.needs;
    this.colleagueDecisions = new ColleagueDecisions({
      usage,
      onUnsure: () => stamps.setLastColleagueUpdateTime(),
      onDecided: ({ wxContactId = "" }) => {
        this.needs.demo?.forgetContact(wxContactId);
        stamps.setLastColleagueUpdateTime();
        return this.refreshAll(true);
      },
    });
    makeObservable(this, { switchTab: action, type: action, search: action, toggleSort: action });
  }

  /** Returns the function to call when the tab loses focus. */
  focus(): () => void {
    if (this.isVisited) this.comeBack();
    else this.open();
    // A binding screen can be left while its write runs, which then ends while this tab has focus.
    return reaction(
      () => this.needs.stamps.lastBindUpdateTime,
      () => this.takeBindStamp(),
    );
  }

  /** Keeps the reader's place when the tab reloads by itself. */
  refreshAll(keepsPlace = false): Promise<boolean | undefined> {
    this.closeSwipe();
    // The answers will include every change up to now.
    this.seenBindUpdateTime = this.needs.stamps.lastBindUpdateTime;
    this.seenColleagueUpdateTime = this.needs.stamps.lastColleagueUpdateTime;
    return this.sections.refreshAll(keepsPlace);
  }

  switchTab(tab: GroupCustomerFilter): void {
    this.closeSwipe();
    if (this.sections.friends.switchFilter(tab)) void this.submit(UsageFeature.CUSTOMER_TAB);
  }

  /** An emptied field gives the whole list back. */
  type(text: string): void {
    this.sections.friends.setSearchKeyword(text);
    if (!text) this.search();
  }

  search(): void {
    this.closeSwipe();
    if (this.sections.friends.search()) void this.submit(UsageFeature.CUSTOMER_SEARCH);
  }

  toggleSort(): void {
    const { friends } = this.sections;
    friends.setSort(friends.sort === "lastContactDesc" ? "lastContactAsc" : "lastContactDesc");
    this.sections.noteNewQuery();
    void this.refreshAll();
  }

  toggle(place: Place): void {
    if (place.section !== "group") this.closeSwipe();
    this.sections.toggle(place);
  }

  /** At most one row is swiped open. */
  noteOpenSwipe(swipe: SwipeHandle): void {
    if (swipe !== this.openSwipe) this.closeSwipe();
    this.openSwipe = swipe;
  }

  closeSwipe(): void {
    this.openSwipe?.close();
    this.openSwipe = undefined;
  }

  openDetail(contact: ContactIdentity, identityKind: IdentityKind | undefined): void {
    const { wxContactId, colleague = false, identityLabels } = contact;
    if (wxContactId === undefined) return;
    this.returningFromRow = true;
    NavigationService.navigate(WX_FRIEND_DETAIL_SCREEN, {
      ...contactParams(contact),
      wxContactId,
      colleague,
      identityKind,
      identityLabels,
    });
  }

  openBinding(contact: ContactIdentity): void {
    this.returningFromRow = true;
    NavigationService.navigate(BIND_CUSTOMER_SCREEN, {
      ...contactParams(contact),
      sourceBound: contact.bound,
    });
  }

  dispose(): void {
    this.isDisposed = true;
    this.sections.dispose();
    this.colleagueDecisions.dispose();
  }

  private open(): void {
    this.isVisited = true;
    this.needs.usage.trackUse(UsageFeature.CUSTOMER_SECTION);
    void this.submit(UsageFeature.CUSTOMER_TAB);
  }

  private async submit(feature: UsageFeature): Promise<void> {
    const operation = this.needs.usage.trackResultUse(feature);
    this.sections.noteNewQuery();
    const hasLoaded = await this.refreshAll();
    if (!this.isDisposed) this.needs.usage.trackResult(feature, operation, hasLoaded === true);
  }

  /** Coming back from a contact doesn't reload an old list, so the user keeps their place. */
  private comeBack(): void {
    const wasInRow = this.returningFromRow;
    this.returningFromRow = false;
    const { lastFetchTime } = this.sections.friends;
    if (lastFetchTime === 0) return;
    // The phone's clock may have been set back meanwhile.
    const age = Math.abs(this.needs.now() - lastFetchTime);
    const isStale = !wasInRow && age > TAB_STALENESS.customer;
    const { lastColleagueUpdateTime } = this.needs.stamps;
    const hasNewColleagues = lastColleagueUpdateTime !== this.seenColleagueUpdateTime;
    this.takeBindStamp(isStale || hasNewColleagues);
  }

  /**
   * Applies the last bind or unbind to the list at once. The list then reloads if that is due
   * anyway, and after several changes, since only the last is known.
   */
  private takeBindStamp(isReloadDue = false): void {
    const { lastBindUpdateTime, lastBindChange: change } = this.needs.stamps;
    const seen = this.seenBindUpdateTime;
    const isNew = lastBindUpdateTime !== seen;
    this.seenBindUpdateTime = lastBindUpdateTime;
    const isOfGroup = change?.contactType === 2;
    const list = isOfGroup ? this.sections.groups : this.sections.friends;
    const isShown = !isNew || (change && list.applyBindChange(change.wxContactId, change.bound));
    if (isReloadDue || (isNew && change?.previousTime !== seen)) void this.refreshAll(true);
    else if (!isShown) void (isOfGroup ? this.sections.refreshGroups() : this.refreshAll(true));
  }
}

const contactParams = (contact: ContactIdentity) => ({
  wxContactId: contact.wxContactId,
  contactType: contact.contactType,
  groupSnapshot: contact,
});
