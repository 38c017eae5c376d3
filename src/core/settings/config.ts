/*
 * Picks the environment from the build settings and derives the server addresses, once, while the
 * module loads. Both the test and the release set are built whatever the environment: one fills
 * `envConfig`, whose getters still give the entrance address of either. An unknown environment
 * name throws, so importing this module fails.
 */
import { deviceInfo } from "../platform/device";
import { joinUrl } from "../text/url";
import { type ServerAddresses, settings } from "./settings";

const ENVIRONMENTS = ["dev", "test", "demo", "release"] as const;
type EnvironmentName = (typeof ENVIRONMENTS)[number];

function environmentName(): EnvironmentName {
  // An empty name also means "dev", which `??` would not give.
  const name = settings.PRODUCT_ENVIRONMENT || "dev";
  const known = ENVIRONMENTS.find((one) => one === name);
  if (!known) throw new Error(`Unknown PRODUCT_ENVIRONMENT "${name}": ${ENVIRONMENTS.join(", ")}`);
  return known;
}

export const PRODUCT_ENVIRONMENT = environmentName();
export const IS_INTERNAL_VERSION = PRODUCT_ENVIRONMENT !== "release";
export const IS_DEMO = PRODUCT_ENVIRONMENT === "demo";
/**
 * Must stand above the calls of `environment`, which read it while the module loads.
 */
export const PRODUCT_CODE = deviceInfo().os === "ios" ? "brivoIOS" : "workPhoneBrivo";

function environment(
  companyOrigin: string,
  stage: "test" | "prod",
  ownAddresses: Partial<ServerAddresses>,
): ServerAddresses & { PRODUCT_CODE: string } {
  const origin = (settings.serverOrigin ?? companyOrigin).replace(/\/+$/, "");
  const upload = `${origin}/doc/v3/upload.do`;
  // The order counts: own addresses follow the derived ones and so replace them. With a single
  // server the spread value is `false`, which adds nothing.
  return {
    entranceServerUrl: `${origin}/workphone/`,
    imageUrls: [upload, upload],
    imageUrl: [`${origin}/doc`],
    afterSaleUrl: `${origin}/crm-mini/phone/#/`,
    crmH5: `${origin}/crm/${stage}/#/`,
    ...(settings.serverOrigin === undefined && ownAddresses),
    PRODUCT_CODE,
  };
}

const testEnvironment = environment(settings.testServerOrigin, "test", settings.testAddresses);
const releaseEnvironment = environment(
  settings.releaseServerOrigin,
  "prod",
  settings.releaseAddresses,
);

export const envConfig = {
  ...(IS_INTERNAL_VERSION ? testEnvironment : releaseEnvironment),
  get testServerUrl(): string {
    return testEnvironment.entranceServerUrl;
  },
  get releaseServerUrl(): string {
    return releaseEnvironment.entranceServerUrl;
  },
  get logRecorderConfig() {
    return settings.logRecorder;
  },
};

export const demoConfigUrl = joinUrl(
  settings.serverOrigin ?? settings.testServerOrigin,
  settings.demoConfigUrl,
);
