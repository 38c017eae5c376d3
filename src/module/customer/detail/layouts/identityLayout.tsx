/*
 * Builds the head and the single note for a contact who is shown by identity and not as a
 * customer. Both parts call wordsOf with the same view, so the pill and the note agree on the
 * kind.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { buildIdentityLabelText, IDENTITY_KIND_LABELS } from "../../identity/identityKind";
import { ProfileRow } from "../cards/ProfileRow";
import type { ContactView } from "../contactView";
import type { Layout, LayoutProps } from "./layout";

/**
 * For "PEER" the pill is built from the kind and the contact's identityLabels, while the note
 * names the kind from IDENTITY_KIND_LABELS alone.
 */
function wordsOf({ policy: { identityKind: kind }, identityLabels }: ContactView) {
  if (kind === "SUPPLIER" || kind === "PEER") {
    return {
      pill: buildIdentityLabelText(kind, identityLabels),
      note: `该联系人当前按${IDENTITY_KIND_LABELS[kind]}展示，不参与 AI 任务。`,
    };
  }
  // Whatever is neither supplier nor peer ends here, an absent kind included, so a new kind reads
  // as a colleague until it gets a branch above.
  return { pill: "门店同事", note: "该联系人当前按门店同事展示，不参与 AI 任务和店员风险统计。" };
}

const Head = ({ view }: LayoutProps) => (
  <ProfileRow view={view} pill={<Text style={styles.pill}>{wordsOf(view).pill}</Text>} />
);

const Cards = ({ view }: LayoutProps) => (
  <View style={styles.note}>
    <Text aria-hidden style={styles.sign}>
      i
    </Text>
    <Text style={styles.noteText}>{wordsOf(view).note}</Text>
  </View>
);

/** A colleague, a supplier or a peer: somebody who buys nothing. */
export const identityLayout: Layout = { Head, Cards };

const { color, font, space } = theme;

/**
 * The sign is a 16 by 16 box with radius 8, hence a circle, and its line height of 16 centres the
 * letter; change these together.
 */
const styles = StyleSheet.create({
  pill: {
    paddingHorizontal: 10,
    paddingVertical: 2,
    overflow: "hidden",
    borderRadius: 11,
    fontSize: font.caption,
    lineHeight: 18,
    color: color.accent,
    backgroundColor: color.surface,
  },
  note: { flexDirection: "row", gap: space.s, padding: space.xs },
  sign: {
    width: 16,
    height: 16,
    marginTop: 2,
    overflow: "hidden",
    borderRadius: 8,
    textAlign: "center",
    fontSize: 11,
    lineHeight: 16,
    fontWeight: "700",
    color: color.textOnAccent,
    backgroundColor: color.textSecondary,
  },
  noteText: { flex: 1, fontSize: font.subhead, lineHeight: 20, color: color.textSecondary },
});
