/*
 * Defines what the app and the query server say to each other: the operations, the states of a
 * request, and the checks that turn unknown answers into typed values. The types are derived from
 * the checks and constant lists, so a field or name is added in one place. A request's answer goes
 * through `checkResult`, a plain read through `checkReadAnswer`, and the rows of lists through
 * `readItems` and `readVersions`.
 */
import {
  asRecord,
  asRows,
  asText,
  type Check,
  type Checked,
  isPositiveWhole,
  isRecord,
  isTrimmedText,
  list,
  map,
  maybe,
  oneOf,
  optional,
  record,
  rule,
  text,
  where,
  withDefault,
} from "@/core/reading/answer";

/**
 * `code` is for the program to tell failures apart; `message` is a text for the employee, with a
 * general one as default.
 */
export class QuillonQueryError extends Error {
  constructor(
    readonly code: string,
    message = "查数暂不可用，请稍后再核实",
  ) {
    super(message);
    this.name = "QuillonQueryError";
  }
}

export const QUERY_OPERATIONS = [
  "report.capabilities",
  "report.list",
  "report.get",
  "report.history",
  "report.current_bundle",
  "report.query_state",
  "report.query",
  "report.export",
  "album.context",
  "album.list",
  "album.get",
] as const;

export type QueryOperation = (typeof QUERY_OPERATIONS)[number];
export type Capability = QueryOperation | "ask";
/** The operations that have an effect on the server. All others only read. */
export type ReportCommand = "report.query" | "report.export";
export type ReadOperation = Exclude<QueryOperation, ReportCommand>;

export const EXPORT_FORMATS = ["xlsx", "pdf"] as const;
export type ExportFormat = (typeof EXPORT_FORMATS)[number];

/**
 * "unknown" is neither finished nor under way. The journal gives it to a request that is recorded
 * but not yet answered, and counts it as open.
 */
export const QUERY_STATES = ["accepted", "running", "succeeded", "failed", "unknown"] as const;
export type QueryState = (typeof QUERY_STATES)[number];

export const isFinished = (state: QueryState) => state === "succeeded" || state === "failed";
export const isUnderWay = (state: QueryState) => state === "accepted" || state === "running";

export const LONGEST_REFERENCE = 32768;

export const nonempty = (value: unknown, longest = LONGEST_REFERENCE): value is string =>
  isTrimmedText(value, longest);

/**
 * Without `longest`, undefined is passed on and `nonempty` applies its own default.
 */
const reference = (longest?: number) => rule((value) => nonempty(value, longest));

/** Stricter than `optional`: null counts as a value, and has to pass the check. */
export const absentOr =
  <T>(check: Check<T>): Check<T | undefined> =>
  (value) =>
    value === undefined ? undefined : check(value);

const textOrEmpty = withDefault(maybe(text), "");

/**
 * Names that this app doesn't know are filtered out of a context's capabilities: ["ask",
 * "report.new"] becomes ["ask"]. A server can thus offer more without making the whole context
 * unreadable.
 */
const isCapability = (name: string): name is Capability =>
  name === "ask" || QUERY_OPERATIONS.some((operation) => operation === name);

export const checkContext = record({
  contextRef: reference(),
  assistantMode: text,
  scope: record({
    enterpriseName: textOrEmpty,
    accountSetName: textOrEmpty,
    staffName: textOrEmpty,
  }),
  capabilities: map(list(text), (names) => names.filter(isCapability)),
  exportFormats: list(oneOf(EXPORT_FORMATS)),
  unavailableReason: maybe(text),
});
export type QueryContext = Checked<typeof checkContext>;

const resultFile = record({
  resourceRef: reference(),
  fileName: reference(256),
  mimeType: reference(128),
  sizeBytes: rule(isPositiveWhole),
});
export type ResultFile = Checked<typeof resultFile>;

/**
 * Absent files become an empty list, so readers needn't test for undefined. 30 files pass; 31 fail
 * the check.
 */
const resultFiles = map(
  absentOr(where(list(resultFile), (files) => files.length <= 30)),
  (files) => files ?? [],
);

/**
 * Split from `outcome` because these fields are read in every state, the others only after
 * success.
 */
const progress = record({ state: oneOf(QUERY_STATES), requestRef: absentOr(reference()) });
const outcome = record({
  /** Markdown. */
  text: absentOr(text),
  data: optional(rule(isRecord)),
  resources: resultFiles,
  reportRef: absentOr(reference()),
});
export type QueryResult = Checked<typeof progress> & Checked<typeof outcome>;

/**
 * The state is checked first, as it decides whether the outcome is read at all. For a request that
 * is running or has failed, any text or files in the answer are ignored and `resources` is empty.
 */
export function checkResult(value: unknown): QueryResult {
  const known = progress(value);
  return { ...known, ...(known.state === "succeeded" ? outcome(value) : { resources: [] }) };
}

/**
 * `data` is required here, while in the outcome of a request it may be missing.
 */
export const checkReadAnswer = record({ data: rule(isRecord), resources: resultFiles });
export type ReadAnswer = Checked<typeof checkReadAnswer>;

const titled = { title: maybe(text), name: maybe(text) };

/** Saved reports and albums, as their lists name them. */
export const readItems = asRows({ resourceRef: text, ...titled });
export type Item = Checked<typeof readItems>[number];

export const readVersions = asRows({
  resourceRef: text,
  version_no: asText,
  sealed_at: maybe(text),
});
export type Version = Checked<typeof readVersions>[number];

/**
 * The title wins over the name, and an item with neither is called "报告".
 */
export function itemTitle(item: unknown): string {
  const { title, name } = asRecord(titled)(item);
  return title ?? name ?? "报告";
}

/** The error code in a refusal's envelope, or in the `data` of one. */
export const errorCodeIn = (fields: unknown): string | undefined =>
  (isRecord(fields) && maybe(text)(fields.errorCode)) || undefined;
