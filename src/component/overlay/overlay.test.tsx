/*
 * Drives the overlay components together through the one `overlays` store: who gets a press on
 * back, which overlays go or hide with their screen, and when callbacks run. The tests render a
 * host, open things in it, and then alternate presses with `pass`, which moves the faked clock
 * through the animations. The store and the navigation ref outlive a test, so both are reset after
 * each one.
 */
import { NavigationRouteContext } from "@react-navigation/native";
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { NavigationService, navigationRef } from "@/core/navigation/NavigationService";
import { onBackButton } from "@/core/platform/backButton";
import { workPhone } from "@/core/platform/workPhone.web";
import { alert, systemAlert } from "../alert/AppAlert";
import { Text, TextInput } from "../Text";
import { ToastHost } from "../ToastHost";
import { showActionSheetWithOptions } from "./ActionSheet";
import { AnimateModal } from "./AnimateModal";
import { BottomModal } from "./BottomModal";
import { OverlayHost } from "./OverlayHost";
import { overlays } from "./overlays";
import { Popup, type PopupHandle, PopupType } from "./Popup";
import { hideOverlay, showOverlay } from "./showOverlay";
import { useBackStep } from "./useBackStep";

// In test mode, animations would end before they began; here their order matters.
vi.hoisted(() => {
  // Hoisted code runs before the imports. Set in the plain module body, the value would come too
  // late for modules that read it while they load.
  process.env.NODE_ENV = "development";
});

/**
 * The async form lets promises settle between timers, and `act` applies the resulting renders
 * before the next assertion.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const press = (name: string) => act(async () => void fireEvent.click(button(name)));
/**
 * `hidden: true` also finds buttons under `aria-hidden`, so a test can press one in a layer that
 * is covered or belongs to a covered screen.
 */
const button = (name: string) => screen.getByRole("button", { name, hidden: true });
const back = () => act(async () => workPhone.emit("hardwareBackPress"));

/** Fakes the navigator: the screen on top, and all screens that are mounted. */
function onScreen(key: string, mounted = [key]): void {
  // Keys left out of `mounted` count as closed screens; those listed beside `key` are still
  // mounted, but not on top.
  const routes = mounted.map((one) => ({ key: one, name: one }));
  navigationRef.current = {
    getRootState: () => ({ routes, index: mounted.indexOf(key) }),
    getCurrentRoute: () => ({ key, name: key }),
  } as never;
  // The store doesn't watch the ref. Without this call it would learn of the new screen only when
  // the next layer opens.
  overlays.screensChanged();
}

beforeEach(() => {
  // Animations take their frames from `requestAnimationFrame` and their progress from `Date`, so
  // both have to follow the same fake clock.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date", "requestAnimationFrame"] });
});
afterEach(() => {
  // Unmounting comes first, so that each `OverlayLayer` removes its own layer; the loop then takes
  // what is left. `remove` replaces the array, so the loop can go on over the old one.
  cleanup();
  for (const layer of overlays.layers) overlays.remove(layer);
  navigationRef.current = null;
  vi.useRealTimers();
});

it("closes one overlay with each press on back, and leaves the screen only after the last", async () => {
  const leave = vi.fn(() => true);
  // Registered before any overlay opens, and the newest listener is asked first: this one stands
  // in for the navigator and is reached only when the store declines.
  const stop = onBackButton(leave);
  const close = vi.fn();
  const sheet = (visible: boolean) => (
    <OverlayHost>
      <BottomModal visible={visible} onClose={close} title="面板" />
    </OverlayHost>
  );
  const { rerender } = render(sheet(true));
  act(() => showActionSheetWithOptions({ options: ["复制"] }));
  await pass(300);

  await back();
  await pass(300);
  expect(screen.queryByText("复制")).toBeNull();
  expect(close).not.toHaveBeenCalled();

  await back();
  expect(close).toHaveBeenCalledTimes(1);
  rerender(sheet(false));
  // The modal is still in the stack during its exit, so it takes this press and the screen stays.
  // After 400 ms it has gone, and the next press gets through.
  await back();
  expect(leave).not.toHaveBeenCalled();
  await pass(400);
  await back();
  expect(leave).toHaveBeenCalledTimes(1);
  stop();
});

