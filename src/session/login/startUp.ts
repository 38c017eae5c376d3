import { IS_DEMO } from "../../core/config";
import { logFailure } from "../../core/log/failure";
import { NavigationService } from "../../core/navigation";
import { hideSplash } from "../../core/platform/splash";
import { MAIN_STACK } from "../../core/routeNames";
import { CommonStore } from "../commonStore";
import { navigateToExternalLoginEntry } from "../loginEntry";
import { startPushMessages } from "../pushMessages";
import { SessionRelayCoordinator } from "../relay";

const real = {
  isDemo: IS_DEMO,
  getSerialNumber: CommonStore.getSerialNumber,
  validateSession: SessionRelayCoordinator.refreshOnColdStart,
  startPushMessages,
  hideSplash,
  openMainStack: () => NavigationService.navigate(MAIN_STACK),
  openLoginEntry: navigateToExternalLoginEntry,
};

export type StartUpSteps = typeof real;

/** Decides once, after launch, where the user goes: to the tabs or to the login guide. */
export async function startUp(steps: StartUpSteps = real): Promise<void> {
  if (steps.isDemo) {
    const { startDemo } = await import("../demo/startDemo");
    return startDemo(steps);
  }
  try {
    await steps.getSerialNumber();
    const session = await currentSession(steps.validateSession);
    steps.hideSplash();
    if (session.status !== "applied") return steps.openLoginEntry();
    await steps.startPushMessages();
    steps.openMainStack();
  } catch (error) {
    logFailure("start", error);
    steps.openLoginEntry();
    steps.hideSplash();
  }
}

/**
 * A refresh that was overtaken says nothing about the session: the employee looked at another app
 * while the server was slow, and the return to the front has asked again.
 */
async function currentSession(validate: StartUpSteps["validateSession"]) {
  let session = await validate();
  while (session.status === "discarded") session = await validate();
  return session;
}
