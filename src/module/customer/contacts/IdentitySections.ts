import type { ListNeeds } from "./ContactList";
import type { CustomerRowsInput, Place } from "./customerRows";
import { isSupplierLabelExpanded, type SectionExpansionState } from "./expansion";
import type { MyCustomersStore } from "./MyCustomersStore";
import { IdentitySection } from "./sections";

/** The sections below the unbound friends. The friends' answer says which of them exist. */
export class IdentitySections {
  readonly colleagues: IdentitySection;
  private readonly peers: IdentitySection;
  private readonly suppliers = new Map<string, IdentitySection>();

  constructor(
    private readonly friends: MyCustomersStore,
    private readonly needs: ListNeeds,
  ) {
    this.colleagues = new IdentitySection("colleague", undefined, friends, needs);
    this.peers = new IdentitySection("peer", undefined, friends, needs);
  }

  /** Those of suppliers and peers that exist so far. */
  get places(): Place[] {
    const labels = [...this.suppliers.keys()];
    return [{ section: "peer" }, ...labels.map((label): Place => ({ section: "supplier", label }))];
  }

  at({ section, label = "" }: Place): IdentitySection {
    if (section === "colleague") return this.colleagues;
    if (section === "peer") return this.peers;
    const supplier =
      this.suppliers.get(label) ?? new IdentitySection("supplier", label, this.friends, this.needs);
    this.suppliers.set(label, supplier);
    return supplier;
  }

  rowsInput(
    expansion: SectionExpansionState,
  ): Pick<CustomerRowsInput, "colleagues" | "suppliers" | "peers"> {
    const { supplier, peer } = this.friends.identityGroups ?? {};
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

  /** After a new answer of the friends. What is closed or empty loses its rows. */
  reload(expansion: SectionExpansionState): void {
    const shown = this.shown(expansion);
    for (const section of shown) void section.reload();
    for (const section of this.counted) if (!shown.includes(section)) section.discard();
  }

  /** After a header was opened. */
  loadExpanded(expansion: SectionExpansionState): void {
    for (const section of this.shown(expansion)) section.ensureLoaded();
  }

  stop(): void {
    for (const section of [this.colleagues, ...this.counted]) section.stop();
  }

  private get counted(): IdentitySection[] {
    return [...this.suppliers.values(), this.peers];
  }

  /** Open, and not empty by the friends' answer. */
  private shown(expansion: SectionExpansionState): IdentitySection[] {
    const { suppliers, peers } = this.rowsInput(expansion);
    const labels = suppliers?.expanded ? suppliers.labels : [];
    return [
      ...labels
        .filter(({ expanded, total }) => expanded && total > 0)
        .map(({ label }) => this.at({ section: "supplier", label })),
      ...(peers?.expanded && peers.total > 0 ? [this.peers] : []),
    ];
  }
}
