import { type FilterOption, isSameCode } from "../../select/option";
import type { WheelOption } from "./WheelColumn";

type Value = string | number;

const NONE: WheelOption<Value> = { value: "", label: "" };

/**
 * The columns of a wheel whose options depend on the column before, each with its chosen value. A
 * value that no longer exists is replaced by the first; a level without options shows an empty row.
 */
export function cascade(
  options: FilterOption[],
  path: readonly unknown[],
  levels: number,
): { options: WheelOption<Value>[]; value: Value }[] {
  if (levels === 0) return [];
  const chosen = options.find(({ codeValue }) => isSameCode(codeValue, path[0])) ?? options[0];
  const column = options.map(({ codeName, codeValue }) => ({
    value: codeValue as Value,
    label: codeName,
  }));
  return [
    { options: column.length > 0 ? column : [NONE], value: (chosen?.codeValue ?? "") as Value },
    ...cascade(chosen?.items ?? [], path.slice(1), levels - 1),
  ];
}
