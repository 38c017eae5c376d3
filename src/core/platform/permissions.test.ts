/*
 * Tests the phone's permission requests with fake libraries, each giving an answer of its own.
 */
import { expect, it, vi } from "vitest";
// The phone half; the browser half ends in ".web.ts".
import { requestAndroidPermissions, requestIosPermission } from "./permissions.ts";

vi.mock("react-native", () => ({
  PermissionsAndroid: {
    PERMISSIONS: { CAMERA: "android.CAMERA", RECORD_AUDIO: "android.RECORD_AUDIO" },
    // Nothing is held yet, so the request goes through askInTurn.
    check: async () => false,
    // Listed in the opposite order to the request, so the test fails if the answers aren't put
    // back in order.
    requestMultiple: async () => ({
      "android.RECORD_AUDIO": "denied",
      "android.CAMERA": "granted",
    }),
  },
}));
// The letters a, b and c show which library function was asked.
vi.mock("expo-audio", () => ({ requestRecordingPermissionsAsync: async () => ({ status: "a" }) }));
vi.mock("expo-image-picker", () => ({
  requestCameraPermissionsAsync: async () => ({ status: "b" }),
  requestMediaLibraryPermissionsAsync: async () => ({ status: "c" }),
}));

it("asks the phone's system and returns the answers in the order of the request", async () => {
  expect(await requestAndroidPermissions(["CAMERA", "RECORD_AUDIO"])).toEqual([
    "granted",
    "denied",
  ]);
  expect(await requestIosPermission("microphone")).toBe("a");
  expect(await requestIosPermission("camera")).toBe("b");
  expect(await requestIosPermission("photoLibrary")).toBe("c");
});
