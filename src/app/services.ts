import { endFirstLook } from "@/core/async/firstLook";
import { linkTargets } from "@/core/links/linkTargets";
import { NavigationService } from "@/core/navigation/NavigationService";
import { AUTH_ROUTES, MAIN_STACK } from "@/core/navigation/routeNames";
import { IS_DEMO } from "@/core/settings/config";
import { kickUsageUpload } from "@/core/usage/usageTracker";
import { MessageSvc } from "@/module/moments/push/MessageSvc";
import { TaskReminderService } from "@/module/task/reminder/TaskReminderService";
import { CommonStore } from "@/session/commonStore";
import { isExternalLoginEntryRoute, navigateToExternalLoginEntry } from "@/session/loginEntry";
import { providePushMessages, startPushMessages } from "@/session/pushMessages";
import { SessionRelayCoordinator } from "@/session/relay";
import { allRouterNames } from "./navigation/routes";
import { checkForUpdate } from "./update/checkForUpdate";

/**
 * How long the chores wait after the first screen has opened: by then its content is there and
 * being read.
 */
const CHORES_DELAY_MS = 2000;

/** What starts with the app. */
export function startServices(): void {
  linkTargets.routeNames = allRouterNames;
  linkTargets.openLogin = navigateToExternalLoginEntry;
  providePushMessages(() => MessageSvc.start());
  kickUsageUpload();
}

let areChoresPlanned = false;

/** Work that the first screen doesn't need starts after it, however long the login takes. */
export function planChores(): void {
  if (areChoresPlanned || NavigationService.getCurrentRouteName() === AUTH_ROUTES.loading) return;
  areChoresPlanned = true;
  setTimeout(() => {
    endFirstLook();
    checkForUpdate();
    TaskReminderService.start();
    startCallLimits();
    sweepFiles();
  }, CHORES_DELAY_MS);
}

/** A phone call made sooner loads the limits itself. */
function startCallLimits(): void {
  import("@/module/calls/callLimits").then(
    ({ CallLimitManager }) => CallLimitManager.init(),
    () => {},
  );
}

/** Deletes what earlier runs have left: customers' statements, and Moments media. */
function sweepFiles(): void {
  import("@/module/task/arrears/statement/billFiles").then(
    (file) => file.cleanupExpiredArrearsBillFiles(),
    () => {},
  );
  import("@/core/share/momentsMedia").then(
    (file) => file.removeOldMomentsFiles(),
    () => {},
  );
}

export function onReturnToFront(): void {
  checkForUpdate();
  refreshSession();
}

/** Somebody who has just logged in through the management app goes on to the tabs. */
async function refreshSession(): Promise<void> {
  if (!IS_DEMO) {
    try {
      // At the start the phone may have given no serial number, or the keyboard refused the account.
      if (!CommonStore.phoneSn) await CommonStore.getSerialNumber();
      const result = await SessionRelayCoordinator.refreshOnForeground(
        navigateToExternalLoginEntry,
      );
      const waitsForLogin = isExternalLoginEntryRoute(NavigationService.getCurrentRouteName());
      if (result.status === "applied" && result.user.sessionId && waitsForLogin) {
        await startPushMessages();
        NavigationService.navigate(MAIN_STACK);
      }
    } catch {
      // Tried again when the app next comes to the foreground.
    }
  }
  // Only after the session check: a request under a session that has just been replaced would end
  // the login.
  kickUsageUpload();
  if (CommonStore.user) MessageSvc.onForeground();
}
