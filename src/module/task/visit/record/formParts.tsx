/*
 * Stateless building blocks for a form: a labelled section, a multi-line text field and a foldable
 * part, with styles for pressable lines and rows of choices. Text, open state and handlers come in
 * from the caller through props, so a change shows only once the caller renders again with new
 * ones.
 */
import type { ReactNode, Ref } from "react";
import { StyleSheet, View } from "react-native";
import { Text, TextInput, type TextInputHandle, type TextInputProps } from "@/component/Text";
import { theme } from "@/component/theme";
import { Control } from "../purchaseControls";
import { purchaseStyles } from "../purchaseStyles";

/**
 * `!!label` turns an empty label into false, because React Native doesn't accept a bare string
 * inside a View.
 */
export const Section = ({ label, children }: { label?: string; children: ReactNode }) => (
  <View style={[purchaseStyles.section, purchaseStyles.stack]}>
    {!!label && <Text style={purchaseStyles.label}>{label}</Text>}
    {children}
  </View>
);

/**
 * A caller may override the defaults above the spread, but not the style, which comes after it.
 * `editable` has to be passed as true for the normal look.
 */
export const NoteField = (props: TextInputProps & { ref?: Ref<TextInputHandle> }) => (
  <TextInput
    multiline
    placeholderTextColor={theme.color.textHint}
    {...props}
    style={[purchaseStyles.input, !props.editable && styles.readOnly]}
  />
);

interface DisclosureProps {
  title: string;
  testID: string;
  /**
   * While false, the children are unmounted, so whatever they hold in their own state is lost;
   * text to be kept belongs to the caller.
   */
  isOpen: boolean;
  /**
   * The caller has to flip `isOpen` here.
   */
  onToggle: () => void;
  children: ReactNode;
}

/** An optional part of the form. It opens also while the form is read-only. */
export const Disclosure = ({ title, testID, isOpen, onToggle, children }: DisclosureProps) => (
  <View style={styles.disclosure}>
    <Control testID={testID} aria-expanded={isOpen} style={formStyles.line} onPress={onToggle}>
      <Text style={purchaseStyles.label}>
        {title} <Text style={[purchaseStyles.caption, styles.light]}>选填</Text>
      </Text>
      <Text style={purchaseStyles.link}>{isOpen ? "收起" : "展开"}</Text>
    </Control>
    {isOpen && children}
  </View>
);

/**
 * Items with `share` in a `choices` row get equal widths, whatever their text.
 */
export const formStyles = StyleSheet.create({
  /** A whole line to press, with its state at the right end. */
  line: {
    minHeight: theme.touch,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  choices: { flexDirection: "row", gap: theme.space.s },
  share: { flex: 1, paddingHorizontal: theme.space.xs },
});

/**
 * Nested Text inherits the label's style, so `light` sets the weight back.
 */
const styles = StyleSheet.create({
  readOnly: { backgroundColor: theme.color.inset, color: theme.color.textSecondary },
  disclosure: { marginTop: theme.space.xs },
  light: { fontWeight: "400" },
});
