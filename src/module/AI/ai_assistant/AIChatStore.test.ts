/*
 * Runs a real store on a real `BotChatService` whose two outgoing calls are held, so the tests see
 * both the items on screen and the requests that would leave the phone. `openChat` builds the
 * pair; `emit` plays a server event into a stream, and `chats` and `clears` stay pending until a
 * test answers or fails them. The tests follow a question to its answer or error, then cut it off
 * in different ways, and end with a second visit that shares the service.
 */
import { expect, it, vi } from "vitest";
import { logRecorder } from "@/core/log/recorder";
import type { CurrentUser } from "@/session/user";
import { heldCall } from "@/testing/heldCall";
import type { Chat } from "../bot/api";
import { BotChatService } from "../bot/CozeSSESvc";
import { AIChatStore } from "./AIChatStore";

/**
 * The two Chinese texts repeat literals in `AIChatStore` and have to change together with them.
 */
const [DELTA, THINKING, DIVIDER] = [
  "conversation.message.delta",
  "正在理解您的想法...",
  "以下为新内容",
];
const PICTURE = { id: "f1", uri: "file:///1.jpg" };

/**
 * A chat with the real service client. The test answers its streams and its requests to clear the
 * conversation.
 */
function openChat(config?: Record<string, unknown>) {
  // The service gets this very object each time it asks for the user, so a test can change the
  // employee in place between two visits.
  const user: CurrentUser = { cid: 1, staffIdText: "7", staffName: "林", sessionId: "s1" };
  const chats = heldCall<Chat, void>();
  const clears = heldCall<string, void>();
  const bot = new BotChatService({
    user: () => user,
    streamChat: chats.call,
    clearConversation: clears.call,
  });
  const store = new AIChatStore("ai_assistant", config, bot);
  // Goes to the newest stream unless told otherwise, and does nothing before the first request.
  // `data` is spread last, so a test can override the conversation "c1".
  const emit = (event: string, data: object = {}, stream = chats.requests.at(-1)) =>
    stream?.onEvent({ event, data: JSON.stringify({ conversation_id: "c1", ...data }) });
  // Leaves out the welcome message, which the constructor always puts first.
  const shown = () => store.items.slice(1).map(({ type, message }) => `${type} ${message}`);
  const conversations = () => chats.requests.map((chat) => chat.conversationId);
  // Stops short of "done": the stream stays open and the send button disabled.
  const talk = () => {
    store.sendMessage("问");
    emit(DELTA, { content: "答" });
  };
  return { user, chats, clears, bot, store, emit, shown, conversations, talk };
}

it("sends the question with the employee and the configuration", () => {
  const { store, chats } = openChat({ bot_id: "9", welcomeMessage: "早", parameters: { a: 1 } });
  store.sendMessage(" 问 ");
  // The bubble keeps the spaces as typed; only the text in the request is trimmed.
  expect(store.items.map((item) => item.message)).toEqual(["早", " 问 ", THINKING]);
  expect(chats.requests[0]?.body).toEqual({
    additional_messages: [{ role: "user", content: "问", content_type: "text" }],
    bot_id: "9",
    user_id: "7_林",
    stream: true,
    welcomeMessage: "早",
    custom_variables: { sessionId: "s1" },
    parameters: { sessionId: "s1", a: 1 },
  });
});

it("replaces the thought with the answer, even if the event names no role, and drops later reasoning", () => {
  const { store, emit, shown } = openChat();
  store.sendMessage("问");
  emit(DELTA, { reasoning_content: "想" });
  expect(shown()).toEqual(["user 问", "thought 想"]);
  emit(DELTA, { content: "答" });
  // Only the next reading of the clock is a second ahead. The argument is evaluated before that
  // value is queued, so it still uses the real time.
  vi.spyOn(Date, "now").mockReturnValueOnce(Date.now() + 1000);
  emit(DELTA, { reasoning_content: "又想" });
  // An answer that has begun doesn't free the button yet; that takes the completion.
  expect([shown(), store.disabled]).toEqual([["user 问", "ai 答"], true]);
  emit("done");
  expect([shown(), store.disabled]).toEqual([["user 问", "ai 答"], false]);
});

