/*
 * Turns the loaded settings into table rows, filtered by name. A row keeps all fields of its
 * config, so its staffId is at hand when editing starts; a missing name counts as empty and
 * matches only an empty search.
 */
import type { Columns, RowMarks } from "@/component/table/types";
import type { PatrolConfig } from "./api";

/**
 * The marketName field has one name for each market, or "-" where there are none.
 */
export type PatrolRow = PatrolConfig & RowMarks & { marketName: string[] | "-" };

export const tableHeaderData: Columns<PatrolRow> = [
  { label: "业务员", key: "staffName" },
  { label: "每周指标", key: "targetNum" },
  { label: "目标市场", key: "marketName" },
  { label: "", key: "edit" },
];

/** The salespeople whose names contain `searched`, as the table shows them. */
export const patrolRows = (configs: PatrolConfig[], searched: string): PatrolRow[] =>
  configs
    .filter(({ staffName = "" }) => staffName.includes(searched))
    .map((config) => ({
      ...config,
      marketName:
        config.marketList.length > 0 ? config.marketList.map(({ marketName }) => marketName) : "-",
      enablePressKeys: ["edit"],
      editText: "编辑",
      bgColor: "#fff",
    }));
