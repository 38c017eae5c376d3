/*
 * Reads staff rows from an unknown answer and marks the name as the pressable cell of each.
 */
import { asId, asPage, asText } from "@/core/reading/answer";
import { FIGURES } from "../comparison";

const readPage = asPage({ ...FIGURES, staffId: asId, staffName: asText });

export const readStaffRows = (data: unknown) =>
  readPage(data).rows.map((row) => ({ ...row, enablePressKeys: ["staffName"] }));

export type StaffRow = ReturnType<typeof readStaffRows>[number];
