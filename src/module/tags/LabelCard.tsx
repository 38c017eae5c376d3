/*
 * Draws labels as small coloured chips, and the titled card that can hold them. LabelCard renders
 * whatever children it gets, so a caller can put Labels or NoLabels inside it. The tone picks a
 * pair of text and background colours from TONES, laid over the shared label style. Nothing here
 * keeps state.
 */
import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

interface LabelCardProps {
  /**
   * Shown as the heading, and also the accessible name of the whole group.
   */
  title: string;
  /** At the right of the title: a small note, or a control. */
  aside?: ReactNode;
  /**
   * Comes after the card's own style in the array, so it wins where both set a property.
   */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The frame of each kind of label that a contact carries. */
export const LabelCard = ({ title, aside, style, children }: LabelCardProps) => (
  <View role="group" aria-label={title} style={[styles.card, style]}>
    <View style={styles.head}>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {typeof aside === "string" ? <Text style={styles.note}>{aside}</Text> : aside}
    </View>
    {children}
  </View>
);

/** The colour tells where a label comes from. */
const TONES = {
  wechat: { color: "#17744A", backgroundColor: "#E8F7EF" },
  crm: { color: theme.color.accent, backgroundColor: "#EAF0FF" },
  ai: { color: "#6342C4", backgroundColor: "#F1EDFF" },
  preference: { color: "#9A5410", backgroundColor: "#FFF3E3" },
};

interface LabelsProps {
  /**
   * May be empty, which leaves an empty row: showing NoLabels instead is up to the caller.
   */
  names: readonly string[];
  tone: keyof typeof TONES;
}

export const Labels = ({ names, tone }: LabelsProps) => (
  <View style={styles.labels}>
    {names.map((name, place) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a name can come twice
      <Text key={place} style={[styles.label, TONES[tone]]}>
        {name}
      </Text>
    ))}
  </View>
);

/** Stands where labels would. */
export const NoLabels = ({ text }: { text: string }) => <Text style={styles.none}>{text}</Text>;

/**
 * TONES reads theme.color in full because this line hasn't run yet when TONES is built. The
 * components can use styles all the same, as they run later, at render.
 */
const { color, font, space, radius } = theme;

const styles = StyleSheet.create({
  card: { gap: space.m, padding: space.l, borderRadius: 16, backgroundColor: color.surface },
  head: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  title: { fontSize: 15, lineHeight: 22, fontWeight: "700", color: color.text },
  note: { fontSize: font.caption, color: color.textSecondary },
  labels: { flexDirection: "row", flexWrap: "wrap", gap: space.s },
  label: {
    maxWidth: "100%",
    paddingHorizontal: 10,
    paddingVertical: space.xs,
    overflow: "hidden",
    borderRadius: radius.m,
    fontSize: font.subhead,
    lineHeight: 18,
  },
  none: { fontSize: font.subhead, lineHeight: 26, color: color.textSecondary },
});
