/*
 * Shows the month's open opportunities as a total and a row of counters, one for each customer
 * state and one for customers without contact. Pressing a counter opens the opportunity list with
 * a filter that matches it. The total follows the newest data, while the counters are drawn from
 * the last data that had states, so they don't vanish during a reload.
 */
import { useState } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { CardTitle } from "@/component/card/CardTitle";
import { orderByItems } from "@/component/filter/orderByItems";
import { Icon } from "@/component/Icon";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { dateUtils } from "@/core/date/dateUtils";
import { panelEnum, sortEnum } from "@/core/enums/crm";
import { NavigationService } from "@/core/navigation/NavigationService";
import { NO_FIGURE } from "@/core/numbers/figure";
import type { OpportunityOverview } from "./cardData";

interface BusinessStatCardProps {
  /** Empty while it loads. */
  data: OpportunityOverview;
  style?: StyleProp<ViewStyle>;
}

/** The user's open opportunities of this month, by the customer's state. */
export function BusinessStatCard({ data, style }: BusinessStatCardProps) {
  const [counted, setCounted] = useState(data);
  // Setting state while rendering makes React render again at once with the new value. The
  // comparison ends this after one extra pass, as counted then equals data.
  if (data.states && data !== counted) setCounted(data);

  return (
    <CardBox style={style}>
      <CardTitle title={`本月未成交商机 (${data.potentialNum ?? NO_FIGURE})`} />
      <View style={styles.counters}>
        {countersOf(counted).map(({ label, value, filter }) => (
          <Pressable
            key={JSON.stringify(filter)}
            role="button"
            aria-label={`${value} ${label}`}
            style={({ pressed }) => [styles.counter, pressed && styles.pressed]}
            onPress={() => openOpportunities(filter)}
          >
            <FigureText text={value} style={styles.value} />
            <View style={styles.caption}>
              <Text style={styles.label}>{label}</Text>
              <Icon name="right" size={12} />
            </View>
          </Pressable>
        ))}
      </View>
    </CardBox>
  );
}

function countersOf({ states, noContactNum = 0 }: OpportunityOverview) {
  // Without states there are no counters at all, but an empty list still gives the one for no
  // contact. Each filter differs from the others, which is why its JSON can serve as the key.
  if (!states) return [];
  return [
    ...states.map(({ stateId, stateName, potentialNum }) => ({
      label: stateName,
      value: potentialNum,
      filter: { customerStateId: stateId },
    })),
    { label: "未建联", value: noContactNum, filter: { staffContactFlag: 0 } },
  ];
}

/**
 * The month's bounds are worked out at the press, not at the render. The counter's own filter is
 * spread last and adds either customerStateId or staffContactFlag.
 */
function openOpportunities(filter: object): void {
  NavigationService.navigate("BusinessListScreen", {
    tabState: panelEnum.all,
    orderByItem: orderByItems.find(({ key }) => key === sortEnum.earlyFollow),
    filterData: {
      createdDateBegin: dateUtils.monthStartDate(),
      createdDateEnd: dateUtils.monthEndDate(),
      ...filter,
    },
  });
}

/**
 * A width of 25% puts four counters on a line; further ones wrap.
 */
const styles = StyleSheet.create({
  counters: { flexDirection: "row", flexWrap: "wrap" },
  counter: { width: "25%", paddingVertical: theme.space.s, alignItems: "center", gap: 2 },
  pressed: { opacity: 0.5 },
  value: {
    fontSize: theme.font.heading,
    fontWeight: "700",
    color: theme.color.text,
    textAlign: "center",
  },
  caption: { maxWidth: "100%", flexDirection: "row", alignItems: "center" },
  label: { flexShrink: 1, fontSize: theme.font.caption, color: theme.color.textSecondary },
});
