import { makeAutoObservable } from "mobx";
import {
  applyMembership,
  type BoundFilter,
  type ContactId,
  type ContactRow,
  contactTypeOf,
  isFoundBy,
  type MembershipOverride,
} from "./membership";

type CustomerId = string | number;

/** The types under which the server counts a task. */
interface CountedTask {
  taskType?: unknown;
  subType?: unknown;
}

export interface BindOverride {
  customerId: CustomerId;
  /** Negative: the server knows nothing of this bind. */
  bindId: number;
  contactType: 1 | 2;
  groupSnapshot: ContactRow | undefined;
  customerName: string;
}

/**
 * The demo server forgets what is done in the demo. This store remembers it for as long as the
 * demo account is in use, and screens lay it over what the server answers.
 */
export class DemoOverlays {
  /** By task id. The server still counts these tasks. */
  readonly completedTasks = new Map<unknown, Readonly<CountedTask>>();
  readonly boundOverrides = new Map<ContactId, BindOverride>();
  /** By the contact id as a string, in the order in which the contacts were first changed. */
  readonly membershipOverrides = new Map<string, MembershipOverride>();
  readonly unboundWxIds = new Set<ContactId>();
  readonly unboundCustomerIds = new Set<CustomerId>();
  private bindSequence = 0;

  constructor() {
    makeAutoObservable<this, "bindSequence">(this, { bindSequence: false }, { autoBind: true });
  }

  completeTask(taskId: unknown, { taskType, subType }: CountedTask = {}): void {
    if (isGiven(taskId)) this.completedTasks.set(taskId, { taskType, subType });
  }

  isTaskCompleted(taskId: unknown): boolean {
    return this.completedTasks.has(taskId);
  }

  /** Returns the id of the new bind. */
  bind(
    contactId: ContactId,
    customerId: CustomerId,
    contactType: number | undefined = 1,
    groupSnapshot?: ContactRow,
    sourceBound = false,
    { customerName = "" }: { customerName?: string } = {},
  ): number {
    this.unboundWxIds.delete(contactId);
    this.unboundCustomerIds.delete(customerId);
    this.bindSequence -= 1;
    this.boundOverrides.set(contactId, {
      customerId,
      bindId: this.bindSequence,
      contactType: contactTypeOf(contactType),
      groupSnapshot,
      customerName,
    });
    this.setMembership(contactId, true, contactType, groupSnapshot, sourceBound);
    return this.bindSequence;
  }

  setMembership(
    contactId: ContactId | null | undefined,
    bound: boolean,
    contactType: number | undefined = 1,
    groupSnapshot?: ContactRow,
    sourceBound?: boolean,
  ): void {
    if (!isGiven(contactId)) return;
    const earlier = this.getMembership(contactId);
    this.membershipOverrides.set(String(contactId), {
      wxContactId: contactId,
      contactType: contactTypeOf(contactType),
      bound: Boolean(bound),
      sourceBound: earlier?.sourceBound ?? sourceBound ?? groupSnapshot?.bound ?? !bound,
      groupSnapshot: groupSnapshot ?? earlier?.groupSnapshot,
    });
    if (bound) {
      this.unboundWxIds.delete(contactId);
    } else {
      this.boundOverrides.delete(contactId);
      this.unboundWxIds.add(contactId);
    }
  }

  /** Forgets the demo's changes to a contact that the server removed from both tabs or put back. */
  forgetContact(contactId: ContactId): void {
    this.membershipOverrides.delete(String(contactId));
    this.boundOverrides.delete(contactId);
    this.unboundWxIds.delete(contactId);
  }

  getMembership(contactId: ContactId | null | undefined): MembershipOverride | undefined {
    return isGiven(contactId) ? this.membershipOverrides.get(String(contactId)) : undefined;
  }

  getMembershipOverrides(contactType?: number): MembershipOverride[] {
    const type = contactTypeOf(contactType);
    return [...this.membershipOverrides.values()].filter((one) => one.contactType === type);
  }

