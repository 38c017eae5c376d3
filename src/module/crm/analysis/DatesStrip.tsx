/*
 * Wraps the shared date tabs for the report screens: the caller holds the chosen period, and the
 * strip hands each new choice back and adds only a theme and a style.
 */
import { StyleSheet } from "react-native";
import { theme } from "@/component/theme";
import { DailyDateTabs } from "../statistics/period/DailyDateTabs";
import type { IDateTabItem } from "../statistics/period/dateOptions";

/** The dashboard's periods on a white strip under the header. */
export const DatesStrip = (props: {
  dateTab: IDateTabItem;
  onChange: (item: IDateTabItem) => void;
}) => <DailyDateTabs {...props} theme="light" style={styles.strip} />;

const styles = StyleSheet.create({
  strip: { paddingHorizontal: theme.space.m, backgroundColor: theme.color.surface },
});
