import { type R1DataRoute, resolveR1DataRoute } from "@/session/capability";
import { CommonStore } from "@/session/commonStore";
import { navigateToExternalLoginEntry } from "@/session/loginEntry";
import { SessionRelayCoordinator } from "@/session/relay";

const isQuenda = () => CommonStore.user?.providerType === "QNDA";

/** Quenda has no arrears, whatever its login claims to grant. */
export const arrearsRoute = (capability: "ARREARS" | "STATEMENT_PDF"): R1DataRoute =>
  isQuenda() ? "HIDDEN" : resolveR1DataRoute(CommonStore.user, capability);

/** Whether arrears may be shown now. Asks the server only if its last answer is old. */
export async function refreshBeforeArrearsCapabilityAccess(): Promise<boolean> {
  if (isQuenda()) return false;
  const refresh = await SessionRelayCoordinator.refreshBeforeCapabilityNavigation(
    navigateToExternalLoginEntry,
  ).catch(() => undefined);
  if (refresh?.status === "invalid" || refresh?.status === "discarded") return false;
  return arrearsRoute("ARREARS") !== "HIDDEN";
}
