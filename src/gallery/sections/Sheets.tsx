/*
 * Shows a bottom sheet with date rows, a note field and a save button that imitates a slow
 * request. `Sheets` owns whether the sheet is open and whether it is busy. Each `DateRow` keeps
 * its own value and its own picker, so choosing a date doesn't touch the sheet's state.
 */
import { useState } from "react";
import { StyleSheet } from "react-native";
import { BusinessDatePicker } from "@/component/form/date/BusinessDatePicker";
import { Sheet } from "@/component/overlay/Sheet";
import { TextInput } from "@/component/Text";
import { theme } from "@/component/theme";
import { Action, Example } from "../Example";

export function Sheets() {
  const [open, setOpen] = useState(false);
  const [busy, setBusy] = useState(false);
  // Stays busy for two seconds, during which the button's label changes, and then closes the
  // sheet. `busy` is reset along with `open`, otherwise the next opening would still show the
  // saving state.
  const save = () => {
    setBusy(true);
    setTimeout(() => {
      setBusy(false);
      setOpen(false);
    }, 2000);
  };
  return (
    <Example title="Sheet 与 BusinessDatePicker">
      <Action label="稍后跟进" onPress={() => setOpen(true)} />
      <Sheet
        visible={open}
        title="稍后跟进"
        busy={busy}
        onClose={() => setOpen(false)}
        footer={<Action label={busy ? "保存中…" : "保存跟进"} onPress={save} />}
      >
        <DateRow title="下次跟进日期" mode="day" start="2026-01-31" />
        <DateRow title="实际联系时间" mode="dayAndTime" start="2026-03-08T01:30:00.000+08:00" />
        <TextInput
          multiline
          aria-label="备注"
          placeholder="备注"
          placeholderTextColor={theme.color.textHint}
          style={styles.note}
        />
      </Sheet>
    </Example>
  );
}

function DateRow(props: { title: string; mode: "day" | "dayAndTime"; start: string }) {
  // `start` only seeds the state: a later change of the prop would not reach a row that is already
  // mounted.
  const [value, setValue] = useState(props.start);
  const [open, setOpen] = useState(false);
  // The label cuts the text instead of parsing it, so it shows the time as written, with no time
  // zone conversion: "2026-03-08T01:30:00.000+08:00" becomes "2026-03-08 01:30". A plain date has
  // ten characters and stays whole.
  return (
    <>
      <Action
        label={`${props.title} ${value.slice(0, 16).replace("T", " ")}`}
        onPress={() => setOpen(true)}
      />
      <BusinessDatePicker
        visible={open}
        title={props.title}
        mode={props.mode}
        value={value}
        onConfirm={setValue}
        onClose={() => setOpen(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  note: {
    height: 240,
    marginTop: theme.space.m,
    padding: theme.space.m,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.inset,
  },
});
