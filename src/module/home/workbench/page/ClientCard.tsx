/*
 * Draws the four waiting and done counts and the two totals of the home page, and opens the
 * matching list when one is pressed. The figures come in as props from two separate sources, so
 * one row can show numbers while the other shows placeholders. What a press does is gathered in
 * one table of handlers, while Total and Part only draw and report the press.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { dateUtils } from "@/core/date/dateUtils";
import { panelEnum as businessPanel } from "@/core/enums/crm";
import { setCountFontSize } from "@/core/look/figures";
import { NavigationService } from "@/core/navigation/NavigationService";
import { NO_FIGURE } from "@/core/numbers/figure";
import { gradient } from "@/core/platform/gradient";
import { panelEnum as formalPanel, waitServicePanelEnum } from "@/session/enums/formalCustomer";
import { EventList, mdByEventType } from "@/session/trackingEvents";
import type { FollowCounts, FormalCounts } from "../api";

/**
 * Taken off the service once, when the module loads, and called without it from then on.
 */
const { navigate } = NavigationService;
const pageFrom = "client";

/**
 * Handlers sit outside the component, so they stay the same between renders. Two of them record a
 * tracking event before they navigate: notFollowed and toServe.
 */
const open = {
  opportunities: () => navigate("BusinessListScreen", { tabState: businessPanel.all, pageFrom }),
  notFollowed() {
    mdByEventType(EventList.businessWaitFollow);
    navigate("BusinessListScreen", { tabState: businessPanel.wait, pageFrom });
  },
  followed() {
    // The date is read at the press, not at drawing, so a page left open past midnight still
    // filters by the current day. Begin and end are equal, which limits the list to that one day.
    const today = dateUtils.currentDate();
    navigate("FollowListScreen", {
      filterData: { createdDateBegin: today, createdDateEnd: today },
    });
  },
  toServe() {
    mdByEventType(EventList.formalWaitService);
    navigate("WaitServiceListScreen", { tabState: waitServicePanelEnum.waitFollow, pageFrom });
  },
  toHandOver() {
    // Here the single day applies to the service date, unlike in followed, where it applies to the
    // creation date.
    const today = dateUtils.currentDate();
    navigate("WaitServiceListScreen", {
      tabState: waitServicePanelEnum.waitHandover,
      filterData: { serveDateStart: today, serveDateEnd: today },
    });
  },
  customers: () => navigate("FormalListScreen", { tabState: formalPanel.all, pageFrom }),
};

/** Counts that couldn't be loaded are absent. */
interface ClientCardProps {
  /**
   * Follow counts and formal counts are absent independently of each other.
   */
  data: FollowCounts | undefined;
  formalData: FormalCounts | undefined;
}

const { accent: BLUE, danger: RED } = theme.color;

/** The user's opportunities and customers: each total, with two counts beside it. */
export const ClientCard = ({ data, formalData }: ClientCardProps) => (
  <>
    <View style={styles.row}>
      <Total
        caption="商机"
        count={data?.potentialCount}
        fill={ORANGE}
        onPress={open.opportunities}
      />
      <View style={styles.column}>
        <Part
          caption="未跟进"
          count={data?.beFollowedCount}
          dot={BLUE}
          onPress={open.notFollowed}
        />
        <Part caption="已跟进" count={data?.followCount} dot={RED} onPress={open.followed} />
      </View>
    </View>
    <View style={styles.row}>
      <View style={styles.column}>
        <Part caption="待服务" count={formalData?.toServerNum} dot={BLUE} onPress={open.toServe} />
        <Part caption="待交接" count={formalData?.toJoinNum} dot={RED} onPress={open.toHandOver} />
      </View>
      <Total caption="客户" count={formalData?.formalUserNum} fill={SKY} onPress={open.customers} />
    </View>
  </>
);

/**
 * Both gradients are declared below ClientCard, which works because they are read when it renders,
 * after the module has been evaluated.
 */
const ORANGE = ["#F2731F", "#FF9F4D"];
const SKY = ["#2C5DE8", "#5C97FA"];

interface CounterProps {
  caption: string;
  /**
   * Undefined means unknown and is drawn as NO_FIGURE. A real 0 must stay visible as 0, which is
   * why the fallbacks use ?? and not ||.
   */
  count: number | undefined;
  onPress: () => void;
}

/**
 * The large tile. Its label for screen readers joins caption and figure, so they are read out as
 * one button.
 */
const Total = ({ caption, count, fill, onPress }: CounterProps & { fill: string[] }) => (
  <Pressable
    role="button"
    aria-label={`${caption} ${count ?? NO_FIGURE}`}
    style={({ pressed }) => [
      styles.total,
      gradient(fill, "to bottom right"),
      pressed && styles.pressed,
    ]}
    onPress={onPress}
  >
    <Text style={styles.totalCaption}>{caption}</Text>
    <FigureText
      text={count ?? NO_FIGURE}
      style={[styles.totalCount, setCountFontSize(count ?? NO_FIGURE, 5, 34, 26)]}
    />
  </Pressable>
);

/**
 * The small tile, with a coloured dot in place of the gradient. Its font size is chosen from the
 * same text that is shown, placeholder included.
 */
const Part = ({ caption, count, dot, onPress }: CounterProps & { dot: string }) => (
  <Pressable
    role="button"
    aria-label={`${caption} ${count ?? NO_FIGURE}`}
    style={({ pressed }) => [styles.part, pressed && styles.pressed]}
    onPress={onPress}
  >
    <View style={[styles.dot, { backgroundColor: dot }]} />
    <Text style={styles.partCaption}>{caption}</Text>
    <FigureText
      text={count ?? NO_FIGURE}
      style={[styles.partCount, setCountFontSize(count ?? NO_FIGURE)]}
    />
  </Pressable>
);

/**
 * The fixed 148 of a total sets the height of its row. The column beside it stretches to that
 * height, and its two parts share what the gap leaves: with a gap of 8, each would be 70 high.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: theme.space.m },
  column: { flex: 1, gap: theme.space.m },
  pressed: { opacity: 0.75 },
  total: {
    width: 148,
    height: 148,
    padding: theme.space.l,
    justifyContent: "space-between",
    borderRadius: theme.radius.l,
  },
  totalCaption: {
    fontSize: theme.font.heading,
    color: theme.color.textOnAccent,
  },
  totalCount: { fontWeight: "bold", color: theme.color.textOnAccent },
  part: {
    flex: 1,
    paddingHorizontal: theme.space.l,
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  dot: { width: 6, height: 6, borderRadius: 3 },
  partCaption: { fontSize: theme.font.body, color: theme.color.textSecondary },
  partCount: {
    flex: 1,
    alignSelf: "center",
    fontWeight: "bold",
    color: theme.color.text,
    textAlign: "right",
  },
});
