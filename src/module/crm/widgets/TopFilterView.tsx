/*
 * Joins a sort button and a filter button with the two surfaces they open, both driven through
 * refs. A choice in the sort sheet is written straight to the store and then announced through
 * onSortChanged, while filter values go to the caller through setFilter. The component itself
 * keeps only whether the sort sheet is open.
 */
import { runInAction } from "mobx";
import { observer } from "mobx-react-lite";
import { useRef, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { SlideFilter } from "@/component/filter/SlideFilterComponent";
import type { SlideFilterHandle } from "@/component/filter/SlideFilterViewComponent";
import type { FilterRecord, SlideFilterItem } from "@/component/filter/types";
import { Icon } from "@/component/Icon";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import { EventList, mdByEventType } from "@/session/trackingEvents";
import type { SortItem } from "../list/BatchListStore";
import { type PullSlideHandle, PullSlideView } from "./PullSlideView";

/**
 * What the bar needs of a store. Only the three sort fields are written here; the readonly ones
 * are just displayed or passed on.
 */
interface SortedAndFiltered {
  readonly sortItems: readonly SortItem[];
  readonly sortTitle: string;
  readonly filterItems: SlideFilterItem[];
  readonly tabState: string | number;
  sortKey: string;
  orderBy: string;
  orderByDesc: boolean;
}

interface TopFilterViewProps {
  store: SortedAndFiltered;
  setFilter: (values: FilterRecord, raw: FilterRecord) => void;
  onSortChanged: () => void;
  filterTitle?: string;
  /** No sort button. */
  hideSmart?: boolean;
  /**
   * Affects only the accent of the chosen sort row; without it the client colour is used.
   */
  pageFrom?: "formal" | "business";
}

/**
 * Shared by the row style and the sheet's height, which have to agree or rows would be cut off:
 * four sort items make a sheet of 160.
 */
const SORT_ROW = 40;

/** The bar above a list: its order on the left, its filter panel on the right. */
export const TopFilterView = observer(function TopFilterView(props: TopFilterViewProps) {
  const { store, filterTitle = "高级筛选" } = props;
  const sheet = useRef<PullSlideHandle>(null);
  const panel = useRef<SlideFilterHandle>(null);
  // Mirrors the sheet for the arrow and aria-expanded. It is set when the sheet opens here and
  // reset only by dismissCallBack, so a press on the dimmed area resets it too.
  const [isSorting, setSorting] = useState(false);
  const accent = props.pageFrom === "business" ? colors.businessActive : colors.clientActive;

  const toggleSheet = () => {
    // Closing returns early, so the sort event is reported for openings only.
    if (isSorting) return sheet.current?.close();
    mdByEventType(EventList.formalSort);
    setSorting(true);
    sheet.current?.show();
  };
  const sortBy = ({ key, orderBy, orderByDesc }: SortItem) => {
    // One action groups the three writes with the callback. Observers react once, after all of it,
    // and never see a new key with the old direction; onSortChanged already reads the new values.
    // It is called even if the chosen row was the current one.
    runInAction(() => {
      Object.assign(store, { sortKey: key, orderBy, orderByDesc });
      props.onSortChanged();
    });
    sheet.current?.close();
  };
  const openPanel = () => {
    // Keeps the sort sheet from staying open behind the filter panel. If it wasn't open, this
    // merely sets isSorting to false again.
    sheet.current?.close();
    mdByEventType(EventList.formalFilter);
    panel.current?.show();
  };

  // Read here and not inside renderContentView, because PullSlideView calls that function during
  // its own render, where this observer doesn't track reads. Reading it here makes a new sortKey
  // redraw the bar and with it the rows.
  const { sortKey } = store;
  return (
    <View style={styles.bar}>
      {props.hideSmart ? (
        <View />
      ) : (
        <Pressable
          role="button"
          aria-expanded={isSorting}
          style={styles.button}
          onPress={toggleSheet}
        >
          <Text style={styles.text}>{store.sortTitle}</Text>
          <Icon name={isSorting ? "up" : "down"} size={14} />
        </Pressable>
      )}
      <Pressable role="button" style={styles.button} onPress={openPanel}>
        <Text style={styles.text}>{filterTitle}</Text>
        <Icon name="filter" size={14} />
      </Pressable>
      <PullSlideView
        ref={sheet}
        duration={0}
        contentViewHeight={SORT_ROW * store.sortItems.length}
        dismissCallBack={() => setSorting(false)}
        renderContentView={() => (
          <View role="radiogroup" aria-label="排序">
            {store.sortItems.map((item) => (
              <Pressable
                key={item.key}
                role="radio"
                aria-checked={item.key === sortKey}
                style={styles.sortRow}
                onPress={() => sortBy(item)}
              >
                <Text style={[styles.text, item.key === sortKey && { color: accent }]}>
                  {item.title}
                </Text>
              </Pressable>
            ))}
          </View>
        )}
      />
      <SlideFilter
        ref={panel}
        tabState={store.tabState}
        dataSource={store.filterItems}
        onValueChanged={props.setFilter}
      />
    </View>
  );
});

/**
 * The zIndex lifts the sheet, which hangs below the bar, over the list that follows. With
 * space-between, the empty View that replaces a hidden sort button keeps the filter button on the
 * right.
 */
const styles = StyleSheet.create({
  bar: { zIndex: 1, flexDirection: "row", justifyContent: "space-between" },
  button: {
    height: theme.touch,
    paddingHorizontal: 16,
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
  },
  text: { fontSize: 14, color: colors.fontLabel },
  sortRow: { height: SORT_ROW, paddingHorizontal: 16, justifyContent: "center" },
});
