/*
 * Draws the parts of the follow-up form, from titled sections and waiting tiles to the proposed
 * day and the note. None of them holds state: each shows what it is given and reports a press or
 * typing through `onChange` as a partial set of values, which the form's store merges over what
 * was entered before. Values that must agree, such as a day and the proposal it came from, travel
 * in one change.
 */
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { Text, TextInput } from "@/component/Text";
import { theme } from "@/component/theme";
import { shanghaiDay } from "@/core/date/businessDay";
import { ACCENT_FILL, look } from "../../card/look";
import { ProposalLines } from "../ProposalLines";
import type { PlanProposal } from "../protocol/planItem";
import { type FollowupValues, impliesContact, LONGEST_NOTE } from "./followupValues";
import { WaitingTiles } from "./WaitingTiles";

interface FieldProps {
  values: FollowupValues;
  disabled: boolean;
  /**
   * A key given as `undefined` still overwrites the older value; a key left out keeps it.
   */
  onChange: (change: Partial<FollowupValues>) => void;
}

export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.section}>
    <Text style={[look.text, look.strong]}>{title}</Text>
    {children}
  </View>
);

/**
 * Every choice of a tile sets the contact answer anew: "WAIT_CUSTOMER" gives true,
 * "WAIT_WAREHOUSE" false. An earlier tick in the check box is replaced by it.
 */
export const WaitingChoice = ({ values, disabled, onChange }: FieldProps) => (
  <WaitingTiles
    label="这次进展"
    value={values.waitingType}
    disabled={disabled}
    onChange={(waitingType) =>
      onChange({ waitingType, confirmedContact: impliesContact(waitingType) })
    }
  />
);

const CONTACTED = "本次已实际联系客户（选填）";

/**
 * `checked` stands in for `values` because the answer to show may come from a write that is still
 * open.
 */
type ContactCheckProps = Omit<FieldProps, "values"> & { checked: boolean };

export const ContactCheck = ({ checked, disabled, onChange }: ContactCheckProps) => (
  <Pressable
    role="checkbox"
    aria-label={CONTACTED}
    aria-checked={checked}
    disabled={disabled}
    style={[look.row, look.target, styles.check, disabled && look.faded]}
    onPress={() => onChange({ confirmedContact: !checked })}
  >
    <Text style={look.text}>
      <Text style={[styles.box, checked && styles.ticked]}>{checked ? "☑" : "☐"}</Text> {CONTACTED}
    </Text>
  </Pressable>
);

export function DayProposal({
  proposal,
  disabled,
  onChange,
}: FieldProps & { proposal: PlanProposal }) {
  // Empty without a suggested time, which keeps the button off. The day is Shanghai's, so
  // 2024-05-01T16:30:00Z offers 2024-05-02.
  const day = shanghaiDay(proposal.suggestedNextCheckAt ?? "");
  return (
    <View style={[look.box, styles.proposal]}>
      <Text style={look.heading}>AI 建议 · 请核对后确认</Text>
      <ProposalLines proposal={proposal} />
      <Button
        text="采用建议日期"
        disabled={disabled || !day}
        onPress={() => onChange({ day, acceptedProposalId: proposal.proposalId })}
      />
    </View>
  );
}

/**
 * Whether the field is open is itself a form value, so a draft keeps it. Folding hides just the
 * input: a note that isn't empty is shown as plain text and is still saved.
 */
export function NoteField({ values, disabled, onChange }: FieldProps) {
  const { note, noteOpen } = values;
  return (
    <>
      <Pressable
        role="button"
        aria-label="补充备注，选填"
        aria-expanded={noteOpen}
        disabled={disabled}
        style={[look.headingRow, look.target]}
        onPress={() => onChange({ noteOpen: !noteOpen })}
      >
        <Text style={[look.text, look.strong]}>
          补充备注 <Text style={[look.note, styles.optional]}>选填</Text>
        </Text>
        <Text style={styles.sign}>{noteOpen ? "−" : "+"}</Text>
      </Pressable>
      {noteOpen && (
        <TextInput
          multiline
          aria-label="备注"
          value={note}
          maxLength={LONGEST_NOTE}
          editable={!disabled}
          placeholder="有需要补充的，再写一句"
          placeholderTextColor={theme.color.textHint}
          style={[look.box, look.text, styles.input]}
          onChangeText={(typed) => onChange({ note: typed })}
        />
      )}
      {!noteOpen && note !== "" && <Text style={[look.text, look.muted]}>{note}</Text>}
    </>
  );
}

const styles = StyleSheet.create({
  section: { gap: theme.space.s },
  check: { marginVertical: -theme.space.s },
  box: { fontSize: 17, color: theme.color.textSecondary },
  ticked: { color: theme.color.accent },
  proposal: { gap: 2, paddingBottom: 0, backgroundColor: ACCENT_FILL },
  optional: { fontWeight: "400" },
  sign: { fontSize: 22, color: theme.color.textSecondary },
  input: { minHeight: 84, maxHeight: 140, textAlignVertical: "top" },
});
