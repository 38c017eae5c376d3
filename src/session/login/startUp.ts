import { sleep } from "@/core/async/sleep";
import { logFailure } from "@/core/log/failure";
import { NavigationService } from "@/core/navigation/NavigationService";
import { AUTH_STACK, MAIN_STACK } from "@/core/navigation/routeNames";
import { hideSplash } from "@/core/platform/splash";
import { IS_DEMO } from "@/core/settings/config";
import { CommonStore } from "../commonStore";
import { navigateToExternalLoginEntry } from "../loginEntry";
import { startPushMessages } from "../pushMessages";
import { SessionRelayCoordinator, type SessionRelayResult } from "../relay";

const real = {
  isDemo: IS_DEMO,
  getSerialNumber: CommonStore.getSerialNumber,
  validateSession: SessionRelayCoordinator.refreshOnColdStart,
  startPushMessages,
  hideSplash,
  openMainStack: () => NavigationService.navigate(MAIN_STACK),
  openLoginEntry: navigateToExternalLoginEntry,
};

export type StartUpNeeds = typeof real;

/** So long the first drawing waits for the server, which mostly answers sooner. */
const PATIENCE_MS = 300;

/** What the first drawing has asked, for the start to go on with. */
let question: Promise<SessionRelayResult> | undefined;

export type FirstStack = typeof AUTH_STACK | typeof MAIN_STACK;

/**
 * Gives the stack to draw first, which the splash covers until then. It is the tabs when the server
 * has answered and their code is there: the loading view would only be drawn to be replaced.
 */
export async function chooseFirstStack(
  tabsCode: Promise<void>,
  needs: StartUpNeeds = real,
): Promise<FirstStack> {
  if (needs.isDemo) return AUTH_STACK;
  question = currentSession(needs);
  try {
    const ready = Promise.all([question, tabsCode]);
    const [session] = (await Promise.race([ready, sleep(PATIENCE_MS)])) ?? [];
    if (session?.status !== "applied") return AUTH_STACK;
    await needs.startPushMessages();
  } catch {
    return AUTH_STACK;
  }
  question = undefined;
  return MAIN_STACK;
}

/** Decides once, after launch, where the user goes: to the tabs or to the login guide. */
export async function startUp(needs: StartUpNeeds = real): Promise<void> {
  if (needs.isDemo) {
    // The demo's login does without, but tags and portraits are read only with a serial number.
    await needs.getSerialNumber().catch((error) => logFailure("start", error));
    const { startDemo } = await import("../demo/startDemo");
    return startDemo(needs);
  }
  try {
    const asked = question ?? currentSession(needs);
    question = undefined;
    const session = await asked;
    needs.hideSplash();
    if (session.status !== "applied") return needs.openLoginEntry();
    await needs.startPushMessages();
    needs.openMainStack();
  } catch (error) {
    logFailure("start", error);
    needs.openLoginEntry();
    needs.hideSplash();
  }
}

/**
 * A refresh that was overtaken says nothing about the session: the employee looked at another app
 * while the server was slow, and the return to the front has asked again.
 */
async function currentSession({ getSerialNumber, validateSession }: StartUpNeeds) {
  await getSerialNumber();
  let session = await validateSession();
  while (session.status === "discarded") session = await validateSession();
  return session;
}
