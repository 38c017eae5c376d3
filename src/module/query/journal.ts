import { randomUUID } from "@/core/platform/random";
import type { DeviceStorage } from "@/core/platform/types";
import { isRecord } from "@/core/reading/answer";
import { asStored, JOURNAL_LIMIT, openJournal } from "@/core/storage/journal";
import { sha256Hex } from "@/core/text/sha256";
import {
  EXPORT_FORMATS,
  type ExportFormat,
  isFinished,
  LONGEST_REFERENCE,
  QUERY_STATES,
  type QueryResult,
  type QueryState,
  type ReportCommand,
} from "./protocol";

export type JournalStorage = Pick<DeviceStorage, "getItem" | "setItem">;

/** Hashes and intents are computed from its JSON, so the fields must keep this order. */
export type Order =
  | { operation: "ask"; text: string; conversationRef?: string }
  | { operation: ReportCommand; resourceRef: string; parameters?: { format?: ExportFormat } };

export type QueryRequest = { contextRef: string } & Order;
type QueryInput = QueryRequest & { requestId: string };

export interface QueryRecord {
  schemaVersion: 1;
  ownerKey: string;
  createdAt: string;
  input: QueryInput;
  inputHash: string;
  state: QueryState;
  requestRef?: string;
}

/** This many records are shown again on the next visit. */
const RECENT = 30;
const SAME_FOR_MS = 3_600_000;

export const newRequestId = () => randomUUID().replaceAll("-", "").toLowerCase();

const isTextUpTo = (value: unknown, longest = LONGEST_REFERENCE): value is string =>
  typeof value === "string" && value !== "" && value.length <= longest;

const isExportChoice = (parameters: unknown) =>
  isRecord(parameters) &&
  Object.keys(parameters).every((name) => name === "format") &&
  (parameters.format === undefined || EXPORT_FORMATS.some((one) => one === parameters.format));

function isInput(input: unknown): input is QueryInput {
  if (!isRecord(input)) return false;
  const { requestId, operation, text, conversationRef, resourceRef, parameters } = input;
  if (!isTextUpTo(input.contextRef)) return false;
  if (typeof requestId !== "string" || !/^[\da-f]{32}$/.test(requestId)) return false;
  if (operation === "ask") {
    return (
      isTextUpTo(text, 16000) &&
      (conversationRef === undefined || isTextUpTo(conversationRef)) &&
      resourceRef === undefined &&
      parameters === undefined
    );
  }
  return (
    (operation === "report.query" || operation === "report.export") &&
    isTextUpTo(resourceRef) &&
    text === undefined &&
    conversationRef === undefined &&
    (parameters === undefined || (operation === "report.export" && isExportChoice(parameters)))
  );
}

/** A request that is repeated later asks for the figures of its own time. */
export const isRecent = ({ createdAt }: QueryRecord): boolean =>
  // The phone's clock may have been set back meanwhile.
  Math.abs(Date.now() - Date.parse(createdAt)) < SAME_FOR_MS;

const hashOf = (input: QueryInput) => sha256Hex(JSON.stringify(input));
const intentOf = ({ requestId: _, ...request }: QueryInput) => JSON.stringify(request);

const isRecordOf = (ownerKey: string, stored: unknown) =>
  isRecord(stored) &&
  stored.schemaVersion === 1 &&
  stored.ownerKey === ownerKey &&
  isInput(stored.input) &&
  typeof stored.createdAt === "string" &&
  !Number.isNaN(Date.parse(stored.createdAt)) &&
  stored.inputHash === hashOf(stored.input) &&
  QUERY_STATES.some((state) => state === stored.state) &&
  (stored.requestRef === undefined || isTextUpTo(stored.requestRef));

function checkRecords(ownerKey: string, records: QueryRecord[]): void {
  const areSound =
    records.every((one) => isRecordOf(ownerKey, one)) &&
    new Set(records.map(({ input }) => input.requestId)).size === records.length;
  if (!areSound) throw new Error("查询处理记录不完整，不能重新发送原请求");
}

/** Drops finished records that are too old to be shown again. */
const stillNeeded = (records: QueryRecord[]) =>
  records.filter(({ state }, index) => !isFinished(state) || index >= records.length - RECENT);

/**
 * One owner's questions, updates and exports. A request is written here before it is sent. If it is
 * repeated within an hour while its outcome is open, it gets the same record and isn't sent twice.
 * A damaged journal is never overwritten: it may hold the only trace of a request.
 */
export class QueryJournal {
  private readonly stored;

  constructor(
    private readonly ownerKey: string,
    storage: JournalStorage,
    private readonly createId = newRequestId,
  ) {
    if (!isTextUpTo(ownerKey, 512)) throw new Error("查询记录身份暂不可用");
    this.stored = openJournal<QueryRecord>(`@workphone/quillon-query/v1/${sha256Hex(ownerKey)}`, {
      storage,
      damaged(cause) {
        throw new Error("查询处理记录暂不可读取，请稍后再核实", { cause });
      },
      check: (records) => checkRecords(ownerKey, records),
    });
  }

  read(): Promise<QueryRecord[]> {
    return this.stored.read();
  }

  /** Oldest first. */
  recent(): Promise<QueryRecord[]> {
    return this.stored.step(async () => (await this.read()).slice(-RECENT));
  }

  pending(): Promise<QueryRecord[]> {
    return this.stored.step(async () =>
      (await this.read()).filter(({ state }) => !isFinished(state)),
    );
  }

  /** Only a fresh record may be sent; any other is settled by a status check. */
  prepare(request: QueryRequest): Promise<{ record: QueryRecord; fresh: boolean }> {
    return this.stored.step(async () => {
      const records = stillNeeded(await this.read());
      const input = asStored({ ...request, requestId: this.createId() });
      if (!isInput(input)) throw new Error("查询请求不完整，请重新进入");

      const intent = intentOf(input);
      const open = records.find(
        (one) => !isFinished(one.state) && isRecent(one) && intentOf(one.input) === intent,
      );
      if (open) return { record: open, fresh: false };

      if (records.length >= JOURNAL_LIMIT) throw new Error("查询处理记录已满，请先核实未完成请求");
      if (records.some((one) => one.input.requestId === input.requestId)) {
        throw new Error("查询标识重复，未发送请求");
      }
      const record: QueryRecord = {
        schemaVersion: 1,
        ownerKey: this.ownerKey,
        createdAt: new Date().toISOString(),
        input,
        inputHash: hashOf(input),
        state: "unknown",
      };
      await this.stored.write([...records, record]);
      return { record, fresh: true };
    });
  }

  receipt(
    record: QueryRecord,
    result: Pick<QueryResult, "state" | "requestRef">,
  ): Promise<QueryRecord> {
    return this.stored.step(async () => {
      const records = await this.read();
      const found = records.find(({ input }) => input.requestId === record.input.requestId);
      if (found?.inputHash !== record.inputHash || record.ownerKey !== this.ownerKey) {
        throw new Error("原查询处理记录无法匹配");
      }
      // If it were reopened, a question that the server has forgotten could never be asked again.
      const wouldReopen = isFinished(found.state) && !isFinished(result.state);
      const state = wouldReopen ? found.state : result.state;
      const requestRef = result.requestRef ?? found.requestRef;
      if (state === found.state && requestRef === found.requestRef) return found;

      const settled = asStored({ ...found, state, requestRef });
      await this.stored.write(records.map((one) => (one === found ? settled : one)));
      return settled;
    });
  }
}
