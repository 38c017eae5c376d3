/*
 * Works out what a contact is to be bound to, and binds it. The method confirm asks a plain
 * question and goes on to bind, which picks the request by the kind of target; bindWithRole first
 * looks up the contact's present customers and asks only if there are some. Both paths end in
 * send, where one OneWrite runs the request and the outcome is reported. The sheet object supplies
 * target and callbacks, and is still used after the sheet has closed.
 */
import { alert } from "@/component/alert/AppAlert";
import { OneWrite } from "@/core/async/oneWrite";
import type { Envelope } from "@/core/http/jxFetch";
import { toast } from "@/core/look/toast";
import { toastFailure } from "@/core/look/toastFailure";
import { anything, asId, asOptionalRecord, asPage, asRecord, asText } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import {
  bindContactCustomer,
  bindContactPotentialUser,
  getBoundCustomers,
} from "@/session/api/gateway";
import { accepted, withData } from "@/session/api/request";
import { customerBindRequest } from "@/session/api/workphone";
import { CommonStore } from "@/session/commonStore";
import { EPageType } from "@/session/enums/contacts";
import { mayBeBound } from "../binding/bindConflict";
import type { WxContact } from "./wxContact";

/**
 * Read both from the record and from its customerInfo. The source may be of any type, as only its
 * truthiness counts: 3 marks an opportunity, 0 does not.
 */
const ids = { id: asId, potentialUserId: asId, scSourceId: anything };
const readCustomer = asRecord({ ...ids, customerInfo: asOptionalRecord(ids) });

/** What a contact will be bound to, read from the record that a company page has sent. */
export function bindTargetOf(record: unknown, pageType?: EPageType) {
  // Ids in customerInfo win over the record's own. A record with id 4 gives formalUserId 4 and no
  // customerId; with a customerInfo of id 5 as well, both are 5. A null record gives a target
  // without ids.
  const { customerInfo: info, ...own } = readCustomer(record);
  return {
    /** Only an opportunity has a source. */
    isOpportunity: pageType === EPageType.POTENTIAL || Boolean(info?.scSourceId || own.scSourceId),
    potentialUserId: info?.potentialUserId ?? own.potentialUserId,
    customerId: info?.id,
    formalUserId: info?.id ?? own.id,
  };
}

interface Sheet {
  target: ReturnType<typeof bindTargetOf>;
  close(): void;
  onBound(data: unknown): void;
}

const readBoundCustomers = withData(asPage({ customerInfo: asRecord({ name: asText }) }));

/** Binds the contact that was chosen in the sheet, which closes before any confirmation dialog. */
export class WxBinding {
  private readonly write = new OneWrite();

  /**
   * The sheet's list disables its rows while this is true.
   */
  get isRunning(): boolean {
    return this.write.running;
  }

  confirm(contact: WxContact, sheet: Sheet): void {
    sheet.close();
    alert("提示", `是否绑定[${contact.nickName ?? ""}]`, [
      { text: "取消", style: "cancel" },
      { text: "确定", onPress: () => void this.bind(contact, sheet) },
    ]);
  }

  /**
   * An opportunity is bound by the contact's id, a customer by its wxUserId. After confirm the
   * sheet is closed a second time here, so close has to bear repeated calls.
   */
  bind({ id: contactId, wxUserId }: WxContact, sheet: Sheet): Promise<void> {
    const { isOpportunity, potentialUserId, customerId } = sheet.target;
    sheet.close();
    return this.send(sheet, () =>
      isOpportunity
        ? bindContactPotentialUser({ contactId, potentialUserId })
        : customerBindRequest({ wxUserId, customerId }),
    );
  }

  /** Binds to a formal customer, with the contact's role there. */
  async bindWithRole({ id: contactId }: WxContact, bindTag: string, sheet: Sheet): Promise<void> {
    const { formalUserId } = sheet.target;
    // Kept as a function because it runs either at once or later, from the dialog's button.
    const bind = () =>
      this.send(sheet, () => bindContactCustomer({ contactId, bindTag, formalUserId }));
    try {
      const { rows } = readBoundCustomers(await getBoundCustomers({ contactId })).data;
      // The await keeps a rejected bind inside this try.
      if (rows.length === 0) return await bind();
      const names = rows.map(({ customerInfo }) => customerInfo.name).join(",");
      sheet.close();
      alert(
        "提示",
        `该微信已绑定客户[${names}]，新增绑定后跟进记录将同步到所有客户。是否继续绑定？`,
        [
          { text: "否", style: "cancel" },
          { text: "是", onPress: bind },
        ],
      );
    } catch (error) {
      // After a failed lookup no bind is sent, and the sheet stays open.
      toastFailure(error);
    }
  }

  private send({ target, onBound }: Sheet, request: () => Promise<Envelope>): Promise<void> {
    // The customers tab lists the same bindings.
    const stamp = () => target.isOpportunity || CommonStore.setLastBindUpdateTime();
    return this.write.run({
      send: () => request().then(accepted),
      // The stamp comes first, so that onBound already finds the new time.
      done: ({ data }) => {
        stamp();
        onBound(data);
      },
      failed: (error) => {
        toast.show(failureText(error, "绑定失败"));
        // A bind reported as failed may still have taken effect, in which case the customers tab
        // is out of date too.
        if (mayBeBound(error)) stamp();
      },
    });
  }
}
