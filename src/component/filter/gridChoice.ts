import type { FilterOption } from "../select/option";
import type { GridChoice } from "./types";

/** Index of the option's last match among the chosen ones, or -1. */
export function chosenIndex(
  chosen: GridChoice,
  option: FilterOption,
  options: FilterOption[],
): number {
  const matches = (element: GridChoice[number]) => {
    const choice = typeof element === "number" ? options[element] : element;
    return typeof choice === "object" && choice.codeValue === option.codeValue;
  };
  for (let place = chosen.length - 1; place >= 0; place -= 1) {
    if (matches(chosen[place] as GridChoice[number])) return place;
  }
  return -1;
}

/** The new choice after a tap; the same list when nothing changes. */
export function toggleChoice(
  chosen: GridChoice,
  option: FilterOption,
  options: FilterOption[],
  rule: { isMulti: boolean; isFixed: boolean },
): GridChoice {
  const place = chosenIndex(chosen, option, options);
  if (place < 0) return rule.isMulti ? [...chosen, option] : [option];
  if (!rule.isMulti && rule.isFixed) return chosen;
  return chosen.filter((_, other) => other !== place);
}
