/*
 * Shows the markets a salesperson may be given as a searchable list of checkboxes. The offered
 * markets come from the store and the ticks from the draft, so neither is lost when a row is
 * filtered out. Pressing a row toggles its id in the draft, and the row redraws itself. Without a
 * loaded list the view shows loading or an error, and its reload handler reads the markets again
 * through the store.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Icon } from "@/component/Icon";
import { EmptyView } from "@/component/list/EmptyView";
import { FlatList } from "@/component/list/FlatList";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useDelayed } from "@/component/useDelayed";
import { colors } from "@/core/look/colors";
import type { PatrolMarketOption } from "./api";
import type { PatrolDraft } from "./PatrolDraft";
import { SEARCH_DELAY_MS, SearchField } from "./SearchField";
import type { ShopInspectionManageStore } from "./ShopInspectionManageStore";

interface MarketListProps {
  store: ShopInspectionManageStore;
  draft: PatrolDraft;
}

/** The markets on offer. The search only hides rows: their ticks stay. */
export const MarketList = observer(({ store, draft }: MarketListProps) => {
  // Kept in this component, so a remount under a new key starts with an empty search.
  const [text, setText] = useState("");
  // The field shows each keystroke at once, while the rows are filtered by the delayed text. An
  // empty text is contained in every name and so keeps all rows; the match is case-sensitive.
  const searched = useDelayed(text, SEARCH_DELAY_MS);
  const { markets, checkedMarkets } = store;
  return (
    <>
      <SearchField placeholder="请输入" value={text} onChangeText={setText} />
      {markets.value ? (
        <FlatList
          data={markets.value.filter(({ codeName }) => codeName.includes(searched))}
          keyExtractor={({ codeValue }) => String(codeValue)}
          keyboardShouldPersistTaps="handled"
          ListEmptyComponent={<EmptyView emptyViewType="NODATA" />}
          renderItem={({ item }) => (
            <MarketRow
              market={item}
              draft={draft}
              isHeld={checkedMarkets.includes(item.codeValue)}
            />
          )}
        />
      ) : (
        <EmptyView
          emptyViewType={markets.isLoading ? "LOADING" : "ERROR"}
          containReload
          onReloadHandler={() => store.getMarketList(draft.item.staffId)}
        />
      )}
    </>
  );
});

interface MarketRowProps {
  market: PatrolMarketOption;
  draft: PatrolDraft;
  /** Another salesperson has it too. */
  isHeld: boolean;
}

/**
 * Has to be an observer itself: the list calls renderItem outside MarketList's tracked render, so
 * a tick read there wouldn't be followed. A market held by somebody else is marked by colour and
 * label but can still be ticked.
 */
const MarketRow = observer(({ market, draft, isHeld }: MarketRowProps) => {
  const isSelect = draft.isSelect(market.codeValue);
  return (
    <Pressable
      role="checkbox"
      aria-checked={isSelect}
      aria-label={isHeld ? `${market.codeName}，该市场已分配其他业务员` : market.codeName}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      onPress={() => draft.toggle(market.codeValue)}
    >
      <View style={styles.texts}>
        <Text style={[styles.name, isHeld && styles.held]}>{market.codeName}</Text>
        {market.rem ? <Text style={styles.note}>{market.rem}</Text> : null}
      </View>
      {isSelect && <Icon name="tick" size={20} color={theme.color.accent} />}
    </Pressable>
  );
});

const styles = StyleSheet.create({
  row: {
    minHeight: theme.optionHeight,
    paddingHorizontal: theme.space.l,
    paddingVertical: theme.space.s,
    flexDirection: "row",
    alignItems: "center",
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  pressed: { backgroundColor: theme.color.pressed },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 15, color: colors.fontLabel },
  held: { color: colors.businessActive },
  note: { fontSize: theme.font.caption, color: colors.fontGray },
});
