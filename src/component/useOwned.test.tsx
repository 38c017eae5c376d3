/*
 * Checks when `useOwned` disposes of what it made, by counting calls to a fake `dispose`.
 */
import { act, renderHook } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { useOwned } from "./useOwned";

/**
 * Lets pending promise callbacks run: `useOwned` decides on disposal in one, after the cleanup.
 */
const later = () => act(async () => {});

// Strict mode re-runs the effects, as a hot reload does.
test("a store is disposed of with its component, but not when React re-runs the effects", async () => {
  const dispose = vi.fn();
  const { unmount } = renderHook(() => useOwned(() => ({ dispose })), { reactStrictMode: true });
  await later();
  expect(dispose).not.toHaveBeenCalled();
  unmount();
  await later();
  expect(dispose).toHaveBeenCalledOnce();
});
