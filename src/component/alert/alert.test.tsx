/*
 * Exercises alerts and dialogs through a real overlay host: the tests open boxes, press buttons by
 * name or send the back button, then count the layers left. Only the clock is faked, so promises
 * run as usual while a test decides how much time lies between two messages. The layers are in a
 * store shared by all tests, which is why they are removed after each one.
 */
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { logLines } from "@/testing/logLines";
import { OverlayHost } from "../overlay/OverlayHost";
import { overlays } from "../overlay/overlays";
import { Alert, type AlertButton } from "./Alert";
import { alert, systemAlert } from "./AppAlert";
import { Dialog } from "./Dialog";

/**
 * Counts the layers in the store, including alerts hidden under a newer one.
 */
const shown = () => overlays.layers.length;
/**
 * The async `act` gives the alert time to hide and run the button's action, both of which happen
 * after the click itself. The name must match exactly one button.
 */
const press = (name: string) =>
  act(async () => void fireEvent.click(screen.getByRole("button", { name })));
beforeEach(() => {
  vi.useFakeTimers({ toFake: ["Date"] });
  render(<OverlayHost />);
});
afterEach(() => {
  cleanup();
  for (const layer of overlays.layers) overlays.remove(layer);
  vi.advanceTimersByTime(1000);
  vi.useRealTimers();
});

// A title without a message, or with an empty one, moves into the message and "提示" becomes the
// heading. With both given, each keeps its place.
it.each([
  [["保存成功"], "提示", "保存成功"],
  [["下载失败", ""], "提示", "下载失败"],
  [["下载失败", "请重试"], "下载失败", "请重试"],
])("alert %j", async (args, title, message) => {
  logLines();
  await act(async () => alert(...(args as [string])));
  expect(logLines()).toEqual([`shown: ${title} ${message}`]);
  expect(screen.getByRole("heading").textContent).toBe(title);
  expect(screen.getByText(message)).toBeTruthy();
  await press("确定");
  expect(shown()).toBe(0);
});

// The calls come at 0, 300 and 600 ms. The second is dropped and doesn't restart the half second,
// so the third is 600 ms from the one shown and appears; counted from the second, it would be only
// 300.
it("shows the same message once within half a second, counted from the one that was shown", async () => {
  const say = (message: string, after = 0) =>
    act(async () => {
      vi.advanceTimersByTime(after);
      alert("提示", message);
    });
  await say("网络异常");
  await say("网络异常", 300);
  expect(shown()).toBe(1);
  await say("网络异常", 300);
  expect(shown()).toBe(2);
  // Only the latest message is remembered, so another one in between makes the first new again,
  // with no time passing.
  await say("另一条");
  await say("网络异常");
  expect(shown()).toBe(4);
  // A cancelled request shows nothing, yet the same message after it counts as new.
  await say("cancel request");
  await say("网络异常");
  expect(shown()).toBe(5);
});

it("the back button doesn't close an alert, and a button's action may show another alert", async () => {
  // The second button has no text and is named "确定", since the first is "取消"; the press below
  // relies on that.
  const buttons: AlertButton[] = [{ text: "取消" }, { onPress: () => alert("已解绑") }];
  await act(async () => alert("解绑", "确定解绑吗？", buttons));
  await act(async () => workPhone.emit("hardwareBackPress"));
  expect(shown()).toBe(1);
  await press("确定");
  expect(screen.getByText("已解绑")).toBeTruthy();
  // One layer, not two: the first alert is gone before its button's action opens the next.
  expect(shown()).toBe(1);
});

// Both come at the same moment with the same text, which `alert` would reduce to one. Each has one
// button, so finding a single button shows that the older alert is covered.
it("system alerts are never suppressed, and only the newest is visible", async () => {
  await act(async () => {
    systemAlert("拨号限制", "是否继续？");
    systemAlert("拨号限制", "是否继续？");
  });
  expect(shown()).toBe(2);
  expect(screen.getAllByRole("button")).toHaveLength(1);
});

it("an alert with an input passes the typed text to its button", async () => {
  const save = vi.fn();
  await act(async () =>
    Alert.alertInput({ placeholder: "备注", buttons: [{ text: "保存", onPress: save }] }),
  );
  fireEvent.change(screen.getByRole("textbox"), { target: { value: "老客户" } });
  await press("保存");
  expect(save).toHaveBeenCalledWith("老客户");
});

it("a dialog completes with the answer; a second one cancels the first", async () => {
  // Starts as "open", so the later checks for undefined can't pass on the initial value.
  let first: Promise<unknown> = Promise.resolve("open");
  let second = first;
  await act(async () => {
    first = Dialog.show({ type: "confirm", content: "一" });
  });
  await act(async () => {
    second = Dialog.show({ type: "confirm", content: "二" });
  });
  expect(await first).toBeUndefined();
  // Without `pressModalClose`, the back button leaves the dialog open.
  await act(async () => workPhone.emit("hardwareBackPress"));
  expect(screen.getByText("二")).toBeTruthy();
  await press("确定");
  expect(await second).toBe(true);
  expect(shown()).toBe(0);

  await act(async () => {
    first = Dialog.show({ type: "confirm", content: "三", pressModalClose: true });
  });
  await act(async () => workPhone.emit("hardwareBackPress"));
  expect(await first).toBeUndefined();
  // No buttons and not "confirm": the promise resolves without a layer.
  expect(await Dialog.show({ content: "没有按钮" })).toBeUndefined();
  expect(shown()).toBe(0);
});

it("a dialog's button may open the next dialog", async () => {
  // Opens the second dialog while the press on the first is still being handled. The first then
  // asks to close, and must not take the new one with it.
  const next = () => void Dialog.show({ content: "二", buttons: [{ text: "知道了" }] });
  await act(async () => {
    Dialog.show({ content: "一", buttons: [{ text: "下一步", onTap: next }] });
  });
  await press("下一步");
  expect(screen.queryByText("一")).toBeNull();
  await press("知道了");
  expect(shown()).toBe(0);
});
