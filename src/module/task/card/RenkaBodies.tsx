/*
 * Draws the inner boxes of a Renka card: a new customer's profile, a purchase summary and a notice
 * about a dormant customer. The components hold no state and take their wording from helpers in
 * renkaCard, so this code settles only which lines appear and how they look. Where a helper has
 * nothing to give, the line is left out or a sentence saying that the detail is still to be
 * verified takes its place.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { CardFields, CustomerProfile } from "./cardFields";
import { look, WARNING } from "./look";
import {
  dormantDays,
  friendshipText,
  lastSaleTexts,
  profileRows,
  purchaseSummaryTexts,
} from "./renkaCard";

/** What is known of a new customer's shop, and what is still to be asked. */
export const RenkaProfileBody = ({ profile }: { profile: CustomerProfile }) => (
  <View style={look.box}>
    <Text style={look.heading}>{friendshipText(profile)}</Text>
    {profileRows(profile).map(({ label, value, isKnown }) => (
      <View key={label} style={styles.field}>
        <Text style={[look.text, look.muted, styles.label]}>{label}</Text>
        <Text style={[look.text, styles.value, !isKnown && look.muted]}>{value}</Text>
      </View>
    ))}
  </View>
);

/**
 * The optional parts are compared with "" so that the condition is a boolean. A bare empty string
 * before && would itself become a child of the View, and React Native takes text only inside Text.
 */
export function RenkaPurchaseBody({ task }: { task: CardFields }) {
  const { time, summary, pending } = purchaseSummaryTexts(task);
  return (
    <View style={look.box}>
      <View style={look.headingRow}>
        <Text style={look.heading}>需求摘要</Text>
        {time !== "" && <Text style={look.note}>{time}</Text>}
      </View>
      <Text style={look.text}>{summary}</Text>
      {pending !== "" && (
        <View style={[look.divided, styles.pending]}>
          <Text style={[look.heading, styles.warning]}>待确认</Text>
          <Text style={look.text}>{pending}</Text>
        </View>
      )}
    </View>
  );
}

/** How long a customer has bought nothing, and what the last purchase was. */
export function RenkaWakeupBody({ task }: { task: CardFields }) {
  // Tested for truthiness below, so a count of 0 would read as "to be verified", the same as an
  // undefined one.
  const days = dormantDays(task);
  // The day count and the sale fall back separately: one can be shown while the other is still to
  // be verified.
  const sale = lastSaleTexts(task);
  return (
    <View style={look.box}>
      {days ? (
        <Text style={[look.text, styles.daysLine]}>
          距上次拿货 <Text style={styles.days}>{days}</Text> 天
        </Text>
      ) : (
        <Text style={look.text}>距上次拿货天数待核实</Text>
      )}
      {sale ? (
        <Text style={look.text}>
          {sale.opening}
          <Text style={look.strong}>{sale.pieces}</Text>
          {sale.link}
          <Text style={look.strong}>{sale.amount}</Text>。
        </Text>
      ) : (
        <Text style={[look.text, look.muted]}>最近一次拿货的单据明细待核实</Text>
      )}
    </View>
  );
}

/**
 * The fixed label width lines the values up in a column, and flex lets a long value wrap beside
 * its label.
 */
const styles = StyleSheet.create({
  field: { flexDirection: "row" },
  label: { width: 72 },
  value: { flex: 1 },
  pending: { gap: 4, marginTop: 2, paddingTop: 8 },
  warning: { color: WARNING.text },
  daysLine: { lineHeight: 30 },
  days: { fontSize: 24, fontWeight: "700", color: theme.color.accent },
});
