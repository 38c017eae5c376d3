import { runInAction } from "mobx";
import { logFailure } from "@/core/log/failure";
import { envConfig, IS_DEMO } from "@/core/settings/config";
import { settings } from "@/core/settings/settings";
import { appStorage } from "@/core/storage/appStorage";
import { ChangeStamps } from "./changeStamps";
import { normalizeStoredBusinessUser } from "./contract";
import { type CurrentLogin, currentLogin } from "./currentLogin";
import { DemoOverlayStore } from "./demo/DemoOverlayStore";
import { referenceAccountKey } from "./identity";
import { ReferenceDataStore } from "./ReferenceDataStore";
import { loadStoredUser, saveUser, saveUserId } from "./storedLogin";
import type { CurrentUser, SessionUser } from "./user";

/** Accounts of the app stores' reviewers; their logins go to the test server. */
export const AUDIT_COUNT: readonly string[] = settings.reviewPhoneNumbers;

/**
 * One object for everything that the app shares about the login; each job has a small store of its
 * own.
 */
export function createCommonStore(
  login: CurrentLogin = currentLogin,
  reference = new ReferenceDataStore(),
  isDemo = IS_DEMO,
) {
  const stamps = new ChangeStamps();

  function setUser(user: CurrentUser | undefined): void {
    // In one step: observers of the user may call the server at once, and calls read the stored
    // record.
    runInAction(() => {
      const previous = login.user;
      login.setUser(user);
      saveUser(user);
      if (referenceAccountKey(previous) === referenceAccountKey(user)) return;
      reference.forget();
      DemoOverlayStore.reset();
      if (previous) forgetStoredDictionaries();
    });
  }

  return {
    get user(): CurrentUser | undefined {
      return login.user;
    },
    get phoneSn(): string | undefined {
      return login.phoneSn;
    },
    get authRevision(): number {
      return login.authRevision;
    },
    get querySessionActive(): boolean {
      return login.querySessionActive;
    },
    setUser,
    /** Takes any record that meets the session contract; returns it in `SessionUser` shape. */
    setBusinessUser(data: unknown): SessionUser {
      const user = normalizeStoredBusinessUser(data);
      setUser(user);
      saveUserId(user);
      return user;
    },
    loadUserFromCache: () => loadStoredUser(isDemo),
    /** Throws, and changes nothing, if the query keyboard refuses to drop the account. */
    exit(): void {
      runInAction(() => {
        login.exit();
        forgetStoredDictionaries();
        saveUser(undefined);
      });
    },
    getSerialNumber: login.getSerialNumber,

    get lastBindUpdateTime(): number {
      return stamps.lastBindUpdateTime;
    },
    get lastBindChange() {
      return stamps.lastBindChange;
    },
    get lastColleagueUpdateTime(): number {
      return stamps.lastColleagueUpdateTime;
    },
    get lastTaskUpdateTime(): number {
      return stamps.lastTaskUpdateTime;
    },
    setLastBindUpdateTime: stamps.setLastBindUpdateTime,
    setBindChanged: stamps.setBindChanged,
    setLastColleagueUpdateTime: stamps.setLastColleagueUpdateTime,
    setLastTaskUpdateTime: stamps.setLastTaskUpdateTime,

    get staffList() {
      return reference.staffList;
    },
    get sysDevTypeList() {
      return reference.sysDevTypeList;
    },
    get depData() {
      return reference.depData;
    },
    get aiEntryPermission(): unknown {
      return reference.aiEntryPermission;
    },
    dictData: reference.dictData,
    dictDataById: reference.dictDataById,
    loadPopData: reference.loadPopData,
    getQueryDict: reference.getQueryDict,
    filterInvalidDictData: reference.filterInvalidDictData,
    loadDictDataByTypeId: reference.loadDictDataByTypeId,
    loadDataFromCache: reference.loadDataFromCache,
    loadStaffData: reference.loadStaffData,
    fetchStaffList: reference.fetchStaffList,
    fetchStaffListByDepId: reference.fetchStaffListByDepId,
    fetchProductTypeList: reference.fetchProductTypeList,
    fetchDepData: reference.fetchDepData,
    fetchAIPermission: reference.fetchAIPermission,

    /** Servers that the demo login can choose from. */
    envBaseUrls: [{ name: "默认环境", baseUrl: envConfig.entranceServerUrl }],
    /** The current privacy-number binding, kept by the calling feature. */
    subscriptionId: "",
    /** The last position, kept by the location service. */
    locateInformation: {
      longitude: "",
      latitude: "",
      province: "",
      provinceId: "",
      city: "",
      cityId: "",
      district: "",
      districtId: "",
      town: "",
      townId: "",
    },
  };
}

/** Items stored under an id belong to the account: dictionaries and past searches. */
function forgetStoredDictionaries(): void {
  appStorage.clearMap().catch((error) => logFailure("clearing dictionaries", error));
}

export const CommonStore = createCommonStore();
