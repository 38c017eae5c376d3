/*
 * Shows one request of a list as a card that can be pressed as a whole. The type decides what the
 * request is about: a floor map shows its remark, anything else the recipient and the assets
 * handed over. The status decides how the state is worded and coloured, and whether a reason
 * follows.
 */
import { memo } from "react";
import { Pressable, type StyleProp, StyleSheet, type TextStyle, View } from "react-native";
import { Label } from "@/component/label/Label";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";
import { EApprovalStatus, EAuditBizType } from "../enums";
import { type FlowInstance, getAssetsDescription } from "./flow";

interface ApprovalCardViewProps {
  data: FlowInstance;
  bizType: EAuditBizType;
  /**
   * Receives the record itself, so a list can give the same function to all its cards.
   */
  onPress: (data: FlowInstance) => void;
}

/**
 * `memo` compares the props by identity. A changed request must therefore come as a new object,
 * and a handler created on each render would make every card render again.
 */
export const ApprovalCardView = memo(({ data, bizType, onPress }: ApprovalCardViewProps) => {
  // While the approval runs, the state is the name of the step it has reached, such as 上级审批; in
  // any other status it is the status name, such as 审核拒绝.
  const { status, lastStep, context } = data;
  // Colours the state red and permits the line with the reason, which is still left out when the
  // reason is empty.
  const isRejected = status === EApprovalStatus.APPROVAL_REJECT;
  const isFloorMap = bizType === EAuditBizType.FLOOR_MAP;
  return (
    <Pressable role="button" style={styles.card} onPress={() => onPress(data)}>
      <View style={styles.line}>
        <Text numberOfLines={1} style={styles.title}>
          {data.title}
        </Text>
        <Label type="dateTime" value={data.createdDate ?? ""} style={styles.time} />
      </View>
      <View style={styles.line}>
        <View style={styles.half}>
          {isFloorMap ? (
            <Field value={data.remark} />
          ) : (
            <Field caption="接手人：" value={context.recipientName} />
          )}
        </View>
        <View style={styles.half}>
          <Field
            caption="状态："
            value={
              status === EApprovalStatus.APPROVAL_ING ? lastStep.stepName : lastStep.statusName
            }
            style={isRejected ? styles.rejected : styles.status}
          />
        </View>
      </View>
      {!isFloorMap && <Field caption="交接内容：" value={getAssetsDescription(context.assets)} />}
      {isRejected && data.auditMsgs !== "" && (
        <Field caption="拒绝原因：" value={data.auditMsgs} wraps />
      )}
    </Pressable>
  );
});

interface FieldProps {
  caption?: string;
  value: string;
  wraps?: boolean;
  style?: StyleProp<TextStyle>;
}

/**
 * The value is nested in the caption's text, so the two flow as one line and are cut off together.
 * `style` comes last and overrides the value's colour only, and `wraps` lifts the limit of one
 * line for long reasons.
 */
const Field = ({ caption, value, wraps, style }: FieldProps) => (
  <Text numberOfLines={wraps ? undefined : 1} style={styles.caption}>
    {caption}
    <Text style={[styles.value, style]}>{value}</Text>
  </Text>
);

const styles = StyleSheet.create({
  card: {
    gap: 10,
    marginHorizontal: 10,
    marginBottom: 10,
    padding: 16,
    borderRadius: 12,
    backgroundColor: colors.bgWhite,
  },
  line: { flexDirection: "row", alignItems: "center", gap: 10 },
  half: { flex: 1 },
  title: { flex: 1, fontSize: 15, color: colors.fontBase },
  time: { fontSize: 12, color: colors.fontGray },
  caption: { fontSize: 13, color: colors.fontLabel },
  value: { color: colors.fontBase },
  status: { color: colors.taskActive },
  rejected: { color: colors.clientRed },
});
