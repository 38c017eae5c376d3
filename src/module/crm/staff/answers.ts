import type { Envelope } from "@/core/http/jxFetch";
import { requirePage } from "@/core/list/pageAnswer";
import { asId, asNumber, asRecord, asText, type Check, withDefault } from "@/core/reading/answer";

/** A missing text is empty and a missing count 0: both are written into other texts. */
export const asWords = withDefault(asText, "");
export const asCount = withDefault(asNumber, 0);

/** Reads the data of an answer; one that isn't a success fails, and is never read as empty. */
export const reading =
  <Data>(read: Check<Data>) =>
  (answer: Envelope) => ({ code: 0, data: read(requirePage(answer).data) });

/** The `filterData` with which a screen is opened. */
export const readStaffPreset = asRecord({
  depId: asId,
  depName: asText,
  staffId: asId,
  staffName: asText,
});
