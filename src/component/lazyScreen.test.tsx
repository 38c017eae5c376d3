/*
 * Checks that a lazy screen recovers from an error, whether it comes from rendering or from
 * loading. Both tests press the same retry button and then expect the screen's "7".
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import type { ScreenLoader } from "@/core/navigation/routeTable";
import { lazyScreen } from "./lazyScreen";

it("an error while a screen renders stays inside it, is reported and can be retried", async () => {
  vi.useFakeTimers();
  vi.spyOn(console, "error").mockImplementation(() => {});
  // While this is undefined, reading its `id` throws during the render; setting it later lets the
  // retry succeed.
  let params: { id: number } | undefined;
  const Screen = lazyScreen(async () => () => <p>{(params as { id: number }).id}</p>);
  render(<Screen />);
  // Lets the load's promise settle, so that the screen has rendered and failed before the button
  // is looked for.
  await act(async () => {});
  const again = screen.getByRole("button", { name: "页面加载失败，点击重试" });
  // The error is thrown again from a timer, so it surfaces only when the faked timers run.
  expect(() => vi.runAllTimers()).toThrow("reading 'id'");
  params = { id: 7 };
  fireEvent.click(again);
  expect(screen.getByText("7")).toBeTruthy();
  vi.useRealTimers();
});

it.each([
  ["fails", () => Promise.reject(new Error("no network")), "no network"],
  ["gives nothing", async () => undefined as never, "no screen"],
])("a load that %s is logged and can be tried again", async (_how, firstLoad, why) => {
  const log = vi.fn();
  vi.stubGlobal("jxconsole", { log });
  const load = vi.fn<ScreenLoader>(async () => () => <p>{7}</p>);
  // Only the first load goes wrong; the retry gets the real screen and must add no second log
  // entry.
  const Screen = lazyScreen(load.mockImplementationOnce(firstLoad));
  render(<Screen />);
  fireEvent.click(await screen.findByRole("button", { name: "页面加载失败，点击重试" }));
  expect(await screen.findByText("7")).toBeTruthy();
  expect(log).toHaveBeenCalledExactlyOnceWith(expect.stringContaining(why));
  vi.unstubAllGlobals();
});
