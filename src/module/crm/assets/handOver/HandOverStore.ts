/*
 * Holds a handover request while it is put together: the recipient, the user's assets with their
 * ticks, and the sending. `load` must have filled the lists before `toggle` has an effect, and
 * `submit` collects the ticked rows by kind.
 */
import { action, actionBound, computed, makeObservable, observable, observableRef } from "mobx";
import { alert } from "@/component/alert/AppAlert";
import { LoadedValue } from "@/core/async/LoadedValue";
import { OneWrite } from "@/core/async/oneWrite";
import { toast } from "@/core/look/toast";
import type { Id } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { startTransferApply } from "@/session/api/gateway";
import { accepted } from "@/session/api/request";
import { loadMyAssets, loadPendingAssets } from "../api";
import { type EAccountType, EAuditBizType } from "../enums";
import { type AssetRecord, type AssetRef, type ByKind, KINDS, splitByKind } from "../records";

interface Recipient {
  recipientId: Id;
  recipientName: string;
}

/** A request to hand assets over, while it is put together. */
export class HandOverStore {
  recipient: Recipient | undefined = undefined;
  readonly assets = new LoadedValue<ByKind<AssetRecord>>({ underToast: true });
  private readonly sending = new OneWrite();

  constructor() {
    makeObservable(this, {
      recipient: observableRef,
      canSubmit: computed,
      setRecipient: action,
      toggle: actionBound,
    });
  }

  /**
   * False again while a request is running, which turns the button off until the answer is there.
   */
  get canSubmit(): boolean {
    return this.recipient !== undefined && this.chosen().length > 0 && !this.sending.running;
  }

  async load(): Promise<void> {
    await this.assets.load(loadChoices());
  }

  setRecipient(recipient: Recipient): void {
    this.recipient = recipient;
  }

  /**
   * An id that is not in the list of that kind is ignored, as is a call before the lists are
   * loaded.
   */
  toggle(id: Id, kind: EAccountType): void {
    const asset = this.assets.value?.[kind].find((one) => one.id === id);
    if (asset) asset.checked = !asset.checked;
  }

  /**
   * The content is fixed before sending starts, so later ticks don't change it. Nothing is checked
   * here; callers rely on `canSubmit`.
   */
  submit(onSuccess?: () => void): Promise<void> {
    const context = { ...this.recipient, assets: this.chosen() };
    return this.sending.run({
      send: () =>
        startTransferApply({ auditBizType: EAuditBizType.TRANSFER, context }).then(accepted),
      loading: true,
      done: (_answer, screen) => {
        toast.show("提交成功");
        onSuccess?.();
        return screen.stepBack();
      },
      // Recipient and ticks are left as they are, so the user can send again at once.
      failed: (error) => alert(failureText(error)),
    });
  }

  dispose(): void {
    this.assets.dispose();
    this.sending.dispose();
  }

  /** A request names an asset by its row's `id`; the pending list names it by `assetId`. */
  private chosen(): AssetRef[] {
    // The result follows the order of `KINDS`, and a ticked row without an `id` is left out.
    return KINDS.flatMap((assetType) =>
      (this.assets.value?.[assetType] ?? []).flatMap(({ id, checked }) =>
        checked && id !== undefined ? { assetType, assetId: id } : [],
      ),
    );
  }
}

/**
 * If either request fails, no lists appear, so assets are never shown without their pending marks.
 * Ids are compared as strings because one answer may hold "11" and the other 11.
 */
async function loadChoices(): Promise<ByKind<AssetRecord>> {
  const pending = await loadPendingAssets();
  const rows = (await loadMyAssets()).map((row) => {
    const isProcessing = pending.some(
      ({ assetType, assetId }) =>
        assetType === row.assetType && String(assetId) === String(row.assetId),
    );
    // Each row is observable so that a tick updates `canSubmit`. A new load starts with nothing
    // ticked.
    return observable({ ...row, isProcessing, checked: false });
  });
  return splitByKind(rows, "assetType");
}
