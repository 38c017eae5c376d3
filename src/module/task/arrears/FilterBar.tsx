/*
 * Draws the filter cells for period, shop and, where offered, seller. Their texts and states are
 * read from the store and the visit inside the observer, then passed to the plain `Cell` as
 * finished values. A press opens a sheet or, on the shop cell, may load the filters again; the
 * choice itself is made elsewhere and returns through the observed store.
 */
import { observer } from "mobx-react-lite";
import { Pressable, StyleSheet, View } from "react-native";
import { Icon } from "@/component/Icon";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { look } from "../card/look";
import { TaskIcon, type TaskIconName } from "../TaskIcon";
import type { ArrearsVisit } from "./ArrearsVisit";
import { ALL_SELLERS, shopLabel } from "./arrearsTexts";
import { periodLabel } from "./period";

export const FilterBar = observer(({ visit }: { visit: ArrearsVisit }) => {
  const { store, trouble, hasSingleShop } = visit;
  // Dimmed doesn't mean disabled. After "failed" the shop cell is dimmed but can still be pressed,
  // which is how the user retries; "unavailable" disables it as well.
  const isDimmed = trouble === "unavailable" || trouble === "failed";
  return (
    <View style={styles.bar}>
      <Cell
        icon="calendar"
        text={periodLabel(store.period)}
        isWhole
        disabled={!visit.isReady}
        onPress={() => visit.showSheet("period")}
      />
      <View style={styles.divider} />
      <Cell
        icon="shop"
        text={shopLabel(visit)}
        isFixed={hasSingleShop}
        isDimmed={isDimmed}
        disabled={hasSingleShop || trouble === "loading" || trouble === "unavailable"}
        onPress={() => visit.pressShop()}
      />
      {visit.offersSellers && (
        <>
          <View style={styles.divider} />
          <Cell
            icon="person"
            label="筛选店员"
            text={store.sellerName || ALL_SELLERS}
            isDimmed={isDimmed}
            disabled={visit.filtersLoading}
            onPress={() => visit.showSheet("seller")}
          />
        </>
      )}
    </View>
  );
});

interface CellProps {
  icon: TaskIconName;
  text: string;
  /**
   * Read out in place of `text`. The seller cell needs it, since a bare name wouldn't tell that it
   * is a filter.
   */
  label?: string;
  /** Never truncated; its neighbours are. */
  isWhole?: boolean;
  /** There is nothing else to choose. */
  isFixed?: boolean;
  /**
   * Affects the colours only; `disabled` decides about presses.
   */
  isDimmed?: boolean;
  disabled: boolean;
  onPress(): void;
}

/**
 * The props not picked out here, `disabled` and `onPress`, reach the `Pressable` through `press`,
 * and so would a newly added one.
 */
function Cell({ icon, text, label, isWhole, isFixed, isDimmed, ...press }: CellProps) {
  const color = isDimmed ? theme.color.textHint : theme.color.textSecondary;
  return (
    <Pressable
      role="button"
      aria-label={label ?? text}
      style={({ pressed }) => [styles.cell, isWhole && styles.whole, pressed && look.pressed]}
      {...press}
    >
      <TaskIcon name={icon} size={15} color={color} />
      <Text numberOfLines={1} style={[styles.text, isDimmed && look.muted]}>
        {text}
      </Text>
      {!isFixed && <Icon name="down" size={12} color={color} />}
    </Pressable>
  );
}

/**
 * Truncation needs `flexShrink` on both the cell and its text. `whole` comes after `cell` in the
 * style list and turns it off, so the other cells give way.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: "row",
    alignItems: "center",
    marginHorizontal: theme.space.m,
    marginBottom: theme.space.s,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  cell: {
    flexGrow: 1,
    flexShrink: 1,
    height: theme.touch,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: theme.space.xs,
    paddingHorizontal: 6,
  },
  whole: { flexShrink: 0 },
  divider: { width: 1, height: 16, backgroundColor: theme.color.line },
  text: { flexShrink: 1, fontSize: theme.font.subhead, color: theme.color.text },
});
