/*
 * Draws the AI analysis card in two looks over one shared body. The exported components only pick
 * a frame, a sign and a title; Analysis decides what is shown, and portraitPresentation turns the
 * portrait into text and note. Either the portrait or the preference summary is enough for a card,
 * and with both the summary stands first.
 */
import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import { gradient } from "@/core/platform/gradient";
import type { ShownPortrait } from "@/session/api/bff/friends";
import { AiSparkle } from "../icons";
import { portraitPresentation } from "./portraitPresentation";

/**
 * What a caller such as Portrait hands in; both looks accept the same props, so a layout can swap
 * one for the other.
 */
export interface AnalysisProps {
  portrait?: ShownPortrait | null | undefined;
  preferenceSummary?: string | undefined;
}

/** For a friend who isn't bound. */
export const AiAnalysisCard = (props: AnalysisProps) => (
  <Analysis {...props} frame={styles.plain} sign={<Text aria-hidden>✨</Text>} title="AI分析" />
);

/** For a friend who is bound. */
export const AiAnalysisCardV2 = (props: AnalysisProps) => (
  <Analysis
    {...props}
    frame={styles.raised}
    sign={<AiSparkle size={18} color={colors.main} />}
    title="AI 分析"
  />
);

interface Look {
  frame: StyleProp<ViewStyle>;
  sign: ReactNode;
  /** The card's title, unless it shows the preferences. */
  title: string;
}

/**
 * A summary changes the heading to 客户分析 whatever the look's own title is. A portrait without text
 * still gives a card, because its placeholder says why there is none.
 */
function Analysis({ portrait, preferenceSummary, frame, sign, title }: AnalysisProps & Look) {
  // An empty summary counts as none, so with no portrait either the card leaves no empty frame
  // behind.
  if (!portrait && !preferenceSummary) return null;
  // Stays null or undefined without a portrait, so the text and the note below both drop out and
  // only the summary remains.
  const shown = portrait && portraitPresentation(portrait);
  return (
    <View style={[styles.card, frame]}>
      <View style={styles.head}>
        {sign}
        <Text role="heading" style={styles.title}>
          {preferenceSummary ? "客户分析" : title}
        </Text>
      </View>
      {preferenceSummary ? (
        <View style={styles.summary}>
          <Text style={styles.small}>拿货偏好 · 只读</Text>
          <Text style={styles.paragraph}>{preferenceSummary}</Text>
        </View>
      ) : null}
      {shown && (
        <Text style={[styles.paragraph, shown.placeholder && styles.placeholder]}>
          {shown.text}
        </Text>
      )}
      {shown?.note ? <Text style={styles.small}>{shown.note}</Text> : null}
    </View>
  );
}

const { color, font, space, radius } = theme;

/**
 * The frame comes after card in the style array, so raised wins with padding 18 and radius 20 over
 * card's space.l and 16, while plain keeps card's values and adds only its gradient.
 */
const styles = StyleSheet.create({
  card: { gap: 10, padding: space.l, borderRadius: 16, backgroundColor: color.surface },
  plain: gradient(["#EAF2FF", "#FFFFFF"], "to bottom"),
  raised: {
    ...gradient(["#E9EFFF", "#F3F4FF", "#FBFDFF"], "160deg"),
    padding: 18,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: "#D6E0FC",
    boxShadow: "0 6px 16px #587DF11F",
  },
  head: { flexDirection: "row", alignItems: "center", gap: 6 },
  title: { fontSize: 15, lineHeight: 22, fontWeight: "700", color: color.text },
  summary: {
    gap: space.xs,
    padding: space.m,
    borderRadius: radius.l,
    backgroundColor: "#FFFFFFB8",
  },
  paragraph: { fontSize: font.body, lineHeight: 23, color: color.text },
  placeholder: { color: color.textSecondary },
  small: { fontSize: font.caption, color: color.textSecondary },
});
