/*
 * Holds the typed account and password and sends them through one `OneWrite`, whose running state
 * locks the form. Success clears the password before `onLoggedIn` is called; failure keeps it for
 * another try.
 */
import { makeAutoObservable } from "mobx";
import { OneWrite } from "@/core/async/oneWrite";
import { failureText } from "@/core/reading/failureText";
import { loginPelmarPartner } from "@/session/api/partner";

/** The form for a test account. Nothing of it is remembered or logged. */
export class PartnerLoginStore {
  account = "";
  password = "";
  error = "";
  private readonly login = new OneWrite();

  constructor(private readonly onLoggedIn: () => void) {
    // `autoBind` lets the page pass `store.submit` and the setters as bare callbacks.
    makeAutoObservable<this, "onLoggedIn">(this, { onLoggedIn: false }, { autoBind: true });
  }

  get submitting(): boolean {
    return this.login.running;
  }

  /**
   * Spaces alone don't count as an account, but they do as a password, which is sent untrimmed.
   */
  get canSubmit(): boolean {
    return !this.submitting && this.account.trim() !== "" && this.password !== "";
  }

  setAccount(text: string): void {
    this.account = text;
  }

  setPassword(text: string): void {
    this.password = text;
  }

  async submit(): Promise<void> {
    if (!this.canSubmit) return;
    this.error = "";
    await this.login.run({
      send: () => loginPelmarPartner(this.account.trim(), this.password),
      done: () => {
        this.password = "";
        this.onLoggedIn();
      },
      failed: (error) => {
        this.error = failureText(error, "登录失败，请重试");
      },
    });
  }
}
