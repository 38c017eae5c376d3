import { buildSettings } from "../platform/buildSettings";

/** The servers of one environment. Base addresses end in "/" and paths are appended to them. */
export interface ServerAddresses {
  /** The work-phone server. */
  entranceServerUrl: string;
  /** Where images and files are uploaded: the second is tried if the first fails. */
  imageUrls: string[];
  /** Where stored images and files are downloaded from; without a "/" at the end. */
  imageUrl: string[];
  /** Base of the after-sale pages. */
  afterSaleUrl: string;
  /** Base of the CRM pages. */
  crmH5: string;
}

/**
 * Everything that differs between builds. The phone package has these values fixed when it is
 * built, the browser form takes them from its page. Addresses and keys are never written in code.
 */
export interface BuildSettings {
  /** "dev" (also when absent), "test", "demo" or "release". */
  PRODUCT_ENVIRONMENT?: string;
  PELMAR_TEST_BUILD?: boolean;
  PELMAR_PARTNER_BUILD?: boolean;
  /** One server for everything, instead of the servers below: the local work-phone server. */
  serverOrigin?: string;
  /** Origins of the company's servers. */
  testServerOrigin: string;
  releaseServerOrigin: string;
  /** Addresses outside these origins, such as those of separate document servers. */
  testAddresses: Partial<ServerAddresses>;
  releaseAddresses: Partial<ServerAddresses>;
  /** The test service of the Pelmar business system, on the work phone itself. */
  pelmarServiceOrigin: string;
  /** The call that returns the demo server and its accounts: a URL or a path on the test server. */
  demoConfigUrl: string;
  logRecorder: { url: string; aesKey: string; aesIV: string };
  crashReportUrl: string;
  /** Answer codes that are never reported, by gateway method. */
  crashReportSkippedCodes: Record<string, number[]>;
  /** Key of this app at the share SDK. */
  shareAppKey: string;
  /** Origins of further company web pages that may ask the app to act, as "https://host". */
  companyPageOrigins: string[];
  /** The outside AI service: its address, its access token, and the ids of the company's bots. */
  aiBot: { url: string; token: string; normalBotId: string; followBotId: string };
  /** The company's knowledge base, and the picture beside a link that is shared from it. */
  knowledgeBase: { url: string; shareThumbUrl: string };
  /** Describes a shared page that has no description of its own. */
  companySlogan: string;
  /** Where tracking events go. */
  trackingUrl: string;
  /** Public keys of the gateway's security handshake, in PEM form. */
  gatewayPublicKeys: { production: string; test: string };
  /** Candidates for the server switch when the client has no server list. */
  fastServerUrls: string[];
  /** The serial number that every iPhone uses. */
  iosSerialNumber: string;
  /** The work phone with this serial number always talks to the test server. */
  testDeviceSerialNumber: string;
  /** Accounts of the app stores' reviewers; they log in on the test server. */
  reviewPhoneNumbers: string[];
}

const defaults: BuildSettings = {
  testServerOrigin: "https://workphone-test.example",
  releaseServerOrigin: "https://workphone.example",
  testAddresses: {},
  releaseAddresses: {},
  pelmarServiceOrigin: "http://127.0.0.1:8087",
  demoConfigUrl: "/mycrm/api.do?apiKey=tq-oa-workphone-demoConfig",
  logRecorder: { url: "", aesKey: "", aesIV: "" },
  crashReportUrl: "",
  crashReportSkippedCodes: {},
  shareAppKey: "",
  companyPageOrigins: [],
  aiBot: { url: "", token: "", normalBotId: "", followBotId: "" },
  knowledgeBase: { url: "https://workphone.example/knowledge/", shareThumbUrl: "" },
  companySlogan: "让批发生意更好做",
  trackingUrl: "",
  gatewayPublicKeys: { production: "", test: "" },
  fastServerUrls: [],
  iosSerialNumber: "",
  testDeviceSerialNumber: "",
  reviewPhoneNumbers: [],
};

const built = buildSettings();
/** Build tools pass flags as strings. */
const isOn = (flag: unknown) => String(flag) === "true";

export const settings: BuildSettings = {
  ...defaults,
  ...built,
  PELMAR_TEST_BUILD: isOn(built.PELMAR_TEST_BUILD),
  PELMAR_PARTNER_BUILD: isOn(built.PELMAR_PARTNER_BUILD),
};
