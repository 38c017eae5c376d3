import { makeObservable, observableRef } from "mobx";
import { systemAlert } from "@/component/alert/AppAlert";
import { OneWrite } from "@/core/async/oneWrite";
import { toast } from "@/core/look/toast";
import type { GivenParams } from "@/core/navigation/routeTable";
import { asId, asNumber, asRows, asText } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { IS_DEMO } from "@/core/settings/config";
import { unbindCustomer } from "@/session/api/bff/customers";
import { accepted } from "@/session/api/request";
import { CommonStore } from "@/session/commonStore";
import { DemoOverlayStore } from "@/session/demo/DemoOverlayStore";
import { isAnswerLost } from "../writeOutcome";
import { type ContactParams, readContactParams } from "./contactParams";
import type { BoundCustomerParam } from "./routes";

const readCustomers = asRows({
  customerWxBindId: asId,
  customerName: asText,
  mobile: asText,
  totalOrderCount: asNumber,
  totalAmount: asNumber,
  lastOrderDaysAgo: asNumber,
});

/** The customers that one contact is bound to, as the friend detail handed them over. */
export class BoundCustomersStore {
  customers: BoundCustomerParam[];
  private readonly contact: ContactParams;
  /** Bindings that the server has counted and not listed. */
  private readonly unlisted: number;
  private readonly write = new OneWrite();

  constructor(
    params: GivenParams<"BoundCustomersScreen"> | undefined,
    private readonly demo = IS_DEMO ? DemoOverlayStore : undefined,
  ) {
    this.contact = readContactParams(params);
    this.customers = readCustomers(params?.boundCustomers);
    this.unlisted = Math.max(0, (asNumber(params?.boundCount) ?? 0) - this.customers.length);
    makeObservable(this, { customers: observableRef });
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

  unbind({ customerWxBindId }: BoundCustomerParam): Promise<void> {
    return this.write.run({
      loading: true,
      send: async () => {
        const isSynthetic = this.demo && Number(customerWxBindId) < 0;
        if (isSynthetic) this.demo?.removeSyntheticBindByBindId(customerWxBindId);
        else await unbindCustomer({ customerWxBindId }).then(accepted);
      },
      done: (_answer, screen) => {
        this.customers = this.customers.filter((one) => one.customerWxBindId !== customerWxBindId);
        this.announce(this.customers.length + this.unlisted > 0);
        toast.success("已解绑");
        return this.customers.length === 0 && screen.stepBack();
      },
      failed: (error) => {
        toast.show(failureText(error, "解绑失败"));
        if (isAnswerLost(error)) CommonStore.setLastBindUpdateTime();
      },
    });
  }

  dispose(): void {
    this.write.dispose();
  }

  private announce(bound: boolean): void {
    const { wxContactId, contactType, groupSnapshot } = this.contact;
    const group = groupSnapshot && { ...groupSnapshot, bound };
    this.demo?.setMembership(wxContactId, bound, contactType, group, true);
    CommonStore.setBindChanged(wxContactId, bound, contactType);
  }
}
