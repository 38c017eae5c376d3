import { act, renderHook } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { useOwned } from "./useOwned";

const later = () => act(async () => {});

// Strict mode runs the effects anew as a hot edit does.
test("a store ends with its component, and not when React runs the effects anew", async () => {
  const dispose = vi.fn();
  const { unmount } = renderHook(() => useOwned(() => ({ dispose })), { reactStrictMode: true });
  await later();
  expect(dispose).not.toHaveBeenCalled();
  unmount();
  await later();
  expect(dispose).toHaveBeenCalledOnce();
});
