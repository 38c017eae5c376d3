/*
 * Shows a plan write that has no confirmed outcome: its name, the details that were sent with it,
 * and a button to retry. Everything comes from the stored `operation`, not from what is being
 * edited now. The component keeps no state, so the parent decides through `busy` when the button
 * is blocked.
 */
import { StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { Text } from "@/component/Text";
import { look, WARNING } from "../card/look";
import { completionWord, PURCHASE_ORDER_TYPE } from "../categories/categories";
import type { PlanAction, PlanActionEntry } from "./protocol/planEntry";
import { formatPlanDate, formatPlanTime } from "./protocol/planTimes";

const ACTIONS: Record<PlanAction, string> = {
  complete: "标记完成",
  "followup/save": "保存跟进",
  "reminder/change": "修改提醒",
  "progress/confirm": "确认新进展",
  "activity/save": "保存回访",
  "activity/correct": "更正回访",
};

/**
 * Keyed by unknown, so the payload's value can be looked up as it is. A value that is not listed
 * gives undefined, and its line is dropped.
 */
const WAITING = new Map<unknown, string>([
  ["WAIT_CUSTOMER", "已联系，等客户"],
  ["WAIT_WAREHOUSE", "正在等仓库"],
  ["APPOINTMENT", "约好再联系"],
]);

/**
 * A completion by "ORDER_CREATED" takes the word of the purchase order category, "已开单", in place
 * of "标记完成".
 */
const titleOf = ({ action, payload }: PlanActionEntry) =>
  action === "complete" && payload.completionAction === "ORDER_CREATED"
    ? completionWord(PURCHASE_ORDER_TYPE)
    : ACTIONS[action];

function whatWasSent({ createdAt, payload }: PlanActionEntry): string[] {
  // Pairs of label and value. An empty note, a missing date or a contact that is not exactly true
  // gives a falsy value, and the filter below removes the pair. A note "明天" becomes "原备注：明天".
  const lines = [
    ["原提交时间", formatPlanTime(createdAt)],
    ["原处理日期", payload.businessDate],
    ["原状态", WAITING.get(payload.waitingType)],
    ["原跟进日期", payload.nextCheckAt && formatPlanDate(payload.nextCheckAt)],
    ["原备注", payload.note],
    ["原确认", payload.confirmedContact === true && "已实际联系客户"],
  ];
  return lines.filter(([, value]) => value).map((line) => line.join("："));
}

interface PendingPlanActionProps {
  operation: PlanActionEntry;
  busy: boolean;
  onRetry: () => void;
}

/** An earlier write whose outcome is open: what was sent, and the one way to find out. */
export const PendingPlanAction = ({ operation, busy, onRetry }: PendingPlanActionProps) => (
  <View style={[look.box, styles.notice]}>
    <Text style={[look.heading, styles.title]}>上次操作结果待确认 · {titleOf(operation)}</Text>
    {whatWasSent(operation).map((line) => (
      <Text key={line} style={[look.note, styles.line]}>
        {line}
      </Text>
    ))}
    <Text style={look.note}>仅核实并重试以上原操作，本次编辑内容继续保留。</Text>
    <Button text={busy ? "正在核实…" : "核实/重试上次操作"} disabled={busy} onPress={onRetry} />
  </View>
);

const styles = StyleSheet.create({
  notice: { gap: 2, paddingBottom: 0, backgroundColor: WARNING.fill },
  title: { marginBottom: 2, color: WARNING.text },
  line: { color: look.text.color },
});
