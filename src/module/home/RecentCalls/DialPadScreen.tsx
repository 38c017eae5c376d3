/*
 * Shows a dial pad whose typed number lives in one `DialPadStore`, created with the screen and
 * disposed with it. Keys only report to the store, and the parts that depend on the number observe
 * it, so typing redraws the display, the call key and the delete key but not the twelve dial keys.
 * The SIM cards are loaded anew each time the screen gains focus. Closing the pad is left to the
 * parent through `onDismiss`.
 */
import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useRef, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "../../../component/Text";
import { theme } from "../../../component/theme";
import { screenInsets } from "../../../core/platform/screen";
import { DialPadStore } from "./DialPadStore";
import { HandsetIcon, KeypadIcon } from "./PhoneIcon";
import { SimChooser } from "./SimChooser";

/** Each key with the letters under it. */
const KEYS = [
  ["1", ""],
  ["2", "ABC"],
  ["3", "DEF"],
  ["4", "GHI"],
  ["5", "JKL"],
  ["6", "MNO"],
  ["7", "PQRS"],
  ["8", "TUV"],
  ["9", "WXYZ"],
  ["*", ""],
  ["0", "+"],
  ["#", ""],
] as const;

const LONG_PRESS_MS = 500;

interface DialPadScreenProps {
  /** The keypad key was pressed: the pad is to close. */
  onDismiss: () => void;
}

export function DialPadScreen({ onDismiss }: DialPadScreenProps) {
  const [store] = useState(() => new DialPadStore());
  // `useFocusEffect` runs its callback again whenever the function changes, so without
  // `useCallback` each render would load the cards again.
  useFocusEffect(
    useCallback(() => {
      void store.loadCards();
    }, [store]),
  );
  // The method is handed over by itself, as are `type`, `call` and the delete methods below, so
  // all of them must work without being called on the store.
  useEffect(() => store.dispose, [store]);
  return (
    <View style={styles.screen}>
      <View style={styles.top}>
        <SimChooser store={store} />
      </View>
      <TypedNumber store={store} />
      <View style={styles.keys}>
        {KEYS.map(([key, letters]) => (
          <DialKey key={key} name={key} letters={letters} onType={store.type} />
        ))}
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="收起键盘"
          style={({ pressed }) => [styles.key, pressed && styles.pressed]}
          onPress={onDismiss}
        >
          <KeypadIcon size={28} color={theme.color.textSecondary} />
        </Pressable>
        <CallKey store={store} />
        <DeleteKey store={store} />
      </View>
    </View>
  );
}

interface StoreProps {
  store: DialPadStore;
}

const TypedNumber = observer(({ store: { shownNumber } }: StoreProps) => (
  <View style={styles.number} accessibilityLiveRegion="polite">
    <Text
      numberOfLines={1}
      // The end is what one is typing.
      ellipsizeMode="head"
      style={[styles.digits, { fontSize: shownNumber.length > 13 ? 26 : 38 }]}
    >
      {shownNumber}
    </Text>
  </View>
));

interface DialKeyProps {
  name: string;
  letters: string;
  onType: (key: string) => void;
}

/** A press that follows a touch comes within this time after it. */
const PRESS_AFTER_TOUCH_MS = 500;

/**
 * Types as soon as it is touched: of two thumbs that overlap only one makes a press. Mice, keyboards
 * and screen readers press without a touch.
 */
function DialKey({ name, letters, onType }: DialKeyProps) {
  // A ref, since the time is needed only in the handlers and must not cause a redraw. Starting at
  // 0, it lets through a press that no touch came before.
  const lastTouch = useRef(0);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={name}
      style={({ pressed }) => [styles.key, styles.dialKey, pressed && styles.dialKeyPressed]}
      onTouchStart={() => onType(name)}
      onTouchEnd={() => {
        // Noted at the end of the touch, not at its start, so a key held for two seconds still
        // counts as touched when its press comes.
        lastTouch.current = Date.now();
      }}
      onPress={() => {
        // The touch has typed already: with its end at 1000 and the press at 1010 the gap is 10
        // ms, so the key isn't typed twice. A press from a keyboard a second later passes.
        if (Date.now() - lastTouch.current > PRESS_AFTER_TOUCH_MS) onType(name);
      }}
    >
      <Text style={styles.keyName}>{name}</Text>
      {letters !== "" && <Text style={styles.letters}>{letters}</Text>}
    </Pressable>
  );
}

const CallKey = observer(({ store }: StoreProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel="拨打"
    disabled={!store.number}
    style={({ pressed }) => [
      styles.key,
      styles.callKey,
      pressed && styles.callKeyPressed,
      !store.number && styles.callKeyOff,
    ]}
    onPress={store.call}
  >
    <HandsetIcon size={34} />
  </Pressable>
));

/**
 * A tap calls `deleteLast`; once a hold has reached `LONG_PRESS_MS`, Pressable leaves out
 * `onPress`, so the release doesn't call it as well. `onPressOut` follows a short tap too, so
 * `stopDeleting` must bear a call without a start.
 */
const DeleteKey = observer(({ store }: StoreProps) => {
  if (!store.number) return <View style={styles.key} />;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="删除"
      delayLongPress={LONG_PRESS_MS}
      style={({ pressed }) => [styles.key, pressed && styles.pressed]}
      onPress={store.deleteLast}
      onLongPress={store.startDeleting}
      onPressOut={store.stopDeleting}
    >
      <Text style={styles.delete}>⌫</Text>
    </Pressable>
  );
});

/**
 * Three keys and two gaps of 28 make the grid exactly 3 × 74 + 2 × 28 = 278 wide, so each fourth
 * key wraps to the next row. `GAP` is the space between rows, not between columns.
 */
const KEY = 74;
const GAP = 14;

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: "center",
    paddingTop: screenInsets().top,
    paddingBottom: screenInsets().bottom + theme.space.xl,
    backgroundColor: theme.color.surface,
  },
  top: { height: 52, alignSelf: "stretch", paddingHorizontal: theme.space.s },
  number: {
    flex: 1,
    minHeight: 56,
    alignSelf: "stretch",
    justifyContent: "center",
    paddingHorizontal: theme.space.xl,
  },
  digits: { lineHeight: 48, textAlign: "center", color: theme.color.text },
  keys: {
    width: 3 * KEY + 2 * 28,
    flexDirection: "row",
    flexWrap: "wrap",
    columnGap: 28,
    rowGap: GAP,
  },
  key: { width: KEY, height: KEY, alignItems: "center", justifyContent: "center" },
  pressed: { opacity: 0.4 },
  dialKey: { borderRadius: KEY / 2, backgroundColor: "#EEF0F3" },
  dialKeyPressed: { backgroundColor: "#C9CED6" },
  keyName: { fontSize: 32, lineHeight: 38, color: theme.color.text },
  letters: { fontSize: 11, lineHeight: 13, letterSpacing: 1, color: theme.color.textSecondary },
  callKey: { borderRadius: KEY / 2, backgroundColor: "#1FA34A" },
  callKeyPressed: { backgroundColor: "#167A37" },
  callKeyOff: { opacity: 0.4 },
  delete: { fontSize: 28, lineHeight: 34, color: theme.color.textSecondary },
});
