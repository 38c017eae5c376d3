import { logFailure } from "@/core/log/failure";
import type { PickedImage } from "@/core/platform/types";
import { asText, type Id, isRecord } from "@/core/reading/answer";
import { settings } from "@/core/settings/settings";
import { CommonStore } from "@/session/commonStore";
import { staffKey } from "@/session/identity";
import type { CurrentUser } from "@/session/user";
import { botApi } from "./api";
import { NEW_STREAM, type ReplyUpdate, readEnd, readEvent, type Step } from "./streamEvents";

export const ECozeBotId = {
  NORMAL: settings.aiBot.normalBotId,
  FOLLOW: settings.aiBot.followBotId,
};

export type ContentType = "text" | "object_string";

export interface Question {
  message: string;
  content_type?: ContentType;
  onReply?: (update: ReplyUpdate) => void;
  onThought?: (update: ReplyUpdate) => void;
  onError?: (error: unknown) => void;
}

export interface UploadedImage {
  id: Id;
  uri: string;
}

const WELCOME = "你好，我是AI助手，有什么可以帮助你的吗？";

const realNeeds = {
  ...botApi,
  user: (): CurrentUser => CommonStore.user ?? {},
  now: () => Date.now(),
};

/** The client of the AI service: one stream at a time, in a conversation that outlives screens. */
export class BotChatService {
  config: Record<string, unknown> = { bot_id: "", user_id: "", stream: true };
  conversation_id = "";
  welcomeMessage = "";
  /** The question that is being answered, or that waits until the old conversation is cleared. */
  private es: AbortController | undefined;
  private clearing: Promise<void> | undefined;
  /** Whose conversation it is. */
  private owner = "";
  private readonly needs: typeof realNeeds;

  constructor(needs: Partial<typeof realNeeds> = {}) {
    this.needs = { ...realNeeds, ...needs };
  }

  init(config: Record<string, unknown>): void {
    const user = this.needs.user();
    const staffId = staffKey(user);
    const owner = [user.providerType, user.cid, user.customerIdText, staffId].join("|");
    if (owner !== this.owner) this.conversation_id = "";
    this.owner = owner;

    const withSession = (given: unknown) => ({
      sessionId: user.sessionId,
      ...(isRecord(given) && given),
    });
    this.config = {
      ...config,
      bot_id: config.bot_id || ECozeBotId.NORMAL,
      user_id: `${staffId}_${user.staffName ?? ""}`,
      stream: true,
      custom_variables: withSession(config.custom_variables),
      parameters: withSession(config.parameters),
    };
    this.welcomeMessage = asText(config.welcomeMessage) || WELCOME;
  }

  /** The handlers get the whole text so far; only the signals at the answer's end have none. */
  sendMessage(question: Question): void {
    this.disconnect();
    this.es = new AbortController();
    const { signal } = this.es;
    this.ask(question, signal).catch((failure) => {
      if (signal.aborted) return;
      this.disconnect();
      question.onError?.(failure);
    });
  }

  /** The handlers of a closed stream are called no more. */
  disconnect(): void {
    this.es?.abort();
    this.es = undefined;
  }

  /** The next chat starts a new conversation, or continues the old one if clearing that fails. */
  createSession(): Promise<void> {
    if (this.conversation_id) {
      this.clearing ??= this.clear().finally(() => {
        this.clearing = undefined;
      });
    }
    return this.clearing ?? Promise.resolve();
  }

  /** Returns the pictures that were uploaded successfully, in their order. */
  async uploadFileToCoze(images: PickedImage[] = []): Promise<UploadedImage[]> {
    const uploads = images.map(async ({ path, mime, filename }) => {
      const fileName = filename || `image-${this.needs.now()}.jpg`;
      try {
        const type = mime || "image/jpeg";
        return [{ id: await this.needs.uploadFile({ file: path, fileName, type }), uri: path }];
      } catch (error) {
        logFailure("AI助手的图片未能上传", error);
        return [];
      }
    });
    return (await Promise.all(uploads)).flat();
  }

  private async clear(): Promise<void> {
    try {
      await this.needs.clearConversation(this.conversation_id);
      this.conversation_id = "";
    } catch (error) {
      logFailure("AI助手的会话未能清除", error);
    }
  }

  private async ask(question: Question, signal: AbortSignal): Promise<void> {
    const { message: content, content_type = "text" } = question;
    // The question comes last, so that a configuration from a link can't replace it.
    const body = { ...this.config, additional_messages: [{ role: "user", content, content_type }] };
    if (this.clearing) await this.clearing;
    if (signal.aborted) return;

    let stream = NEW_STREAM;
    const take = ({ state, deliveries }: Step) => {
      if (signal.aborted) return;
      stream = state;
      this.conversation_id ||= state.conversationId;
      if (state.phase === "over") this.disconnect();
      for (const delivery of deliveries) {
        if (delivery.kind === "error") question.onError?.(delivery.error);
        else if (delivery.kind === "thought") question.onThought?.(delivery.update);
        else question.onReply?.(delivery.update);
      }
    };
    await this.needs.streamChat({
      conversationId: this.conversation_id,
      body,
      signal,
      onEvent: (event) => take(readEvent(stream, event, this.needs.now())),
    });
    take(readEnd(stream));
  }
}

export const CozeSSESvc = new BotChatService();
