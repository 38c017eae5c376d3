/*
 * Wraps a right-hand `Popup` that its owner opens and closes through a ref, not through a prop.
 * Without children it shows a `FilterView` for `item` and passes a chosen option on to `onChanged`
 * together with that item.
 */
import { type ReactNode, type Ref, useCallback, useImperativeHandle, useRef } from "react";
import { colors } from "@/core/look/colors";
import { Popup, type PopupHandle, PopupType } from "../overlay/Popup";
import type { FilterOption } from "../select/option";
import { FilterView, type IFilterItem } from "./FilterView";

export interface DrawerHandle {
  show(): void;
  dismiss(): void;
}

interface DrawerViewProps {
  item?: IFilterItem;
  /** For "清除", the option's name and value are "". */
  onChanged?: (item: IFilterItem, option: FilterOption) => void;
  width?: number;
  /** Shown instead of the item's options. */
  children?: ReactNode;
  ref?: Ref<DrawerHandle>;
}

/**
 * Created once, outside the component, so that a missing item or list keeps the same identity
 * between renders and `select` isn't rebuilt for it.
 */
const NO_ITEM: IFilterItem = { title: "", key: "" };
const NO_OPTIONS: FilterOption[] = [];

/** A panel from the right edge that asks one question, or holds the screen's own content. */
export function DrawerView({
  item = NO_ITEM,
  onChanged,
  width = 320,
  children,
  ref,
}: DrawerViewProps) {
  const popup = useRef<PopupHandle>(null);
  // Reads the ref when called, so it can stay the same function for good; before the popup is
  // mounted it does nothing.
  const dismiss = useCallback(() => popup.current?.dismiss(), []);
  useImperativeHandle(ref, () => ({ show: () => popup.current?.show(), dismiss }), [dismiss]);
  // Only reports the option; it doesn't close the drawer.
  const select = useCallback(
    (option: FilterOption) => onChanged?.(item, option),
    [onChanged, item],
  );
  return (
    <Popup
      ref={popup}
      popupType={PopupType.RIGHT}
      width={width}
      contentBackgroundColor={colors.bgWhite}
    >
      {children ?? (
        <FilterView
          item={item}
          items={item.datas ?? NO_OPTIONS}
          width={width}
          itemSelectedHandler={select}
          backParent={dismiss}
        />
      )}
    </Popup>
  );
}
