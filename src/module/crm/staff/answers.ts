import { asId, asRecord, asText } from "@/core/reading/answer";

/** The `filterData` with which a screen is opened. */
export const readStaffPreset = asRecord({
  depId: asId,
  depName: asText,
  staffId: asId,
  staffName: asText,
});
