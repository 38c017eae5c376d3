/*
 * Shows the options of one filter item under a header, and reports a pick, or a clearing, before
 * going back to the item list. The item decides the form: a grid may have sections and a history,
 * while a plain list can be refreshed by pulling. Searching has two paths: city and industry
 * options are filtered by the page itself, while for other items the text goes to the panel
 * through `setFilterText`.
 */
import { useCallback } from "react";
import type { RefreshState } from "@/core/list/refreshState";
import { OptionPage } from "../select/OptionPage";
import type { FilterOption } from "../select/option";
import type { Grouping } from "../select/sections";
import { useFilterHistory } from "./filterHistory";
import { pageChoice } from "./filterValues";
import { PANEL_WIDTH } from "./gridLayout";
import { OptionPageHeader } from "./OptionPageHeader";
import type { SlideFilterItem } from "./types";

interface SlideFilterChildProps {
  item: SlideFilterItem;
  items: FilterOption[];
  refreshState: RefreshState;
  onHeaderRefresh: () => void;
  /** The panel's delayed search, for items that aren't searched by the page itself. */
  setFilterText: (text: string) => void;
  /** Without an option, the choice is cleared. */
  itemSelectedHandler: (option: FilterOption | undefined, position: number) => void;
  backParent: () => void;
}

const SEARCH_DELAY_MS = 300;

/**
 * The item's key is checked first, so a "cityId" item is grouped by letter whatever its
 * `dataSourceKey`. Undefined means no sections.
 */
function groupingOf({ key, dataSourceKey }: SlideFilterItem): Grouping | undefined {
  if (key === "cityId") return "letter";
  if (key === "industryId") return "industry";
  return dataSourceKey === "devType" ? "system" : undefined;
}

/** The filter panel's second page: the options of one item. */
export function SlideFilterChild(props: SlideFilterChildProps) {
  const { item, items, itemSelectedHandler, backParent, setFilterText } = props;
  // Hooks can't be called conditionally, so the history is read for lists too, but it is handed on
  // only for a grid.
  const history = useFilterHistory(item.key);
  const grouping = item.showGrid ? groupingOf(item) : undefined;
  // Decides who searches: if true, `onSearch` is left out below and `setFilterText` is never
  // called.
  const isLettersProps = item.key === "cityId" || item.key === "industryId";
  const activeGridKey = pageChoice(item)?.key;

  // The choice is handed over before the page closes. "清除" takes the same path with no option and
  // position -1.
  const pick = useCallback(
    (option: FilterOption | undefined, position: number) => {
      itemSelectedHandler(option, position);
      backParent();
    },
    [itemSelectedHandler, backParent],
  );
  // An option counts as chosen if it carries the mark itself or if its value equals the item's
  // current choice. The callback changes only with that choice.
  const isChosen = useCallback(
    (option: FilterOption) => option.isSelect === true || option.codeValue === activeGridKey,
    [activeGridKey],
  );
  return (
    <>
      <OptionPageHeader
        title={item.title}
        onBack={backParent}
        onClear={() => pick(undefined, -1)}
      />
      <OptionPage
        options={items}
        grid={item.showGrid === true}
        grouping={grouping}
        history={item.showGrid ? history : undefined}
        isChosen={isChosen}
        onPick={pick}
        width={PANEL_WIDTH}
        rowHeight={40}
        search={
          item.showSearch
            ? {
                placeholder: `请输入${item.title}搜索`,
                delay: SEARCH_DELAY_MS,
                ...(!isLettersProps && { onSearch: setFilterText }),
              }
            : undefined
        }
        refreshState={props.refreshState}
        onHeaderRefresh={item.showGrid ? undefined : props.onHeaderRefresh}
      />
    </>
  );
}
