/*
 * Replays the event orders of touch, mouse and screen reader on one key. Comparing the whole list
 * of calls catches a digit typed twice as well as one that was lost.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { DialKey } from "./DialKey";

it.each([
  ["a finger on the phone", ["touchStart", "click", "touchEnd"]],
  ["a finger in a browser", ["touchStart", "touchEnd", "click"]],
  ["a mouse or a screen reader", ["click"]],
] as const)("%s types one digit", (_who, events) => {
  const onType = vi.fn();
  render(<DialKey name="9" letters="" onType={onType} />);
  const key = screen.getByRole("button", { name: "9" });
  const changedTouches = [{ identifier: 1, target: key }];
  for (const event of events) fireEvent[event](key, { changedTouches });
  expect(onType.mock.calls).toEqual([["9"]]);
});
