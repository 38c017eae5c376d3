import { firstLook } from "@/core/async/firstLook";
import { inTurn } from "@/core/async/inTurn";
import { logFailure } from "@/core/log/failure";
import { deviceInfo } from "@/core/platform/device";
import { nativeModule, onNativeEvent } from "@/core/platform/nativeModule";
import { isFilledText, isRecord } from "@/core/reading/answer";
import { CommonStore } from "@/session/commonStore";
import { MomentsDeepLinkSvc, type MomentsDeepLinks, PRESSED } from "./MomentsDeepLinkSvc";

/** Calls about an old client id and a new one must reach the server in that order. */
const REGISTRATIONS = "push registrations";

/** This file starts with the app; the rest of Moments is loaded when it is first needed. */
const real = {
  register: async (cid: string, appVersion: string): Promise<unknown> => {
    await firstLook;
    // A user who has logged out meanwhile must get no more pushes.
    if (!CommonStore.querySessionActive) return undefined;
    return (await import("../api")).registerMomentsPush({ cid, appVersion });
  },
  unregister: async (cid: string, reason: string): Promise<unknown> =>
    (await import("../api")).unregisterMomentsPush({ cid, reason }),
  refreshMoments: async () => (await import("../MomentsRootStore")).MomentsRootStore.onForeground(),
  links: MomentsDeepLinkSvc as Pick<MomentsDeepLinks, "handleNotification" | "flushPending">,
};

/** Only logs a failure: every login and every return to the foreground tries again. */
async function quietly(step: () => Promise<unknown>): Promise<void> {
  try {
    await step();
  } catch (error) {
    logFailure("push", error);
  }
}

/** Registers this phone's push client id with the server, and passes on incoming pushes. */
export class PushMessages {
  private clientId: string | undefined;
  private hasStarted = false;
  private subscriptions: (() => void)[] = [];

  constructor(private readonly needs = real) {}

  /** Call this as the script loads: the press that launched the app comes before any screen. */
  listen(): void {
    this.stop();
    this.subscriptions = [
      onNativeEvent("PushModule", "registeClientId", (cid) => {
        if (this.hasStarted) this.applyClientId(cid);
      }),
      onNativeEvent("PushModule", "receiveRemoteNotification", (event) => this.receive(event)),
    ];
  }

  stop(): void {
    for (const unsubscribe of this.subscriptions.splice(0)) unsubscribe();
  }

  /** Call this after each login. It neither waits for the registration nor fails with it. */
  async start(): Promise<void> {
    this.hasStarted = true;
    quietly(async () => {
      this.listen();
      inTurn(REGISTRATIONS, () => this.uploadClientId(this.clientId));
      await this.applyClientId(await nativeModule("PushModule")?.getClientId?.());
    });
  }

  /**
   * Call this before a logout, while the session is still valid. The next login registers the same
   * id again.
   */
  async unregister(reason: "LOGOUT" | "REBIND" = "LOGOUT"): Promise<void> {
    const cid = this.clientId;
    if (cid) await quietly(() => this.needs.unregister(cid, reason));
  }

  /** Call this once the session has been checked. */
  async onForeground(): Promise<void> {
    this.needs.links.flushPending();
    await Promise.all([this.uploadClientId(this.clientId), quietly(this.needs.refreshMoments)]);
  }

  private receive(event: unknown): void {
    if (!isRecord(event) || !(this.hasStarted || event.type === PRESSED)) return;
    if (event.type === "cid") this.applyClientId(event.cid);
    else this.needs.links.handleNotification(event);
  }

  private async applyClientId(cid: unknown): Promise<void> {
    if (!isFilledText(cid)) return;
    await inTurn(REGISTRATIONS, async () => {
      if (cid !== this.clientId) await this.unregister("REBIND");
      this.clientId = cid;
      await this.uploadClientId(cid);
    });
  }

  private async uploadClientId(cid: string | undefined): Promise<void> {
    const { os, appVersion } = deviceInfo();
    if (cid && os === "android") await quietly(() => this.needs.register(cid, appVersion));
  }
}

export const MessageSvc = new PushMessages();
