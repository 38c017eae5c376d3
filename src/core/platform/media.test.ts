/*
 * Tests playback, reading a recording's length, saving to the album and copying text, with the
 * phone's libraries replaced by one shared fake. The code under test registers its status
 * listeners in phone.reports, and the tests play the phone by calling them by hand. An empty list
 * at the end of a test proves that the listeners were removed. The tests share this state, so call
 * counts must be cleared before they are counted anew.
 */
import { expect, it, vi } from "vitest";
import { saveToAlbum } from "./album.ts";
import { audioSeconds, playAudio } from "./audio.ts";
import { copyText } from "./clipboard.ts";

const phone = vi.hoisted(() => {
  const reports: ((status: object) => void)[] = [];
  const player = {
    play: vi.fn(),
    pause: vi.fn(),
    remove: vi.fn(),
    release: vi.fn(),
    addListener: (_event: string, listener: (status: object) => void) => reports.push(listener),
    // Empties the array in place, so phone.reports shows the removal.
    removeAllListeners: () => reports.splice(0),
  };
  return {
    reports,
    player,
    createAudioPlayer: vi.fn(() => player),
    // Not granted, so saving has to go on to the request.
    getPermissionsAsync: async () => ({ granted: false }),
    requestPermissionsAsync: vi.fn(),
    create: vi.fn(async () => {}),
    setStringAsync: vi.fn(),
  };
});
vi.mock("expo-audio", () => ({ createAudioPlayer: phone.createAudioPlayer }));
vi.mock("expo-media-library", () => ({
  getPermissionsAsync: phone.getPermissionsAsync,
  requestPermissionsAsync: phone.requestPermissionsAsync,
  Asset: { create: phone.create },
}));
vi.mock("expo-clipboard", () => ({ setStringAsync: phone.setStringAsync }));

it("plays a recording at once and reports its times in milliseconds until it is stopped", () => {
  const onReport = vi.fn();
  const running = playAudio("https://docs/1", onReport);
  expect(phone.createAudioPlayer).toHaveBeenCalledWith(
    { uri: "https://docs/1" },
    expect.anything(),
  );
  expect(phone.player.play).toHaveBeenCalledOnce();
  // The player reports seconds: 1.5 becomes 1500 and 8 becomes 8000.
  phone.reports[0]?.({ currentTime: 1.5, duration: 8, didJustFinish: false, error: null });
  expect(onReport).toHaveBeenCalledWith({
    position: 1500,
    length: 8000,
    ended: false,
    failed: false,
  });
  running.stop();
  expect(phone.player.release).toHaveBeenCalledOnce();
  expect(phone.reports).toEqual([]);
});

it("reads how long a recording is without playing it", async () => {
  // Forgets the calls of the test above but keeps the fakes' behaviour, so the player is still
  // returned.
  vi.clearAllMocks();
  const seconds = audioSeconds("file:///cache/1.m4a");
  // A duration of 0 without an error must not settle the promise; the next report, 61.5, does.
  phone.reports[0]?.({ duration: 0, error: null });
  phone.reports[0]?.({ duration: 61.5, error: null });
  expect(await seconds).toBe(61.5);
  const failed = audioSeconds("file:///cache/none");
  phone.reports.at(-1)?.({ duration: 0, error: "no file" });
  await expect(failed).rejects.toThrow("no file");
  expect(phone.player.play).not.toHaveBeenCalled();
  // Once after the success and once after the failure: both ways out must free the player.
  expect(phone.player.release).toHaveBeenCalledTimes(2);
  expect(phone.reports).toEqual([]);
});

it("asks for access to the album before saving, and copies text", async () => {
  await saveToAlbum("file:///documents/1.jpg");
  expect(phone.requestPermissionsAsync).toHaveBeenCalledWith(true);
  expect(phone.create).toHaveBeenCalledWith("file:///documents/1.jpg");
  // Rejects a single call. Its text contains "permission", the word by which refusal.ts recognises
  // a refusal.
  phone.create.mockRejectedValueOnce(new Error("Missing WRITE_EXTERNAL_STORAGE permission"));
  await expect(saveToAlbum("file:///documents/1.jpg")).rejects.toThrow("请先开启相册权限");
  await copyText("138 1234 5678");
  expect(phone.setStringAsync).toHaveBeenCalledWith("138 1234 5678");
});
