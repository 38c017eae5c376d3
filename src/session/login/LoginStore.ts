import { makeAutoObservable } from "mobx";
import { inTurn } from "@/core/async/inTurn";
import { type Envelope, jxFetch } from "@/core/http/jxFetch";
import { validateUtils } from "@/core/reading/validate";
import { envConfig } from "@/core/settings/config";
import { appStorage } from "@/core/storage/appStorage";
import { accepted } from "../api/request";
import { demoConfig, demoLogin, fetchVerifyCode, loginByCode, staffLogin } from "../api/workphone";
import { AUDIT_COUNT, CommonStore } from "../commonStore";
import { demoUser, parseLegacyMvrLoginData } from "../contract";
import { type DemoAccount, readDemoConfig } from "../demo/demoAccounts";
import { assertExternalCredentialLoginAllowed } from "../loginEntry";
import { saveUserId } from "../storedLogin";
import type { CurrentUser } from "../user";
import { ResendCountdown } from "./ResendCountdown";

export type LoginTab = "captcha" | "staff";

/** What a login returns: the user, or the reason why there is none. */
type LoginData = CurrentUser & {
  userName?: string;
  extProps?: { cid?: string | number } | null;
  error?: string;
};

const real = {
  calls: { demoConfig, demoLogin, fetchVerifyCode, loginByCode, staffLogin },
  common: CommonStore,
  routeTo: jxFetch.setServer,
  assertCredentialsAllowed: assertExternalCredentialLoginAllowed,
  reviewPhoneNumbers: AUDIT_COUNT,
};

/** A login form, and the logins that don't come through the management app. */
export class LoginStore {
  account = "";
  verifyCode = "";
  staffCode = "";
  staffPwd = "";
  errMessage = "";
  loginTab: LoginTab = "captcha";

  private readonly countdown = new ResendCountdown();
  private readonly needs: typeof real;

  constructor(needs: Partial<typeof real> = {}) {
    this.needs = { ...real, ...needs };
    makeAutoObservable<this, "needs" | "countdown">(
      this,
      { needs: false, countdown: false },
      { autoBind: true },
    );
  }

  get sendingVerifyCode(): boolean {
    return this.countdown.seconds !== undefined;
  }

  get verifyBtnTitle(): string {
    return this.countdown.title;
  }

  get enableGetVerifyCode(): boolean {
    return isPhoneNumber(this.account) && !this.sendingVerifyCode;
  }

  get enableLogin(): boolean {
    if (this.loginTab === "staff") return this.staffCode !== "" && this.staffPwd !== "";
    return this.verifyCode !== "" && isPhoneNumber(this.account);
  }

  setAccount(text: string): void {
    this.account = text;
    if (!isPhoneNumber(text)) this.verifyCode = "";
    this.errMessage = "";
  }

  setVerifyCode(text: string): void {
    this.verifyCode = text;
    this.errMessage = "";
  }

  setStaffCode(text: string): void {
    this.staffCode = text;
    this.errMessage = "";
  }

  setStaffPwd(text: string): void {
    this.staffPwd = text;
    this.errMessage = "";
  }

  setLoginTab(tab: LoginTab): void {
    this.loginTab = tab;
    this.errMessage = "";
  }

  setErrMessage(text: string): void {
    this.errMessage = text;
  }

  async sendVerifyCode(): Promise<void> {
    this.needs.assertCredentialsAllowed();
    const mobile = this.account;
    this.routeReviewNumber(mobile);
    const { calls, common } = this.needs;
    await calls.fetchVerifyCode({ mobile, phoneSn: common.phoneSn }).then(accepted);
    this.countdown.start();
  }

