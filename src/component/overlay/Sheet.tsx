import type { ReactNode } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Icon } from "../Icon";
import { ScrollView } from "../ScrollView";
import { Text } from "../Text";
import { theme } from "../theme";
import { AnimateModal } from "./AnimateModal";

export interface SheetProps {
  title: string;
  /** Called when the user wants to close the sheet; never while it is busy, closing or closed. */
  onClose: () => void;
  /** Not needed if the owner renders the sheet only while it is open. */
  visible?: boolean;
  /** The sheet is saving, and the user can't close it. */
  busy?: boolean;
  /** Off by default: a stray tap beside a form mustn't close it. */
  maskClosable?: boolean;
  /** The close control's name; "关闭" and the title by default. */
  closeLabel?: string;
  /** Replaces the handle, the title and the close control. */
  header?: ReactNode;
  /** Stays under the header while the content scrolls: a search field, for example. */
  pinned?: ReactNode;
  /** Stays under the content, above the keyboard. */
  footer?: ReactNode;
  /** False for content that does its own scrolling, such as a long list. */
  scrolls?: boolean;
  /** Overrides the maximum height of 90%. */
  style?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/**
 * The frame of a form or a choice at the lower edge. Overlays end where the keyboard begins; then
 * only the sheet's content shrinks, so that header and footer stay in reach.
 */
export function Sheet(props: SheetProps) {
  const { title, visible = true, busy = false, footer, children } = props;
  const close = () => {
    if (visible && !busy) props.onClose();
  };
  return (
    <AnimateModal
      visible={visible}
      animateWhenMount
      animationType="slide"
      maskClosable={props.maskClosable ?? false}
      onClose={close}
      onBack={close}
      style={styles.bottom}
      contentStyle={[styles.limits, props.style]}
    >
      <View role="dialog" aria-modal aria-label={title} style={styles.sheet}>
        {props.header ?? (
          <SheetHeader title={title} closeLabel={props.closeLabel} busy={busy} onClose={close} />
        )}
        {props.pinned}
        {props.scrolls === false ? (
          <View style={[styles.body, props.contentStyle]}>{children}</View>
        ) : (
          <ScrollView
            style={styles.body}
            contentContainerStyle={[styles.content, props.contentStyle]}
          >
            {children}
          </ScrollView>
        )}
        {footer ? <View style={styles.footer}>{footer}</View> : null}
      </View>
    </AnimateModal>
  );
}

interface SheetHeaderProps {
  title: string;
  closeLabel: string | undefined;
  busy: boolean;
  onClose: () => void;
}

const SheetHeader = ({ title, closeLabel, busy, onClose }: SheetHeaderProps) => (
  <>
    <View style={styles.handle} />
    <View style={styles.header}>
      <Text role="heading" numberOfLines={2} style={styles.title}>
        {title}
      </Text>
      <Pressable
        role="button"
        aria-label={closeLabel ?? `关闭${title}`}
        disabled={busy}
        style={({ pressed }) => [styles.close, (busy || pressed) && styles.dimmed]}
        onPress={onClose}
      >
        <Icon name="close" size={20} color={theme.color.textSecondary} />
      </Pressable>
    </View>
  </>
);

const styles = StyleSheet.create({
  bottom: { justifyContent: "flex-end" },
  limits: { width: "100%", maxHeight: "90%" },
  sheet: {
    flexGrow: 1,
    flexShrink: 1,
    paddingBottom: theme.space.m,
    borderTopLeftRadius: theme.radius.sheet,
    borderTopRightRadius: theme.radius.sheet,
    backgroundColor: theme.color.surface,
  },
  handle: {
    alignSelf: "center",
    width: 36,
    height: 4,
    marginTop: theme.space.s,
    borderRadius: 2,
    backgroundColor: theme.color.line,
  },
  header: {
    flexDirection: "row",
    alignItems: "center",
    paddingLeft: theme.space.l,
    paddingRight: theme.space.xs,
    paddingBottom: theme.space.xs,
  },
  title: { flex: 1, fontSize: theme.font.heading, fontWeight: "700", color: theme.color.text },
  close: {
    width: theme.touch,
    height: theme.touch,
    alignItems: "center",
    justifyContent: "center",
  },
  dimmed: { opacity: 0.45 },
  body: { flexGrow: 1, flexShrink: 1 },
  content: { paddingHorizontal: theme.space.l, paddingBottom: theme.space.m },
  footer: {
    paddingHorizontal: theme.space.l,
    paddingTop: theme.space.m,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.color.line,
  },
});
