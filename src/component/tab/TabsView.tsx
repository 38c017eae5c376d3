/*
 * Keeps the selected index itself and shows it in three places: the highlighted item, the sliding
 * underline and the page in `TabPager`. Presses and swipes both go through `select`, which also
 * notifies the parent, whereas a new `activeItemIndex` changes the selection silently. Layout
 * callbacks collect the widths of bar, row and items, and `follow` uses them to scroll the bar and
 * move the line. It does nothing until all of them are known, so the order in which they arrive
 * doesn't matter.
 */
import { Children, type ReactNode, useEffect, useRef, useState } from "react";
import {
  Animated,
  Image,
  type ImageSourcePropType,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { useNativeDriver } from "@/core/platform/animation";
import { ScrollView } from "../ScrollView";
import { Text } from "../Text";
import { theme } from "../theme";
import { TabPager } from "./TabPager";
import { barScroll, spansIn } from "./tabLayout";

export interface TabsViewItem {
  key: string | number;
  item: { title: string; icon?: ImageSourcePropType };
}

interface TabsViewProps<T extends TabsViewItem> {
  items: T[];
  /** The initial tab; afterwards only a new value changes the selection. */
  activeItemIndex?: number;
  onTabItemClick?: (index: number, entry: T) => void;
  /** "top": the bar above its pages. Anything else puts it below them. */
  tabBarPosition?: string;
  tabContainerStyle?: StyleProp<ViewStyle>;
  tabItemStyle?: StyleProp<ViewStyle>;
  tabItemTextStyle?: StyleProp<TextStyle>;
  activeTextStyle?: StyleProp<TextStyle>;
  underlineStyle?: StyleProp<ViewStyle>;
  /**
   * Fixed item widths by index. The underline takes the active item's width from here as well.
   */
  itemWidths?: number[];
  /**
   * Draws the whole item in place of icon, title and badge. The title then becomes the item's
   * accessible label, and the underline is no longer moved.
   */
  renderItemHandler?: (item: T["item"], key: T["key"], index: number) => ReactNode;
  renderItemBadgeView?: (item: T["item"], key: T["key"], index: number) => ReactNode;
  containerStyle?: StyleProp<ViewStyle>;
  contentContainerStyle?: StyleProp<ViewStyle>;
  animated?: boolean;
  swipeable?: boolean;
  distanceToChangeTab?: number;
  /** One page for each item; if the numbers differ, no page is shown. */
  children?: ReactNode;
}

/**
 * Underline width when neither `itemWidths` nor `underlineStyle` gives one.
 */
const UNDERLINE = 44;

/** A tab bar with a line that slides under the active item, and pages to swipe through. */
export function TabsView<T extends TabsViewItem>(props: TabsViewProps<T>) {
  const { items, activeItemIndex = 0, itemWidths, renderItemHandler } = props;
  const [active, setActive] = useState(activeItemIndex);
  // The last index the parent named. Comparing with it, not with `active`, keeps a user's choice
  // when the parent renders again with the same index.
  const [given, setGiven] = useState(props.activeItemIndex);
  // Setting state during render makes React render again at once, before the old tab is shown.
  // Storing the new index in `given` ends this after one repetition. An undefined index leaves the
  // selection alone.
  if (props.activeItemIndex !== undefined && props.activeItemIndex !== given) {
    setGiven(props.activeItemIndex);
    setActive(props.activeItemIndex);
  }
  // Pressing the tab that is already active is reported too. `active` is set first, so the
  // selection doesn't depend on what the parent does with the call.
  const select = (index: number) => {
    setActive(index);
    const entry = items[index];
    if (entry) props.onTabItemClick?.(index, entry);
  };

  const bar = useRef<ScrollView>(null);
  // A plain mutable object kept across renders: writing a measurement causes no render, which is
  // why each layout handler calls `follow` itself.
  const widths = useRef({ bar: 0, row: 0, items: [] as number[] }).current;
  const underlineLeft = useRef(new Animated.Value(0)).current;
  const underlineWidth =
    itemWidths?.[active] ?? Number(StyleSheet.flatten(props.underlineStyle)?.width ?? UNDERLINE);

  // Brings the bar and the underline to the active item, after a selection or a new measurement.
  const follow = () => {
    // Items not yet measured are dropped, so a shorter list means that some are missing. Widths
    // left over from a formerly longer list are not looked at.
    const measured = items.flatMap((_, index) => widths.items[index] ?? []);
    if (measured.length < items.length || !widths.bar || !widths.row) return;
    const spans = spansIn(widths.row, measured);
    const span = spans[active];
    // An index without an item, such as -1, moves nothing; the line is hidden through `marksNone`.
    if (!span) return;
    const x = barScroll(spans, active, widths.row, widths.bar);
    if (x !== undefined) bar.current?.scrollTo({ x, animated: true });
    // Comes after the scrolling, so that custom items are still brought into view.
    if (renderItemHandler) return;
    // Centres the line under the item: at x 100 with width 100 and a line of 44, it goes to 100 +
    // 50 - 22 = 128.
    const toValue = span.x + span.width / 2 - underlineWidth / 2;
    Animated.timing(underlineLeft, { toValue, duration: 250, useNativeDriver }).start();
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: measurements call it themselves
  useEffect(follow, [active, underlineWidth]);

  const onTop = (props.tabBarPosition ?? "top") === "top";
  // The pager finds pages by index, so a differing number of children would pair tabs with the
  // wrong pages.
  const hasPages = items.length > 0 && Children.count(props.children) === items.length;
  // True when the index names no item. The underline would otherwise stay under the previous one.
  const marksNone = items.length > 0 && !items[active];
  const tabBar = (
    <View
      style={[styles.bar, onTop ? styles.lineBelow : styles.lineAbove, props.tabContainerStyle]}
    >
      <ScrollView
        ref={bar}
        horizontal
        bounces={false}
        directionalLockEnabled
        keyboardDismissMode="on-drag"
        showsHorizontalScrollIndicator={false}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.content}
        onLayout={(event) => {
          widths.bar = event.nativeEvent.layout.width;
          follow();
        }}
      >
        {items.length > 0 && (
          <View
            role="tablist"
            style={styles.row}
            onLayout={(event) => {
              widths.row = event.nativeEvent.layout.width;
              follow();
            }}
          >
            {items.map((entry, index) => (
              <Pressable
                key={entry.key}
                role="tab"
                aria-selected={index === active}
                aria-label={renderItemHandler ? entry.item.title : undefined}
                style={[styles.item, { width: itemWidths?.[index] }, props.tabItemStyle]}
                onLayout={(event) => {
                  widths.items[index] = event.nativeEvent.layout.width;
                  follow();
                }}
                onPress={() => select(index)}
              >
                {renderItemHandler ? (
                  renderItemHandler(entry.item, entry.key, index)
                ) : (
                  <>
                    {entry.item.icon !== undefined && (
                      <Image source={entry.item.icon} style={styles.icon} />
                    )}
                    {entry.item.title !== "" && (
                      <Text
                        style={[
                          styles.text,
                          props.tabItemTextStyle,
                          index === active && [styles.activeText, props.activeTextStyle],
                        ]}
                      >
                        {entry.item.title}
                      </Text>
                    )}
                    {props.renderItemBadgeView?.(entry.item, entry.key, index)}
                  </>
                )}
              </Pressable>
            ))}
          </View>
        )}
        <Animated.View
          style={[
            styles.underline,
            onTop ? styles.atBottom : styles.atTop,
            props.underlineStyle,
            { width: underlineWidth, transform: [{ translateX: underlineLeft }] },
            marksNone && styles.hidden,
          ]}
        />
      </ScrollView>
    </View>
  );

  return (
    <View style={[hasPages && styles.filling, props.containerStyle]}>
      {onTop && tabBar}
      {hasPages && (
        <TabPager
          active={active}
          animated={props.animated ?? true}
          swipeable={props.swipeable ?? true}
          distanceToChangeTab={props.distanceToChangeTab}
          onSelect={select}
          style={props.contentContainerStyle}
        >
          {props.children}
        </TabPager>
      )}
      {!onTop && tabBar}
    </View>
  );
}

/**
 * `follow` relies on some of these. `spansIn` calculates positions for `space-between` starting at
 * 0, so horizontal padding on the row or another `justifyContent` would put the line beside its
 * item. `flexGrow` stretches a short row to the bar's width. The underline starts at `left: 0`
 * inside the scrolled content, which makes `translateX` a position in the row and lets the line
 * scroll along.
 */
const styles = StyleSheet.create({
  filling: { flex: 1 },
  bar: {
    flexDirection: "row",
    borderColor: theme.color.line,
    backgroundColor: theme.color.surface,
  },
  lineBelow: { borderBottomWidth: StyleSheet.hairlineWidth },
  lineAbove: { borderTopWidth: StyleSheet.hairlineWidth },
  content: { flexGrow: 1 },
  row: { flexGrow: 1, flexDirection: "row", justifyContent: "space-between" },
  item: {
    minWidth: 44,
    height: 44,
    paddingHorizontal: theme.space.m,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
  },
  icon: { width: 20, height: 20, marginRight: 5 },
  text: { fontSize: theme.font.base, color: theme.color.text },
  activeText: { fontSize: theme.font.base, color: theme.color.accent },
  underline: { position: "absolute", left: 0, height: 3, backgroundColor: theme.color.accent },
  atBottom: { bottom: 0 },
  atTop: { top: 0 },
  hidden: { opacity: 0 },
});
