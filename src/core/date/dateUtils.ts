import { compareUtils } from "./compare";
import { durationUtils } from "./durations";
import { formatUtils } from "./format";
import { labelUtils } from "./labels";
import { nowUtils } from "./now";
import { periodUtils } from "./periods";

export { kDayFormatter, kDayFormatterHm } from "./dayjs";

/**
 * Dates as screens show and ask for them, by the phone's own clock and zone. The company's business
 * days are those of `businessDay.ts`.
 */
export const dateUtils = {
  ...nowUtils,
  ...formatUtils,
  ...labelUtils,
  ...periodUtils,
  ...compareUtils,
  ...durationUtils,
};
