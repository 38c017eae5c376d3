/*
 * Draws an item's options as chips and reports the new list of choices when a tap changes it. The
 * parent holds the choices: `chosenIndex` decides which chips are marked, and `toggleChoice` works
 * out the list after a tap.
 */
import { Chip } from "../select/Chip";
import type { FilterOption } from "../select/option";
import { GridView } from "./GridView";
import { chosenIndex, toggleChoice } from "./gridChoice";
import { PANEL_WIDTH } from "./gridLayout";
import type { GridChoice, SlideFilterItem } from "./types";

interface SlideFilterGridItemProps {
  datas: FilterOption[];
  /** Allows several choices. */
  enableMutil?: boolean;
  defaultSelectedItems: GridChoice;
  onSelectChanged: (options: GridChoice) => void;
  item?: Pick<SlideFilterItem, "disableCancel">;
}

/** A filter item's options as a grid of three columns. */
export function SlideFilterGridItem(props: SlideFilterGridItemProps) {
  const { datas, enableMutil = false, defaultSelectedItems: chosen, item } = props;
  return (
    <GridView
      items={datas}
      numberOFCol={3}
      itemMargin={8}
      containerStyle={{ width: PANEL_WIDTH, padding: 15 }}
      itemStyle={{ height: 30 }}
      itemEnable={false}
      renderItem={(option) => (
        <Chip
          isCell
          text={option.codeName}
          chosen={chosenIndex(chosen, option, datas) >= 0}
          isMulti={enableMutil}
          onPress={() => {
            // The lists are compared by reference: if `toggleChoice` hands back the very list it
            // was given, nothing has changed and nothing is reported. An item with `disableCancel`
            // is passed on as `isFixed`.
            const next = toggleChoice(chosen, option, datas, {
              isMulti: enableMutil,
              isFixed: item?.disableCancel === true,
            });
            if (next !== chosen) props.onSelectChanged(next);
          }}
        />
      )}
    />
  );
}
