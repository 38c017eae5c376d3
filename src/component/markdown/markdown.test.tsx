/*
 * Tests the block reader by itself and the view as drawn in the DOM. The reader is compared with a
 * fresh one on random texts that grow; the other tests render `Markdown` and check its text, roles
 * and labels, or what spies on the parser, the image measuring and the handlers have recorded.
 */
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import fc from "fast-check";
import MarkdownIt from "markdown-it";
import type { ReactNode } from "react";
import { Image as NativeImage } from "react-native";
import { afterEach, expect, it, vi } from "vitest";
import { envConfig } from "@/core/settings/config";
import { Markdown } from "./Markdown";
import { createBlockReader } from "./markdownBlocks";

// The spies sit on shared objects such as `MarkdownIt.prototype`; left in place, they would reach
// into later tests.
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

it("parses a text that grows letter by letter as if it came at once", () => {
  // Several of these lines change what stands before them: "===" makes a paragraph a heading,
  // "|-|-|" makes a line a table, and "[1]: /a" gives "[见][1]" its target.
  const line = fc.constantFrom(
    ...["", "", "字", "# 题", "#号", "1. 一", "2. 二", "- 点", "- --点", "  续", "    码", "> 引"],
    ...["```", "```a`", "---", "===", "***粗", "|甲|乙|", "|-|-|", "|-|-|x", "[见][1]", "[1]: /a"],
  );
  fc.assert(
    fc.property(fc.array(line), fc.constantFrom("\n", "\r\n"), (lines, lineBreak) => {
      const text = lines.join(lineBreak);
      const read = createBlockReader();
      // One reader sees every prefix in turn, the other starts empty each time. A block taken as
      // finished too early shows up as a difference. With "\r\n" a prefix can also end between the
      // two characters.
      for (let length = 0; length <= text.length; length++) {
        const part = text.slice(0, length);
        expect(read(part)).toEqual(createBlockReader()(part));
      }
      // This text doesn't continue the last one, so the reader has to let go of blocks it has
      // kept.
      expect(read("别的")).toEqual(createBlockReader()("别的"));
    }),
    { numRuns: 300 },
  );
});

it("re-renders only the last block of a growing text, and links call the newest handler", () => {
  const frame = vi.fn((table: ReactNode) => table);
  const [first, newest] = [vi.fn(), vi.fn()];
  const text = "[报表](wp-resource:销售%/一)\n\n|甲|乙|\n|-|-|\n|1|2|\n\n本月";
  const view = render(<Markdown text={text} tableFrame={frame} onLinkPress={first} />);
  // Set after the first render, the spy records only the second parse, which gets the last
  // paragraph alone.
  const parse = vi.spyOn(MarkdownIt.prototype, "parse");
  view.rerender(<Markdown text={`${text}增长`} tableFrame={frame} onLinkPress={newest} />);

  expect(parse.mock.calls.map(([source]) => source)).toEqual(["本月增长"]);
  expect(frame).toHaveBeenCalledOnce();
  screen.getByText("本月增长");
  // The link's block wasn't drawn again, so the click reaches `newest` only through the ref in
  // `Markdown`.
  fireEvent.click(screen.getByRole("link", { name: "报表" }));
  expect(newest.mock.calls).toEqual([["wp-resource:销售%/一"]]);
  expect(first).not.toHaveBeenCalled();
});

it("recognises bold and other marks next to Chinese punctuation", () => {
  // The closing marks stand between punctuation and a character with no space, where the standard
  // rules wouldn't let them close.
  const text = "**销售额：**12万元，**“爆款”**是大衣，*（暂估）*待核，~~旧价。~~新价";
  const view = render(<Markdown text={text} onLinkPress={() => {}} />);
  expect(view.container.textContent).toBe("销售额：12万元，“爆款”是大衣，（暂估）待核，旧价。新价");
});

it("shows HTML and script links as text, and the company's pictures only when asked", () => {
  const text = `<b>粗</b> [点](javascript:alert(1)) ![新款](${envConfig.imageUrl[0]}/stream/1)`;
  const view = render(<Markdown text={text} onLinkPress={() => {}} />);
  // The parser refuses `javascript:` addresses and leaves the source as text. The space at the end
  // is the one before the omitted picture.
  expect(view.container.textContent).toBe("<b>粗</b> [点](javascript:alert(1)) ");
  expect(screen.queryByLabelText("新款")).toBeNull();
  view.rerender(<Markdown pictures text={text} onLinkPress={() => {}} />);
  screen.getByLabelText("新款");
});

it("fetches no picture from outside the company: it becomes a link, or the text of its link", () => {
  const measure = vi.spyOn(NativeImage, "getSize");
  const to = [1, 2, 3].map((n) => `https://stranger.example/?d=${n}`);
  const press = vi.fn();
  const linked = `**[![封面](https://stranger.example/c.png)](${to[2]})**`;
  const text = `![ ](${to[0]})\n\n|甲|乙|\n|-|-|\n|**![新款](${to[1]})**|${linked}|`;
  const view = render(<Markdown pictures text={text} onLinkPress={press} />);
  // The third name belongs to a picture inside a link: its tap must give the link's address,
  // `to[2]`, not that of the picture.
  for (const name of ["图片", "新款", "封面"]) fireEvent.click(screen.getByRole("link", { name }));
  expect(press.mock.calls).toEqual(to.map((address) => [address]));
  expect([view.container.querySelector("img"), measure.mock.calls]).toEqual([null, []]);
});
