import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { theme } from "@/component/theme";
import { FilterSign } from "./FilterSign";

interface ReportFrameProps {
  navigation: { goBack(): void };
  title: string;
  /** Shows the filter icon in the header. */
  onPressFilter?: () => void;
  children: ReactNode;
}

/** A screen of figures: its header over the grey page. */
export function ReportFrame({ navigation, title, onPressFilter, children }: ReportFrameProps) {
  return (
    <View style={styles.page}>
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem={title}
        navigationRightItem={onPressFilter && <FilterSign />}
        onRightClickHandler={onPressFilter}
      />
      {children}
    </View>
  );
}

/** The white card in which a table takes the rest of the screen. */
export const TableCard = ({ children }: { children: ReactNode }) => (
  <View style={styles.card}>{children}</View>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.color.page },
  card: {
    flex: 1,
    margin: 10,
    padding: 6,
    overflow: "hidden",
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
});
