import { alert } from "@/component/alert/AppAlert";
import { LatestLoads } from "@/core/async/latest";
import { RowWrites } from "@/core/async/rowWrites";
import { toast } from "@/core/look/toast";
import { failureText } from "@/core/reading/failureText";
import { UsageFeature } from "@/core/usage/usageFeature";
import type { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import { decideWxFriendColleague } from "@/session/api/bff/customers";
import { accepted } from "@/session/api/request";
import { isAnswerLost } from "../binding/writeOutcome";
import type { ContactIdentity } from "../identity/contactIdentity";

export type ColleagueAction = "MARK" | "CANCEL";

export function markColleagueConfirmMessage(contact: ContactIdentity): string {
  const { boundCustomerCount: count, bound } = contact;
  const ask = (loss = "") => `确认将该好友标记为同事吗？${loss}标记后将进入同事分区。`;
  if (count !== undefined && count > 0) return ask(`将同时解除 ${Math.floor(count)} 个客户绑定，`);
  return count === 0 || !bound ? ask() : ask("将同时解除现有客户绑定，");
}

const ACTIONS = {
  MARK: {
    title: "标记同事",
    question: markColleagueConfirmMessage,
    decision: "COLLEAGUE",
    success: "已标记为同事",
  },
  CANCEL: {
    title: "取消同事",
    question: () => "确认取消该好友的同事标记吗？取消后将按普通好友展示。",
    decision: "NORMAL",
    success: "已取消同事标记",
  },
};

interface Needs {
  usage: { trackResultUse: typeof trackResultUse; trackResult: typeof trackResult };
  /** Resolves when the tab has reloaded and shows the contact in its new section. */
  onDecided(contact: ContactIdentity): Promise<unknown>;
  /** The answer was lost: the server may have saved the decision. */
  onUnsure(): void;
}

/** Marks friends as colleagues and takes the mark back: one decision at a time for each contact. */
export class ColleagueDecisions {
  private readonly writes = new RowWrites();
  private readonly reloads = new LatestLoads();

  constructor(private readonly needs: Needs) {}

  isSubmitting({ wxContactId = "" }: ContactIdentity): boolean {
    return this.writes.of(wxContactId).running;
  }

  confirmColleagueDecision(contact: ContactIdentity, action: ColleagueAction): void {
    if (this.isSubmitting(contact)) return;
    alert(ACTIONS[action].title, ACTIONS[action].question(contact), [
      { text: "取消", style: "cancel" },
      { text: "确定", onPress: () => void this.decide(contact, action) },
    ]);
  }

  async decide(contact: ContactIdentity, action: ColleagueAction): Promise<void> {
    if (this.isSubmitting(contact)) return;

    const { usage, onDecided, onUnsure } = this.needs;
    const operation = usage.trackResultUse(UsageFeature.COLLEAGUE_DECISION);
    const { wxContactId = "" } = contact;
    const { decision, success } = ACTIONS[action];
    await this.writes.of(wxContactId).run({
      loading: true,
      send: () => decideWxFriendColleague({ wxContactId, decision }).then(accepted),
      done: async () => {
        usage.trackResult(UsageFeature.COLLEAGUE_DECISION, operation, true);
        const reload = this.reloads.join();
        await reload.underToast(onDecided(contact));
        if (!reload.late) toast.success(success);
      },
      failed: (error) => {
        usage.trackResult(UsageFeature.COLLEAGUE_DECISION, operation, false);
        toast.show(failureText(error, "操作失败，请稍后重试"));
        if (isAnswerLost(error)) onUnsure();
      },
    });
  }

  dispose(): void {
    this.reloads.dispose();
    this.writes.dispose();
  }
}
