/*
 * Tests the comment sheet, its flags, the remark box, the search bar and the letter bar in a
 * rendered DOM. Keyboard and back button events are emitted through `workPhone`, wrapped in `act`
 * so that React has applied the updates before the next check.
 */
import { NavigationContext } from "@react-navigation/native";
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import userEvent from "@testing-library/user-event";
import { type ComponentProps, type ContextType, useState } from "react";
import { expect, it, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { workPhone } from "@/core/platform/workPhone.web";
import { OverlayHost } from "../overlay/OverlayHost";
import { SearchBar } from "../search/SearchBar";
import { SideBar } from "../search/SideBar";
import { CommentInput } from "./CommentInput";
import { followUpFlags } from "./followUpFlags";
import { RemarkView } from "./RemarkView";

/**
 * `hidden: true` also finds buttons that are outside the accessibility tree.
 */
const press = (name: string) => fireEvent.click(screen.getByRole("button", { name, hidden: true }));
const field = () => screen.getByRole<HTMLTextAreaElement>("textbox");

/**
 * Renders the sheet with fresh spies and returns them. `props` is spread last, so a test can
 * replace the empty comment or a spy.
 */
function comment(props: Partial<ComponentProps<typeof CommentInput>>) {
  const calls = { setComment: vi.fn(), setCommentVisible: vi.fn(), submitComment: vi.fn() };
  render(
    <OverlayHost>
      <CommentInput comment="" {...calls} {...props} />
    </OverlayHost>,
  );
  return calls;
}

it("refuses an empty comment, and submits a written one without closing", () => {
  const empty = comment({ comment: " \n " });
  press("确定");
  expect(toast.current?.text).toBe("请输入内容");
  expect(empty.submitComment).not.toHaveBeenCalled();
  // Removes the first sheet; with two on the page, `getByRole` would find two "确定" buttons and
  // throw.
  cleanup();

  const written = comment({ comment: "已电话沟通" });
  press("确定");
  // No `data` was given, so the flags are an empty object.
  expect(written.submitComment).toHaveBeenCalledWith({});
  expect(written.setCommentVisible).not.toHaveBeenCalled();
});

it("the sheet for follow-up content has its own title and limit", () => {
  // The title passed here must lose to the fixed one.
  comment({ title: "复查内容", data: { commentType: "followContent" } });
  expect(screen.getByRole("dialog", { name: "跟进内容" })).toBeTruthy();
  expect(field().maxLength).toBe(1000);
});

it("closes with the back button or its keyboard, but not with a keyboard left from before", () => {
  const { setCommentVisible } = comment({});
  // A 0 with no height before it stands for the keyboard left from an earlier screen.
  act(() => workPhone.emit("keyboard", 0));
  expect(setCommentVisible).not.toHaveBeenCalled();
  act(() => workPhone.emit("keyboard", 300));
  act(() => workPhone.emit("keyboard", 0));
  expect(setCommentVisible).toHaveBeenCalledWith(false);
  cleanup();

  const byBack = comment({});
  act(() => workPhone.emit("hardwareBackPress"));
  expect(byBack.setCommentVisible).toHaveBeenCalledWith(false);
});

it("stays open when a screen above it takes the keyboard", () => {
  const setCommentVisible = vi.fn();
  const calls = { setComment: vi.fn(), setCommentVisible, submitComment: vi.fn() };
  // The stub reads this variable at each call, so the test can move the focus without rendering
  // again.
  let isFocused = true;
  const screens = { isFocused: () => isFocused } as ContextType<typeof NavigationContext>;
  render(
    <NavigationContext value={screens}>
      <OverlayHost>
        <CommentInput comment="写了一半" {...calls} />
      </OverlayHost>
    </NavigationContext>,
  );
  const keyboard = (height: number) => act(() => workPhone.emit("keyboard", height));
  keyboard(300);
  isFocused = false;
  // The sheet's own keyboard goes, then that of the covering screen comes. Both events arrive
  // while the sheet is covered, so neither may count.
  for (const height of [0, 300]) keyboard(height);
  // Back again, before the keyboard of the other screen has gone.
  isFocused = true;
  keyboard(0);
  expect(setCommentVisible).not.toHaveBeenCalled();
});

// Missing fields fall back to `valid` 1 and `readyForFormal` 0. A type other than "comment" gives
// no flags, even with `valid` set to 0.
it.each([
  [
    { commentType: "comment", valid: 0, readyForFormal: 1 },
    { valid: 0, readyForFormal: 1 },
  ],
  [
    { commentType: "comment", valid: 1, readyForFormal: 0 },
    { valid: 1, readyForFormal: 0 },
  ],
  [{ commentType: "comment" }, { valid: 1, readyForFormal: 0 }],
  [{ commentType: "followContent", valid: 0 }, {}],
  [undefined, {}],
])("a comment on %j is sent with the flags %j", (record, flags) => {
  expect(followUpFlags(record)).toEqual(flags);
});

it("shows a remark's counter only with a limit", () => {
  const { rerender } = render(<RemarkView />);
  expect(screen.getByText("0/200")).toBeTruthy();
  rerender(<RemarkView value="备注" maxLength={null} />);
  expect(screen.queryByText(/\//)).toBeNull();
  // The DOM reports -1 for a textarea that has no `maxlength` attribute.
  expect(field().maxLength).toBe(-1);
});

/**
 * Feeds the reported word back as `value`, as a real owner would, and shows it in an `output`,
 * whose implicit role is "status".
 */
function Search() {
  const [word, setWord] = useState("");
  return (
    <>
      <SearchBar value={word} onChangeText={setWord} />
      <output>{word}</output>
    </>
  );
}

it("trims the search word but not the field, and clears both", async () => {
  render(<Search />);
  expect(screen.queryByRole("button")).toBeNull();
  // Typing goes character by character. Just after the inner space the trimmed word is still "佛山",
  // so a field that merely mirrored `value` would lose that space.
  await userEvent.type(field(), " 佛山 芳姐 ");
  expect([field().value, screen.getByRole("status").textContent]).toEqual([
    " 佛山 芳姐 ",
    "佛山 芳姐",
  ]);
  press("清除");
  expect(field().value).toBe("");
});

it("the letter bar reports the pressed letter and its index", () => {
  const onLetter = vi.fn();
  render(<SideBar onLetterSelectedListener={onLetter} />);
  expect(screen.getAllByRole("button", { hidden: true })).toHaveLength(28);
  press("#");
  expect(onLetter).toHaveBeenCalledWith("#", 1);
});
