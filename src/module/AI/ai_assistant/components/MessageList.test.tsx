/*
 * Renders chats and single bubbles to check how little is redrawn for a new piece, what shows
 * while a link arrives, and what is left when an answer throws. The last tests check the card
 * reader and the size scaling on plain data. `cardIn` is a spy that runs the real code, except in
 * the one test that replaces it.
 */
import { act, render, screen } from "@testing-library/react";
import MarkdownIt from "markdown-it";
import { expect, it, vi } from "vitest";
import type { Chat } from "../../bot/api";
import { BotChatService } from "../../bot/CozeSSESvc";
import { AIChatStore } from "../AIChatStore";
import { AIMessage } from "./AIMessage";
import { cardIn } from "./card";
import { createStyleWithScale, scaleFor } from "./look";
import { MessageList } from "./MessageList";

// Rendering takes seconds on a busy machine.
vi.setConfig({ testTimeout: 30_000 });

// `cardIn` is called once per render of an answer.
vi.mock("./card", { spy: true });

it("re-renders one bubble of 200 for a new piece, and parses only its last block", () => {
  let stream: Chat | undefined;
  // The promise never settles, so no stream ends during the test; `say` speaks to the newest one.
  const streamChat = (chat: Chat) => {
    stream = chat;
    return new Promise<void>(() => {});
  };
  const say = (content: string) => stream?.onEvent({ data: JSON.stringify({ content }) });
  const store = new AIChatStore("follow", {}, new BotChatService({ streamChat }));
  // A question and an answer per turn make 200 bubbles. The last answer has a table between
  // paragraphs, so the test can tell its final block, "本月", from the earlier ones.
  for (let turn = 0; turn < 100; turn++) {
    store.sendMessage("问");
    say(turn < 99 ? "答" : "开头\n\n|甲|乙|\n|---|---|\n|1|2|\n\n上月\n\n本月");
  }
  const actions = { onLinkPress: vi.fn(), onPreviewImg: vi.fn(), onOpenFullScreen: vi.fn() };
  render(<MessageList store={store} {...actions} />);

  // The first render has called `cardIn` for each answer; those calls must not count. The parser
  // is spied on only now for the same reason.
  vi.mocked(cardIn).mockClear();
  const parse = vi.spyOn(MarkdownIt.prototype, "parse");
  act(() => say("增长"));
  screen.getByText("本月增长");
  expect(cardIn).toHaveBeenCalledTimes(1);
  expect(parse.mock.calls.map(([text]) => text)).toEqual(["本月增长"]);
}, 30_000);

it("shows only a link's text while its address arrives, and keeps other brackets", () => {
  const actions = { onLinkPress: vi.fn(), onPreviewImg: vi.fn(), onOpenFullScreen: vi.fn() };
  const answer = "见[销售(本月)](https://a.example/%E9%94%80?d=1)和![新款](https://a.example/2)";
  const view = render(<AIMessage type="ai" message="" {...actions} />);
  // Replays the answer one character at a time, as a stream would, and collects the visible text
  // after each step.
  const shown = [...answer].map((_, end) => {
    view.rerender(<AIMessage type="ai" message={answer.slice(0, end + 1)} {...actions} />);
    return view.container.textContent ?? "";
  });
  expect(shown.filter((text) => text.includes("http"))).toEqual([]);
  expect(shown.at(-1)).toBe("见销售(本月)和新款");
  // The bracket opens in half width but closes in full width, so it never becomes a link. It must
  // not be mistaken for an address that is still arriving and be hidden.
  const open = "本月销售额 12[1](单位：万元）";
  view.rerender(<AIMessage type="ai" message={open} {...actions} />);
  expect(view.container.textContent).toBe(open);
});

it("shows the raw text of an answer that can't be rendered, and leaves the others alone", () => {
  // The error is also thrown again from a timer. Faking `setTimeout` holds it back until
  // `runAllTimers`, where the test expects it.
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  vi.spyOn(console, "error").mockImplementation(() => {});
  const actions = { onLinkPress: vi.fn(), onPreviewImg: vi.fn(), onOpenFullScreen: vi.fn() };
  vi.mocked(cardIn).mockImplementation((answer) => {
    if (answer.includes("坏")) throw new RangeError("too deep");
    return undefined;
  });
  render(
    <>
      <AIMessage type="ai" message="**坏**的" {...actions} />
      <AIMessage type="ai" message="**好**的" {...actions} />
    </>,
  );
  // The card tests below call the same spy, so the replacement must not outlast this test.
  vi.mocked(cardIn).mockReset();
  screen.getByText("**坏**的");
  screen.getByText("好");
  expect(() => vi.runAllTimers()).toThrow("too deep");
  vi.useRealTimers();
});

// A missing title gets the default, but null gives an empty one. A row that isn't an object is
// dropped, and the value 0 is kept as the text "0". Without `data`, with another type or inside an
// array, there is no card.
it.each<[unknown, object | undefined]>([
  [
    { type: "card", data: 1 },
    { title: "商机创建完成", rows: [], buttons: [] },
  ],
  [
    { type: "card", data: 1, title: null, buttons: {} },
    { title: "", buttons: [] },
  ],
  [{ type: "card", data: 1, rows: [7, { name: {}, value: 0 }] }, { rows: [{ value: "0" }] }],
  [{ type: "card" }, undefined],
  [{ type: "chart", data: 1 }, undefined],
  [[{ type: "card", data: 1 }], undefined],
])("reads the card in %j", (answer, card) => {
  // Compares only the fields that a case lists; an undefined `card` is expected as it is.
  expect(cardIn(JSON.stringify(answer))).toEqual(card && expect.objectContaining(card));
});

it("enlarges sizes on large screens, but not corners, flex or percentages", () => {
  const box = { fontSize: 14, borderRadius: 22, flex: 1, width: "50%" } as const;
  // A width of 800 gives the factor 1.5, so 14 becomes 21 and the rest stays.
  expect(createStyleWithScale({ box }, scaleFor(800)).box).toEqual({ ...box, fontSize: 21 });
  // The limits belong to the lower step: 1920 still gives 1.8, and 1921 gives 2.5.
  expect([768, 1200, 1920, 1921].map(scaleFor)).toEqual([1, 1.5, 1.8, 2.5]);
});
