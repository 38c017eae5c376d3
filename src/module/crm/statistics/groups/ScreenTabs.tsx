import { StyleSheet } from "react-native";
import { colors } from "@/core/look/colors";
import { PillStrip, type PillTab, type ScreenTabsProps } from "../../widgets/PillStrip";

/** Tabs as pills, the current one filled. */
export function ScreenTabs<Tab extends PillTab>(props: ScreenTabsProps<Tab>) {
  const { activeColor = colors.fontWhite, tabItemStyle } = props;
  return (
    <PillStrip
      {...props}
      countOf={({ value }) => (Number(value) < 0 ? undefined : value)}
      lookOf={(isActive) => {
        const text = [styles.text, isActive && { color: activeColor }];
        return {
          pill: [styles.pill, tabItemStyle, isActive && styles.active],
          title: text,
          count: text,
        };
      }}
    />
  );
}

/** For a strip on a white card: grey pills, the first of them flush with the card's content. */
export const onCard = StyleSheet.create({
  tabStyle: { marginHorizontal: -12, marginBottom: 4 },
  tabItemStyle: { backgroundColor: colors.bgF7 },
});

const styles = StyleSheet.create({
  pill: { height: 32, borderRadius: 16, backgroundColor: colors.bgWhite },
  active: { backgroundColor: colors.clientBlue },
  text: { fontSize: 12, color: colors.fontInactiveDark },
});
