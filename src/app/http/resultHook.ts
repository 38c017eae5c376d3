import { alert } from "@/component/alert/AppAlert";
import { clearLazyCache } from "@/core/async/lazyCache";
import { type JxError, NetErrorType } from "@/core/http/jxFetch";
import { quitApp } from "@/core/platform/system";
import { IS_DEMO } from "@/core/settings/config";
import { confirmationCount, loginCount } from "@/core/storage/login";
import { VALIDATE_SESSION_PATH } from "@/session/api/workphone";
import {
  BUSINESS_ERROR_DECISION,
  type BusinessErrorDecision,
  getBusinessErrorDecision,
  isStaleQueryError,
} from "@/session/businessError";
import { CommonStore } from "@/session/commonStore";
import { navigateToExternalLoginEntry } from "@/session/loginEntry";
import { SessionRelayCoordinator } from "@/session/relay";

const SESSION_ENDED: readonly BusinessErrorDecision[] = [
  BUSINESS_ERROR_DECISION.WORKPHONE_SESSION_INVALID,
  BUSINESS_ERROR_DECISION.BUSINESS_SESSION_INVALID,
];

/**
 * Some failures are not about the page that made the call but about the login as a whole. Runs once
 * for each call that has failed for good; the caller gets its error in any case.
 */
export async function resultInterceptor(error: JxError): Promise<void> {
  if (isStaleQueryError(error) || error.type !== NetErrorType.BusinessError) return;
  const decision = getBusinessErrorDecision(error);
  // Somebody who comes back from a new login in the management app still calls under the old session
  // until the new one has arrived.
  if (SESSION_ENDED.includes(decision)) await SessionRelayCoordinator.settled();
  // A refusal of a call that began under an earlier login says nothing about the current one. The
  // device is the same, so a refused device still counts.
  const isOwnLogin = error.loginCount === undefined || error.loginCount === loginCount();
  if (!isOwnLogin && decision !== BUSINESS_ERROR_DECISION.DEVICE_INVALID) return;
  switch (decision) {
    case BUSINESS_ERROR_DECISION.BUSINESS_SESSION_INVALID:
      if (!isConfirmedSince(error)) navigateToExternalLoginEntry();
      break;
    case BUSINESS_ERROR_DECISION.WORKPHONE_SESSION_INVALID:
      if (IS_DEMO) await loginDemoAgain();
      else if (exitLogin("请重试后继续登录")) {
        navigateToExternalLoginEntry();
        clearLazyCache();
      }
      break;
    case BUSINESS_ERROR_DECISION.DEVICE_INVALID:
      if (exitLogin("请重试后继续")) quitApp();
      break;
    case BUSINESS_ERROR_DECISION.CAPABILITY_UNSUPPORTED:
      // After a logout the check would log the user in again.
      if (!CommonStore.querySessionActive) break;
      // A refused check mustn't start another one, which would be refused too.
      if (error.requestUrl?.includes(VALIDATE_SESSION_PATH)) break;
      await SessionRelayCoordinator.refreshAfterCapabilityUnsupported().catch(() => {});
      break;
    case BUSINESS_ERROR_DECISION.UPSTREAM_UNAVAILABLE:
      SessionRelayCoordinator.preserveContextAfterUpstreamUnavailable();
      break;
    default:
    // The page shows the error.
  }
}

/** A new login to the business system can keep the session id: only a newer check shows it. */
const isConfirmedSince = (error: JxError): boolean =>
  error.confirmationCount !== undefined && error.confirmationCount < confirmationCount();

/** Says whether the login has ended; when the phone refuses, the user stays where they are. */
function exitLogin(advice: string): boolean {
  try {
    CommonStore.exit();
    return true;
  } catch {
    // All calls of a screen may be refused at once; the alert shows once for them.
    alert("账号状态更新失败", advice, undefined, { owner: "app" });
    return false;
  }
}

let demoLogin: Promise<unknown> | undefined;

/** Several calls may be refused at once; one new login serves them all. */
async function loginDemoAgain(): Promise<void> {
  demoLogin ??= import("@/session/login/LoginStore")
    .then(({ LoginStore }) => new LoginStore().demoLoginFlow())
    .catch(() => {})
    .finally(() => {
      demoLogin = undefined;
    });
  await demoLogin;
}
