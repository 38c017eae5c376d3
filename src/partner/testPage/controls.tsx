/*
 * Small building blocks that the views of this page are put together from. They keep no state:
 * values and the disabled flag come in as props, and edits and presses go out through callbacks,
 * so the store stays the single source of what is shown. Parts without content, such as a missing
 * title or value, take up no place in the layout.
 */
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { Icon } from "@/component/Icon";
import { Text, TextInput } from "@/component/Text";
import { theme } from "@/component/theme";
import { Button } from "../Button";

/**
 * An undefined or empty title leaves out the heading, which lets callers pass a field that may be
 * missing.
 */
export const Panel = ({ title, children }: { title?: string | undefined; children: ReactNode }) => (
  <CardBox style={styles.panel}>
    {title ? (
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
    ) : null}
    {children}
  </CardBox>
);

export const Note = ({ text }: { text: string }) => <Text style={styles.label}>{text}</Text>;

interface FieldProps {
  /**
   * Shown above the input and also used as its accessible name.
   */
  label: string;
  value: string;
  disabled: boolean;
  onChange(text: string): void;
}

/**
 * The visible label is hidden from screen readers because the input carries the same text, which
 * would otherwise be read twice.
 */
export const Field = ({ label, value, disabled, onChange }: FieldProps) => (
  <View style={styles.field}>
    <Text aria-hidden style={styles.label}>
      {label}
    </Text>
    <TextInput
      aria-label={label}
      autoCapitalize="none"
      editable={!disabled}
      style={styles.input}
      value={value}
      onChangeText={onChange}
    />
  </View>
);

/** Renders nothing if the value is empty or zero. */
export function Pair({ label, value }: { label: string; value: string | number | undefined }) {
  // Hides undefined, "", 0, "0" and "0.00". Text that isn't a number becomes NaN, which doesn't
  // equal 0, so it is shown.
  if (!value || Number(value) === 0) return null;
  return (
    <View style={styles.pair}>
      <Text style={styles.label}>{label}</Text>
      <Text style={styles.value}>{value}</Text>
    </View>
  );
}

interface ChoicesProps<Value> {
  /**
   * The value doubles as the React key, so it must be unique within the options.
   */
  options: readonly (readonly [value: Value, title: string])[];
  chosen: Value;
  disabled: boolean;
  onChoose(value: Value): void;
}

/**
 * Value is inferred from the options, so onChoose receives one of their literals and not just a
 * string. Pressing the chosen option calls onChoose as well, so the handler has to cope with an
 * unchanged value.
 */
export const Choices = <Value extends string>(props: ChoicesProps<Value>) => (
  <View style={styles.choices}>
    {props.options.map(([value, title]) => (
      <Button
        key={value}
        text={title}
        aria-selected={value === props.chosen}
        secondary={value !== props.chosen}
        disabled={props.disabled}
        style={styles.fill}
        onPress={() => props.onChoose(value)}
      />
    ))}
  </View>
);

interface RowProps {
  title: string;
  /**
   * Left out of the row if undefined or empty.
   */
  line: string | undefined;
  disabled: boolean;
  onPress(): void;
}

/** A line of a list, which opens its record. */
export const Row = ({ title, line, disabled, onPress }: RowProps) => (
  <Pressable
    role="button"
    disabled={disabled}
    style={({ pressed }) => [styles.row, (pressed || disabled) && styles.dimmed]}
    onPress={onPress}
  >
    <View style={styles.rowTexts}>
      <Text style={styles.rowTitle}>{title}</Text>
      {line ? <Text style={styles.label}>{line}</Text> : null}
    </View>
    <Icon name="right" size={16} color={color.textHint} />
  </Pressable>
);

/**
 * Stands below components that use color, which works because they read it when they render, after
 * the module has been evaluated.
 */
const { color, font, space } = theme;

/**
 * rowTexts takes the free width and so pushes the arrow to the right edge. dimmed serves both a
 * pressed and a disabled row.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  panel: { gap: space.m, paddingVertical: space.l },
  title: { fontSize: font.heading, fontWeight: "700", color: color.text },
  label: { fontSize: font.subhead, lineHeight: 20, color: color.textSecondary },
  field: { gap: space.xs },
  input: {
    height: theme.touch,
    paddingHorizontal: space.m,
    paddingVertical: 0,
    borderRadius: theme.radius.m,
    fontSize: 15,
    color: color.text,
    backgroundColor: color.inset,
  },
  pair: { flexDirection: "row", gap: space.l },
  value: { flex: 1, fontSize: font.body, lineHeight: 20, textAlign: "right", color: color.text },
  choices: { flexDirection: "row", gap: space.s },
  row: {
    minHeight: theme.touch,
    paddingTop: space.m,
    flexDirection: "row",
    alignItems: "center",
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: color.line,
  },
  rowTexts: { flex: 1, gap: 2 },
  rowTitle: { fontSize: 15, color: color.text },
  dimmed: { opacity: 0.5 },
});
