/*
 * Shows a list of actions in an overlay and reports the one pressed. Options, the cancel row and a
 * dismissal all end in `choose`, which hides the sheet, waits until that is done and then calls
 * `onChoose`, unless the index is -1. Whichever comes first decides, and later calls do nothing.
 */
import { Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { logFailure } from "@/core/log/failure";
import { ScrollView } from "../ScrollView";
import { Text } from "../Text";
import { theme } from "../theme";
import { showOverlay } from "./showOverlay";

export interface ActionSheetOptions {
  options: string[];
  title?: string;
  /**
   * Shown only if `title` is missing or empty; the two never appear together.
   */
  message?: string;
  /**
   * Counts within `options`. The cancel row isn't one of them and keeps the normal tint.
   */
  destructiveButtonIndex?: number;
  tintColor?: string;
  cancelText?: string;
}

/** Offers a few actions at the lower edge; the chosen one runs when the sheet has closed. */
export function showActionSheetWithOptions(
  options: ActionSheetOptions,
  onChoose?: (index: number) => void,
): void {
  // Set before the first `await`, so a second tap finds it true even while the sheet is still
  // closing. Otherwise two quick taps would run two actions.
  let chosen = false;
  const choose = async (index: number) => {
    if (chosen) return;
    chosen = true;
    // `sheet` gets its value further down, so `choose` must not run before `showOverlay` has
    // returned.
    const mayRun = await sheet.hide();
    // A cancelled sheet ends here without a word to the caller: `onChoose` never receives -1.
    if (!mayRun || index < 0) return;
    // `await` also catches the rejection of an async `onChoose`. The error is logged here because
    // the rows don't wait for the promise of `choose`.
    try {
      await onChoose?.(index);
    } catch (error) {
      logFailure("action sheet", error);
    }
  };
  const sheet = showOverlay(<ActionSheet {...options} onPress={choose} />, {
    containerStyle: { justifyContent: "flex-end", alignItems: "stretch" },
    animationIn: "slideInUp",
    // Its options can still be pressed while it slides out; this makes them do nothing.
    onDismiss: () => choose(-1),
  });
}

interface ActionSheetProps extends ActionSheetOptions {
  onPress: (index: number) => void;
}

function ActionSheet({ onPress, ...sheet }: ActionSheetProps) {
  // The list takes at most 80% of the window, 640 of 800, and scrolls beyond that. `flexGrow: 0`
  // keeps a short list as low as its rows. The cancel row lies outside and doesn't scroll along.
  const { height } = useWindowDimensions();
  const heading = sheet.title || sheet.message;
  const tint = sheet.tintColor ?? theme.color.text;
  return (
    <View role="dialog" aria-label={heading} style={styles.sheet}>
      {heading ? <Text style={styles.heading}>{heading}</Text> : null}
      <ScrollView
        style={{ flexGrow: 0, maxHeight: height * 0.8 }}
        showsVerticalScrollIndicator={false}
      >
        {sheet.options.map((option, index) => (
          <Row
            // biome-ignore lint/suspicious/noArrayIndexKey: the options never change while shown
            key={index}
            text={option}
            color={index === sheet.destructiveButtonIndex ? theme.color.danger : tint}
            isLast={index === sheet.options.length - 1}
            onPress={() => onPress(index)}
          />
        ))}
      </ScrollView>
      <View style={styles.gap} />
      <Row text={sheet.cancelText || "取消"} color={tint} isLast onPress={() => onPress(-1)} />
    </View>
  );
}

interface RowProps {
  text: string;
  color: string;
  isLast: boolean;
  onPress: () => void;
}

/**
 * Serves both the options and the cancel row. `isLast` omits the lower line, for the last option
 * because the gap already separates it from the cancel row.
 */
function Row({ text, color, isLast, onPress }: RowProps) {
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.row, !isLast && styles.line, pressed && styles.pressed]}
      onPress={onPress}
    >
      <Text style={[styles.option, { color }]}>{text}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  sheet: {
    maxHeight: "100%",
    overflow: "hidden",
    borderTopLeftRadius: theme.radius.sheet,
    borderTopRightRadius: theme.radius.sheet,
    backgroundColor: theme.color.surface,
  },
  heading: {
    padding: theme.space.l,
    fontSize: theme.font.subhead,
    lineHeight: 18,
    textAlign: "center",
    color: theme.color.textHint,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  row: {
    minHeight: theme.optionHeight,
    paddingHorizontal: theme.space.l,
    paddingVertical: theme.space.m,
    alignItems: "center",
    justifyContent: "center",
  },
  line: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: theme.color.line },
  pressed: { backgroundColor: theme.color.pressed },
  option: { fontSize: theme.font.base, textAlign: "center" },
  gap: { height: theme.space.s, backgroundColor: theme.color.page },
});
