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
  /** Hands the login to the query keyboard; throws if the keyboard refuses it. */
  handOver: typeof requireKeyboardAccount;
  readSerialNumber: () => Promise<string | undefined>;
  /** The address that requests go to now. */
  serverUrl: () => string;
  /** Sends all later requests to another server. */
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
  /** Empty until read, undefined if this phone has none. */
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
    // Raised first, so that calls made for the new user count as the new login's. After a logout
    // even the same session counts as a new login: calls made in between belong to nobody.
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
