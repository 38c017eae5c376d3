import { makeAutoObservable, observableRef } from "mobx";
import { jxFetch } from "@/core/http/jxFetch";
import { deviceInfo } from "@/core/platform/device";
import { envConfig, IS_DEMO } from "@/core/settings/config";
import { settings } from "@/core/settings/settings";
import { raiseLoginCount } from "@/core/storage/login";
import { getBusinessIdentityKey } from "./identity";
import { requireKeyboardAccount } from "./keyboardAccount";
import { getSN } from "./serialNumber";
import type { CurrentUser } from "./user";

interface Needs {
  isDemo: boolean;
  /** Gives the login to the query keyboard and fails when it isn't taken. */
  handOver: typeof requireKeyboardAccount;
  readSerialNumber: () => Promise<string | undefined>;
  /** Address that requests go to at present. */
  serverUrl: () => string;
  /** Takes every later request to another server. */
  routeTo: (serverUrl: string) => void;
}

const real: Needs = {
  isDemo: IS_DEMO,
  handOver: requireKeyboardAccount,
  readSerialNumber: getSN,
  serverUrl: jxFetch.getBaseUrl,
  routeTo: jxFetch.setServer,
};

/** Who is logged in on which phone. Nothing changes until the query keyboard has agreed. */
export class CurrentLogin {
  user: CurrentUser | undefined = undefined;
  /** Rises with each login, logout and new serial number, also when the same user logs in again. */
  authRevision = 0;
  /** False after a logout: then the data query stays idle, although the user is still known. */
  querySessionActive = true;
  /** Empty until it was read, nothing when this phone gives none. */
  phoneSn: string | undefined = "";

  private readonly needs: Needs;

  constructor(needs: Partial<Needs> = {}) {
    this.needs = { ...real, ...needs };
    makeAutoObservable<this, "needs">(
      this,
      { user: observableRef, phoneSn: false, needs: false },
      { autoBind: true },
    );
  }

  setUser(user: CurrentUser | undefined): void {
    const { handOver, serverUrl, isDemo } = this.needs;
    handOver(user, this.phoneSn || user?.phoneSn, serverUrl(), isDemo);
    // First of all, so that whatever asks under the new user counts as the new login. After a logout
    // the same session counts as new too: what was asked in between was asked by nobody.
    const isSame = getBusinessIdentityKey(this.user) === getBusinessIdentityKey(user);
    if (!isSame || !this.querySessionActive) raiseLoginCount();
    this.querySessionActive = true;
    this.authRevision += 1;
    this.user = user;
  }

  /** The last user stays in memory for the screens that are still open. */
  exit(): void {
    const { handOver, serverUrl, isDemo } = this.needs;
    handOver(undefined, this.phoneSn, serverUrl(), isDemo);
    raiseLoginCount();
    this.querySessionActive = false;
    this.authRevision += 1;
  }

  async getSerialNumber(): Promise<void> {
    if (deviceInfo().os === "ios") {
      this.phoneSn = settings.iosSerialNumber;
      return;
    }
    const { handOver, readSerialNumber, serverUrl, routeTo, isDemo } = this.needs;
    const phoneSn = await readSerialNumber();
    const isTestDevice = !!phoneSn && phoneSn === settings.testDeviceSerialNumber;
    const server = isTestDevice ? envConfig.testServerUrl : serverUrl();
    handOver(this.user, phoneSn, server, isDemo);
    this.takeSerialNumber(phoneSn);
    if (isTestDevice) routeTo(server);
  }

  private takeSerialNumber(phoneSn: string | undefined): void {
    if (phoneSn === this.phoneSn) return;
    this.phoneSn = phoneSn;
    this.authRevision += 1;
  }
}

export const currentLogin = new CurrentLogin();
