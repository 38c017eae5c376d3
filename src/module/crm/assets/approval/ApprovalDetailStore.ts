/*
 * Loads one request and sends the user's decision on it. `loaded` holds the answer, while `action`
 * carries whichever write the pressed button stands for. After a success come the toast, the
 * opener's callback and the step back, in that order.
 */
import { LoadedValue } from "@/core/async/LoadedValue";
import { OneWrite } from "@/core/async/oneWrite";
import type { Envelope } from "@/core/http/jxFetch";
import { toast } from "@/core/look/toast";
import type { Id } from "@/core/reading/answer";
import {
  approveTransferApply,
  fetchFlowDetail,
  rejectTransferApply,
  withdrawTransferApply,
} from "@/session/api/gateway";
import { accepted } from "@/session/api/request";
import { loadRecord } from "../api";
import { EButton } from "../enums";
import { askForReason } from "../fields/questions";
import { asFlowDetail, type FlowDetail } from "./flow";

/**
 * Reading an empty record fills in the defaults. All stores share this one object, so it must not
 * be changed.
 */
const BLANK = asFlowDetail({});

/** One request, and the one action that the user takes on it. */
export class ApprovalDetailStore {
  readonly loaded = new LoadedValue<FlowDetail>();
  readonly action = new OneWrite();

  constructor(private readonly instId: Id | undefined) {}

  get detail(): FlowDetail {
    return this.loaded.value ?? BLANK;
  }

  async load(): Promise<void> {
    const { instId } = this;
    // `loadRecord` rejects an answer without data, so a blank record never passes for a loaded
    // one.
    if (instId) await this.loaded.load(loadRecord(fetchFlowDetail({ instId })).then(asFlowDetail));
  }

  /** A code that the app doesn't know does nothing. */
  onPressBtn(code: string, onDone?: () => void): void {
    const { instId } = this;
    const take = (call: () => Promise<Envelope>, loading: boolean) =>
      void this.action.run({
        // `accepted` rejects an answer that carries an error code, which would otherwise count as
        // a success and close the screen.
        send: () => call().then(accepted),
        loading,
        done: (_answer, screen) => {
          toast.show("操作成功");
          // Runs before the step back, so the opener hears of the change while this screen is
          // still there.
          onDone?.();
          return screen.stepBack();
        },
      });

    if (code === EButton.AGREE) take(() => approveTransferApply({ instId }), true);
    if (code === EButton.WITHDRAW) take(() => withdrawTransferApply({ instId }), true);
    if (code === EButton.REJECT) {
      // Nothing is sent until the question hands over a reason, so a rejection starts its write
      // later than the other two actions do.
      askForReason("请输入拒绝原因（必填）", (rejectReason) =>
        take(() => rejectTransferApply({ instId, rejectReason }), false),
      );
    }
  }

  dispose(): void {
    this.loaded.dispose();
    this.action.dispose();
  }
}
