/*
 * Draws a selector line and decides by the row's type what a press does: an action sheet, a search
 * page, a dictionary page, a popup panel or the screen's own action. Options are loaded on the
 * press, not on rendering. Whichever way is taken, except for the custom action, the answer
 * reaches the form through the row's callBack with the row's key.
 */
import { useRef, useState } from "react";
import { DICT_DATA_SELECT_VIEW, SEARCH_LIST_VIEW } from "@/core/navigation/routeNames";
import { showActionSheetWithOptions } from "../../overlay/ActionSheet";
import type { PopupHandle } from "../../overlay/Popup";
import { openForAnswer } from "../../select/openForAnswer";
import type { FilterOption } from "../../select/option";
import { businessTypes, dictOptions, popOptions, sessionFormSources } from "../formOptions";
import { type FormRowProps, type FormSourcesProp, ListItemTypes } from "../types";
import { useRowTap } from "../useRowTap";
import { ChoicePanel } from "./ChoicePanel";
import { SelectorLine } from "./SelectorLine";

const { listItemTypePop, listItemTypePush, listItemTypeDict, listItemTypePopup } = ListItemTypes;

/** Rows that open a sheet, a page or a panel, or call the screen's own action. */
export function SelectorEditor({
  sources = sessionFormSources,
  ...row
}: FormRowProps & FormSourcesProp) {
  const { item, value, valueId, callBack } = row;
  const panel = useRef<PopupHandle>(null);
  // Filled by a press on the bizTypeId row, just before that row's action runs.
  const [panelOptions, setPanelOptions] = useState<FilterOption[]>([]);
  const tap = useRowTap();

  // The code is what gets stored and the name is what gets shown, in the order that callBack
  // expects.
  const report = ({ codeValue, codeName }: FilterOption) => callBack(item.key, codeValue, codeName);

  // A type without an entry does nothing when pressed, and neither does a custom row whose screen
  // passes no action.
  const open: Partial<Record<ListItemTypes, () => void>> = {
    [listItemTypePop]: () =>
      tap(
        () => popOptions(item, sources),
        (options) => {
          // An empty list opens no sheet, so the index that comes back refers to an existing
          // option.
          if (options.length === 0) return;
          showActionSheetWithOptions(
            { options: options.map(({ codeName }) => codeName) },
            (index) => report(options[index] as FilterOption),
          );
        },
      ),
    // The search page needs no options from here; callBack itself is handed over as its
    // onPressOneItem answer.
    [listItemTypePush]: () =>
      openForAnswer(SEARCH_LIST_VIEW, "onPressOneItem", { itemKey: item.key, item }, callBack),
    // The stored value goes into the loader, so the page receives options that are already marked.
    [listItemTypeDict]: () =>
      tap(
        () => dictOptions(item, valueId, sources),
        (dataSource) => {
          // The page is told whether several values may be chosen; a row that doesn't say allows
          // one.
          const { isMulti = false, title } = item;
          const params = { isMulti, title, dataSource, itemKey: item.key };
          openForAnswer(DICT_DATA_SELECT_VIEW, "onConfirm", params, callBack);
        },
      ),
    [listItemTypePopup]: () => panel.current?.show(),
    [ListItemTypes.listItemTypeCustom]: row.onCustomAction,
  };

  const press = () => {
    // A market can only be chosen after a city.
    if (item.key === "marketId" && !item.codename) return;
    // Every other row runs its type's action at once. For bizTypeId the business types are loaded
    // and stored first, so that a panel opened by the action has its options.
    if (item.key !== "bizTypeId") return open[item.type]?.();
    tap(
      () => businessTypes(sources),
      (options) => {
        setPanelOptions(options);
        open[item.type]?.();
      },
    );
  };

  return (
    <>
      <SelectorLine
        title={item.title}
        text={Array.isArray(value) ? value[1] : String(value ?? "")}
        placeholder={item.placeholder}
        arrowImage={item.arrowImage}
        disabled={item.disabled}
        onClick={press}
      />
      {item.type === listItemTypePopup && (
        <ChoicePanel
          ref={panel}
          title={item.title}
          options={panelOptions}
          chosen={valueId}
          onChoose={report}
        />
      )}
    </>
  );
}
