import type { ReactNode } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { colors } from "@/core/look/colors";
import { useInsets } from "../insets";
import { Text } from "../Text";
import { theme } from "../theme";
import { AnimateModal } from "./AnimateModal";

interface BottomModalProps {
  visible: boolean;
  /** Called by "×", the mask and the back button, and once more when the sheet has gone. */
  onClose: () => void;
  title?: string;
  /** Style of the sheet, for example to give it a fixed height. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A sheet at the lower edge, as high as its content. */
export function BottomModal({ visible, onClose, title, style, children }: BottomModalProps) {
  const { bottom } = useInsets();
  // The 40 include the phone's own bar, but leave at least `space.m` above it.
  const paddingBottom = Math.max(40 - bottom, theme.space.m);
  return (
    <AnimateModal
      visible={visible}
      onClose={onClose}
      animationType="slide"
      style={styles.bottom}
      contentStyle={styles.content}
    >
      <View role="dialog" aria-label={title} style={[styles.sheet, { paddingBottom }, style]}>
        <View style={styles.header}>
          {title ? (
            <Text numberOfLines={1} role="heading" style={styles.title}>
              {title}
            </Text>
          ) : null}
        </View>
        <Pressable role="button" aria-label="关闭" style={styles.close} onPress={onClose}>
          <Text style={styles.cross}>×</Text>
        </Pressable>
        {children}
      </View>
    </AnimateModal>
  );
}

const styles = StyleSheet.create({
  bottom: { justifyContent: "flex-end", alignItems: "stretch" },
  content: { maxHeight: "92%", flexShrink: 1 },
  sheet: {
    flexShrink: 1,
    paddingHorizontal: 20,
    paddingTop: 10,
    borderTopLeftRadius: theme.radius.sheet,
    borderTopRightRadius: theme.radius.sheet,
    backgroundColor: theme.color.surface,
  },
  header: { height: 44, paddingHorizontal: 40, alignItems: "center", justifyContent: "center" },
  title: { fontSize: 16, color: colors.fontActiveDark },
  /** The icon is 12 from the edge and 6 below the header's top; the touch area is larger. */
  close: {
    position: "absolute",
    top: 10,
    right: 0,
    width: 48,
    height: 44,
    paddingTop: 6,
    paddingRight: 12,
    alignItems: "flex-end",
  },
  cross: { fontSize: 24, lineHeight: 30, color: colors.fontActiveDark },
});
