/*
 * Decides which sections of the customers tab are open. The group section has a slot for each
 * filter, where the user's own choice stands beside an opening caused by a search; submitted
 * queries, answers and toggles go through its reducer. The other sections are plain switches with
 * a reducer of their own. The keyword isn't part of the state, so callers pass it with each
 * question and event.
 */
import type { GroupCustomerFilter } from "./customersList";

// Which sections are open. Both states are immutable: the reducers return new ones.

interface GroupExpansionSlot {
  /**
   * Opened by the user: holds for any keyword, and a new search leaves it as it is.
   */
  manualExpanded: boolean;
  /** The search that found groups, and so opened the section. */
  autoExpandedKeyword?: string | undefined;
  /** The search during which the user closed it again. */
  suppressedAutoKeyword?: string | undefined;
}

export type GroupExpansionState = Record<GroupCustomerFilter, GroupExpansionSlot>;

export type GroupExpansionChange =
  | { type: "QUERY_SUBMITTED" | "TOGGLE" }
  | {
      type: "GROUP_ACCEPTED";
      accepted: boolean;
      /**
       * An answer without this key never equals the current one, so it changes nothing.
       */
      responseQueryKey?: string;
      currentQueryKey: string;
      total?: number;
    };

type GroupExpansionEvent = GroupExpansionChange & { filter: GroupCustomerFilter; keyword: string };

export const createGroupExpansionState = (): GroupExpansionState => ({
  bound: { manualExpanded: false },
  unbound: { manualExpanded: false },
});

export function isGroupExpanded(
  state: GroupExpansionState,
  filter: GroupCustomerFilter,
  keyword: string,
): boolean {
  const { manualExpanded, autoExpandedKeyword, suppressedAutoKeyword } = state[filter];
  // An automatic opening holds for its exact keyword: what "li" opened is closed for "lin" unless
  // the user opened it too.
  return manualExpanded || (keyword === autoExpandedKeyword && keyword !== suppressedAutoKeyword);
}

export function reduceGroupExpansion(
  state: GroupExpansionState,
  event: GroupExpansionEvent,
): GroupExpansionState {
  const { filter, keyword } = event;
  const slot = state[filter];
  const changed = (change: Partial<GroupExpansionSlot>) => ({
    ...state,
    [filter]: { ...slot, ...change },
  });
  const isSuppressed = keyword === slot.suppressedAutoKeyword;
  switch (event.type) {
    // Forgets the last automatic opening until the new answer comes. A suppression survives only
    // when the same keyword is submitted again: closed during "li", the section stays closed for a
    // second "li", but a search for "wang" in between lets "li" open it again.
    case "QUERY_SUBMITTED":
      return changed({
        autoExpandedKeyword: undefined,
        suppressedAutoKeyword: isSuppressed ? keyword : undefined,
      });
    case "GROUP_ACCEPTED": {
      // A refused or overtaken answer returns the same state object, so nothing changes.
      if (!event.accepted || event.responseQueryKey !== event.currentQueryKey) return state;
      // An empty keyword lists everything and is no find, so it never opens the section. A missing
      // total counts as 0.
      const opens = keyword !== "" && (event.total ?? 0) > 0 && !isSuppressed;
      return changed({ autoExpandedKeyword: opens ? keyword : undefined });
    }
    case "TOGGLE":
      // Opening sets only the manual flag, which outweighs a suppression. Closing an automatic
      // opening has to clear both causes, or the section would stay open, and notes the keyword so
      // that the next answer to it doesn't open the section again.
      if (!isGroupExpanded(state, filter, keyword)) return changed({ manualExpanded: true });
      if (keyword !== slot.autoExpandedKeyword) return changed({ manualExpanded: false });
      return changed({
        manualExpanded: false,
        autoExpandedKeyword: undefined,
        suppressedAutoKeyword: keyword,
      });
  }
}

export interface SectionExpansionState {
  friend: Record<GroupCustomerFilter, boolean>;
  colleague: boolean;
  supplier: boolean;
  /** A label without an entry is open. */
  supplierLabels: ReadonlyMap<string, boolean>;
  peer: boolean;
}

export type SectionExpansionEvent =
  | { type: "TOGGLE_FRIEND"; filter: GroupCustomerFilter }
  | { type: "TOGGLE_SECTION"; section: "colleague" | "supplier" | "peer" }
  | { type: "TOGGLE_SUPPLIER_LABEL"; label: string };

export const createSectionExpansionState = (): SectionExpansionState => ({
  friend: { bound: true, unbound: true },
  colleague: true,
  supplier: true,
  supplierLabels: new Map(),
  peer: true,
});

export const isFriendSectionExpanded = (
  state: SectionExpansionState,
  filter: GroupCustomerFilter,
): boolean => state.friend[filter];

export const isSupplierLabelExpanded = (state: SectionExpansionState, label: string): boolean =>
  state.supplierLabels.get(label) !== false;

export function reduceSectionExpansion(
  state: SectionExpansionState,
  event: SectionExpansionEvent,
): SectionExpansionState {
  switch (event.type) {
    case "TOGGLE_FRIEND":
      // The inner record is copied as well, so the earlier state keeps its own flags.
      return { ...state, friend: { ...state.friend, [event.filter]: !state.friend[event.filter] } };
    case "TOGGLE_SECTION":
      return { ...state, [event.section]: !state[event.section] };
    case "TOGGLE_SUPPLIER_LABEL": {
      // The first toggle of a label without an entry stores false, as such a label counts as open.
      const isOpen = !isSupplierLabelExpanded(state, event.label);
      return { ...state, supplierLabels: new Map(state.supplierLabels).set(event.label, isOpen) };
    }
  }
}
