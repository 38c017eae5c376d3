/*
 * Shows the current choice as a line and, on a press, loads the options and opens a wheel for them
 * in a bottom popup. The panel tracks the turning wheels in its own state, so the form hears
 * nothing until OK is pressed. Then the chosen codes are translated into names, and both are
 * reported together. Cancel only dismisses the popup.
 */
import { useRef, useState } from "react";
import { useWindowDimensions } from "react-native";
import { type DictEntry, getCodeName } from "@/core/list/dictionary";
import { colors } from "@/core/look/colors";
import { Popup, type PopupHandle, PopupType } from "../../overlay/Popup";
import type { FilterOption } from "../../select/option";
import { pickerOptions, sessionFormSources } from "../formOptions";
import type { FormRowProps, FormSourcesProp } from "../types";
import { useRowTap } from "../useRowTap";
import { cascade } from "../wheel/cascade";
import { PanelHeader } from "../wheel/PanelHeader";
import { Wheel, WheelColumn } from "../wheel/WheelColumn";
import { SelectorLine } from "./SelectorLine";

/**
 * Codes from the outermost level inwards, one for each wheel.
 */
type Path = (string | number)[];

/** A choice of one or two levels, such as a province and its city, from a wheel. */
export function PickerEditor({
  sources = sessionFormSources,
  ...row
}: FormRowProps & FormSourcesProp) {
  const { item, value, valueId, callBack } = row;
  // Two levels report arrays of codes and names; a row with one level reports a bare code and a
  // bare name.
  const levels = item.cols ?? 2;
  const popup = useRef<PopupHandle>(null);
  const { width } = useWindowDimensions();
  const [pickerList, setPickerList] = useState<FilterOption[]>([]);
  // Stands in for the stored value while the row has none, so the wheel can reopen where the user
  // last confirmed.
  const [lastChoice, setLastChoice] = useState<Path>([]);
  const tap = useRowTap();

  // Names are looked up in the loaded options. If the path yields none, as with an empty list,
  // nothing is reported, but the popup still closes. With two levels, a path [1, 11] is reported
  // whole together with its two names.
  const choose = (path: Path) => {
    const names = getCodeName(pickerList as DictEntry[], path as [string | number]) ?? [];
    if (names.length > 0) {
      setLastChoice(path);
      if (levels > 1) callBack(item.key, path, names.slice(0, levels));
      else callBack(item.key, path[0], names[0]);
    }
    popup.current?.dismiss();
  };
  // A single code becomes a path of one, so 7 gives [7], while [1, 11] stays as it is. Only
  // undefined and the empty string count as no value; 0 is a real code.
  const present = valueId === undefined || valueId === "" ? lastChoice : [valueId].flat();

  return (
    <>
      <SelectorLine
        title={item.title}
        text={Array.isArray(value) ? value[1] : String(value ?? "")}
        placeholder={item.placeholder}
        arrowImage={item.arrowImage}
        onClick={() =>
          tap(
            () => pickerOptions(item, sources),
            (options) => {
              // The list is stored before the popup is shown, so the wheel gets the options of
              // this press.
              setPickerList(options);
              popup.current?.show();
            },
          )
        }
      />
      <Popup
        ref={popup}
        popupType={PopupType.BOTTOM}
        width={width}
        height={260}
        contentBackgroundColor={colors.bgWhite}
      >
        <WheelPanel
          title={item.title}
          options={pickerList}
          path={present}
          levels={levels}
          onCancel={() => popup.current?.dismiss()}
          onOk={choose}
        />
      </Popup>
    </>
  );
}

interface PanelProps {
  title?: string | undefined;
  options: FilterOption[];
  path: readonly unknown[];
  levels: number;
  onCancel: () => void;
  onOk: (path: Path) => void;
}

/** Begins at the row's choice each time it opens. */
function WheelPanel({ title, options, path, levels, onCancel, onOk }: PanelProps) {
  // The path is only the starting value: a later change of it doesn't move wheels that are already
  // mounted.
  const [turned, setTurned] = useState(path);
  const columns = cascade(options, turned, levels);
  // OK reports what the columns show, not the raw turned path. Turning a wheel also starts from
  // these values and drops the deeper ones: from [1, 11], moving the first wheel to 2 leaves [2],
  // and cascade works out the columns again.
  const shown = columns.map((column) => column.value);
  return (
    <>
      <PanelHeader left={{ text: "取消", onPress: onCancel }} onOk={() => onOk(shown)}>
        {title}
      </PanelHeader>
      <Wheel>
        {columns.map((column, level) => (
          <WheelColumn
            key={LEVEL_KEYS[level]}
            label={`${title ?? ""}${level + 1}`}
            options={column.options}
            value={column.value}
            onChange={(next) => setTurned([...shown.slice(0, level), next])}
          />
        ))}
      </Wheel>
    </>
  );
}

/**
 * Keys go by position, so a column stays mounted when its options change. There are keys for three
 * levels.
 */
const LEVEL_KEYS = ["first", "second", "third"];
