import { useEffect, useRef, useState } from "react";
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

export interface PillTab {
  key: string | number;
  title: string;
  /** The count after the title. */
  value?: string | number | null | undefined;
}

export interface ScreenTabsProps<Tab extends PillTab> {
  tabItems: readonly Tab[];
  /** Compared with the keys as text: 1 is "1", but 0 isn't "". */
  currentTab?: string | number | undefined;
  /** Also for the tab that is the current one already. */
  onChangeTab?: (tabItem: Tab) => void;
  activeColor?: string;
  tabStyle?: StyleProp<ViewStyle>;
  tabItemStyle?: StyleProp<ViewStyle>;
  /** Scrolls the current tab towards the middle, taking every pill as `itemWidth` wide. */
  animated?: boolean;
  itemWidth?: number;
}

export interface PillLook {
  pill: StyleProp<ViewStyle>;
  title: StyleProp<TextStyle>;
  count: StyleProp<TextStyle>;
}

interface PillStripProps<Tab extends PillTab> extends ScreenTabsProps<Tab> {
  lookOf: (isActive: boolean) => PillLook;
  /** The count to show for a tab; by default its `value`, even if 0. */
  countOf?: (tab: Tab) => PillTab["value"];
}

/** A horizontal row of tabs as pills. The caller decides how a pill looks. */
export function PillStrip<Tab extends PillTab>(props: PillStripProps<Tab>) {
  const { tabItems, currentTab, lookOf, countOf = (tab) => tab.value } = props;
  const active = tabItems.findIndex((tab) => String(tab.key) === String(currentTab));
  const { centre, ...strip } = useCentring(props, active);
  return (
    <View style={props.tabStyle}>
      <ScrollView {...strip} horizontal showsHorizontalScrollIndicator={false}>
        <View role="tablist" style={styles.row}>
          {tabItems.map((tab, index) => {
            const look = lookOf(index === active);
            const count = String(countOf(tab) ?? "");
            return (
              <Pressable
                key={tab.key}
                role="tab"
                aria-selected={index === active}
                style={styles.target}
                onPress={() => {
                  props.onChangeTab?.(tab);
                  centre(index);
                }}
              >
                <View style={[styles.pill, look.pill]}>
                  <Text style={look.title}>{tab.title}</Text>
                  {count !== "" && <Text style={look.count}>{count}</Text>}
                </View>
              </Pressable>
            );
          })}
        </View>
      </ScrollView>
    </View>
  );
}

function useCentring(
  { animated, itemWidth = 60, tabItems }: Omit<ScreenTabsProps<PillTab>, "onChangeTab">,
  active: number,
) {
  const ref = useRef<ScrollView>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [width, setWidth] = useState(0);

  const centre = (index: number) => {
    if (!animated) return;
    clearTimeout(timer.current);
    const x = index * itemWidth - width / 2 + itemWidth / 2;
    timer.current = setTimeout(() => ref.current?.scrollTo({ x, animated: true }), 10);
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: other tabs move the current one
  useEffect(() => {
    if (active > 0) centre(active);
  }, [active, tabItems, width]);
  useEffect(() => () => clearTimeout(timer.current), []);

  const onLayout: ScrollView["props"]["onLayout"] = (event) =>
    setWidth(event.nativeEvent.layout.width);
  return { ref, onLayout, centre };
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", paddingLeft: 8, paddingRight: 20 },
  target: { height: theme.touch, paddingHorizontal: 4, justifyContent: "center" },
  pill: { flexDirection: "row", alignItems: "center", gap: 3, paddingHorizontal: 12 },
});
