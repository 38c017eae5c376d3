/*
 * Turns the server's list of actions into a row of buttons and hands the code of the pressed one
 * to the caller. Codes matter here only for the look: a code outside `OUTLINED` gets the gradient
 * button, even one that the app has no action for.
 */
import { StyleSheet } from "react-native";
import { Button } from "@/component/button/Button";
import { LinearGradientButton } from "@/component/button/LinearGradientButton";
import { PageBottomBar } from "@/component/button/PageBottomButton";
import { EButton } from "../enums";
import type { FlowButton } from "./flow";

/**
 * Typed as strings because `includes` on an array of `EButton` wouldn't accept a plain string.
 */
const OUTLINED: string[] = [EButton.WITHDRAW, EButton.REJECT];

interface ActionBarProps {
  buttons: FlowButton[];
  /**
   * Holds for the whole bar, so no second action can be pressed while one runs.
   */
  disabled: boolean;
  onPress: (code: string) => void;
}

/** The actions that the server offers on a request. */
export function ActionBar({ buttons, disabled, onPress }: ActionBarProps) {
  // Without actions the bar itself goes too, not just its buttons.
  if (buttons.length === 0) return null;
  return (
    <PageBottomBar style={styles.bar}>
      {buttons.map(({ button, buttonName }) =>
        OUTLINED.includes(button) ? (
          <Button
            key={button + buttonName}
            look="outlined"
            text={buttonName}
            disabled={disabled}
            style={buttons.length === 2 ? styles.narrow : styles.shared}
            onPress={() => onPress(button)}
          />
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

/**
 * Beside one other button an outlined one takes 40% and a gradient one the rest. With any other
 * number, all grow equally.
 */
const styles = StyleSheet.create({
  bar: { gap: 10 },
  shared: { flex: 1, height: 44 },
  narrow: { width: "40%", height: 44 },
});
