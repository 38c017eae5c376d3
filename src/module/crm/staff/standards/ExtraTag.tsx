/*
 * Adds the 新 tag beside the name of new staff in a table. `getProcessedHeaders` copies every
 * column and gives the one keyed `staffName` an extra renderer, which draws the tag only for rows
 * with `isNewStaff` set. The columns passed in are left unchanged.
 */
import { StyleSheet } from "react-native";
import { Text } from "@/component/Text";
import type { Columns } from "@/component/table/types";
import type { UnreachedRow } from "./unreached";

enum ETagType {
  NEW = "new",
  REVIEW = "review",
}

const TAG_COLORS = { [ETagType.NEW]: "#FF4D4D", [ETagType.REVIEW]: "#1DADF5" };

function ExtraTag({ row }: { row: UnreachedRow }) {
  const color = TAG_COLORS[ETagType.NEW];
  return row.isNewStaff ? (
    <Text style={[styles.tag, { color, borderColor: color }]}>新</Text>
  ) : null;
}

/** The columns with the tag of new staff beside the name. */
export const getProcessedHeaders = (columns: Columns): Columns<UnreachedRow> =>
  columns.map((column) =>
    column.key === "staffName"
      ? { ...column, renderCellExtra: (row: UnreachedRow) => <ExtraTag row={row} /> }
      : { ...column },
  );

const styles = StyleSheet.create({
  tag: { marginLeft: 3, paddingHorizontal: 2, borderWidth: 1, borderRadius: 3, fontSize: 9 },
});
