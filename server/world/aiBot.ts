import type { Fields } from "../call";
import { worldPart } from "./part";
import type { World } from "./world";

/** The token that the browser form sends by default. */
export const BOT_TOKEN = `sample_${"0".repeat(64)}`;

export interface BotEvent {
  event: string;
  /** A string is sent as it is. */
  data: Fields | string;
}

interface Bot {
  conversations: Map<string, { userId: string; questions: string[] }>;
  uploads: Map<string, { name: string; type: string; data: Buffer }>;
  /** Answers that a test has given; they come before the script. */
  nextAnswers: BotEvent[][];
  /** Milliseconds between two events. */
  pace: number;
}

export const botOf = worldPart(
  (): Bot => ({ conversations: new Map(), uploads: new Map(), nextAnswers: [], pace: 20 }),
);

/** The next question gets these events, each as one piece of the stream. */
export const answerNextWith = (world: World, ...events: BotEvent[]) =>
  void botOf(world).nextAnswers.push(events);

const delta = (data: Fields): BotEvent => ({
  event: "conversation.message.delta",
  data: { role: "assistant", ...data },
});

export const thinks = (text: string) => delta({ content: "", reasoning_content: text });
export const says = (content: string) => delta({ content });

const CHAT_COMPLETED: BotEvent = { event: "conversation.chat.completed", data: {} };
export const DONE: BotEvent = { event: "done", data: '"[DONE]"' };

/** A whole answer as the service sends it: reasoning first, a few letters at a time. */
export const eventsOf = (reasoning: string, answer: string): BotEvent[] => [
  { event: "conversation.chat.created", data: {} },
  { event: "conversation.chat.in_progress", data: {} },
  ...inPieces(reasoning, 2).map(thinks),
  ...inPieces(answer, 10).map(says),
  { event: "conversation.message.completed", data: { role: "assistant", content: answer } },
  CHAT_COMPLETED,
  DONE,
];

const inPieces = (text: string, size: number): string[] =>
  text.match(new RegExp(`.{1,${size}}`, "gsu")) ?? [];
