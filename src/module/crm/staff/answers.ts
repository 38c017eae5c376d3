import type { Envelope } from "@/core/http/jxFetch";
import { requirePage } from "@/core/list/pageAnswer";
import { asId, asRecord, asText, type Check } from "@/core/reading/answer";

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
