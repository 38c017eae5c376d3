/*
 * Lays out the card that the asset screens share: a header with an icon, a title and, if wanted,
 * an add button, then the rows with dividers between them, then a footer. It knows nothing of the
 * assets themselves; the callers pass finished rows.
 */
import { Children, type ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { reach } from "@/component/reach";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";
import { Picture, type PictureName } from "../Picture";

export interface CardHeader {
  title: string;
  icon: PictureName;
  /**
   * Drawn beside the plus sign and used as the button's label. Without it only the sign is drawn,
   * and the label is 添加 followed by the title.
   */
  addText?: string;
}

interface AssetCardFrameProps {
  data: CardHeader;
  /**
   * Left out by a card that has its own way to add, such as a line in the footer.
   */
  showAdd?: boolean;
  onPressAdd?: (() => void) | undefined;
  /** Stands under the rows. */
  footer?: ReactNode;
  /** The rows; dividers are drawn between them. */
  children: ReactNode;
}

/** A white card with the assets of one kind. */
export function AssetCardFrame({
  data,
  showAdd,
  onPressAdd,
  footer,
  children,
}: AssetCardFrameProps) {
  // The divider is the top border of each row but the first, so three rows get two and a single
  // row none. Each child counts as a row: rows wrapped in one fragment would get no dividers, and
  // a null would still take a place.
  return (
    <View role="group" aria-label={data.title} style={styles.card}>
      <View style={styles.header}>
        <Picture name={data.icon} size={24} />
        <Text role="heading" style={styles.title}>
          {data.title}
        </Text>
        {showAdd && (
          <Pressable
            role="button"
            aria-label={data.addText || `添加${data.title}`}
            style={styles.add}
            onPress={onPressAdd}
          >
            <Picture name="digital_add" size={16} />
            {data.addText ? <Text style={styles.addText}>{data.addText}</Text> : null}
          </Pressable>
        )}
      </View>
      {Children.map(children, (row, index) => (
        <View style={index > 0 && styles.ruled}>{row}</View>
      ))}
      {footer}
    </View>
  );
}

/**
 * The title takes the free width, which pushes the add button to the right edge.
 */
const styles = StyleSheet.create({
  card: {
    marginBottom: 10,
    paddingHorizontal: 20,
    borderRadius: 12,
    backgroundColor: colors.bgWhite,
  },
  header: {
    height: 50,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.lineEB,
  },
  title: { flex: 1, fontSize: 15, color: colors.fontBase },
  add: { flexDirection: "row", alignItems: "center", gap: 4, ...reach(14, 14) },
  addText: { fontSize: 13, color: colors.businessActive },
  ruled: { borderTopWidth: 1, borderTopColor: colors.borderF5 },
});
