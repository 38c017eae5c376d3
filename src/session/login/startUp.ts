import { logFailure } from "@/core/log/failure";
import { NavigationService } from "@/core/navigation/NavigationService";
import { MAIN_STACK } from "@/core/navigation/routeNames";
import { hideSplash } from "@/core/platform/splash";
import { IS_DEMO } from "@/core/settings/config";
import { CommonStore } from "../commonStore";
import { navigateToExternalLoginEntry } from "../loginEntry";
import { startPushMessages } from "../pushMessages";
import { SessionRelayCoordinator } from "../relay";

const real = {
  isDemo: IS_DEMO,
  getSerialNumber: CommonStore.getSerialNumber,
  validateSession: SessionRelayCoordinator.refreshOnColdStart,
  sessionSettled: SessionRelayCoordinator.settled,
  startPushMessages,
  hideSplash,
  openMainStack: () => NavigationService.navigate(MAIN_STACK),
  openLoginEntry: navigateToExternalLoginEntry,
};

export type StartUpNeeds = typeof real;

/** Decides once, after launch, where the user goes: to the tabs or to the login guide. */
export async function startUp(needs: StartUpNeeds = real): Promise<void> {
  if (needs.isDemo) {
    // The demo login needs no serial number, but reading tags and portraits does.
    await needs.getSerialNumber().catch((error) => logFailure("start", error));
    const { startDemo } = await import("../demo/startDemo");
    return startDemo(needs);
  }
  try {
    await needs.getSerialNumber();
    const session = await currentSession(needs);
    needs.hideSplash();
    if (session.status !== "applied") {
      logFailure("start", session.status === "skipped" ? session.reason : session.status);
      return needs.openLoginEntry();
    }
    await needs.startPushMessages();
    needs.openMainStack();
  } catch (error) {
    logFailure("start", error);
    needs.openLoginEntry();
    needs.hideSplash();
  }
}

/**
 * A discarded refresh says nothing about the session: the employee switched apps while the server
 * was slow, and the return to the foreground began a newer refresh. That one ends first: of two
 * start-ups, which Android can cause, each would otherwise keep discarding the other's refresh.
 */
async function currentSession({ validateSession, sessionSettled }: StartUpNeeds) {
  let session = await validateSession();
  while (session.status === "discarded") {
    await sessionSettled();
    session = await validateSession();
  }
  return session;
}
