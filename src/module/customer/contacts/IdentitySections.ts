/*
 * Keeps one list store for the colleagues, one for the peers and one for each supplier label, and
 * turns them into input for the row list. The friends store is shared and only read here: its
 * applied keyword and sort go to a section before that loads, and its identity groups give the
 * counts of suppliers and peers. So those two show up in rowsInput once the friends have answered,
 * while the colleagues don't wait for them.
 */
import type { LoadResult } from "@/core/list/PagedRows";
import type { ListNeeds } from "./ContactList";
import type { CustomerRowsInput, Place } from "./customerRows";
import { isSupplierLabelExpanded, type SectionExpansionState } from "./expansion";
import { MyCustomersStore } from "./MyCustomersStore";

/**
 * The sections below the unbound friends. They follow the friends' query, and the friends' answer
 * says which of them exist.
 */
export class IdentitySections {
  private readonly colleagues: MyCustomersStore;
  private readonly peers: MyCustomersStore;
  private readonly suppliers = new Map<string, MyCustomersStore>();

  constructor(
    private readonly friends: MyCustomersStore,
    private readonly needs: ListNeeds,
  ) {
    this.colleagues = new MyCustomersStore("colleague", undefined, needs);
    this.peers = new MyCustomersStore("peer", undefined, needs);
  }

  /** The sections of suppliers and peers created so far. */
  get places(): Place[] {
    const labels = [...this.suppliers.keys()];
    return [{ section: "peer" }, ...labels.map((label): Place => ({ section: "supplier", label }))];
  }

  at({ section, label = "" }: Place): MyCustomersStore {
    if (section === "colleague") return this.colleagues;
    if (section === "peer") return this.peers;
    // The store made for a label is kept, so later calls find the rows it has loaded; a new one
    // each time would lose them.
    const supplier =
      this.suppliers.get(label) ?? new MyCustomersStore("supplier", label, this.needs);
    this.suppliers.set(label, supplier);
    return supplier;
  }

  rowsInput(
    expansion: SectionExpansionState,
  ): Pick<CustomerRowsInput, "colleagues" | "suppliers" | "peers"> {
    // The groups are null until the friends' first page, which leaves suppliers and peers
    // undefined.
    const { supplier, peer } = this.friends.identityGroups ?? {};
    // The spread comes first, so the friends' count replaces the store's own total: a label
    // counted as 5 has total 5 before any of its rows are loaded.
    const labels = supplier?.configured
      ? supplier.labels.map(({ label, count }) => ({
          ...this.at({ section: "supplier", label }).snapshot,
          label,
          total: count,
          expanded: isSupplierLabelExpanded(expansion, label),
        }))
      : undefined;
    return {
      colleagues: { ...this.colleagues.snapshot, expanded: expansion.colleague },
      suppliers: labels && { labels, total: supplier?.total ?? 0, expanded: expansion.supplier },
      peers: peer?.configured
        ? { ...this.peers.snapshot, total: peer.total, expanded: expansion.peer }
        : undefined,
    };
  }

  reloadColleagues(keepsPlace: boolean): Promise<LoadResult> {
    return this.withFriendsQuery(this.colleagues).reload(keepsPlace);
  }

  /** For when the friends have loaded: open sections reload, closed and empty ones are cleared. */
  reloadCounted(expansion: SectionExpansionState, keepsPlace: boolean): void {
    // Has a side effect that the loops below rely on: rowsInput creates the stores of labels that
    // are new in this answer.
    const shown = this.shown(expansion);
    for (const section of shown) void this.withFriendsQuery(section).reload(keepsPlace);
    for (const section of this.counted) if (!shown.includes(section)) section.discard();
  }

  /** After a header was opened. */
  loadExpanded(expansion: SectionExpansionState): void {
    // The query is synced before isAnswered is read, so a section that answered an earlier search
    // loads again, while one that is loading or up to date is left alone.
    for (const section of this.shown(expansion)) {
      const { refreshing, isAnswered } = this.withFriendsQuery(section);
      if (!refreshing && !isAnswered) void section.reload();
    }
  }

  /** Asks again for what failed: the next page, or the whole section. */
  retry(place: Place): Promise<LoadResult> {
    const section = this.withFriendsQuery(this.at(place));
    return section.errorPhase === "loadMore" ? section.loadMore() : section.reload(true);
  }

  stop(): void {
    for (const section of [this.colleagues, ...this.counted]) section.invalidate();
  }

  private get counted(): MyCustomersStore[] {
    // A supplier store stays in the map after its label has gone from the friends' answer, so
    // reloadCounted can still reach and discard it.
    return [...this.suppliers.values(), this.peers];
  }

  private withFriendsQuery(section: MyCustomersStore): MyCustomersStore {
    // Takes the applied keyword, not the text being typed; otherwise a section could answer a
    // search the friends haven't made.
    section.syncQuery(this.friends.appliedSearchKeyword, this.friends.sort);
    return section;
  }

  /** The open sections that aren't empty, going by the counts in the friends' answer. */
  private shown(expansion: SectionExpansionState): MyCustomersStore[] {
    const { suppliers, peers } = this.rowsInput(expansion);
    // A label can still be marked as expanded inside closed suppliers; it must not load then.
    const labels = suppliers?.expanded ? suppliers.labels : [];
    return [
      ...labels
        .filter(({ expanded, total }) => expanded && total > 0)
        .map(({ label }) => this.at({ section: "supplier", label })),
      ...(peers?.expanded && peers.total > 0 ? [this.peers] : []),
    ];
  }
}
