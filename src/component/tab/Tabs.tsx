/*
 * Draws a row of pressable titles in two looks, plain text or pills, and in two layouts, scrolling
 * or sharing the full width. It holds no state: a press is passed to `onPressTab`, and the
 * highlight moves when the screen hands back another `currentTab`. `Tabs` builds the touch targets
 * and their spacing, while `Entry` draws what is inside one.
 */
import {
  Pressable,
  type ScrollViewProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";
import { gradient } from "@/core/platform/gradient";
import { ScrollView } from "../ScrollView";
import { Text } from "../Text";

export interface TabItem {
  /**
   * Identifies the entry for React and is compared strictly with `currentTab`, so 1 and "1" are
   * different tabs.
   */
  key: string | number;
  title: string;
  /** Shown after the title when above 0. */
  count?: number | null;
}

interface TabsProps<T extends TabItem> {
  tabItems: readonly T[];
  currentTab?: T["key"];
  onPressTab: (entry: T, index: number) => void;
  /** A short line under the active entry. */
  showBottomLine?: boolean;
  /** The entries share the full width. */
  spread?: boolean;
  /**
   * Rounded white entries, the active one filled with the gradient. Can be combined with `spread`.
   */
  pill?: boolean;
  style?: StyleProp<ViewStyle>;
  containerStyle?: StyleProp<ViewStyle>;
  tabItemStyle?: StyleProp<ViewStyle>;
  /**
   * Has no effect together with `spread`, where nothing scrolls.
   */
  scrollViewProps?: ScrollViewProps;
}

/** A light tab bar. The screen says which tab is the current one. */
export function Tabs<T extends TabItem>(props: TabsProps<T>) {
  const { tabItems, currentTab, spread = false, pill = false, scrollViewProps } = props;
  // The taller pill row needs its negative margins exactly once: here when spread, otherwise on
  // the ScrollView around it. The edge margins are for scrolling bars alone, as shared entries
  // have no side padding to make up for.
  const row = (
    <View
      role="tablist"
      style={[
        styles.row,
        pill && styles.pillRow,
        pill && spread && styles.reaching,
        spread ? styles.spreadRow : pill ? styles.pillEdges : styles.edges,
        props.containerStyle,
      ]}
    >
      {tabItems.map((entry, index) => (
        <Pressable
          key={entry.key}
          role="tab"
          aria-selected={entry.key === currentTab}
          style={({ pressed }) => [
            styles.target,
            spread ? styles.share : pill ? styles.halfPillGap : styles.halfGap,
            pressed && styles.pressed,
          ]}
          onPress={() => props.onPressTab(entry, index)}
        >
          <Entry {...props} entry={entry} active={entry.key === currentTab} />
        </Pressable>
      ))}
    </View>
  );
  if (spread) return <View style={props.style}>{row}</View>;
  // The caller's props follow the defaults and can replace them, `style` included. The content
  // style is merged instead, since losing its padding would shift the first entry away from the
  // edge.
  return (
    <View style={props.style}>
      <ScrollView
        horizontal
        style={pill && styles.reaching}
        showsHorizontalScrollIndicator={false}
        {...scrollViewProps}
        contentContainerStyle={[
          pill ? styles.pillContent : styles.content,
          scrollViewProps?.contentContainerStyle,
        ]}
      >
        {row}
      </ScrollView>
    </View>
  );
}

type EntryProps<T extends TabItem> = TabsProps<T> & { entry: TabItem; active: boolean };

function Entry<T extends TabItem>({ entry, active, pill, spread, ...props }: EntryProps<T>) {
  // A missing or null count becomes 0 and is hidden, as is anything that doesn't convert to a
  // number, because NaN > 0 is false.
  const count = Number(entry.count ?? 0);
  return (
    <View
      style={[
        styles.entry,
        pill && styles.pill,
        pill && active && ACTIVE_FILL,
        spread && styles.spreadEntry,
        props.tabItemStyle,
      ]}
    >
      <Text
        numberOfLines={1}
        style={[
          styles.text,
          active && styles.activeText,
          pill && styles.pillText,
          pill && active && styles.activePillText,
          spread && styles.spreadText,
          spread && active && styles.activeSpreadText,
        ]}
      >
        {entry.title}
        {count > 0 && (
          <Text style={styles.count}>
            {pill ? "\u2009" : " "}
            {count}
          </Text>
        )}
      </Text>
      {props.showBottomLine && (
        <View
          style={
            spread
              ? [styles.spreadLine, ACTIVE_FILL, !active && styles.unseen]
              : [styles.line, active && styles.activeLine]
          }
        />
      )}
    </View>
  );
}

/**
 * Shared by the active pill and the active line of a spread bar.
 */
const ACTIVE_FILL = gradient(["#1B78FE", "#3293FE"]);
/** Pills are 32 high; the touch area adds 6 above and below, offset by the bar's margins. */
const REACH = 6;

/**
 * Paddings and margins depend on each other. In a plain bar the first text starts at 20 - 11 + 11
 * = 20, and two texts are 11 + 11 = 22 apart; with pills it is 16 - 9 + 9 = 16 and 18. Changing a
 * half gap therefore means changing the edge margin too. A pill row is 32 + 2 * 6 = 44 high, but
 * its margins of -6 let it take up only 32. Lines of inactive entries keep their height,
 * transparent or without a colour, so that selecting one doesn't move the text vertically.
 */
const styles = StyleSheet.create({
  content: { paddingLeft: 20, paddingRight: 8 },
  pillContent: { paddingHorizontal: 16 },
  reaching: { marginVertical: -REACH },
  row: { height: 44, flexDirection: "row", alignItems: "center" },
  pillRow: { height: 32 + 2 * REACH },
  spreadRow: { width: "100%" },
  /** The touch area reaches halfway to the neighbours; the first text is still at the edge. */
  halfGap: { paddingHorizontal: 11 },
  edges: { marginLeft: -11, marginRight: 1 },
  halfPillGap: { paddingHorizontal: 9 },
  pillEdges: { marginLeft: -9, marginRight: 3 },
  target: { minHeight: 44, justifyContent: "center" },
  share: { flex: 1 },
  pressed: { opacity: 0.8 },
  entry: { alignItems: "center", justifyContent: "center", borderRadius: 6 },
  spreadEntry: { alignSelf: "stretch" },
  pill: { height: 32, paddingHorizontal: 12, borderRadius: 16, backgroundColor: "#fff" },
  text: { fontSize: 14, lineHeight: 24, fontWeight: "700", color: "#999" },
  activeText: { fontSize: 16, color: "#000" },
  pillText: { fontSize: 13, fontWeight: "400", color: "#444" },
  activePillText: { color: "#fff" },
  spreadText: { fontSize: 17, color: "#666" },
  activeSpreadText: { fontWeight: "700", color: "#222" },
  count: { fontSize: 11 },
  line: { width: 16, height: 2, marginTop: 4, borderRadius: 2 },
  activeLine: { backgroundColor: "#1D2125" },
  spreadLine: { width: 20, height: 3, marginTop: 4, borderRadius: 12 },
  unseen: { opacity: 0 },
});
