import type { ReactNode } from "react";
import { StyleSheet } from "react-native";
import { RefreshControl } from "@/component/list/RefreshControl";
import { ScrollView } from "@/component/ScrollView";
import { theme } from "@/component/theme";

interface PulledPageProps {
  refreshing: boolean;
  onRefresh: () => void;
  children: ReactNode;
}

/** A page of the home: a column of cards that is pulled down to refresh it. */
export const PulledPage = ({ refreshing, onRefresh, children }: PulledPageProps) => (
  <ScrollView
    showsVerticalScrollIndicator={false}
    refreshControl={<RefreshControl refreshing={refreshing} onRefresh={onRefresh} />}
    contentContainerStyle={styles.cards}
  >
    {children}
  </ScrollView>
);

const styles = StyleSheet.create({
  cards: { padding: theme.space.m, paddingBottom: theme.space.xl, gap: theme.space.m },
});
