import { useEffect, useRef } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { colors } from "../../core/colors";
import { onKeyboardChange } from "../../core/platform/keyboard";
import { screenInsets } from "../../core/platform/screen";
import { toast } from "../../core/toast";
import { OverlayLayer } from "../overlay/OverlayLayer";
import { Text } from "../Text";
import { theme } from "../theme";
import { type CommentedRecord, type FollowUpFlags, followUpFlags } from "./followUpMarks";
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

/** The sheet for a comment. Its owner draws it while it is open, and closes it when it has sent. */
export function CommentInput(props: CommentInputProps) {
  const { comment, setCommentVisible, data } = props;
  const editsRecord = data?.commentType === "followContent";
  const title = editsRecord ? "跟进内容" : (props.title ?? "评论");
  const close = () => setCommentVisible(false);
  useKeyboardGone(close);

  const confirm = () => {
    if (comment.trim() === "") toast.show("请输入内容");
    else props.submitComment(followUpFlags(data ?? undefined));
  };
  return (
    <OverlayLayer onBack={close}>
      <View style={[StyleSheet.absoluteFill, styles.mask]}>
        <View role="dialog" aria-label={title} accessibilityViewIsModal style={styles.sheet}>
          <View style={styles.header}>
            <HeaderButton text={props.cancelText ?? "取消"} onPress={close} />
            <Text accessibilityRole="header" numberOfLines={1} style={styles.title}>
              {title}
            </Text>
            <HeaderButton text={props.confirmText ?? "确定"} confirms onPress={confirm} />
          </View>
          <RemarkView
            autoFocus
            value={comment}
            onChangeText={props.setComment}
            placeholder={props.placeholder}
            maxLength={editsRecord ? 1000 : 200}
            inputStyle={styles.input}
          />
        </View>
      </View>
    </OverlayLayer>
  );
}

interface HeaderButtonProps {
  text: string;
  confirms?: boolean;
  onPress: () => void;
}

const HeaderButton = ({ text, confirms = false, onPress }: HeaderButtonProps) => (
  <Pressable
    accessibilityRole="button"
    style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    onPress={onPress}
  >
    <Text style={[styles.cancel, confirms && styles.confirm]}>{text}</Text>
  </Pressable>
);

/** The sheet goes with the keyboard; one that was still closing when the sheet opened doesn't count. */
function useKeyboardGone(close: () => void): void {
  const latest = useRef(close);
  latest.current = close;
  useEffect(() => {
    let shown = false;
    return onKeyboardChange((height) => {
      if (height > 0) shown = true;
      else if (shown) latest.current();
    });
  }, []);
}

const styles = StyleSheet.create({
  mask: { justifyContent: "flex-end", backgroundColor: "rgba(0,0,0,.5)" },
  sheet: {
    paddingHorizontal: theme.space.l,
    paddingBottom: theme.space.l + screenInsets().bottom,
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
  title: { flexShrink: 1, fontSize: 16, fontWeight: "500", color: theme.color.text },
  button: { minWidth: 64, height: "100%", alignItems: "center", justifyContent: "center" },
  cancel: { fontSize: theme.font.base, color: colors.fontGray },
  confirm: { fontWeight: "500", color: colors.businessActive },
  pressed: { opacity: 0.5 },
  input: { height: 150 },
});
