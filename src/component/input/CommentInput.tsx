/*
 * Shows a sheet in which a comment is written, with a cancel and a confirm button above the text
 * box. The text lives with the owner: it comes in as `comment`, and edits go out through
 * `setComment`. Cancel, the back button and the closing keyboard all run `close`, which hides the
 * modal; the owner hears of it through the modal's `onClose`. Confirming hands flags to
 * `submitComment` and leaves the sheet open.
 */
import { NavigationContext } from "@react-navigation/native";
import { useContext, useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { toast } from "@/core/look/toast";
import { hideKeyboard, onKeyboardChange } from "@/core/platform/keyboard";
import { Button } from "../button/Button";
import { AnimateModal } from "../overlay/AnimateModal";
import { Text } from "../Text";
import { theme } from "../theme";
import { type CommentedRecord, type FollowUpFlags, followUpFlags } from "./followUpFlags";
import { RemarkView } from "./RemarkView";

interface CommentInputProps {
  comment: string;
  setComment: (text: string) => void;
  /** Called with false to close the sheet. */
  setCommentVisible: (visible: boolean) => void;
  submitComment: (flags: FollowUpFlags) => void;
  data?: CommentedRecord | null;
  title?: string;
  placeholder?: string;
  confirmText?: string;
  cancelText?: string;
}

/** The sheet for a comment. Its owner renders it while it is open, and closes it after sending. */
export function CommentInput(props: CommentInputProps) {
  const { comment, data } = props;
  const [isOpen, setIsOpen] = useState(true);
  const editsRecord = data?.commentType === "followContent";
  // For "followContent" the title is fixed and `props.title` is ignored; the same test raises the
  // length limit from 200 to 1000.
  const title = editsRecord ? "跟进内容" : (props.title ?? "评论");
  // Can run twice for one closing, since a hidden keyboard may report height 0 and lead
  // `useKeyboardGone` back here. The second run only sets the same state again.
  const close = () => {
    hideKeyboard();
    setIsOpen(false);
  };
  useKeyboardGone(close);

  const confirm = () => {
    // The trim serves this check alone: " \n " is refused, but the owner's text keeps its outer
    // spaces.
    if (comment.trim() === "") toast.show("请输入内容");
    else props.submitComment(followUpFlags(data ?? undefined));
  };
  return (
    <AnimateModal
      visible={isOpen}
      animateWhenMount
      animationType="slide"
      // A stray tap beside the sheet mustn't discard what was written.
      maskClosable={false}
      onBack={close}
      onClose={() => props.setCommentVisible(false)}
      style={styles.bottom}
      contentStyle={styles.content}
    >
      <View role="dialog" aria-label={title} style={styles.sheet}>
        <View style={styles.header}>
          <Button
            text={props.cancelText ?? "取消"}
            style={styles.button}
            textStyle={styles.cancel}
            onPress={close}
          />
          <Text role="heading" numberOfLines={1} style={styles.title}>
            {title}
          </Text>
          <Button
            text={props.confirmText ?? "确定"}
            style={styles.button}
            textStyle={styles.confirm}
            onPress={confirm}
          />
        </View>
        <RemarkView
          autoFocus
          value={comment}
          onChangeText={props.setComment}
          placeholder={props.placeholder}
          maxLength={editsRecord ? 1000 : 200}
          style={styles.remark}
          inputStyle={styles.input}
        />
      </View>
    </AnimateModal>
  );
}

/**
 * Closes the sheet when its keyboard closes. A keyboard that was still closing when the sheet
 * opened doesn't count, nor does that of a screen above it.
 */
function useKeyboardGone(close: () => void): void {
  const navigation = useContext(NavigationContext);
  // Without a navigator the context is undefined, which isn't `false`, so the sheet then counts as
  // uncovered.
  const isCovered = useEffectEvent(() => navigation?.isFocused() === false);
  // `close` is a new function on each render. As an effect event it stays current without being a
  // dependency, which would subscribe again and lose `shown`.
  const onGone = useEffectEvent(close);
  useEffect(() => {
    // True once the keyboard was seen open over this sheet. A first height of 0 is ignored; 300
    // and then 0 closes the sheet.
    let shown = false;
    return onKeyboardChange((height) => {
      // Must come first: a covered sheet forgets its keyboard, so a 0 that arrives just after the
      // return doesn't close it.
      if (isCovered()) shown = false;
      else if (height > 0) shown = true;
      else if (shown) onGone();
    });
  }, []);
}

const styles = StyleSheet.create({
  bottom: { justifyContent: "flex-end", alignItems: "stretch" },
  /** In landscape, above the keyboard, the input shrinks, not the buttons. */
  content: { maxHeight: "100%" },
  sheet: {
    flexShrink: 1,
    paddingHorizontal: theme.space.l,
    paddingBottom: theme.space.l,
    borderTopLeftRadius: theme.radius.sheet,
    borderTopRightRadius: theme.radius.sheet,
    backgroundColor: theme.color.surface,
  },
  header: {
    height: 52,
    marginBottom: theme.space.m,
    marginHorizontal: -theme.space.l,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  title: { flexShrink: 1, fontSize: 16, color: theme.color.text },
  button: { minWidth: 64, height: "100%" },
  cancel: { fontSize: theme.font.base, color: colors.fontGray },
  confirm: { fontSize: theme.font.base, color: colors.businessActive },
  remark: { flexShrink: 1 },
  input: { height: 150, minHeight: 20, flexShrink: 1 },
});
