/*
 * Lays out the dial pad: SIM choice and typed number in one area, the keys in a grid of three
 * columns. One `DialPadStore` holds the typed number and the cards, and the keys pass its bound
 * methods straight on as handlers. The screen itself is no observer; the small components that
 * read the store are, so typing a digit renders those again and not the twelve digit keys. In
 * landscape the two areas stand side by side and the keys shrink to the height there is.
 */
import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useState } from "react";
import { Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { useInsets } from "@/component/insets";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { DialKey } from "./DialKey";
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

/**
 * Holding the delete key this long starts the repeated deletion.
 */
const LONG_PRESS_MS = 500;

interface DialPadScreenProps {
  /** The keypad key was pressed: the pad is to close. */
  onDismiss: () => void;
}

export function DialPadScreen({ onDismiss }: DialPadScreenProps) {
  // The initializer runs once per mount, so each opened pad starts with an empty number and keeps
  // its store across renders.
  const [store] = useState(() => new DialPadStore());
  useFocusEffect(
    useCallback(() => {
      // Runs at each focus, so a changed SIM card is noticed on return. `useCallback` keeps the
      // effect from running again at every render. The promise can be dropped because `loadCards`
      // catches its own failures.
      void store.loadCards();
    }, [store]),
  );
  // Returns `dispose` as the cleanup. It stops a running deletion and the pending clearing of the
  // number, whose timers would otherwise outlive the pad.
  useEffect(() => store.dispose, [store]);
  const { width, height } = useWindowDimensions();
  const isLandscape = width > height;
  const paddingTop = useInsets().top;
  return (
    <View style={[styles.screen, { paddingTop }, isLandscape && styles.landscape]}>
      <View style={styles.display}>
        <View style={styles.top}>
          <SimChooser store={store} />
        </View>
        <TypedNumber store={store} />
      </View>
      <View style={[styles.keys, isLandscape && styles.lowKeys]}>
        {KEYS.map(([key, letters]) => (
          <DialKey key={key} name={key} letters={letters} onType={store.type} style={styles.key} />
        ))}
        <Pressable
          role="button"
          aria-label="收起键盘"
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

/**
 * Up to 13 characters, separators included, the size follows the window: a width of 320 gives
 * about 35.6, and from 342 on it stays at 38. Longer numbers get 26. `shownNumber` is read inside
 * the observer, which is what makes it follow the typing.
 */
const TypedNumber = observer(({ store: { shownNumber } }: StoreProps) => {
  const { width } = useWindowDimensions();
  // A whole mobile number fits on narrow phones too, and on those set to show everything larger.
  const fontSize = shownNumber.length > 13 ? 26 : Math.min(38, width / 9);
  return (
    <View style={styles.number}>
      <Text
        accessibilityLiveRegion="polite"
        numberOfLines={1}
        // Keeps the end in view, where the user is typing.
        ellipsizeMode="head"
        style={[styles.digits, { fontSize }]}
      >
        {shownNumber}
      </Text>
    </View>
  );
});

/**
 * Is disabled and dimmed while nothing is typed. `store.call` checks for an empty number as well.
 */
const CallKey = observer(({ store }: StoreProps) => (
  <Pressable
    role="button"
    aria-label="拨打"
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
 * A short press deletes one digit. A long press replaces it: `startDeleting` removes a digit at
 * once and goes on until the finger is lifted or the number is empty.
 */
const DeleteKey = observer(({ store }: StoreProps) => {
  // With nothing to delete, an empty view of the same size takes the key's place in the grid.
  if (!store.number) return <View style={styles.key} />;
  return (
    <Pressable
      role="button"
      aria-label="删除"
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

const KEY = 74;
const COLUMN_GAP = 28;
const ROW_GAP = 14;
/**
 * Five rows and four gaps: 5 * 74 + 4 * 14 = 426. A key's height is a share of this, 74 / 426 or
 * about 17.4%, so it shrinks with the grid: in 300 points of height a key is about 52 high, and
 * `space-between` leaves gaps of about 10. The width of a key stays at 74.
 */
const KEYS_HEIGHT = 5 * KEY + 4 * ROW_GAP;

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: "center",
    paddingBottom: theme.space.xl,
  },
  /** The keys are beside the number, as tall as the screen allows. */
  landscape: { flexDirection: "row", paddingRight: 2 * COLUMN_GAP },
  display: { flex: 1, alignSelf: "stretch" },
  top: { height: 52, paddingHorizontal: theme.space.s },
  number: {
    flex: 1,
    minHeight: 56,
    justifyContent: "center",
    paddingHorizontal: theme.space.xl,
  },
  digits: { lineHeight: 48, textAlign: "center", color: theme.color.text },
  keys: {
    width: 3 * KEY + 2 * COLUMN_GAP,
    height: KEYS_HEIGHT,
    flexDirection: "row",
    flexWrap: "wrap",
    alignContent: "space-between",
    columnGap: COLUMN_GAP,
  },
  lowKeys: { height: "100%", maxHeight: KEYS_HEIGHT },
  key: {
    width: KEY,
    height: `${(100 * KEY) / KEYS_HEIGHT}%`,
    alignItems: "center",
    justifyContent: "center",
  },
  pressed: { opacity: 0.4 },
  callKey: { borderRadius: KEY / 2, backgroundColor: "#1FA34A" },
  callKeyPressed: { backgroundColor: "#167A37" },
  callKeyOff: { opacity: 0.4 },
  delete: { fontSize: 28, lineHeight: 34, color: theme.color.textSecondary },
});
