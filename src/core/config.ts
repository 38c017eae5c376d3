import { deviceInfo } from "./platform/device";
import { settings } from "./settings";
import { joinUrl } from "./url";

/** The servers of one environment. Base addresses end in "/" and paths are appended to them. */
export interface Environment {
  /** The work-phone server. */
  entranceServerUrl: string;
  /** Where images and files are uploaded, tried in turn. */
  imageUrls: string[];
  /** Where stored images and files are downloaded from. */
  imageUrl: string[];
  /** Base of the after-sale pages. */
  afterSaleUrl: string;
  /** Base of the CRM pages. */
  crmH5: string;
  PRODUCT_CODE: string;
}

const ENVIRONMENTS = ["dev", "test", "demo", "release"] as const;
type EnvironmentName = (typeof ENVIRONMENTS)[number];

function environmentName(): EnvironmentName {
  const name = settings.PRODUCT_ENVIRONMENT || "dev";
  const known = ENVIRONMENTS.find((one) => one === name);
  if (!known) throw new Error(`Unknown PRODUCT_ENVIRONMENT "${name}": ${ENVIRONMENTS.join(", ")}`);
  return known;
}

export const PRODUCT_ENVIRONMENT = environmentName();
export const IS_INTERNAL_VERSION = PRODUCT_ENVIRONMENT !== "release";
export const IS_DEMO = PRODUCT_ENVIRONMENT === "demo";
export const PRODUCT_CODE = deviceInfo().os === "ios" ? "brivoIOS" : "workPhoneBrivo";

function environment(companyOrigin: string, stage: "test" | "prod"): Environment {
  const origin = settings.serverOrigin ?? companyOrigin;
  const upload = `${origin}/doc/v3/upload.do`;
  return {
    entranceServerUrl: `${origin}/workphone/`,
    imageUrls: [upload, upload],
    imageUrl: [`${origin}/doc`],
    afterSaleUrl: `${origin}/crm-mini/phone/#/`,
    crmH5: `${origin}/crm/${stage}/#/`,
    PRODUCT_CODE,
  };
}

const testEnvironment = environment(settings.testServerOrigin, "test");
const releaseEnvironment = environment(settings.releaseServerOrigin, "prod");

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