it("runs the chosen action once, after the sheet has gone; cancel runs nothing", async () => {
  // The check sits in the callback itself, because only there does it prove that the sheet had
  // gone before the action ran.
  const choose = vi.fn(() => expect(screen.queryByText("删除")).toBeNull());
  render(<OverlayHost />);
  act(() => showActionSheetWithOptions({ options: ["复制", "删除"] }, choose));
  await pass(300);
  await press("删除");
  // The sheet is already leaving, so this second choice must not count: the single call gets 1,
  // the index of the first one pressed.
  await press("复制");
  expect(choose).not.toHaveBeenCalled();
  await pass(300);
  expect(choose.mock.calls).toEqual([[1]]);

  act(() => showActionSheetWithOptions({ options: ["复制"] }, choose));
  await press("取消");
  await pass(600);
  act(() => showActionSheetWithOptions({ options: ["复制"] }, choose));
  await pass(300);
  await back();
  await press("复制");
  await pass(300);
  expect(choose).toHaveBeenCalledTimes(1);
});

it("hideOverlay closes the newest overlay that isn't already closing", async () => {
  render(<OverlayHost />);
  act(() => {
    for (const text of ["一", "二", "三"]) showOverlay(<Text>{text}</Text>);
  });
  // Both calls come before any exit can end. The first takes "三", which stays in the stack while
  // it leaves; the second has to pass over it and take "二".
  act(() => {
    hideOverlay();
    hideOverlay();
  });
  await pass(300);
  expect(["一", "二", "三"].filter((text) => screen.queryByText(text))).toEqual(["一"]);
});

it("a screen that closes takes its overlays with it, without their actions; the app's own stay", async () => {
  const unbind = vi.fn();
  render(<OverlayHost />);
  onScreen("customer");
  act(() => {
    alert("解绑确认", "确定解绑吗？", [{ text: "取消" }, { text: "确定", onPress: unbind }]);
    systemAlert("账号状态更新失败", "请重试后继续", undefined, { owner: "app" });
    showActionSheetWithOptions({ options: ["删除"] }, unbind);
  });
  // The customer screen is still mounted under the picture, so its layers are hidden but kept: all
  // three remain.
  act(() => onScreen("picture", ["customer", "picture"]));
  expect(overlays.layers).toHaveLength(3);
  // The choice is made, but the screen leaves before the sheet has closed.
  await press("删除");
  // Only the new key is mounted now. The alert and the action sheet belonged to "customer" and go;
  // the system alert has no screen and stays.
  act(() => onScreen("customer anew"));
  await pass(600);
  expect(screen.queryByText("解绑确认")).toBeNull();
  expect(screen.getByText("账号状态更新失败")).toBeTruthy();
  expect(unbind).not.toHaveBeenCalled();
  expect(NavigationService.getCurrentRouteKey()).toBe("customer anew");
});

it("hides the overlay of a covered screen, and back ignores it", async () => {
  const leave = vi.fn(() => true);
  const stop = onBackButton(leave);
  const name = { name: "标签" };
  // Without `hidden: true` the query skips what is under `aria-hidden`, so this turns false while
  // the layer is still mounted.
  const isOpen = () => screen.queryByRole("dialog", name) !== null;
  render(<OverlayHost />);
  // Comes before the overlay opens, since a layer gets its screen's key on opening and keeps it.
  onScreen("customer");
  const sheet = (
    <BottomModal visible title="标签" onClose={hideOverlay}>
      <TextInput autoFocus />
    </BottomModal>
  );
  act(() => void showOverlay(sheet));
  const hasKeyboard = () => document.activeElement !== document.body;
  expect([isOpen(), hasKeyboard()]).toEqual([true, true]);

  act(() => onScreen("material", ["customer", "material"]));
  expect([isOpen(), hasKeyboard()]).toEqual([false, false]);
  await back();
  expect(leave).toHaveBeenCalledTimes(1);

  act(() => onScreen("customer"));
  expect(isOpen()).toBe(true);
  await back();
  await pass(600);
  expect([overlays.layers.length, leave.mock.calls.length]).toEqual([0, 1]);
  stop();
});

function Part({ name, closed }: { name: string; closed: string[] }) {
  const [isOpen, setOpen] = useState(true);
  useBackStep(isOpen, () => {
    closed.push(name);
    // Ends this step, so that the next press finds the one registered before it.
    setOpen(false);
  });
  return null;
}

it("back first closes the newest part of the top layer, and nothing of other screens", async () => {
  const closed: string[] = [];
  // `push` returns the new length, so the listener answers true: the press is handled.
  const stop = onBackButton(() => closed.push("screen") > 0);
  const other = { key: "other", name: "other" };
  // "other" is mounted but not on top. Its part was registered last of the three in the screens,
  // and would close before "order" if the store didn't check the route.
  onScreen("list", ["other", "list"]);
  render(
    <OverlayHost>
      <Part closed={closed} name="ticks" />
      <Part closed={closed} name="order" />
      <NavigationRouteContext.Provider value={other}>
        <Part closed={closed} name="other" />
      </NavigationRouteContext.Provider>
    </OverlayHost>,
  );
  act(
    () =>
      void showOverlay(<Part closed={closed} name="page" />, {
        onClosed: () => closed.push("panel"),
      }),
  );
  act(() => void showOverlay(null, { animation: false, onClosed: () => closed.push("question") }));
  // Six presses for six expected entries. The wait lets each animated exit finish, as a layer that
  // is still leaving would take the next press.
  for (const _press of Array(6)) {
    await back();
    await pass(300);
  }
  expect(closed).toEqual(["question", "page", "panel", "order", "ticks", "screen"]);
  stop();
});

