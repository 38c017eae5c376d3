import { expect, it, vi } from "vitest";

const startActivityAsync = vi.hoisted(() => vi.fn());
vi.mock("expo-intent-launcher", () => ({ startActivityAsync }));
vi.mock("expo-file-system", () => ({
  File: class {
    contentUri: string;
    constructor(uri: string) {
      this.contentUri = `content://app${uri}`;
    }
  },
}));

// The web type check must not load the phone's `systemInstaller.ts`, so a variable hides its path.
const half = "./systemInstaller.ts";

it("the installer gets a content address that it may read", async () => {
  const { openSystemInstaller } = await import(/* @vite-ignore */ half);
  await openSystemInstaller("/cache/update.apk");
  expect(startActivityAsync).toHaveBeenCalledWith("android.intent.action.INSTALL_PACKAGE", {
    data: "content://app/cache/update.apk",
    type: "application/vnd.android.package-archive",
    flags: 1,
  });
});
