import { action, computed, makeObservable, observable, observableRef } from "mobx";
import type { Activation } from "./Activation";
import { isRecent, type Order, type QueryJournal, type QueryRecord } from "./journal";
import {
  type ExportFormat,
  isFinished,
  isUnderWay,
  type QueryResult,
  type ReportCommand,
} from "./protocol";
import type { SavedReports } from "./SavedReports";
import { normalizedQuestion, queryErrorText } from "./texts";

/** A change makes a new object, so that only this message's card re-renders. */
export interface Message {
  /** The request's id. */
  key: string;
  operation: Order["operation"];
  record: QueryRecord;
  result: QueryResult;
  question: string | undefined;
}

const RECHECK_MS = 2000;
const NOT_KNOWN: QueryResult = { state: "unknown", resources: [] };

/**
 * The questions, updates and exports of one activation. Each is recorded, then sent once; all that
 * is learnt about it later comes from status checks.
 */
export class Conversation {
  messages: Message[] = [];
  /** A request is being recorded, sent, or checked after sending it has failed. */
  sending = false;
  /** The request being sent. If a status check overtook it, the server would never run it. */
  keyOnItsWay: string | undefined = undefined;

  /** The newest requests in the journal's order. */
  private keys: string[] = [];
  private readonly timers = new Map<string, ReturnType<typeof setTimeout>>();
  private readonly checks = new Map<string, Promise<void>>();

  constructor(
    private readonly activation: Activation,
    private readonly journal: QueryJournal,
    private readonly saved: SavedReports,
  ) {
    makeObservable<this, "show" | "setSending" | "setOnItsWay">(this, {
      messages: observableRef,
      sending: observable,
      keyOnItsWay: observable,
      askBusy: computed,
      show: action,
      setSending: action,
      setOnItsWay: action,
    });
  }

  get askBusy(): boolean {
    const isAwaited = ({ operation, record, result }: Message) =>
      operation === "ask" && isUnderWay(result.state) && isRecent(record);
    return this.sending || this.messages.some(isAwaited);
  }

  /** Shows the newest requests of earlier visits, each once the server has reported its state. */
  async restore(): Promise<void> {
    const records = await this.journal.recent();
    this.keys = records.map(({ input }) => input.requestId);
    await Promise.all(records.map((record) => this.checkRecord(record, { notice: false })));
    const newest = this.messages.at(-1);
    if (newest && !this.activation.spotlight) this.activation.pointAt(`message ${newest.key}`);
  }

  /** Returns whether the question is in the journal. If not, the caller has the only copy. */
  async ask(typed: string): Promise<boolean> {
    if (!this.activation.can("ask") || this.askBusy) return false;
    let text: string;
    try {
      text = normalizedQuestion(typed);
    } catch (error) {
      this.activation.tell((error as Error).message);
      return false;
    }
    return this.submit({ operation: "ask", text, conversationRef: "default" });
  }

  async command(operation: ReportCommand, resourceRef: string, format: ExportFormat = "xlsx") {
    if (!this.activation.can(operation) || !resourceRef) return;
    if (operation === "report.query") await this.submit({ operation, resourceRef });
    else if (this.activation.context?.exportFormats.includes(format)) {
      await this.submit({ operation, resourceRef, parameters: { format } });
    }
  }

  check({ record, key }: Message): Promise<void> {
    this.activation.pointAt(`message ${key}`);
    return this.checkRecord(record, { notice: true });
  }

  dispose(): void {
    for (const timer of this.timers.values()) clearTimeout(timer);
    this.timers.clear();
  }