  /** What to add to the server's counts, which cover only the contacts that `keyword` finds. */
  getMembershipDelta(contactType?: number, keyword = ""): { bound: number; unbound: number } {
    const changed = this.getMembershipOverrides(contactType).filter(
      (one) => one.bound !== one.sourceBound && isFoundBy(one, keyword),
    );
    const bound = changed.reduce((sum, one) => sum + (one.bound ? 1 : -1), 0);
    return { bound, unbound: 0 - bound };
  }

  applyMembershipToList<Row extends ContactRow>(
    list: readonly Row[] | null | undefined,
    filter: BoundFilter,
    contactType?: number,
    keyword = "",
  ): (Row | ContactRow)[] {
    const overrides = this.getMembershipOverrides(contactType);
    return applyMembership(list ?? [], overrides, filter, contactTypeOf(contactType), keyword);
  }

  unbind(contactId: ContactId | null | undefined): void {
    if (!isGiven(contactId)) return;
    this.setMembership(contactId, false, 1, undefined, true);
  }

  undoBindByBindId(bindId: number | null | undefined): void {
    if (isGiven(bindId)) this.undo((one) => one.bindId === bindId);
  }

  /** Finds a contact by its id as a number or as a string. */
  getBind(contactId: ContactId): BindOverride | undefined {
    const sameText = () =>
      [...this.boundOverrides].find(([id]) => String(id) === String(contactId))?.[1];
    return this.boundOverrides.get(contactId) ?? sameText();
  }

  /** The customer card of a contact that was bound in the demo. */
  getSyntheticBoundCustomer(contactId: ContactId) {
    const bind = this.getBind(contactId);
    if (!bind) return undefined;
    return {
      customerId: bind.customerId,
      customerName: bind.customerName || "演示客户",
      mobile: "",
      totalOrderCount: 0,
      totalAmount: 0,
      avgAmount: 0,
      lastOrderDaysAgo: 0,
      lastOrderDate: "",
      debt: 0,
      customerWxBindId: bind.bindId,
    };
  }

  /** The caller decides whether the contact still counts as bound. */
  removeSyntheticBindByBindId(bindId: unknown) {
    if (typeof bindId !== "number" || bindId >= 0) return undefined;
    const found = this.findBind((one) => one.bindId === bindId);
    if (!found) return undefined;
    const [wxContactId, { customerId, contactType, groupSnapshot }] = found;
    this.boundOverrides.delete(wxContactId);
    this.unboundCustomerIds.delete(customerId);
    return { wxContactId, customerId, contactType, groupSnapshot };
  }

  getBindByCustomerId(customerId: CustomerId | null | undefined): BindOverride | undefined {
    if (!isGiven(customerId)) return undefined;
    return this.findBind((one) => one.customerId === customerId)?.[1];
  }

  unbindByCustomerId(customerId: CustomerId | null | undefined): void {
    if (!isGiven(customerId)) return;
    const isUndone = this.undo((one) => one.customerId === customerId);
    if (!isUndone) this.unboundCustomerIds.add(customerId);
  }

  /** For another demo account. */
  reset(): void {
    this.completedTasks.clear();
    this.boundOverrides.clear();
    this.membershipOverrides.clear();
    this.unboundWxIds.clear();
    this.unboundCustomerIds.clear();
    this.bindSequence = 0;
  }

  private findBind(fits: (bind: BindOverride) => boolean) {
    return [...this.boundOverrides].find(([, bind]) => fits(bind));
  }

  private undo(fits: (bind: BindOverride) => boolean): boolean {
    const found = this.findBind(fits);
    if (!found) return false;
    const [contactId, bind] = found;
    this.setMembership(contactId, false, bind.contactType, bind.groupSnapshot, false);
    return true;
  }
}

const isGiven = <T>(value: T | null | undefined): value is T =>
  value !== null && value !== undefined;

export const DemoOverlayStore = new DemoOverlays();
