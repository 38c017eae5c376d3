/*
 * Draws the head card of a customer: picture, name and last contact in the upper row, with the
 * buttons at its end, and the sales figures in a band below. It keeps no state and gets everything
 * ready-made from its caller. The optional parts leave no gap when they are missing.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { Metric } from "./figures";
import { InitialAvatar } from "./InitialAvatar";
import { MetricBand } from "./MetricViews";

interface HeroCardProps {
  /**
   * Cut to one line. It also goes to InitialAvatar, which takes the letter from it when no picture
   * can be shown.
   */
  name?: string | undefined;
  avatar?: string | undefined;
  /**
   * Undefined and empty both leave the line out.
   */
  lastContactText?: string | undefined;
  /**
   * Labels must differ, since MetricBand uses them as keys.
   */
  metrics: readonly Metric[];
  quickButtons?: ReactNode;
  /**
   * The badge never shrinks but the name does, so a long name is cut and the badge stays whole.
   */
  bigCustomer?: boolean | undefined;
}

/** Who a customer is, and what they have bought. */
export const HeroCard = ({ name, avatar, lastContactText, ...props }: HeroCardProps) => (
  <View style={styles.card}>
    <View style={styles.top}>
      <InitialAvatar name={name} avatar={avatar} />
      <View style={styles.who}>
        <View style={styles.nameLine}>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          {props.bigCustomer && <Text style={styles.badge}>大客户</Text>}
        </View>
        {lastContactText ? <Text style={styles.lastContact}>{lastContactText}</Text> : null}
      </View>
      {props.quickButtons}
    </View>
    <MetricBand metrics={props.metrics} />
  </View>
);

const { color, font, space, radius } = theme;

const styles = StyleSheet.create({
  card: { borderRadius: 20, backgroundColor: color.surface, boxShadow: "0 6px 16px #1D21250F" },
  top: {
    flexDirection: "row",
    alignItems: "center",
    padding: space.l,
    paddingRight: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: color.line,
  },
  who: { flex: 1, gap: space.xs, marginLeft: space.m },
  nameLine: { flexDirection: "row", alignItems: "center", gap: 6 },
  name: { flexShrink: 1, fontSize: font.heading, fontWeight: "700", color: color.text },
  badge: {
    flexShrink: 0,
    paddingHorizontal: 6,
    paddingVertical: 1,
    overflow: "hidden",
    borderRadius: radius.s,
    fontSize: 11,
    fontWeight: "700",
    color: "#8A5A00",
    backgroundColor: "#FFEFC7",
  },
  lastContact: { fontSize: font.caption, color: color.textSecondary },
});
