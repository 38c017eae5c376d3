/*
 * Reads an answer into table rows in which the name is the pressable cell and a missing or zero
 * target shows as "/".
 */
import { asFlag, asId, asPage, asText } from "@/core/reading/answer";
import { FIGURES } from "../comparison";

const readPage = asPage({ ...FIGURES, depId: asId, depName: asText, isNext: asFlag });

export const readDepartmentRows = (data: unknown) =>
  readPage(data).rows.map((row) => ({
    ...row,
    enablePressKeys: ["depName"],
    targetFormat: row.target || "/",
  }));

export type DepartmentRow = ReturnType<typeof readDepartmentRows>[number];
