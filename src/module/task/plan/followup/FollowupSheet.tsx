/*
 * Shows the sheet in which an employee says how a task stands and picks the day of the next
 * reminder, or changes just that reminder. The entered values live in a `FollowupFormStore`; the
 * fields report changes to it and are drawn again from its merged values. New records of the task
 * reach the store through an effect. A save hands the store the current props together with
 * `onSave`, and the store checks the values, sends them and closes the form once the write is
 * confirmed.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { LinearGradientButton } from "@/component/button/LinearGradientButton";
import { Sheet } from "@/component/overlay/Sheet";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { businessToday, type Instant } from "@/core/date/businessDay";
import { look, WARNING } from "../../card/look";
import { PendingPlanAction } from "../PendingPlanAction";
import type { PlanPayload } from "../protocol/planEntry";
import { FollowupDateField } from "./FollowupDateField";
import { ContactCheck, DayProposal, NoteField, Section, WaitingChoice } from "./FollowupFields";
import { FollowupFormStore, formKey } from "./FollowupFormStore";
import { confirmsContact, dayWarning, type FollowupSubject, proposedDay } from "./followupValues";

interface FollowupSheetProps extends FollowupSubject {
  /** Whose drafts are kept; none are if it is empty. */
  actorScope: string;
  /** Whether the plan has the view "往期跟踪". */
  trackingAvailable?: boolean;
  /** The plan's store is working on this task. */
  busy: boolean;
  feedback: string;
  /**
   * Read when the form mounts; a later value doesn't move the form's idea of today.
   */
  serverTime?: Instant | undefined;
  onEditReminder?: (() => void) | undefined;
  /**
   * Without it an open write isn't shown in the sheet.
   */
  onRetryPending?: (() => void) | undefined;
  onClose: () => void;
  /** Says whether the server has confirmed the write. */
  onSave: (values: PlanPayload) => Promise<boolean>;
}

/** "稍后跟进": how a task stands, and when to look at it again. */
export const FollowupSheet = (props: FollowupSheetProps) => (
  <FollowupForm key={formKey(props.actorScope, props)} {...props} />
);

/**
 * The key made of employee, task and mode mounts this anew when one of them changes, so a form
 * never carries its input over to another task.
 */
const FollowupForm = observer((props: FollowupSheetProps) => {
  const { item, reminderOnly, pendingOperation, onRetryPending, onEditReminder } = props;
  const form = useOwned(() => new FollowupFormStore(props.actorScope, props, props.onClose));
  // Depends on the three fields that the initial values are made from, not on `props`, which is a
  // new object at each render. The first run repeats what the store's constructor did and drops
  // nothing, as the day is the same.
  useEffect(
    () => form.follow({ item, reminderOnly, pendingOperation }),
    [form, item, reminderOnly, pendingOperation],
  );
  const [today] = useState(() => businessToday(props.serverTime));
  const { values } = form;
  const disabled = props.busy || form.saving;
  // `form.change` can be passed without a wrapper because the store binds its methods.
  const field = { values, disabled, onChange: form.change };
  // Any change clears the form's own message, and the plan's feedback shows again if there is
  // some.
  const message = form.message || props.feedback;
  // Tracking counts as available when the prop is left out.
  const warning = dayWarning(values.day, today, props.trackingAvailable ?? true);
  const proposal = proposedDay(props);

  const saveText = reminderOnly ? "保存提醒" : "保存跟进";
  const footer = (
    <View style={styles.footer}>
      {message ? (
        <Text role="alert" style={styles.message}>
          {message}
        </Text>
      ) : null}
      <LinearGradientButton
        text={disabled ? "保存中…" : saveText}
        enable={!disabled}
        style={styles.save}
        onPress={() => form.save(props, props.onSave)}
      />
    </View>
  );

  // While a write is open, the check box shows that write's answer and is locked, since a save
  // would send that answer whatever was ticked. A day picked by hand clears `acceptedProposalId`,
  // so that it isn't reported as the AI's.
  return (
    <Sheet
      title={reminderOnly ? "修改下次提醒" : "稍后跟进"}
      closeLabel="关闭跟进表单"
      busy={disabled}
      footer={footer}
      contentStyle={styles.content}
      onClose={props.onClose}
    >
      <Text style={[look.text, look.muted]}>
        {[item.card.nickname, item.card.taskTitle].filter(Boolean).join(" · ")}
      </Text>
      {pendingOperation && onRetryPending && (
        <PendingPlanAction operation={pendingOperation} busy={disabled} onRetry={onRetryPending} />
      )}
      {!reminderOnly && (
        <Section title="这次进展">
          <WaitingChoice {...field} />
          {props.canConfirmContact && (
            <ContactCheck
              checked={confirmsContact(values, props)}
              disabled={disabled || !!pendingOperation}
              onChange={form.change}
            />
          )}
        </Section>
      )}
      <Section title="下次跟进日期">
        <FollowupDateField
          value={values.day}
          businessDate={today}
          disabled={disabled}
          onChange={(day) => form.change({ day, acceptedProposalId: undefined })}
        />
        {warning ? <Text style={[look.note, styles.warning]}>{warning}</Text> : null}
      </Section>
      {proposal && <DayProposal proposal={proposal} {...field} />}
      <View>
        <NoteField {...field} />
        {onEditReminder && !pendingOperation && (
          <Button text="仅修改下次提醒" disabled={disabled} onPress={onEditReminder} />
        )}
      </View>
    </Sheet>
  );
});

const styles = StyleSheet.create({
  content: { gap: theme.space.m },
  warning: { color: WARNING.text },
  footer: { gap: theme.space.s },
  message: { fontSize: theme.font.subhead, lineHeight: 19, color: theme.color.danger },
  save: { width: "100%", height: 46 },
});