// A `payload` key wins over `error` as soon as it is present. In the third case it is null, so
// "别的" is never looked at and the general text appears.
it.each([
  [{ error: { message: "额度用完" } }, "额度用完"],
  [{ payload: { error: { message: "太快了" } }, error: { message: "别的" } }, "太快了"],
  [{ payload: null, error: { message: "别的" } }, "出错啦，请稍后再试"],
])("puts an error in the place of the answer: %j", (error, text) => {
  const { store, talk, emit, shown } = openChat();
  talk();
  // The error carries the question's `requestId`, so it replaces "答" instead of adding a bubble,
  // and it frees the button without a "done".
  emit("error", error);
  expect([shown(), store.disabled]).toEqual([["user 问", `ai ${text}`], false]);
});

it("logs an error without a message, but not its secrets", () => {
  const log = vi.spyOn(logRecorder, "logDefault");
  const { talk, emit } = openChat();
  talk();
  // The undefined value overrides "c1", and `JSON.stringify` then drops the key, which leaves
  // `sessionId` alone in the event.
  emit("error", { conversation_id: undefined, sessionId: "s1" });
  expect(log).toHaveBeenLastCalledWith('parsing error faield{"sessionId":"***"}');
});

// The chat opens as "ai_assistant", so "follow" is a real change; the same type again would return
// early.
it.each<[string, (store: AIChatStore) => void]>([
  ["the plus button", (store) => store.startNewConversation()],
  ["another page type", (store) => store.applyPageType("follow")],
])("%s closes the stream and frees the send button", async (_, act) => {
  const { store, talk, emit, shown, chats, clears } = openChat();
  talk();
  act(store);
  // This piece comes after the stream was closed, so "晚" must not reach the screen.
  emit(DELTA, { content: "晚" });
  await chats.answer();
  expect([shown(), store.disabled]).toEqual([["user 问", "ai 答", `timeline ${DIVIDER}`], false]);
  await clears.answer();
  // The conversation is already cleared, so a second press sends no further request.
  store.startNewConversation();
  expect(clears.requests).toEqual(["c1"]);
});

it.each<[string, (store: AIChatStore) => void, string[]]>([
  ["the plus button", (store) => store.startNewConversation(), [`timeline ${DIVIDER}`]],
  ["a newer one", (store) => store.sendMessage("再问"), ["user 再问", `thought ${THINKING}`]],
])("a question cut off by %s is shown as aborted", (_, act, following) => {
  const { store, shown } = openChat();
  store.sendMessage("问");
  act(store);
  expect(shown()).toEqual(["user 问", "ai 回答已中止", ...following]);
});

it.each([
  ["answer", ""],
  ["fail", "c1"],
] as const)(
  "a question about pictures waits until the request to clear the old conversation has ended (%s)",
  async (end, conversation) => {
    // The first turn leaves conversation "c1" behind, and the picture makes the store ask to clear
    // it. Until that request ends, only the first question has gone out. After a success the new
    // one starts with no conversation; after a failure it still goes out, but within "c1".
    const { store, talk, chats, clears, conversations } = openChat();
    talk();
    store.sendMessage(" ", [PICTURE]);
    expect(chats.requests).toHaveLength(1);
    await clears[end]();
    expect(conversations()).toEqual(["", conversation]);
    expect(chats.requests[1]?.body).toMatchObject({
      additional_messages: [
        { content: '[{"type":"image","file_id":"f1"}]', content_type: "object_string" },
      ],
    });
  },
);

// The number counts all questions sent: the first one, plus "新" in the last case. The one with the
// picture is in none of them.
it.each<[string, (store: AIChatStore) => void, number]>([
  ["the screen closes", (store) => store.dispose(), 1],
  ["the plus button is pressed", (store) => store.startNewConversation(), 1],
  ["a newer one is sent", (store) => store.sendMessage("新"), 2],
])("a waiting question stays unsent when %s", async (_, act, sent) => {
  const { store, talk, chats, clears } = openChat();
  talk();
  store.sendMessage("图", [PICTURE]);
  act(store);
  await clears.answer();
  expect(chats.requests).toHaveLength(sent);
  expect(JSON.stringify(chats.requests)).not.toContain("图");
});

// A new session alone keeps the conversation, but another employee or another `cid` must not
// continue it.
it.each<[CurrentUser, string]>([
  [{ sessionId: "s2" }, "c1"],
  [{ staffIdText: "8" }, ""],
  [{ cid: 2 }, ""],
])("the next visit as %j continues the conversation %j", (change, conversation) => {
  const { user, bot, talk, conversations } = openChat();
  talk();
  Object.assign(user, change);
  // The conversation lives in the service, so a new store picks it up. Opening with another page
  // type doesn't end it; only `applyPageType` does.
  new AIChatStore("follow", {}, bot).sendMessage("再问");
  expect(conversations()).toEqual(["", conversation]);
});
