import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { anything, asRecord, asRows } from "@/core/reading/answer";
import type { AiTask } from "../aiTask";
import { PURCHASE_ORDER_TYPE } from "../categories/categories";
import { TaskIcon } from "../TaskIcon";

const readDetails = asRecord({
  purchaseOrderEvidence: asRecord({
    demands: asRows({ sourceType: anything, orderItems: anything }),
  }),
});

/** A picture of which no item could be read counts as one: it has to be checked too. */
export const purchaseOrderImageItemCount = (tasks: readonly AiTask[]): number =>
  tasks
    .filter((task) => task.taskType === PURCHASE_ORDER_TYPE)
    .flatMap((task) => readDetails(task.bizData).purchaseOrderEvidence.demands)
    .filter((demand) => demand.sourceType !== "text")
    .reduce((sum, { orderItems: items }) => sum + ((Array.isArray(items) && items.length) || 1), 0);

/** Above the purchase orders: how many of their items a machine has read from pictures. */
export function AiTaskPurchaseOrderReviewSummary({ tasks }: { tasks: readonly AiTask[] }) {
  const count = purchaseOrderImageItemCount(tasks);
  if (count === 0) return null;
  return (
    <View style={styles.row}>
      <TaskIcon name="info" size={14} />
      <Text style={styles.text}>其中{count}条商品信息由图片识别，开单前请核对款式、颜色与数量</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.xs,
    paddingHorizontal: theme.space.l,
    paddingBottom: theme.space.s,
  },
  text: { flex: 1, fontSize: theme.font.caption, color: theme.color.textSecondary },
});
