import { useCallback } from "react";
import { OptionPage } from "../select/OptionPage";
import type { FilterOption, OptionValue } from "../select/option";
import { useFilterHistory } from "./filterHistory";
import { OptionPageHeader } from "./OptionPageHeader";

/** One question of a drawer, with its options. The screen owns it. */
export interface IFilterItem {
  title: string;
  /** "cityId" shows a grid in letter sections with the recent cities. */
  key: string;
  datas?: FilterOption[];
  /** The current choice, in either form. */
  result?: { codeValue?: OptionValue; codeName?: string; key?: OptionValue; name?: string };
  showSearch?: boolean;
  showClear?: boolean;
  showGrid?: boolean;
}

interface FilterViewProps {
  item: IFilterItem;
  items: FilterOption[];
  width?: number;
  itemSelectedHandler: (option: FilterOption, index: number) => void;
  /** Closes the drawer around the page. */
  backParent: () => void;
}

const NO_OPTION: FilterOption = { codeName: "", codeValue: "" };
const CITY_SEARCH_DELAY_MS = 300;

/** The option page of a drawer: one question, answered by one tap. */
export function FilterView({
  item,
  items,
  width,
  itemSelectedHandler,
  backParent,
}: FilterViewProps) {
  const isCity = item.key === "cityId";
  const isGrid = isCity || item.showGrid === true;
  const history = useFilterHistory(isCity ? item.key : "");
  const current = item.result?.key ?? item.result?.codeValue;

  const pick = useCallback(
    (option: FilterOption, index: number) => {
      itemSelectedHandler(option, index);
      backParent();
    },
    [itemSelectedHandler, backParent],
  );
  const isChosen = useCallback(
    (option: FilterOption) =>
      option.isSelect === true || (current !== "" && option.codeValue === current),
    [current],
  );
  return (
    <>
      <OptionPageHeader
        title={item.title}
        onBack={backParent}
        onClear={item.showClear ? () => pick(NO_OPTION, -1) : undefined}
      />
      <OptionPage
        options={items}
        grid={isGrid}
        grouping={isCity ? "letter" : undefined}
        history={history}
        isChosen={isChosen}
        onPick={pick}
        width={width}
        search={
          item.showSearch
            ? {
                placeholder: `请输入${item.title}搜索`,
                delay: isCity ? CITY_SEARCH_DELAY_MS : 0,
              }
            : undefined
        }
      />
    </>
  );
}
