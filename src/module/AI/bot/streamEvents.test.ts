/*
 * Feeds lists of events to the stream reader and compares everything the caller would get, in
 * order. Small builders make the events, `hear` hands the state from one step to the next and
 * closes with `readEnd`, and `told` flattens each delivery to one string. A missing or extra
 * delivery therefore fails a case just as a wrong text does.
 */
import { expect, it } from "vitest";
import { isLikelyJson } from "./jsonText";
import { type Delivery, NEW_STREAM, readEnd, readEvent, type StreamEvent } from "./streamEvents";

type Timed = StreamEvent & { at?: number };

const event = (name: string, data: unknown = {}) => ({ event: name, data: JSON.stringify(data) });
const says = (content: unknown) => event("conversation.message.delta", { content });
const messageEnd = (content = "全文") => event("conversation.message.completed", { content });
const chatEnd = event("conversation.chat.completed");
const done = event("done", "[DONE]");
const [SIGNAL, BROKEN] = ["", "error Error: SSE连接错误"];

function told(delivery: Delivery): string {
  if (delivery.kind === "reply") return delivery.update.content;
  if (delivery.kind === "thought") return `thought ${delivery.update.content}`;
  const { error } = delivery;
  return `error ${error instanceof Error ? error : JSON.stringify(error)}`;
}

/** What the caller gets from a stream that sends these events and then closes. */
function hear(events: Timed[]): string[] {
  let state = NEW_STREAM;
  // The undefined at the end stands for the closed connection. Once the phase is "over", it is
  // skipped like any later event, so a stream that ended with done gets no error afterwards.
  return [...events, undefined].flatMap((next) => {
    if (state.phase === "over") return [];
    const step = next ? readEvent(state, next, next.at ?? 5000) : readEnd(state);
    state = step.state;
    return step.deliveries.map(told);
  });
}

it.each<[string, Timed[], string[]]>([
  [
    "the whole text so far, and a signal at each completion",
    [says("共"), says(0), says("件"), messageEnd(), messageEnd(""), chatEnd, done],
    ["共", "共0", "共0件", SIGNAL, SIGNAL, SIGNAL],
  ],
  ["JSON once it is whole", [says('{"a"'), says(":1}"), done], ['{"a":1}', SIGNAL]],
  [
    "a table that begins with a bracket",
    [says("[|\n"), says("甲"), done],
    ["[|\n", "[|\n甲", SIGNAL],
  ],
  ["a link at the start, at done", [says("["), says("看](a)"), done], ["[看](a)", SIGNAL]],
  ["broken JSON, when the chat ends", [says('{"a'), chatEnd], ['{"a', SIGNAL]],
  ["what was held, at an empty completion", [says("["), messageEnd("")], ["[", BROKEN]],
  [
    "data that is no JSON object as text, and nothing of unknown events",
    [{ data: "生" }, { data: "12" }, { data: "" }, event("ping", { content: "x" }), done],
    ["生", "生12", SIGNAL],
  ],
  ["an error for a stream that just stops", [says("半"), messageEnd()], ["半", SIGNAL, BROKEN]],
  ["an error for a chat without text", [messageEnd(), chatEnd, done], [SIGNAL, BROKEN]],
  ["an error for done without text", [done], [BROKEN]],
  ["the service's error", [event("error", { code: 4 }), says("晚")], ['error {"code":4}']],
  ["an error of its own for an unreadable one", [{ event: "error", data: "<html>" }], [BROKEN]],
])("passes on %s", (_, events, heard) => expect(hear(events)).toEqual(heard));

it("throttles the reasoning; each update has all of its text so far", () => {
  const events = [1000, 1100, 1150, 1200, 1300, 1400].map((at, index) => ({
    ...event("conversation.message.delta", { reasoning_content: String(index) }),
    at,
  }));
  // At 1100 and 1150 no more than 150 ms have passed since 1000, so nothing is sent. 1200 sends
  // "0123" but leaves the reference time at 1000; 1300 is 300 ms after it, sends and moves it.
  // 1400 is then too early, and its "5" is never sent.
  expect(hear(events)).toEqual(["thought 0", "thought 0123", "thought 01234", BROKEN]);
});

it("tells JSON from Markdown", () => {
  // A bar alone still passes as JSON; together with a line break it counts as a table. The last
  // text fails because its code fence may span lines.
  const texts = [' {"a', "[a|b", "字{", "[a|b\nc", "[```\n码```"];
  expect(texts.map(isLikelyJson)).toEqual([true, true, false, false, false]);
});
