import { asText } from "@/core/reading/answer";
import { parseJson } from "@/core/reading/json";
import { isLikelyJson, parseRecord } from "./jsonText";

export interface StreamEvent {
  event?: string | undefined;
  data: string;
}

/** An event's data. `content` is the whole text so far, or empty in a signal of completion. */
export interface ReplyUpdate extends Record<string, unknown> {
  eventType: string;
  content: string;
}

export type Delivery =
  | { kind: "reply"; update: ReplyUpdate }
  | { kind: "thought"; update: ReplyUpdate }
  | { kind: "error"; error: unknown };

/** What one stream has brought so far. */
export interface StreamState {
  contentStr: string;
  thoughtStr: string;
  /** The answer is held back until it parses: half a card is of no use. */
  isJsonData: boolean;
  lastThoughtTime: number;
  /** The answer as it was last passed on. */
  passedOn: string;
  /** The first that an event named. */
  conversationId: string;
  /** "answered": the bot has said that the answer is whole. "over": nothing more is read. */
  phase: "running" | "answered" | "over";
}

export const NEW_STREAM: StreamState = {
  contentStr: "",
  thoughtStr: "",
  isJsonData: false,
  lastThoughtTime: 0,
  passedOn: "",
  conversationId: "",
  phase: "running",
};

export interface Step {
  state: StreamState;
  deliveries: Delivery[];
}

const THROTTLE_DELAY = 300;

const UNNAMED = "message";
const MESSAGE_COMPLETED = "conversation.message.completed";
const CHAT_COMPLETED = "conversation.chat.completed";
const DONE = "done";
const TEXT_EVENTS = [
  UNNAMED,
  "conversation.message.delta",
  "conversation.chat.created",
  "conversation.chat.in_progress",
  "conversation.chat.requires_action",
  CHAT_COMPLETED,
];

export const isCompletion = ({ eventType }: ReplyUpdate): boolean =>
  [MESSAGE_COMPLETED, CHAT_COMPLETED, DONE].includes(eventType);

/** What an event adds to the stream, and what of it is passed on to the caller. */
export function readEvent(state: StreamState, { event, data }: StreamEvent, now: number): Step {
  const eventType = event || UNNAMED;
  if (eventType === "error") return fail(state, parseRecord(data));

  const fields = data === "" ? {} : (parseRecord(data) ?? { content: data });
  const update = { ...fields, eventType, content: asText(fields.content) ?? "" };
  if (eventType === DONE) return finish(state, update, "over");
  if (eventType === MESSAGE_COMPLETED) {
    const step = passOn(state, update);
    return update.content ? signal(step, update) : step;
  }
  if (!TEXT_EVENTS.includes(eventType)) return { state, deliveries: [] };

  const conversationId = state.conversationId || (asText(fields.conversation_id) ?? "");
  const known = { ...state, conversationId };
  const reasoning = asText(fields.reasoning_content);
  const step = reasoning ? addReasoning(known, update, reasoning, now) : addAnswer(known, update);
  if (eventType !== CHAT_COMPLETED) return step;
  const end = finish(step.state, update, "answered");
  return { state: end.state, deliveries: [...step.deliveries, ...end.deliveries] };
}

/** For a closed connection. On the phone a broken one can't be told from one that has ended. */
export const readEnd = (state: StreamState): Step =>
  state.phase === "running" ? fail(state) : { state: { ...state, phase: "over" }, deliveries: [] };

function addReasoning(state: StreamState, update: ReplyUpdate, piece: string, now: number): Step {
  const thoughtStr = state.thoughtStr + piece;
  const elapsed = now - state.lastThoughtTime;
  const lastThoughtTime = elapsed >= THROTTLE_DELAY ? now : state.lastThoughtTime;
  const thought: Delivery = { kind: "thought", update: { ...update, content: thoughtStr } };
  return {
    state: { ...state, thoughtStr, lastThoughtTime },
    deliveries: elapsed > THROTTLE_DELAY / 2 ? [thought] : [],
  };
}

function addAnswer(state: StreamState, update: ReplyUpdate): Step {
  if (!update.content) return { state, deliveries: [] };
  const contentStr = state.contentStr + update.content;
  const grown = { ...state, contentStr, isJsonData: state.isJsonData || isLikelyJson(contentStr) };
  const isHeldBack = grown.isJsonData && parseJson(contentStr) === undefined;
  return isHeldBack ? { state: grown, deliveries: [] } : passOn(grown, update);
}

function passOn(state: StreamState, update: ReplyUpdate): Step {
  const content = state.contentStr;
  if (content === state.passedOn) return { state, deliveries: [] };
  return {
    state: { ...state, passedOn: content },
    deliveries: [{ kind: "reply", update: { ...update, content } }],
  };
}

const signal = ({ state, deliveries }: Step, update: ReplyUpdate): Step => ({
  state,
  deliveries: [...deliveries, { kind: "reply", update: { ...update, content: "" } }],
});

/** What only looked like JSON, such as a link at the start, is released here at the latest. */
const finish = (state: StreamState, update: ReplyUpdate, phase: StreamState["phase"]): Step =>
  state.contentStr.trim() ? signal(passOn({ ...state, phase }, update), update) : fail(state);

const fail = (state: StreamState, error: unknown = new Error("SSE连接错误")): Step => ({
  state: { ...state, phase: "over" },
  deliveries: [{ kind: "error", error }],
});
