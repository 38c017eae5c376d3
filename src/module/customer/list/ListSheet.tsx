import type { ComponentProps, ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { PageSheet } from "@/component/card/PageSheet";
import { Icon } from "@/component/Icon";
import { SearchBar } from "@/component/search/SearchBar";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

// What the screens that search and sort a list have in common.

/** The white sheet under the search box: a toolbar, then the list. */
export const ListSheet = ({ toolbar, children }: { toolbar: ReactNode; children: ReactNode }) => (
  <PageSheet style={styles.sheet}>
    <View style={styles.toolbar}>{toolbar}</View>
    {children}
  </PageSheet>
);

export const SortToggle = ({ text, onPress }: { text: string; onPress(): void }) => (
  <Pressable role="button" style={styles.sort} onPress={onPress}>
    <Text style={styles.sortText}>{text}</Text>
    <Icon name="down" size={14} />
  </Pressable>
);

/** `SearchBar` itself has white text, for a dark header. */
export const LightSearchBar = ({ style, ...props }: ComponentProps<typeof SearchBar>) => (
  <SearchBar
    inputColor={theme.color.text}
    placeholderTextColor={theme.color.textHint}
    style={[styles.search, style]}
    {...props}
  />
);

const styles = StyleSheet.create({
  sheet: { marginTop: theme.space.m },
  toolbar: {
    height: theme.touch,
    paddingHorizontal: theme.space.l,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  sort: { height: theme.touch, flexDirection: "row", alignItems: "center", gap: theme.space.xs },
  sortText: { fontSize: theme.font.subhead, color: theme.color.textSecondary },
  search: {
    marginLeft: theme.space.l,
    marginRight: theme.space.l,
    backgroundColor: theme.color.surface,
  },
});
