/*
 * Plays a chat service from memory: uploads and conversations live in the world's bot state, and a
 * chat request streams back either a queued answer or one chosen by the question. Each handler
 * goes through `botFor`, so the token is checked before any state is read or changed. A file must
 * be uploaded before a message can refer to it, and a conversation must have been started by a
 * chat before it can be continued or cleared.
 */
import { setTimeout as pause } from "node:timers/promises";
import {
  type Fields,
  formFile,
  isFields,
  list,
  Malformed,
  type OpenCall,
  type OpenHandlers,
  Refusal,
  text,
  Unknown,
} from "../call";
import { stream } from "../reply";
import { BOT_TOKEN, type BotEvent, botOf, eventsOf } from "../world/aiBot";
import { ANSWER_ABOUT_PICTURES, answerTo, REASONING } from "../world/botScript";

/** A scripted stand-in for the external AI service. It identifies callers by the token alone. */
export const aiBot: OpenHandlers = {
  "/aibot/v3/chat"(call) {
    const bot = botFor(call);
    text(call.body, "bot_id");
    const userId = text(call.body, "user_id");
    const [message] = list(call.body, "additional_messages");
    if (!isFields(message) || call.body.stream !== true) {
      throw new Malformed("a message and stream: true expected");
    }
    const question = text(message, "content");
    const fileIds = fileIdsIn(message);
    // All checks on the message come before this point's end, so a refused message neither starts
    // a conversation nor uses up a queued answer.
    if (fileIds.some((id) => !bot.uploads.has(id))) throw new Unknown("no such file");

    // An empty conversation_id starts a new conversation, just like a missing one.
    const id = call.query.conversation_id || startConversation(call, userId);
    conversationOf(call, id).questions.push(question);
    const answer = fileIds.length > 0 ? ANSWER_ABOUT_PICTURES : answerTo(question);
    // A queued answer serves one chat and replaces the scripted one; the question is recorded
    // either way.
    return stream(play(bot.nextAnswers.shift() ?? eventsOf(REASONING, answer), id, bot.pace));
  },

  "/aibot/v1/conversations/:id/clear"(call) {
    conversationOf(call, call.params.id ?? "").questions = [];
    return {};
  },

  async "/aibot/v1/files/upload"(call) {
    const { uploads } = botFor(call);
    const { field, ...file } = await formFile(call);
    if (field !== "file") throw new Malformed('a part "file" expected');
    const id = nextId("76", uploads);
    uploads.set(id, file);
    return { id };
  },
};

function botFor({ world, headers }: OpenCall) {
  if (headers.authorization !== `Bearer ${BOT_TOKEN}`) throw new Refusal("访问令牌无效", {}, 401);
  return botOf(world);
}

/**
 * Numbers by the map's size: the first upload becomes "76" and sixteen zeros and a 1. Ids stay
 * unique only while no entry is deleted, which is why clearing a conversation empties its
 * questions but keeps the entry.
 */
const nextId = (kind: string, { size }: { size: number }) =>
  kind + String(size + 1).padStart(17, "0");

function startConversation(call: OpenCall, userId: string): string {
  const { conversations } = botFor(call);
  const id = nextId("75", conversations);
  conversations.set(id, { userId, questions: [] });
  return id;
}

function conversationOf(call: OpenCall, id: string) {
  const conversation = botFor(call).conversations.get(id);
  if (!conversation) throw new Unknown("no such conversation");
  return conversation;
}

function fileIdsIn(message: Fields): string[] {
  if (message.content_type === "text") return [];
  // Another content type gives false here and broken JSON gives undefined, so both end in the same
  // 400 below.
  const entries = message.content_type === "object_string" && entriesOf(text(message, "content"));
  if (!Array.isArray(entries)) throw new Malformed("content: text or list of entries expected");
  return entries.filter((entry) => entry?.type === "image").map((entry) => text(entry, "file_id"));
}

function entriesOf(content: string): unknown {
  try {
    return JSON.parse(content);
  } catch {
    return undefined;
  }
}

/**
 * Data that is already a string goes out as it is; an object gets the conversation's id, unless it
 * brings its own. The pause also follows the last event, so the stream closes that much later.
 */
async function* play(events: BotEvent[], conversation_id: string, pace: number) {
  for (const { event, data } of events) {
    const line = typeof data === "string" ? data : JSON.stringify({ conversation_id, ...data });
    yield `event:${event}\ndata:${line}\n\n`;
    await pause(pace);
  }
}
