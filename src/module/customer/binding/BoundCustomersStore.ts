/*
 * Holds the list of a contact's bound customers and removes bindings from it. A press goes through
 * `confirmUnbind` to `unbind`, which runs as a single write: on success the row is dropped and the
 * rest of the app is told, on failure the list is read again from the server. In the demo an
 * overlay records the change as well, and stands in for the server for bindings that exist nowhere
 * else.
 */
import { action, makeObservable, observableRef } from "mobx";
import { systemAlert } from "@/component/alert/AppAlert";
import { LatestLoads } from "@/core/async/latest";
import { OneWrite, type WriteScreen } from "@/core/async/oneWrite";
import { toast } from "@/core/look/toast";
import type { GivenParams } from "@/core/navigation/routeTable";
import { asId, asNumber, asRows, asText, type Id } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { IS_DEMO } from "@/core/settings/config";
import { unbindCustomer } from "@/session/api/bff/customers";
import { getWxFriendDetail } from "@/session/api/bff/friends";
import { accepted } from "@/session/api/request";
import { CommonStore } from "@/session/commonStore";
import { DemoOverlayStore } from "@/session/demo/DemoOverlayStore";
import { type ContactParams, readContactParams } from "./contactParams";
import type { BoundCustomerParam } from "./routes";

const readCustomers = asRows({
  customerWxBindId: asId,
  customerId: asId,
  customerName: asText,
  mobile: asText,
  totalOrderCount: asNumber,
  totalAmount: asNumber,
  lastOrderDaysAgo: asNumber,
});

/** The customers that one contact is bound to, as the friend detail handed them over. */
export class BoundCustomersStore {
  /**
   * Observed by reference, so a change has to assign a new array; altering this one in place would
   * not redraw the screen.
   */
  customers: BoundCustomerParam[] = [];
  private readonly contact: ContactParams;
  /** Bindings that the server has counted and not listed. */
  private unlisted = 0;
  private readonly write = new OneWrite();
  private readonly reads = new LatestLoads();

  constructor(
    params: GivenParams<"BoundCustomersScreen"> | undefined,
    private readonly demo = IS_DEMO ? DemoOverlayStore : undefined,
  ) {
    this.contact = readContactParams(params);
    // `show` is an action because `readAgain` also calls it after an await, outside any other
    // action.
    makeObservable<this, "show">(this, { customers: observableRef, show: action });
    this.show(params?.boundCustomers, params?.boundCount);
  }

  get isUnbinding(): boolean {
    return this.write.running;
  }

  confirmUnbind(customer: BoundCustomerParam): void {
    const name = customer.customerName || "该客户";
    systemAlert("解绑确认", `确定解除与客户「${name}」的绑定？解绑后不影响其他已绑客户。`, [
      { text: "取消", style: "cancel" },
      { text: "解绑", style: "destructive", onPress: () => void this.unbind(customer) },
    ]);
  }

  unbind({ customerWxBindId, customerId }: BoundCustomerParam): Promise<void> {
    // Drops a reading that an earlier failed unbind may have left under way, so that its older
    // list cannot overwrite the result of this one. A later `begin` still works.
    this.reads.dispose();
    // In the demo a negative id marks a binding that just the overlay knows. A missing id becomes
    // NaN, which is not below 0, and takes the server path.
    const isSynthetic = this.demo && Number(customerWxBindId) < 0;
    return this.write.run({
      loading: true,
      send: async () => {
        if (isSynthetic) this.demo?.removeSyntheticBindByBindId(customerWxBindId);
        else await unbindCustomer({ customerWxBindId }).then(accepted);
      },
      done: (_answer, screen) => {
        this.customers = this.customers.filter((one) => one.customerWxBindId !== customerWxBindId);
        if (!isSynthetic) this.demo?.unbindByCustomerId(customerId);
        // With one customer listed out of three counted, `unlisted` is 2: after the unbind 0 + 2 >
        // 0, so the contact still counts as bound although the list is empty.
        this.announce(this.customers.length + this.unlisted > 0);
        toast.success("已解绑");
        // Leaves the screen once nothing is listed, even if unlisted bindings remain.
        return this.customers.length === 0 && screen.stepBack();
      },
      failed: (error, screen) => {
        toast.show(failureText(error, "解绑失败"));
        // Also after a refusal: a request that Android has sent twice finds the binding gone.
        CommonStore.setLastBindUpdateTime();
        // Not awaited, so the write ends without waiting for the reading.
        void this.readAgain(customerWxBindId, screen);
      },
    });
  }

  dispose(): void {
    this.write.dispose();
    this.reads.dispose();
  }

  private show(listed: unknown, count: unknown): void {
    this.customers = readCustomers(listed);
    // A missing count gives 0 minus the listed length; the lower bound turns that into 0 unlisted.
    this.unlisted = Math.max(0, (asNumber(count) ?? 0) - this.customers.length);
  }

  /** Finds out whether a failed unbind took effect after all. */
  private async readAgain(unbound: Id | undefined, screen: WriteScreen): Promise<void> {
    const { wxContactId } = this.contact;
    // The demo's server remembers no binding.
    if (!wxContactId || this.demo) return;
    const load = this.reads.begin();
    const answer = await getWxFriendDetail({ wxContactId }).catch(() => undefined);
    if (load.late || !answer?.data) return;
    this.show(answer.data.boundCustomers, answer.data.boundCustomerCount);
    // Still listed means that the unbind really failed, so the failure toast stands. Otherwise
    // success is reported after all; the other screens were already told to reload.
    if (this.customers.some((one) => one.customerWxBindId === unbound)) return;
    toast.success("已解绑");
    if (this.customers.length === 0) await screen.stepBack();
  }

  private announce(bound: boolean): void {
    const { wxContactId, contactType, groupSnapshot } = this.contact;
    this.demo?.setMembership(wxContactId, bound, contactType, groupSnapshot, true);
    CommonStore.setBindChanged(wxContactId, bound, contactType);
  }
}
