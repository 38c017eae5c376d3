/*
 * Lays out a customer's figures as a two-column grid of labelled fields. LINES decides the order,
 * the label and how each value is shown; the component drops the lines whose field is missing and
 * then adds the owner.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";
import { toPercentage } from "@/core/numbers/percent";
import { levelMap, owingGoodsMap, receiptActiveLevelMap } from "@/session/enums/formalCustomer";
import type { CustomerRow } from "../list/rows";
import { deviceShare, Field } from "../widgets/cardParts";

type Line = [field: keyof CustomerRow, label: string, value: (row: CustomerRow) => ReactNode];

/**
 * A missing code is looked up as -1, and a code without a name is shown as "-".
 */
const named = (names: Record<number, string>, code: number | null | undefined) =>
  names[code ?? -1] ?? "-";

/**
 * The first entry of each line is the field whose presence decides whether the line appears, so it
 * must be the one that its value function depends on.
 */
const LINES: Line[] = [
  ["revenueLevel", "等级", (row) => named(levelMap, row.revenueLevel)],
  [
    "receiptActiveLevel",
    "小票活跃级别",
    (row) => named(receiptActiveLevelMap, row.receiptActiveLevel),
  ],
  ["deviceNum", "30天活跃设备数", deviceShare],
  [
    "supplierLevel",
    "供应商",
    (row) => (
      <Text>
        {named(levelMap, row.supplierLevel)}（
        <Text style={styles.company}>{toPercentage(row.companySupplierRatio)}</Text>{" "}
        <Text style={styles.electron}>{toPercentage(row.electronSupplierRatio)}</Text>）
      </Text>
    ),
  ],
  ["clerkNum", "店员数", (row) => row.clerkNum],
  ["owingGoods", "欠货模式", (row) => named(owingGoodsMap, row.owingGoods)],
];

/** A customer's figures, as far as the server has sent them, and its owner. */
export function ReceiptInfo({ data }: { data: CustomerRow }) {
  // `in` tests for the key, not the value: a `revenueLevel` of null still gets its line, reading
  // "-", while a row without that key has no such line.
  return (
    <View style={styles.grid}>
      {LINES.filter(([field]) => field in data).map(([field, label, value]) => (
        <Field key={field} label={label} style={styles.half}>
          {value(data)}
        </Field>
      ))}
      <Field label="归属人" style={styles.half}>
        {data.belongStaffName}
      </Field>
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: "row", flexWrap: "wrap" },
  half: { width: "50%" },
  company: { color: colors.clientRed },
  electron: { color: colors.clientBlue },
});
