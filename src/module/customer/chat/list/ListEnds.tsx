/*
 * Draws the loading signs at the two ends of a chat's message list. The components hold no state:
 * they read the store while rendering, and `observer` draws them again when what they read
 * changes. Presses go straight to the store's `retry` and `loadNewer`, whose results come back
 * through the same fields. The older end and the pull to reload share `refreshState`, while the
 * newer end has flags of its own.
 */
import { observer } from "mobx-react-lite";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { RefreshState } from "@/core/list/refreshState";
import type { ChatRecordStore } from "../ChatRecordStore";
import { BLUE, GREY, LIGHT_BLUE } from "../look";

interface EndProps {
  /**
   * `retry` and `loadNewer` are passed on as bare functions, so they must work without `this`.
   */
  store: ChatRecordStore;
}

/** Above the oldest message. It has one height in every state, so that nothing below it moves. */
export const OlderLine = observer(({ store, noMoreText }: EndProps & { noMoreText: string }) => {
  switch (store.refreshState) {
    case RefreshState.FooterRefreshing:
      return (
        <View role="status" style={styles.line}>
          <ActivityIndicator size="small" color={GREY} />
          <Text style={styles.text}>加载中…</Text>
        </View>
      );
    // The one state in which this line can be pressed.
    case RefreshState.Failure:
      return (
        <Pressable role="button" style={styles.line} onPress={store.retry}>
          <Text style={[styles.text, styles.action]}>点击重新加载</Text>
        </Pressable>
      );
    case RefreshState.NoMoreData:
      return (
        <View style={styles.line}>
          <Text style={styles.text}>{noMoreText}</Text>
        </View>
      );
    // Also the case during a pull to reload, when `RefreshSign` shows the spinner instead. The
    // empty line still takes up its height.
    default:
      return <View style={styles.line} />;
  }
});

/** Below the newest message held, as long as the chat goes on after it. */
export const NewerControl = observer(({ store }: EndProps) => {
  // Read inside the render so that `observer` tracks them; values read outside would not bring a
  // redraw.
  const { hasNewer, newerLoading, newerLoadFailed } = store;
  // `newerLoading` goes before this text, so a retry shows the loading text even if the failure
  // flag is still set.
  const atRest = newerLoadFailed ? "加载失败，点击重试" : "加载更新消息";
  // The outer view stays when nothing newer is left, and keeps its padding under the newest
  // message.
  return (
    <View style={styles.end}>
      {hasNewer && (
        <Pressable
          role="button"
          aria-label="加载更新消息"
          disabled={newerLoading}
          style={({ pressed }) => [styles.line, (pressed || newerLoading) && styles.dimmed]}
          onPress={store.loadNewer}
        >
          <Text style={[styles.text, styles.action, styles.pill]}>
            {newerLoading ? "加载中…" : atRest}
          </Text>
        </Pressable>
      )}
    </View>
  );
});

/** Over the newest end while a pull reloads the chat. */
export const RefreshSign = observer(({ store }: EndProps) =>
  store.refreshState === RefreshState.HeaderRefreshing ? (
    <View style={styles.disc}>
      <ActivityIndicator size="small" color={BLUE} accessibilityLabel="正在刷新" />
    </View>
  ) : null,
);

/**
 * `disc` lies over the list without taking part in its layout, and lets touches through to the
 * messages beneath.
 */
const styles = StyleSheet.create({
  line: {
    height: theme.touch,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 7,
  },
  text: { fontSize: theme.font.subhead, color: GREY },
  action: { color: BLUE },
  end: { alignItems: "center", paddingBottom: theme.space.m },
  pill: { paddingHorizontal: 16, lineHeight: 32, borderRadius: 16, backgroundColor: LIGHT_BLUE },
  dimmed: { opacity: 0.6 },
  disc: {
    position: "absolute",
    bottom: 24,
    alignSelf: "center",
    padding: 10,
    borderRadius: 20,
    backgroundColor: theme.color.surface,
    boxShadow: "0 2px 8px rgba(0, 0, 0, 0.18)",
    pointerEvents: "none",
  },
});
