/*
 * Words the reason for a visit after a sale. The stages in `order_stages` are read and grouped,
 * and each group becomes two lines, with an empty line between groups. If the stages can't be
 * read, the task's stored reason is shown instead, without its postponement wording. The given
 * year decides which dates go without their year.
 */
import {
  filledText,
  list,
  maybe,
  oneOf,
  optional,
  record,
  text,
  where,
} from "@/core/reading/answer";
import type { CardFields } from "./cardFields";
import { currentShanghaiYear, dateLabel } from "./renkaDates";

/** What a visit after a sale is for, by the number of days since the sale. */
const DEFAULT_ACTIONS = {
  3: "询问是否收到货，核对有无差异",
  8: "了解销售情况，跟进调货或补单",
  14: "了解不动款，跟进返货",
};

const stage = record({
  sale_date: where(text, (date) => /^\d{4}-\d\d-\d\d$/.test(date)),
  sale_no: maybe(text),
  day: oneOf([3, 8, 14]),
  action: optional(filledText),
});
/**
 * One bad stage voids the whole list, and an empty list counts as unreadable too. Either way the
 * result is undefined, which sends `postSaleReason` to the old reason.
 */
const readStages = maybe(where(list(stage), ({ length }) => length > 0));

export const visitStages = (task: CardFields) =>
  readStages(task.bizData.order_stages)?.map(({ sale_date, sale_no, day, action }) => ({
    saleDate: sale_date,
    saleNo: sale_no,
    day,
    action: action ?? DEFAULT_ACTIONS[day],
  }));

type Stage = NonNullable<ReturnType<typeof visitStages>>[number];

/** The sales that today's visit is about, grouped by day and stage. */
export function postSaleReason(task: CardFields, year = currentShanghaiYear()): string {
  const stages = visitStages(task);
  if (!stages) return rewriteOldReason(task.taskReason, year);
  const groups = new Map<string, [Stage, ...Stage[]]>();
  for (const one of stages) {
    // The action already has its default filled in, so a stage that spells out the default joins
    // those that omit it. The map keeps the order in which groups first appear.
    const key = JSON.stringify([one.saleDate, one.day, one.action]);
    const earlier = groups.get(key);
    groups.set(key, earlier ? [...earlier, one] : [one]);
  }
  return Array.from(groups.values(), (group) => groupText(group, year)).join("\n\n");
}

function groupText(group: [Stage, ...Stage[]], year: number): string {
  const [{ saleDate, day, action }] = group;
  const numbers = group.flatMap(({ saleNo }) => saleNo?.trim() || []);
  // Two sales of which one is numbered give "001、1笔单号待核". A lone sale without a number gets no
  // such note.
  const missing = group.length - numbers.length;
  if (missing > 0 && group.length > 1) numbers.push(`${missing}笔单号待核`);
  const sales = `${dateLabel(saleDate, year)} 销售单 ${numbers.join("、")}`.trimEnd();
  return `${sales}\n第 ${day} 天 · ${action}`;
}

const MONTH_DAY = "\\d{1,2}月\\d{1,2}日";
const DATE = `(?:\\d{4}年)?${MONTH_DAY}`;
const POSTPONED = new RegExp(`^顺延 · 原应访日 ${DATE}$`);
const CAUGHT_UP = new RegExp(
  `^(${DATE}\\s*销售单[^（）]*（)原定${DATE}的第(3|8|14)天回访，今天补跟进）`,
);

/** Reasons from before `order_stages` mention postponements, which the employee needn't know. */
function rewriteOldReason(reason: string, year: number): string {
  // The lookahead drops the year only in front of a sale's date at the start of a line: for 2024,
  // "2024年5月3日 销售单" becomes "5月3日 销售单".
  const thisYear = new RegExp(`^${year}年(?=${MONTH_DAY}\\s*销售单)`);
  return reason
    .split(/\r?\n/)
    .filter((line) => !POSTPONED.test(line.trim()))
    .map((line) => line.replace(thisYear, "").replace(CAUGHT_UP, "$1第$2天回访）"))
    .join("\n");
}
