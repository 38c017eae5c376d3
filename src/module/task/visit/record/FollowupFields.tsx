/*
 * Shows the follow-up part of the visit form in a shape that depends on the store. A correction
 * gets at most the text of its problem, and a form with neither a current stage nor a switched-on
 * follow-up gets nothing. Otherwise a switch appears, and turning it on reveals the next date and,
 * unless the customer was not reached, the problem and what is being waited for.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { businessToday } from "@/core/date/businessDay";
import { FollowupDateField } from "../../plan/followup/FollowupDateField";
import { WaitingTiles } from "../../plan/followup/WaitingTiles";
import { Control } from "../purchaseControls";
import { purchaseStyles } from "../purchaseStyles";
import { formStyles, NoteField, Section } from "./formParts";
import type { VisitSheetStore } from "./VisitSheetStore";

interface Props {
  store: VisitSheetStore;
}

/** The problem that is left, and when to come back to it. A correction arranges nothing. */
export const FollowupFields = observer(({ store }: Props) => {
  // Taken once, when the component mounts, so a form left open into the next day keeps the
  // business date it started with.
  const [today] = useState(() => businessToday());
  const { followupEnabled, contactResult, nextDate, problem, waitingType } = store.draft.values;
  // This and the return below must stay after useState, since React needs the same hooks in the
  // same order on every render.
  if (store.mode === "correction") {
    // The field stays while its last character is deleted, so that it can be typed anew.
    const hasProblem = !!problem || !!store.form.correction?.problem?.summary;
    // With neither a typed nor an original problem this is false, which React renders as nothing.
    return hasProblem && <Problem store={store} label="原待跟踪问题" />;
  }
  // A draft can outlive its stage, and can then be saved only once the switch is turned off.
  if (!store.currentStage && !followupEnabled) return null;

  // Hides the problem and waiting fields and rewords the switch. Nothing here clears the values
  // behind the hidden fields.
  const isUnreached = contactResult === "NOT_REACHED";
  // The switch and the problem text follow store.editable, but the waiting type and the date
  // follow store.followupEditable and are changed through updateFollowup, so the two groups can be
  // locked separately.
  return (
    <>
      <Control
        role="switch"
        testID="purchase-followup-toggle"
        aria-checked={followupEnabled}
        disabled={!store.editable}
        style={formStyles.line}
        onPress={() => store.update({ followupEnabled: !followupEnabled })}
      >
        <Text style={purchaseStyles.label}>
          {isUnreached ? "安排再次联系" : "有问题需要继续跟进"}
        </Text>
        <View style={[styles.track, followupEnabled && styles.on]}>
          <View style={styles.knob} />
        </View>
      </Control>
      {followupEnabled && !isUnreached && (
        <>
          <Problem
            store={store}
            label="需要跟进什么（必填）"
            placeholder="例如：枕套少了一只，等仓库核实"
          />
          <Section label="后续在等什么">
            <WaitingTiles
              label="后续在等什么"
              idPrefix="purchase-waiting-"
              value={waitingType}
              disabled={!store.followupEditable}
              onChange={(chosen) => store.updateFollowup({ waitingType: chosen })}
            />
          </Section>
        </>
      )}
      {followupEnabled && (
        <Section label="下次跟进日期">
          <FollowupDateField
            value={nextDate}
            businessDate={today}
            disabled={!store.followupEditable}
            onChange={(day) => store.updateFollowup({ nextDate: day })}
          />
        </Section>
      )}
    </>
  );
});

/**
 * Serves a correction's problem and a new one alike: both edit the same draft value, and only
 * label and placeholder differ.
 */
const Problem = observer(
  ({ store, label, placeholder }: Props & { label: string; placeholder?: string }) => (
    <Section label={label}>
      <NoteField
        testID="purchase-record-problem"
        aria-label={label}
        placeholder={placeholder}
        maxLength={2000}
        editable={store.editable}
        value={store.draft.values.problem}
        onChangeText={(problem) => store.update({ problem })}
      />
    </Section>
  ),
);

/**
 * The switch is drawn by styles alone. In the track, 44 wide with padding 2, the 22 wide knob
 * starts at 2, and `on` aligns it to the end, at 44 - 2 - 22 = 20. Knob and padding make the track
 * 26 high, so a radius of 13 rounds its ends fully.
 */
const styles = StyleSheet.create({
  track: { width: 44, padding: 2, borderRadius: 13, backgroundColor: "#C9CDD4" },
  on: { alignItems: "flex-end", backgroundColor: theme.color.accent },
  knob: { width: 22, height: 22, borderRadius: 11, backgroundColor: theme.color.surface },
});