  private async submit(order: Order): Promise<boolean> {
    const { activation } = this;
    if (!activation.context || !activation.active || this.sending) return false;
    const request = { contextRef: activation.context.contextRef, ...order };
    this.setSending(true);
    activation.tell("");

    const prepared = await this.journal.prepare(request).catch(() => undefined);
    if (!prepared) activation.tell("查询处理记录未保存，未发送请求，请稍后再试");
    else if (activation.active) {
      const { record, fresh } = prepared;
      if (fresh) this.keys.push(record.input.requestId);
      this.show(record, NOT_KNOWN);
      activation.pointAt(`message ${record.input.requestId}`);
      await (fresh ? this.send(record) : this.checkRecord(record, { notice: true }));
    }
    this.setSending(false);
    return prepared !== undefined;
  }

  private async send(record: QueryRecord): Promise<void> {
    const { input } = record;
    this.setOnItsWay(input.requestId);
    const result = await this.activation
      .call((api, who, options) => {
        if (input.operation === "ask") return api.queryAsk(who, input, options);
        const { contextRef, requestId, operation, resourceRef, parameters } = input;
        const body = { contextRef, requestId, operation, resourceRef, parameters };
        return api.queryOperation(who, body, options);
      })
      .catch(() => undefined);
    this.setOnItsWay(undefined);

    // However the send failed, the request may have arrived.
    if (!result) return this.checkRecord(record, { notice: true });
    await this.settle(record, result).catch((error) => this.activation.tell(queryErrorText(error)));
  }

  /** Joins a check of the same request that is already running. */
  private async checkRecord(record: QueryRecord, { notice }: { notice: boolean }): Promise<void> {
    const { requestId, contextRef } = record.input;
    const { active, context } = this.activation;
    if (!active || contextRef !== context?.contextRef || requestId === this.keyOnItsWay) return;
    const check =
      this.checks.get(requestId) ??
      this.askStatus(record, notice).finally(() => this.checks.delete(requestId));
    this.checks.set(requestId, check);
    await check;
  }

  private async askStatus(record: QueryRecord, notice: boolean): Promise<void> {
    try {
      const result = await this.activation.call((api, who, options) =>
        api.queryStatus(who, record.input, record.requestRef, options),
      );
      await this.settle(record, result);
    } catch (error) {
      if (!this.activation.outlives(error) || !notice) return;
      this.show(record, NOT_KNOWN);
      this.activation.tell(queryErrorText(error), `message ${record.input.requestId}`);
    }
  }

  private async settle(record: QueryRecord, result: QueryResult): Promise<void> {
    const settled = await this.journal.receipt(record, result);
    const { activation } = this;
    const { input } = record;
    if (!activation.active) return;
    this.show(settled, result);
    this.schedule(settled, result);
    // Scroll there again: the answer is longer than the card was while it waited.
    if (isFinished(result.state)) activation.pointAtNews(`message ${input.requestId}`);
    if (input.operation === "report.query" && result.state === "succeeded") {
      this.saved.showUpdated(input.resourceRef, result.reportRef ?? input.resourceRef);
    }
  }

  private schedule(record: QueryRecord, { state }: QueryResult): void {
    const key = record.input.requestId;
    clearTimeout(this.timers.get(key));
    this.timers.delete(key);
    if (!isUnderWay(state)) return;
    const recheck = () => this.checkRecord(record, { notice: true });
    this.timers.set(key, setTimeout(recheck, RECHECK_MS));
  }

  private show(record: QueryRecord, result: QueryResult): void {
    const { input } = record;
    const { requestId: key, operation } = input;
    const question = input.operation === "ask" ? input.text : undefined;
    const others = this.messages.filter((one) => one.key !== key);
    // An open request that is repeated can be older than those in `keys`. Its index is then -1, so
    // it comes first.
    this.messages = [...others, { key, operation, record, result, question }].sort(
      (one, other) =>
        this.keys.indexOf(one.key) - this.keys.indexOf(other.key) ||
        Date.parse(one.record.createdAt) - Date.parse(other.record.createdAt),
    );
  }

  private setSending(sending: boolean): void {
    this.sending = sending;
  }

  private setOnItsWay(key: string | undefined): void {
    this.keyOnItsWay = key;
  }
}
