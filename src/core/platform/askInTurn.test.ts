/*
 * Runs several permission callers at once against mocked dialogs that stay open until a test
 * answers them. `phone.open` collects the answer function of each dialog, and `phone.granted`
 * decides what the checks beforehand report. The callers wait for each other in `askInTurn`, so a
 * test has to answer a dialog and let the promises settle before it can expect the next one.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { saveToAlbum } from "./album.ts";
import { imagePicker } from "./imagePicker.ts";
import { notifications } from "./notifications.ts";
import { requestAndroidPermissions } from "./permissions.ts";
import { workPhone } from "./workPhone.web";

/** The permission dialogs that are open, and whether everything has been granted. */
const phone = vi.hoisted(() => {
  const open: ((answer: object) => void)[] = [];
  // The promise stays pending until a test calls the stored `answer`.
  const ask = () => new Promise<object>((answer) => void open.push(answer));
  const isGranted = async () => phone.granted;
  const current = async () => ({ granted: phone.granted });
  return { open, ask, isGranted, current, granted: false };
});
vi.mock("react-native", () => ({
  PermissionsAndroid: {
    PERMISSIONS: { CALL_PHONE: "call" },
    check: phone.isGranted,
    requestMultiple: async () => (phone.granted ? { call: "granted" } : phone.ask()),
  },
}));
vi.mock("expo-notifications", () => ({
  getPermissionsAsync: phone.current,
  requestPermissionsAsync: phone.ask,
}));
vi.mock("expo-media-library", () => ({
  getPermissionsAsync: phone.current,
  requestPermissionsAsync: phone.ask,
  Asset: { create: async () => {} },
}));
// The camera itself asks too, even when the permission is granted.
vi.mock("expo-image-picker", () => ({
  requestCameraPermissionsAsync: phone.ask,
  launchCameraAsync: phone.ask,
}));

/**
 * A timeout runs after the promise callbacks that are already due, so a caller whose turn has come
 * has opened its dialog by then.
 */
const settled = () => new Promise((done) => setTimeout(done));
const mayCall = () => requestAndroidPermissions(["CALL_PHONE"]);

beforeEach(() => {
  phone.granted = false;
});

it("opens one permission dialog at a time, whoever asks, and answers every caller", async () => {
  const all = Promise.all([
    notifications.requestPermission(),
    mayCall(),
    imagePicker.takePhoto().catch(String),
    saveToAlbum("file:///1.jpg"),
    mayCall(),
  ]);
  // Five callers make five rounds: each finds exactly one dialog and answers it, which lets the
  // next caller in. The same answer serves them all, since it has a `call` for the Android
  // permissions and no `granted` for the camera.
  for (let asked = 0; asked < 5; asked++) {
    await settled();
    expect(phone.open).toHaveLength(1);
    phone.open.pop()?.({ call: "denied" });
  }
  // `catch(String)` turned the camera's rejection into this text, so `Promise.all` still resolves.
  const refused = "PermissionRefused: 请先开启相机权限";
  expect(await all).toEqual([undefined, ["denied"], refused, undefined, ["denied"]]);
});

it("a granted permission doesn't wait for an open dialog", async () => {
  const first = mayCall();
  await settled();
  // The first dialog stays open, but the later callers now find the permission granted and take no
  // turn.
  phone.granted = true;
  expect(await mayCall()).toEqual(["granted"]);
  await notifications.requestPermission();
  await saveToAlbum("file:///1.jpg");
  phone.open.pop()?.({ call: "denied" });
  expect(await first).toEqual(["denied"]);
});

it("opens the next dialog when one has closed without an answer", async () => {
  // This caller's dialog is never answered, so its promise isn't awaited.
  mayCall();
  const next = mayCall();
  await settled();
  workPhone.emit("appState", "background");
  await settled();
  // Going to the background doesn't end the turn; only the return to `active` does.
  expect(phone.open).toHaveLength(1);
  workPhone.emit("appState", "active");
  await settled();
  // The unanswered dialog is still at index 0, so the next one is at index 1.
  phone.open.at(1)?.({ call: "granted" });
  expect(await next).toEqual(["granted"]);
});
