/*
 * Draws the input for a question and its send button. The draft lives in the `QueryVisit`, not
 * here: each change goes to `visit.setQuestion`, and a press calls `visit.send`.
 */
import { observer } from "mobx-react-lite";
import { StyleSheet, View } from "react-native";
import { TextInput } from "@/component/Text";
import { theme } from "@/component/theme";
import type { QueryVisit } from "../QueryVisit";
import { QueryButton } from "./controls";

export const Composer = observer(({ visit }: { visit: QueryVisit }) => {
  // The draft is read in this observer, so a keystroke re-renders the composer and not the message
  // cards.
  const { store, question } = visit;
  if (!store.can("ask")) return null;
  return (
    <View style={styles.composer}>
      <TextInput
        testID="query-input"
        aria-label="查数问题"
        placeholder="例如：查询本月销售情况"
        placeholderTextColor={theme.color.textHint}
        multiline
        maxLength={8000}
        editable={!store.askBusy}
        value={question}
        style={styles.input}
        onChangeText={visit.setQuestion}
      />
      <QueryButton
        testID="query-send"
        text="发送"
        primary
        disabled={question.trim() === "" || store.askBusy}
        onPress={visit.send}
      />
    </View>
  );
});

/**
 * `flex-end` keeps the button at the bottom while the input grows from `theme.touch` to 120.
 */
const styles = StyleSheet.create({
  composer: {
    flexDirection: "row",
    alignItems: "flex-end",
    gap: theme.space.s,
    padding: theme.space.m,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.color.line,
    backgroundColor: theme.color.surface,
  },
  input: {
    flex: 1,
    minHeight: theme.touch,
    maxHeight: 120,
    paddingHorizontal: theme.space.m,
    paddingVertical: 10,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.page,
    fontSize: 15,
    color: theme.color.text,
    textAlignVertical: "top",
  },
});
