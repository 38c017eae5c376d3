import {
  memo,
  type ReactNode,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { clamp } from "@/core/numbers/clamp";
import { ScrollView } from "../../ScrollView";
import { Text } from "../../Text";

const WHEEL_ROW = 40;
/** Rows above and below the chosen one. */
const ROWS_BESIDE = 2;
const WHEEL_HEIGHT = WHEEL_ROW * (2 * ROWS_BESIDE + 1);
/** The wheel counts as stopped when it hasn't moved for this long. */
const REST_MS = 120;

export interface WheelOption<V> {
  value: V;
  label: string;
}

interface WheelColumnProps<V> {
  label: string;
  options: WheelOption<V>[];
  value: V | undefined;
  onChange: (value: V) => void;
}

/**
 * One turning column: the row in the middle is chosen. The choice follows while the wheel turns, so
 * that a quick press on "确定" gets what is seen; a pressed row turns to the middle.
 */
export function WheelColumn<V extends string | number>({
  label,
  options,
  value,
  onChange,
}: WheelColumnProps<V>) {
  const scroll = useRef<ScrollView>(null);
  const offset = useRef(0);
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** True while a finger drags the wheel, even if it pauses. */
  const held = useRef(false);
  /** True during a turn by animation; the rows that it passes aren't chosen. */
  const gliding = useRef(false);
  const latest = useRef({ options, value, onChange });
  latest.current = { options, value, onChange };

  const chosen = Math.max(
    0,
    options.findIndex((option) => option.value === value),
  );

  // The phone jumps to each new `contentOffset`, even during a drag, so it is set only once.
  const [start] = useState({ x: 0, y: chosen * WHEEL_ROW });

  const turnTo = useCallback((row: number, animated: boolean) => {
    const y = row * WHEEL_ROW;
    // If the wheel is already there, no scroll event will come to end the turn.
    gliding.current = animated && Math.abs(offset.current - y) > 1;
    if (!animated) offset.current = y;
    scroll.current?.scrollTo({ y, animated });
  }, []);

  const choose = useCallback((row: number) => {
    const { options, value, onChange } = latest.current;
    const option = options[clamp(row, 0, options.length - 1)];
    if (!option || option.value === value) return;
    latest.current.value = option.value;
    onChange(option.value);
  }, []);

  // The choice or the rows changed from outside: the wheel jumps to the choice at once, before a
  // quick next turn could be mistaken for such a change.
  // biome-ignore lint/correctness/useExhaustiveDependencies: new rows can move the choice
  useLayoutEffect(() => {
    if (!gliding.current && Math.round(offset.current / WHEEL_ROW) !== chosen) {
      turnTo(chosen, false);
    }
  }, [chosen, options.length, turnTo]);

  useEffect(() => () => clearTimeout(rest.current), []);

  const settle = useCallback(() => {
    gliding.current = false;
    const row = Math.round(offset.current / WHEEL_ROW);
    choose(row);
    if (Math.abs(offset.current - row * WHEEL_ROW) > 1) turnTo(row, true);
  }, [choose, turnTo]);

  const settleSoon = () => {
    clearTimeout(rest.current);
    if (!held.current) rest.current = setTimeout(settle, REST_MS);
  };

  const press = useCallback(
    (row: number) => {
      choose(row);
      turnTo(row, true);
    },
    [choose, turnTo],
  );

  const rows = useMemo(
    () =>
      options.map((option, row) => (
        <Row
          key={option.value}
          label={option.label}
          row={row}
          chosen={row === chosen}
          onPress={press}
        />
      )),
    [options, chosen, press],
  );

  return (
    <ScrollView
      ref={scroll}
      role="radiogroup"
      accessibilityLabel={label}
      style={styles.column}
      contentContainerStyle={styles.content}
      contentOffset={start}
      showsVerticalScrollIndicator={false}
      snapToInterval={WHEEL_ROW}
      decelerationRate="fast"
      scrollEventThrottle={16}
      nestedScrollEnabled
      onContentSizeChange={() => turnTo(chosen, false)}
      onScrollBeginDrag={() => {
        held.current = true;
        gliding.current = false;
      }}
      onScrollEndDrag={() => {
        held.current = false;
        settleSoon();
      }}
      onScroll={({ nativeEvent }) => {
        offset.current = nativeEvent.contentOffset.y;
        settleSoon();
        if (!gliding.current) choose(Math.round(offset.current / WHEEL_ROW));
      }}
    >
      {rows}
    </ScrollView>
  );
}

const Row = memo(function Row(props: {
  label: string;
  row: number;
  chosen: boolean;
  onPress(row: number): void;
}) {
  return (
    <Pressable
      role="radio"
      aria-checked={props.chosen}
      style={styles.row}
      onPress={() => props.onPress(props.row)}
    >
      <Text numberOfLines={1} style={[styles.text, props.chosen && styles.chosen]}>
        {props.label}
      </Text>
    </Pressable>
  );
});

/** The columns of a wheel side by side, with the band that marks the chosen row. */
export function Wheel({ children }: { children: ReactNode }) {
  return (
    <View style={styles.wheel}>
      <View style={styles.band} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  wheel: { flexDirection: "row", height: WHEEL_HEIGHT, paddingHorizontal: 12 },
  band: {
    position: "absolute",
    left: 12,
    right: 12,
    top: ROWS_BESIDE * WHEEL_ROW,
    height: WHEEL_ROW,
    borderRadius: 8,
    backgroundColor: colors.bgF7,
  },
  column: { flex: 1, height: WHEEL_HEIGHT },
  content: { paddingVertical: ROWS_BESIDE * WHEEL_ROW },
  row: { height: WHEEL_ROW, alignItems: "center", justifyContent: "center" },
  text: { fontSize: 16, color: colors.fontGray },
  chosen: { fontSize: 18, color: colors.fontBase },
});
