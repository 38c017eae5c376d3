/*
 * Checks that a screen which throws while drawing is replaced by a retry button, and recovers once
 * the cause is gone.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { lazyScreen } from "./lazyScreen";

it("a screen that can't be drawn fails alone, is reported and can be tried again", async () => {
  vi.useFakeTimers();
  vi.spyOn(console, "error").mockImplementation(() => {});
  let params: { id: number } | undefined;
  const Screen = lazyScreen(async () => () => <p>{(params as { id: number }).id}</p>);
  render(<Screen />);
  await act(async () => {});
  const again = screen.getByRole("button", { name: "页面加载失败，点击重试" });
  // The error is thrown again from a timer, outside React's drawing.
  expect(() => vi.runAllTimers()).toThrow("reading 'id'");
  params = { id: 7 };
  fireEvent.click(again);
  expect(screen.getByText("7")).toBeTruthy();
  vi.useRealTimers();
});
