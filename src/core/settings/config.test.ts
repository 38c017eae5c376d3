/*
 * Loads the configuration afresh for each set of build settings, because its values are worked out
 * once, while the module is evaluated. The cases cover the choice of environment, the document
 * servers and an unknown name.
 */
import { afterEach, expect, it, vi } from "vitest";

/** The configuration as a build with these settings loads it. */
async function configOf(buildSettings: object) {
  // The global has to be in place before the import. Without the reset, the import would return
  // the module already loaded with earlier settings.
  vi.stubGlobal("buildSettings", { testServerOrigin: "https://test.example", ...buildSettings });
  vi.resetModules();
  return import("./config");
}
afterEach(() => vi.unstubAllGlobals());

it.each([
  [undefined, "dev", true, false, "https://test.example/workphone/"],
  ["demo", "demo", true, true, "https://test.example/workphone/"],
  ["release", "release", false, false, "https://company.example/workphone/"],
])("build %s is %s", async (PRODUCT_ENVIRONMENT, name, internal, demo, server) => {
  // An origin may end in "/".
  const releaseServerOrigin = "https://company.example/";
  const config = await configOf({ PRODUCT_ENVIRONMENT, releaseServerOrigin });
  expect(config.PRODUCT_ENVIRONMENT).toBe(name);
  expect([config.IS_INTERNAL_VERSION, config.IS_DEMO]).toEqual([internal, demo]);
  // The "/" that ends the release origin is cut, otherwise this would contain "//workphone/".
  expect(config.envConfig.entranceServerUrl).toBe(server);
  expect(config.envConfig.testServerUrl).toBe("https://test.example/workphone/");
});

it("documents have their own servers, unless one server serves everything", async () => {
  const imageUrls = ["https://a.example/doc/v3/upload.do", "https://b.example/doc/v3/upload.do"];
  const settings = { PRODUCT_ENVIRONMENT: "release", releaseAddresses: { imageUrls } };
  expect((await configOf(settings)).envConfig.imageUrls).toEqual(imageUrls);
  // With a single server the release addresses are ignored, and the upload URL is derived from its
  // origin.
  const local = await configOf({ ...settings, serverOrigin: "http://127.0.0.1:1" });
  expect(local.envConfig.imageUrls[0]).toBe("http://127.0.0.1:1/doc/v3/upload.do");
});

it("refuses to start for an unknown environment", async () => {
  await expect(configOf({ PRODUCT_ENVIRONMENT: "prod" })).rejects.toThrow('"prod"');
});
