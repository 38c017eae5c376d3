/*
 * Binds a contact to a chosen customer, through the normal backend or through the partner's test
 * service. `confirm` asks first, `bind` runs the single write, and `send` picks the service and
 * returns a function that announces the result. That function runs after success, so a failed
 * request leaves the list and the demo overlay untouched. Failures are sorted by whether the
 * customer was taken and whether the bind may have happened all the same.
 */
import { alert } from "@/component/alert/AppAlert";
import { OneWrite } from "@/core/async/oneWrite";
import { toast } from "@/core/look/toast";
import { type Id, isRecord } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { IS_DEMO } from "@/core/settings/config";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import { bindCustomer } from "@/session/api/bff/customers";
import { requestPelmar } from "@/session/api/partner";
import { accepted } from "@/session/api/request";
import { CommonStore } from "@/session/commonStore";
import { DemoOverlayStore } from "@/session/demo/DemoOverlayStore";
import type { BindStore } from "./BindStore";
import { isBindConflictError, mayBeBound } from "./bindConflict";
import type { ContactParams } from "./contactParams";
import type { CustomerSaleItem } from "./customerSale";
import { NotWritten } from "./writeOutcome";

/**
 * The default for `needs`; tests pass their own service call and overlay instead.
 */
const real = { requestPelmar, demo: IS_DEMO ? DemoOverlayStore : undefined };

/** Binds one contact to the customer who is chosen from the list. */
export class CustomerBinding {
  private readonly write = new OneWrite();

  constructor(
    private readonly contact: ContactParams & { sourceBound?: boolean | undefined },
    private readonly list: BindStore,
    private readonly refreshList: () => unknown,
    private readonly needs = real,
  ) {}

  get isRunning(): boolean {
    return this.write.running;
  }

  confirm(customer: CustomerSaleItem): void {
    const kept = this.contact.sourceBound ? "原来绑定的客户会保留，可在好友详情里解绑。" : "";
    alert("提示", `确定绑定客户「${customer.name ?? ""}」？${kept}`, [
      { text: "取消", style: "cancel" },
      { text: "确定", onPress: () => void this.bind(customer) },
    ]);
  }

  async bind(customer: CustomerSaleItem): Promise<void> {
    // Stands before the usage tracking, so a second press during a running bind is not counted as
    // a use.
    if (this.isRunning) return;
    const operation = trackResultUse(UsageFeature.CUSTOMER_BIND);
    await this.write.run({
      loading: true,
      send: () => this.send(customer),
      done: (announce, screen) => {
        trackResult(UsageFeature.CUSTOMER_BIND, operation, true);
        toast.success("绑定成功");
        announce();
        return screen.stepBack();
      },
      failed: (error, screen) => {
        trackResult(UsageFeature.CUSTOMER_BIND, operation, false);
        // The test service's own error messages are shown, even for a conflict.
        const isConflict = !this.isForTestService && isBindConflictError(error);
        toast.show(isConflict ? "该客户已被绑定，列表已刷新" : failureText(error, "绑定失败"));
        // Reloads the list behind the message, unless another screen has covered this one
        // meanwhile.
        if (isConflict && screen.isOnTop) this.refreshList();
        // When the outcome is open, other screens are told to reload rather than that the contact
        // is bound. A certain refusal tells them nothing.
        if (mayBeBound(error)) CommonStore.setLastBindUpdateTime();
      },
    });
  }

  dispose(): void {
    this.write.dispose();
  }

  private get isForTestService(): boolean {
    // Pelmar employees see a Pelmar list too, but their binds go to the normal backend.
    return this.list.isPelmar && !this.list.isPelmarEmployee;
  }

  /** Returns the function that tells the rest of the app about the new binding. */
  private async send({ id: customerId, name }: CustomerSaleItem): Promise<() => void> {
    const { wxContactId } = this.contact;
    // `NotWritten` marks a failure that surely changed nothing, so no reload is announced for it.
    if (!wxContactId || !customerId) throw new NotWritten("缺少绑定参数");
    if (this.isForTestService) {
      await this.bindInTestService(wxContactId, customerId);
      // Here the customer stays in the list and no single contact is reported as changed; the
      // other screens just reload.
      return () => CommonStore.setLastBindUpdateTime();
    }
    await bindCustomer({ wxContactId, customerId }).then(accepted);
    return () => {
      // An explicit `sourceBound`, even false, wins over the snapshot's flag, which fills in when
      // it is undefined.
      const { contactType, groupSnapshot, sourceBound = groupSnapshot?.bound } = this.contact;
      this.list.delete(customerId);
      this.needs.demo?.bind(wxContactId, customerId, contactType, groupSnapshot, sourceBound, {
        customerName: name,
      });
      CommonStore.setBindChanged(wxContactId, true, contactType);
    };
  }

  private async bindInTestService(wxContactId: Id, customerId: Id): Promise<void> {
    // The test service gets both ids as text: contact 7 is sent as "7".
    const ids = { wxContactId: String(wxContactId), customerId: String(customerId) };
    const answer = await this.needs.requestPelmar("bind", ids);
    // An answer that arrives without `bound: true` is a failure too, not a silent success.
    if (!isRecord(answer) || answer.bound !== true) throw new NotWritten("Pelmar客户绑定未保存");
  }
}
