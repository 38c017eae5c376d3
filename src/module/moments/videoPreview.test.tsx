/*
 * Runs the preview hook against a mocked download, player and alert, and counts how often the last
 * two are called. The four rows combine a download that succeeds or fails with a screen that stays
 * or goes.
 */
import { act, renderHook } from "@testing-library/react";
import { beforeEach, expect, it, vi } from "vitest";
import { useVideoPreview } from "./videoPreview";

/**
 * `vi.mock` is moved above the imports, so what its factories use must be hoisted too.
 */
const { download, play, alert } = vi.hoisted(() => ({
  download: vi.fn(),
  play: vi.fn(async () => true),
  alert: vi.fn(),
}));
vi.mock("@/core/share/momentsMedia", () => ({ ensureMomentsLocalMedia: download }));
vi.mock("@/core/platform/nativeModule", () => ({ nativeModule: () => ({ open: play }) }));
vi.mock("@/component/alert/AppAlert", () => ({ systemAlert: alert }));

const video = { source: "https://files.invalid/1", localId: "1", mime: "video/mp4", fileSize: 1 };
const arrives = async () => "/cache/1.mp4";
const fails = () => Promise.reject(new Error("moments_media_download_failed"));

beforeEach(() => void vi.clearAllMocks());

it.each([
  { ending: arrives, leaves: false, plays: 1, alerts: 0 },
  { ending: fails, leaves: false, plays: 0, alerts: 1 },
  { ending: arrives, leaves: true, plays: 0, alerts: 0 },
  { ending: fails, leaves: true, plays: 0, alerts: 0 },
])("a double press plays or fails once, and only while its screen is open: %o", async (row) => {
  download.mockImplementation(row.ending);
  const { result, unmount } = renderHook(() => useVideoPreview("失败"));
  let presses: Promise<void>[] = [];
  // Both presses use the same render's `open`, so state couldn't stop the second; only the hook's
  // ref can.
  act(() => {
    presses = [result.current.open(video), result.current.open(video)];
  });
  // Leaves while the download is still pending.
  if (row.leaves) unmount();
  await act(() => Promise.all(presses));
  expect([play.mock.calls.length, alert.mock.calls.length]).toEqual([row.plays, row.alerts]);
});
