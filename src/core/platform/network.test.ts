/*
 * Checks that a definite false stays apart from a state nobody knows yet, both when asked once and
 * when listening.
 */
import { expect, it, vi } from "vitest";
import { networkState, onNetworkChange } from "./network.ts";

const netInfo = vi.hoisted(() => ({ fetch: vi.fn(), addEventListener: vi.fn() }));
vi.mock("@react-native-community/netinfo", () => ({ default: netInfo }));

it("distinguishes offline from unknown", async () => {
  netInfo.fetch.mockResolvedValue({ type: "none", isConnected: false, isInternetReachable: false });
  expect(await networkState()).toEqual({ isConnected: false, isInternetReachable: false });

  const listener = vi.fn();
  onNetworkChange(listener);
  // The fake state leaves out isInternetReachable, which must arrive as null, not undefined.
  netInfo.addEventListener.mock.calls[0]?.[0]({ type: "unknown", isConnected: null });
  expect(listener).toHaveBeenCalledWith({ isConnected: null, isInternetReachable: null });
});
