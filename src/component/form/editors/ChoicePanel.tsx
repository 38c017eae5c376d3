/*
 * Shows options as chips in a popup that its parent opens through `ref`. The choice is not kept
 * here: a tap hands the option to `onChoose` and closes the panel, and the mark moves once the
 * parent passes a new `chosen`.
 */
import { type Ref, useImperativeHandle, useRef } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { colors } from "@/core/look/colors";
import { Popup, type PopupHandle, PopupType } from "../../overlay/Popup";
import { ScrollView } from "../../ScrollView";
import { Chip } from "../../select/Chip";
import { type FilterOption, isSameCode } from "../../select/option";
import { Text } from "../../Text";

interface ChoicePanelProps {
  ref: Ref<PopupHandle>;
  title?: string | undefined;
  options: FilterOption[];
  /**
   * A code, not an option: it is compared with each chip's `codeValue` through `isSameCode`.
   */
  chosen: unknown;
  onChoose: (option: FilterOption) => void;
}

/**
 * A panel of chips from the bottom, with a line for each option. An option with `items` shows these
 * instead of itself.
 */
export function ChoicePanel({ ref, title, options, chosen, onChoose }: ChoicePanelProps) {
  // The panel needs a ref of its own to close itself after a tap; the parent's `ref` is given the
  // same handle below.
  const popup = useRef<PopupHandle>(null);
  const { width } = useWindowDimensions();
  // React attaches the popup's ref before it runs this, so `popup.current` is set by then and the
  // parent gets the popup's own `show` and `dismiss`.
  useImperativeHandle(ref, () => popup.current as PopupHandle);
  return (
    <Popup
      ref={popup}
      popupType={PopupType.BOTTOM}
      width={width}
      height={330}
      contentBackgroundColor={colors.bgWhite}
    >
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      <ScrollView contentContainerStyle={styles.lines}>
        {options.map((option) => (
          <View key={String(option.codeValue)} style={styles.line}>
            {(option.items?.length ? option.items : [option]).map((choice) => (
              <Chip
                key={String(choice.codeValue)}
                text={choice.codeName}
                chosen={isSameCode(choice.codeValue, chosen)}
                style={styles.chip}
                onPress={() => {
                  // A nested choice is reported itself, without the option it belongs to. This
                  // runs before the popup starts to close.
                  onChoose(choice);
                  popup.current?.dismiss();
                }}
              />
            ))}
          </View>
        ))}
      </ScrollView>
    </Popup>
  );
}

const styles = StyleSheet.create({
  title: {
    height: 48,
    lineHeight: 48,
    textAlign: "center",
    fontSize: 16,
    color: colors.fontBase,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.lineEB,
  },
  lines: { padding: 16, gap: 12 },
  line: { flexDirection: "row", flexWrap: "wrap", gap: 12 },
  chip: { flexGrow: 0, minWidth: 72, height: 36, paddingHorizontal: 10 },
});
