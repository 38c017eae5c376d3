/*
 * Draws the store's items as a scrolling log. It observes `items`, which the store replaces as a
 * whole at each change, and keys each bubble with `itemKey`, so an answer updates the bubble of
 * its thought instead of mounting a new one.
 */
import { observer } from "mobx-react-lite";

import { ScrollView } from "@/component/ScrollView";
import type { AIChatStore } from "../AIChatStore";
import { itemKey } from "../chatItems";
import { AIMessage, type MessageActions } from "./AIMessage";
import { createStyleWithScale } from "./look";
import { useStayAtEnd } from "./useStayAtEnd";

/** Only the bubble that has changed re-renders, as long as the actions stay the same. */
export const MessageList = observer(
  ({ store, ...actions }: MessageActions & { store: AIChatStore }) => (
    <ScrollView
      {...useStayAtEnd()}
      role="log"
      accessibilityLabel="对话内容"
      style={styles.list}
      contentContainerStyle={styles.content}
    >
      {store.items.map((item) => (
        <AIMessage key={itemKey(item)} type={item.type} message={item.message} {...actions} />
      ))}
    </ScrollView>
  ),
);

const styles = createStyleWithScale({
  list: { flex: 1 },
  content: { gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
});
