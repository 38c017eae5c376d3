/*
 * Shows the four counters as cards, each of which opens its own screen when pressed. The screen
 * has one store, loads it on gaining focus and again on pull to refresh, and redraws as an
 * observer when the counters or the loading flag change. The cards keep no data of their own: two
 * show a count with an optional badge, two a progress text.
 */
import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useCallback } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useInsets } from "@/component/insets";
import { RefreshControl } from "@/component/list/RefreshControl";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { NavigationService } from "@/core/navigation/NavigationService";
import { TodoListStore } from "./TodoListStore";

/** The to-do list from before the AI tasks: four counters. */
export const TodoListScreen = observer(() => {
  const store = useOwned(() => new TodoListStore());
  // `void` drops the promise, because a focus effect may return only a cleanup function or
  // nothing. The callback is memoized since a new function on each render would run the effect,
  // and with it the load, again.
  useFocusEffect(useCallback(() => void store.loadTodoList(), [store]));
  const { todoData } = store;
  const { navigate } = NavigationService;
  // `useInsets` is a hook even though it is called within the JSX, so no early return may be put
  // above it. `loadTodoList` is passed unwrapped, which works because the store binds its methods.
  return (
    <ScrollView
      style={styles.page}
      contentContainerStyle={[styles.content, { paddingTop: useInsets().top + theme.space.l }]}
      refreshControl={<RefreshControl refreshing={store.loading} onRefresh={store.loadTodoList} />}
    >
      <TodoCard
        title="今日联系未建档"
        count={todoData.unfiledCount}
        hasBadge={todoData.unfiledHasBadge}
        onPress={() => navigate("ContactListScreen", { filter: "unfiled" })}
      />
      <TodoCard
        title="微信被删好友"
        count={todoData.deletedCount}
        hasBadge={todoData.deletedHasBadge}
        onPress={() => navigate("DeletedContactsScreen")}
      />
      <TodoCard
        title="推荐客户新款"
        progress={todoData.newProductProgress}
        onPress={() => navigate("NewProductRecommendScreen")}
      />
      <TodoCard
        title="推荐客户补货"
        progress={todoData.restockProgress}
        onPress={() => navigate("RestockRecommendScreen")}
      />
    </ScrollView>
  );
});

interface TodoCardProps {
  title: string;
  /**
   * An explicit `undefined` is accepted too: the store holds one when the answer lacks a counter,
   * and the card then shows its title without a figure.
   */
  count?: number | undefined;
  progress?: string | undefined;
  hasBadge?: boolean | undefined;
  onPress: () => void;
}

/**
 * `count` is compared with `undefined` so that a 0 is still drawn. `progress` is made a boolean
 * first, because an empty string would otherwise be left in the JSX, and React Native takes
 * strings only inside `Text`.
 */
const TodoCard = ({ title, count, progress, hasBadge, onPress }: TodoCardProps) => (
  <Pressable
    role="button"
    style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    onPress={onPress}
  >
    <Text style={styles.title}>{title}</Text>
    {hasBadge && <View testID="todo-badge" style={styles.badge} />}
    {count !== undefined && <Text style={styles.figure}>{count}</Text>}
    {!!progress && <Text style={styles.figure}>{progress}</Text>}
    <Text aria-hidden style={styles.chevron}>
      ›
    </Text>
  </Pressable>
);

/**
 * The title takes the free width, which pushes the badge, the figure and the chevron to the right
 * edge.
 */
const styles = StyleSheet.create({
  page: { backgroundColor: theme.color.page },
  content: { flexGrow: 1, gap: theme.space.m, padding: theme.space.l },
  card: {
    minHeight: 60,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.s,
    paddingHorizontal: theme.space.l,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  pressed: { opacity: 0.7 },
  title: { flex: 1, fontSize: theme.font.base, color: theme.color.text },
  badge: { width: 8, height: 8, borderRadius: 4, backgroundColor: theme.color.danger },
  figure: { fontSize: theme.font.base, color: theme.color.textSecondary },
  chevron: { fontSize: 22, color: theme.color.textHint },
});
