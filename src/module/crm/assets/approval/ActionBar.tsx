import { Pressable, StyleSheet } from "react-native";
import { LinearGradientButton } from "@/component/button/LinearGradientButton";
import { PageBottomBar } from "@/component/button/PageBottomButton";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";
import { EButton } from "../enums";
import type { FlowButton } from "./flow";

const OUTLINED: string[] = [EButton.WITHDRAW, EButton.REJECT];

interface ActionBarProps {
  buttons: FlowButton[];
  disabled: boolean;
  onPress: (code: string) => void;
}

/** The actions that the server offers on a request. */
export function ActionBar({ buttons, disabled, onPress }: ActionBarProps) {
  if (buttons.length === 0) return null;
  return (
    <PageBottomBar style={styles.bar}>
      {buttons.map(({ button, buttonName }) =>
        OUTLINED.includes(button) ? (
          <Pressable
            key={button + buttonName}
            accessibilityRole="button"
            disabled={disabled}
            style={[
              styles.outlined,
              buttons.length === 2 ? styles.narrow : styles.shared,
              disabled && styles.off,
            ]}
            onPress={() => onPress(button)}
          >
            <Text style={styles.text}>{buttonName}</Text>
          </Pressable>
        ) : (
          <LinearGradientButton
            key={button + buttonName}
            text={buttonName}
            enable={!disabled}
            style={styles.shared}
            onPress={() => onPress(button)}
          />
        ),
      )}
    </PageBottomBar>
  );
}

const styles = StyleSheet.create({
  bar: { gap: 10 },
  shared: { flex: 1, height: 44 },
  narrow: { width: "40%", height: 44 },
  outlined: {
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 22,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border9,
    backgroundColor: colors.bgWhite,
  },
  off: { opacity: 0.4 },
  text: { fontSize: 15, color: colors.fontLabel },
});