  async login(): Promise<LoginData | undefined> {
    const { assertCredentialsAllowed, common, calls } = this.needs;
    assertCredentialsAllowed();
    common.setUser({});
    const form = { mobile: this.account, captcha: this.verifyCode, phoneSn: common.phoneSn };
    this.routeReviewNumber(form.mobile);
    const data = await calls.loginByCode<LoginData>(form).then(userOrReason);
    if (data?.error) return data;
    this.setUserInfo(data, "credential");
    this.saveLoginMemory("captcha");
    return data;
  }

  async staffLoginFlow(): Promise<LoginData | undefined> {
    const { assertCredentialsAllowed, common, calls } = this.needs;
    assertCredentialsAllowed();
    common.setUser({});
    const { staffCode, staffPwd: password } = this;
    const form = { staffCode, password, phoneSn: common.phoneSn };
    const data = await calls.staffLogin<LoginData>(form).then(userOrReason);
    if (data?.error) return data;
    this.setUserInfo(data, "credential");
    this.saveLoginMemory("staff", staffCode);
    return data;
  }

  /**
   * Logs in on the server that the demo configuration names, by default with the account given
   * there. When a session ends, the app logs in again, perhaps while the presenter is picking an
   * account: logins run one after the other, so that the last choice stays.
   */
  demoLoginFlow(account?: Partial<DemoAccount>): Promise<LoginData> {
    return inTurn("demo login", () => this.logInDemo(account));
  }

  private async logInDemo(account: Partial<DemoAccount> = {}): Promise<LoginData> {
    const { calls, routeTo } = this.needs;
    const config = readDemoConfig((await calls.demoConfig()).data);
    if (!config.workphoneUrl) throw new Error("demoConfig 未返回 workphoneUrl");
    routeTo(config.workphoneUrl);
    const { data } = await calls.demoLogin<LoginData>({
      mobile: account.mobile ?? config.mobile,
      password: account.password ?? config.password,
    });
    // Without a message: each caller has its own.
    if (!data) throw new Error();
    this.setUserInfo(data, "demo");
    return data;
  }

  setUserInfo(data: LoginData | undefined, kind: "credential" | "demo"): void {
    const record: LoginData | undefined =
      kind === "credential" ? parseLegacyMvrLoginData(data) : data;
    if (!record) return;
    const user = {
      ...record,
      staffName: record.staffName || record.userName,
      cid: record.cid || record.extProps?.cid,
      mobile: this.account,
    };
    if (kind === "credential") {
      this.needs.common.setBusinessUser(user);
    } else {
      this.needs.common.setUser(demoUser(user));
      saveUserId(user);
    }
    this.clearForm();
  }

  saveLoginMemory(type: LoginTab, staffCode = ""): void {
    remember("lastLoginType", type);
    if (type === "staff" && staffCode) remember("lastStaffCode", staffCode);
  }

  /** Opens the form as the last login left it. */
  async restoreLoginMemory(): Promise<void> {
    try {
      if ((await appStorage.load({ key: "lastLoginType" })) !== "staff") return;
      this.setLoginTab("staff");
      const staffCode = await appStorage.load<string>({ key: "lastStaffCode" });
      if (staffCode) this.setStaffCode(staffCode);
    } catch {
      // The first login of this phone.
    }
  }

  /** For when the screen closes. */
  dispose(): void {
    this.countdown.stop();
  }

  /** The accounts of the app stores' reviewers live on the test server. */
  private routeReviewNumber(mobile: string): void {
    if (this.needs.reviewPhoneNumbers.includes(mobile)) this.needs.routeTo(envConfig.testServerUrl);
  }

  private clearForm(): void {
    this.account = "";
    this.verifyCode = "";
    this.staffCode = "";
    this.staffPwd = "";
    this.errMessage = "";
    this.countdown.stop();
  }
}

const { isPhoneNumber } = validateUtils;

/** A reason in the data says more than the envelope around it. */
const userOrReason = (answer: Envelope<LoginData>) =>
  answer.data?.error ? answer.data : accepted(answer).data;

function remember(key: string, data: string): void {
  appStorage.save({ key, data }).catch(() => {});
}
