import { makeAutoObservable, observableRef } from "mobx";
import { logRecorder } from "@/core/log/recorder";
import { sanitizeLogValue } from "@/core/log/redact";
import { randomUUID } from "@/core/platform/random";
import { isFilledText, isRecord } from "@/core/reading/answer";
import { type ContentType, CozeSSESvc, type UploadedImage } from "../bot/CozeSSESvc";
import { isCompletion, type ReplyUpdate } from "../bot/streamEvents";
import { type AIChatItem, contentOf, withItem } from "./chatItems";

/** One visit of the chat: what is on screen, and whether an answer is under way. */
export class AIChatStore {
  items: readonly AIChatItem[] = [];
  /** Disables the send button only; other ways of asking end the running answer. */
  disabled = false;
  /** True for a moment when the input has to be emptied. */
  isReset = false;

  constructor(
    private pageType: string,
    config: Record<string, unknown> = {},
    private readonly bot = CozeSSESvc,
  ) {
    makeAutoObservable<this, "bot" | "pageType">(
      this,
      { items: observableRef, bot: false, pageType: false },
      { autoBind: true },
    );
    bot.init(config);
    this.put({ type: "ai", message: bot.welcomeMessage, requestId: randomUUID() });
  }

  sendMessage(text: string, images: UploadedImage[] = []): void {
    this.endThinking();
    const requestId = randomUUID();
    const message = images.length > 0 ? { message: text, imgUris: images } : text;
    this.put({ type: "user", message, requestId });
    this.put({ type: "thought", message: "正在理解您的想法...", requestId });
    this.disabled = true;
    // A question about pictures starts a conversation of its own.
    if (images.length > 0) void this.bot.createSession();
    this.sendMessageByCoze(...contentOf(text, images), requestId);
  }

  startNewConversation(): void {
    void this.bot.createSession();
    this.bot.disconnect();
    this.endThinking();
    this.disabled = false;
    this.put({ type: "timeline", message: "以下为新内容", requestId: randomUUID() });
  }

  applyPageType(pageType: string): void {
    if (pageType === this.pageType) return;
    this.pageType = pageType;
    this.startNewConversation();
    this.isReset = true;
    setTimeout(this.endReset);
  }

  dispose(): void {
    this.bot.disconnect();
  }

  private sendMessageByCoze(message: string, content_type: ContentType, requestId: string): void {
    this.bot.sendMessage({
      message,
      content_type,
      onReply: (update) => this.takeReply(update, requestId),
      onThought: ({ content }) => this.put({ type: "thought", message: content, requestId }),
      onError: (error) => this.takeError(error, requestId),
    });
  }

  private takeReply(update: ReplyUpdate, requestId: string): void {
    const type = update.role === "user" ? "user" : "ai";
    if (update.content) this.put({ type, message: update.content, requestId });
    if (isCompletion(update)) this.disabled = false;
  }

  private takeError(error: unknown, requestId: string): void {
    this.disabled = false;
    this.put({ type: "ai", message: errorText(error), requestId });
  }

  /** Otherwise a question cut off before its answer would show "thinking" for ever. */
  private endThinking(): void {
    const thought = this.items.findLast((item) => item.type === "thought");
    if (thought) this.put({ ...thought, type: "ai", message: "回答已中止" });
  }

  private put(item: AIChatItem): void {
    this.items = withItem(this.items, item);
  }

  private endReset(): void {
    this.isReset = false;
  }
}

/** The service's own message, if it has sent one. */
function errorText(reported: unknown): string {
  const body = isRecord(reported) && "payload" in reported ? reported.payload : reported;
  const words = isRecord(body) && isRecord(body.error) ? body.error.message : undefined;
  if (isFilledText(words)) return words;
  logRecorder.logDefault(`parsing error faield${JSON.stringify(sanitizeLogValue(reported))}`);
  return "出错啦，请稍后再试";
}
