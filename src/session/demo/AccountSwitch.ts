import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { MAIN_STACK } from "@/core/navigation/routeNames";
import { failureText } from "@/core/reading/failureText";
import { demoConfig } from "../api/workphone";
import { CommonStore } from "../commonStore";
import { LoginStore } from "../login/LoginStore";
import { DemoOverlayStore } from "./DemoOverlayStore";
import { type DemoAccount, demoAccounts } from "./demoAccounts";

const real = {
  fetchConfig: () => demoConfig(),
  logIn: (account: DemoAccount): Promise<unknown> => new LoginStore().demoLoginFlow(account),
  common: CommonStore,
  overlays: DemoOverlayStore,
  openMainStack: () => NavigationService.navigate(MAIN_STACK),
};

/** Changes the demo account while the app runs. */
export class AccountSwitch {
  visible = false;
  loading = false;
  switching = false;
  accounts: DemoAccount[] = [];

  private readonly needs: typeof real;

  constructor(needs: Partial<typeof real> = {}) {
    this.needs = { ...real, ...needs };
    makeAutoObservable<this, "needs">(
      this,
      { accounts: observableRef, needs: false },
      { autoBind: true },
    );
  }

  /** Asks for the accounts anew each time. */
  async open(): Promise<void> {
    this.visible = true;
    this.loading = true;
    const accounts = await this.needs
      .fetchConfig()
      .then(({ data }) => demoAccounts(data))
      .catch(() => []);
    runInAction(() => {
      this.accounts = accounts;
      this.loading = false;
    });
  }

  close(): void {
    this.visible = false;
  }

  async choose(account: DemoAccount): Promise<void> {
    if (this.switching) return;
    const { logIn, common, overlays, openMainStack } = this.needs;
    this.switching = true;
    toast.loading();
    try {
      // The current account's data stays until the other account is really logged in.
      await logIn(account);
      overlays.reset();
      common.setLastTaskUpdateTime();
      common.setLastBindUpdateTime();
      openMainStack();
      toast.dismiss();
      toast.success(`已切换到 ${account.name}`);
      this.close();
    } catch (error) {
      toast.dismiss();
      toast.show(failureText(error, "切换失败"));
    } finally {
      this.end();
    }
  }

  private end(): void {
    this.switching = false;
  }
}