it("doesn't report the end of an exit that an entrance interrupted", async () => {
  const onClose = vi.fn();
  const onAnimationEnd = vi.fn();
  const modal = (visible: boolean) => (
    <OverlayHost>
      <AnimateModal visible={visible} onClose={onClose} onAnimationEnd={onAnimationEnd} />
    </OverlayHost>
  );
  const { rerender } = render(modal(true));
  // The exit gets 100 ms before the entrance replaces it. Its end must not be reported, as
  // `onClose` would tell the owner that a visible modal has closed.
  rerender(modal(false));
  await pass(100);
  rerender(modal(true));
  await pass(400);
  expect(onClose).not.toHaveBeenCalled();
  expect(onAnimationEnd.mock.calls).toEqual([[true]]);

  rerender(modal(false));
  await pass(400);
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(overlays.layers).toEqual([]);
});

it("back leaves an undismissable panel open; dismiss runs its callback, then onDismiss", async () => {
  const ends: string[] = [];
  const popup: { current: PopupHandle | null } = { current: null };
  render(
    <OverlayHost>
      <Popup
        ref={popup}
        popupType={PopupType.BOTTOM}
        canDismissOnClickBg={false}
        onShow={() => ends.push("shown")}
        onDismiss={() => ends.push("dismissed")}
      />
    </OverlayHost>,
  );
  act(() => popup.current?.show());
  await pass(300);
  // The panel takes the press and does nothing with it: `leave` finds no `onPress` and may not
  // dismiss.
  await back();
  await pass(300);
  expect(ends).toEqual(["shown"]);
  act(() => {
    popup.current?.dismiss(() => ends.push("closed"));
    // The state is already "leaving", so this call returns at once and its callback is dropped.
    // The first one's runs when the 250 ms exit ends, just before `onDismiss`.
    popup.current?.dismiss(() => ends.push("closed twice"));
  });
  await pass(300);
  expect(ends).toEqual(["shown", "closed", "dismissed"]);
});

it("an overlay or toast that fails to render is removed alone, and the screen stays usable", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  // React can't render a plain object as a child, so this text makes whatever shows it throw; the
  // cast gets it past the types.
  const record = { zh: "库存不足" } as never;
  const [onClose, onClosed] = [vi.fn(), vi.fn()];
  render(
    <>
      <OverlayHost>
        <Text role="heading">客户</Text>
        <BottomModal visible title={record} onClose={onClose} />
      </OverlayHost>
      <ToastHost />
    </>,
  );
  act(() => void showOverlay(<Text>{record}</Text>, { modalType: "alert", onClosed }));
  // Both owners are told once, though neither overlay was closed by the user: an owner that didn't
  // know would go on treating its overlay as open.
  expect([onClose.mock.calls.length, onClosed.mock.calls.length]).toEqual([1, 1]);
  expect(screen.getByText("显示失败，请重试")).toBeTruthy();

  act(() => toast.show(record, 2));
  act(() => toast.show("已保存"));
  expect(screen.getByText("已保存")).toBeTruthy();
  expect(screen.getByRole("heading", { name: "客户" })).toBeTruthy();
  // The toast's error isn't swallowed. It is thrown again from a timer, and so surfaces only when
  // the timers run.
  expect(() => vi.runAllTimers()).toThrow("not valid as a React child");
  vi.clearAllTimers();
});

it("takes the focus from what it covers, but leaves it to an input inside", async () => {
  // The body has no placeholder, so undefined means that no input has the focus.
  const focused = () => (document.activeElement as HTMLInputElement).placeholder;
  render(
    <OverlayHost>
      <TextInput autoFocus placeholder="搜索" />
    </OverlayHost>,
  );
  expect(focused()).toBe("搜索");
  act(() => showActionSheetWithOptions({ options: ["复制"] }));
  expect(focused()).toBeUndefined();
  // Opening a layer drops the focus before the content is rendered, so the input's own `autoFocus`
  // comes later and wins.
  act(() => void showOverlay(<TextInput autoFocus placeholder="原因" />));
  expect(focused()).toBe("原因");
});
