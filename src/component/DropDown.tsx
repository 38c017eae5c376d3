/*
 * Shows a button that opens a menu in an overlay. A press measures the button and stores its
 * rectangle in `place`, which both keeps the overlay mounted and tells `Choices` where to put the
 * list. Choosing a row, pressing outside the list or going back clears it. The choice isn't kept
 * here: the caller gets the index and passes it back as `selected`.
 */
import { type ReactNode, useRef, useState } from "react";
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from "react-native";
import { useInsets } from "./insets";
import { OverlayLayer } from "./overlay/OverlayLayer";
import { ScrollView } from "./ScrollView";
import { Text } from "./Text";
import { theme } from "./theme";

interface DropDownProps {
  options: readonly string[];
  /** Index of the option that the button shows; none for a menu of actions. */
  selected?: number;
  /**
   * Also called when the current option is chosen again.
   */
  onSelect: (index: number) => void;
  /** For screen readers, if the button's content has no text. */
  label?: string;
  /** What the button shows; by default the chosen text. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  listStyle?: StyleProp<ViewStyle>;
  rowStyle?: StyleProp<ViewStyle>;
  rowTextStyle?: StyleProp<TextStyle>;
}

/**
 * The button's rectangle in the window, measured at each opening but not again while the list is
 * open.
 */
interface Place {
  left: number;
  top: number;
  width: number;
  height: number;
}

const ROW = 44;
const EDGE = 8;

/** A button with a small list of choices under it, or above it where there is more room. */
export function DropDown({ options, selected, onSelect, label, children, ...look }: DropDownProps) {
  const button = useRef<View>(null);
  const [place, setPlace] = useState<Place>();
  // The measurement arrives in a callback, and the list appears only then.
  const open = () =>
    button.current?.measureInWindow((left, top, width, height) =>
      setPlace({ left, top, width, height }),
    );
  const close = () => setPlace(undefined);
  return (
    <>
      <Pressable
        ref={button}
        role="button"
        aria-label={label}
        aria-expanded={place !== undefined}
        style={look.style}
        onPress={open}
      >
        {children ?? (
          <Text numberOfLines={1} style={styles.chosen}>
            {options[selected ?? 0] ?? ""}
          </Text>
        )}
      </Pressable>
      {place && (
        <OverlayLayer onBack={close}>
          <Pressable
            style={StyleSheet.absoluteFill}
            accessible={false}
            tabIndex={-1}
            onPress={close}
          />
          <Choices
            {...look}
            options={options}
            selected={selected}
            place={place}
            onSelect={(index) => {
              // Closing comes first, so the menu goes away even if `onSelect` throws.
              close();
              onSelect(index);
            }}
          />
        </OverlayLayer>
      )}
    </>
  );
}

/**
 * `style` belongs to the button alone; `Choices` makes no use of it.
 */
type ChoicesProps = Omit<DropDownProps, "label" | "children" | "style"> & { place: Place };

function Choices({ options, selected, place, onSelect, ...look }: ChoicesProps) {
  const window = useWindowDimensions();
  // Flattened so that the width and the row height can be read below, with the caller's values
  // over the defaults.
  const list: ViewStyle = StyleSheet.flatten([styles.list, look.listStyle]);
  const row: ViewStyle = StyleSheet.flatten([styles.row, look.rowStyle]);
  // A numeric width of the caller wins. Otherwise a button 80 wide gives a list of 120, and one of
  // 200 gives 200.
  const width = typeof list.width === "number" ? list.width : Math.max(place.width, 120);
  const { top, bottom, left, right } = useInsets();
  // In a window 800 high with a bottom inset of 34, a button at 500 that is 40 high leaves 800 -
  // 34 - 500 - 40 - 8 = 218.
  const below = window.height - bottom - place.top - place.height - EDGE;
  // The row height must be a number: a percentage would give NaN, and the list would never open
  // upwards.
  const needed = options.length * Number(row.height ?? ROW);
  // Five rows need 220: more than the 218 below, and 500 above is more than 218, so the list opens
  // upwards. Longer lists scroll within `maxHeight`.
  const opensUp = needed > below && place.top > below;
  // An upward list is anchored by its bottom edge, so a short one still touches the button's side.
  // `left` follows the button but stays inside the window: at 250, a list of 200 in a window of
  // 390 without insets moves to 182.
  return (
    <View
      role="menu"
      style={[
        list,
        {
          width,
          maxHeight: opensUp ? place.top - top - EDGE : below,
          left: Math.max(left + EDGE, Math.min(place.left, window.width - right - width - EDGE)),
        },
        opensUp ? { bottom: window.height - place.top } : { top: place.top + place.height },
      ]}
    >
      <ScrollView bounces={false}>
        {options.map((option, index) => (
          <Pressable
            // biome-ignore lint/suspicious/noArrayIndexKey: the index is the choice
            key={index}
            role="menuitem"
            aria-selected={index === selected}
            style={({ pressed }) => [
              row,
              index < options.length - 1 && styles.line,
              pressed && styles.pressed,
            ]}
            onPress={() => onSelect(index)}
          >
            <Text
              numberOfLines={1}
              style={[styles.text, index === selected && styles.selected, look.rowTextStyle]}
            >
              {option}
            </Text>
          </Pressable>
        ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  chosen: { fontSize: theme.font.body, color: theme.color.text },
  list: {
    position: "absolute",
    marginTop: theme.space.xs,
    overflow: "hidden",
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.surface,
    boxShadow: "0 4px 16px rgba(20, 30, 50, 0.18)",
  },
  row: { height: ROW, paddingHorizontal: theme.space.m, justifyContent: "center" },
  line: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: theme.color.line },
  pressed: { backgroundColor: theme.color.pressed },
  text: { fontSize: theme.font.body, color: theme.color.text, textAlign: "center" },
  selected: { color: theme.color.accent },
});
