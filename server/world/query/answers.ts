/*
 * Answers a fixed set of typed questions and turns report versions into files. A question is
 * looked up by its text in a map of functions, and the one found computes its reply from the world
 * and the employee's desk; a miss lists the questions that are known. Files are put on the desk by
 * `keepFile`, and the reply carries their references instead of the bytes.
 */
import type { Fields } from "../../call";
import { textPdf } from "../../samples/pdf";
import { tableXlsx, XLSX_TYPE } from "../../samples/xlsx";
import type { World } from "../world";
import { keepFile, type QueryDesk, type ReportVersion } from "./desk";
import { ordersInScope, ranked, yuan } from "./figures";
import { MONTH_SALES, REGION_SALES, SALES_TREND } from "./sampleReports";

type Answer = (world: World, desk: QueryDesk) => Fields;

/** Today's figures in the form of a saved report; the saved report itself isn't changed. */
const withReport =
  (title: string): Answer =>
  (world, { reports, staffId }) => {
    const report = reports.find((one) => one.title === title);
    // A desk without a report of this title still gets the text, with the bundle and the reference
    // undefined.
    const bundle = report?.make(world, ordersInScope(world, staffId)).bundle;
    return { text: `以下是**${title}**。`, data: { bundle }, reportRef: report?.resourceRef };
  };

const bestCustomers: Answer = (world, desk) => {
  const customers = ranked(ordersInScope(world, desk.staffId), ({ name }) => name);
  const header = ["客户", "订单数", "累计金额"];
  const all = customers.map(({ name, orders, amount }) => [name, orders.length, amount]);
  const file = keepFile(desk, "客户购买排行.xlsx", XLSX_TYPE, tableXlsx([header, ...all]));
  const table = [
    header,
    header.map(() => "---"),
    ...customers.slice(0, 5).map(({ name, orders, amount }) => [name, orders.length, yuan(amount)]),
  ];
  const text = [
    "### 累计购买最多的客户",
    table.map((cells) => `| ${cells.join(" | ")} |`).join("\n"),
    `全部 ${customers.length} 位客户见[完整排行](wp-resource:${file.resourceRef})。`,
  ].join("\n\n");
  return { text, resources: [file] };
};

const ANSWERS = new Map<string, Answer>([
  [`查询${MONTH_SALES}`, withReport(MONTH_SALES)],
  [`查询${SALES_TREND}`, withReport(SALES_TREND)],
  [`查询${REGION_SALES}`, withReport(REGION_SALES)],
  ["哪些客户买得最多", bestCustomers],
]);

const SAMPLE_QUESTIONS = [...ANSWERS.keys()];

export function answerTo(world: World, desk: QueryDesk, question: string): Fields {
  // One closing mark is dropped, so "哪些客户买得最多？" is found, but not the same question with two marks
  // or a space after it.
  const answer = ANSWERS.get(question.replace(/[。？?]$/, ""));
  const known = SAMPLE_QUESTIONS.map((one) => `- ${one}`).join("\n");
  return answer?.(world, desk) ?? { text: `本地示例服务只能回答以下问题：\n\n${known}` };
}

/**
 * The rows were fixed when the version was sealed, so an export repeats the figures of that time,
 * not today's.
 */
export function exportOf(desk: QueryDesk, title: string, { rows }: ReportVersion, format: string) {
  const name = `${title}.${format}`;
  if (format === "xlsx") return keepFile(desk, name, XLSX_TYPE, tableXlsx(rows));
  const lines = rows.map((cells) => cells.join("    "));
  return keepFile(desk, name, "application/pdf", textPdf([title, ...lines]));
}
