import { NavigationService } from "@/core/navigation/NavigationService";
import { AUTH_ROUTES, AUTH_STACK } from "@/core/navigation/routeNames";
import { nativeModule } from "@/core/platform/nativeModule";
import { IS_DEMO } from "@/core/settings/config";

/**
 * Employees log in outside this app: the management app of the work phone registers the device, and
 * a guide sends them there. Nobody types credentials, except in the demo and the partner's build.
 */
export const MANAGEMENT_LOGIN_GUIDE_ROUTE = AUTH_ROUTES.managementLoginGuide;
/** The package that the phone's launcher module starts. */
export const MANAGEMENT_APP_PACKAGE = "com.tqcustomermanage";
export const FORMAL_CREDENTIAL_LOGIN_DISABLED = "FORMAL_EXTERNAL_CREDENTIAL_LOGIN_DISABLED";

interface EntryTarget {
  name: typeof AUTH_STACK;
  params?: { screen: typeof MANAGEMENT_LOGIN_GUIDE_ROUTE };
}

export const getExternalLoginEntryTarget = (isDemo = IS_DEMO): EntryTarget =>
  isDemo
    ? { name: AUTH_STACK }
    : { name: AUTH_STACK, params: { screen: MANAGEMENT_LOGIN_GUIDE_ROUTE } };

export const isExternalLoginEntryRoute = (routeName: string | undefined): boolean =>
  routeName === MANAGEMENT_LOGIN_GUIDE_ROUTE || routeName === AUTH_ROUTES.login;

/**
 * Any refused call and any return to the foreground may end here. A guide that is already open
 * isn't opened again: it would launch the management app, which the employee has just left.
 */
export function navigateToExternalLoginEntry(): void {
  const current = NavigationService.getCurrentRouteName();
  if (isExternalLoginEntryRoute(current)) return;
  const { name, params } = getExternalLoginEntryTarget();
  // Back must not lead from the guide to a loading view that waits for nothing any more.
  if (params && current === AUTH_ROUTES.loading) NavigationService.replace(params.screen);
  else NavigationService.navigate(name, params);
}

/** After a logout: nothing leads back. */
export function resetToExternalLoginEntry(): void {
  const { name, params } = getExternalLoginEntryTarget();
  NavigationService.reset(name, params);
}

/** Call this before every request that carries credentials, except the partner's login. */
export function assertExternalCredentialLoginAllowed(isDemo = IS_DEMO): void {
  if (!isDemo) throw new Error(FORMAL_CREDENTIAL_LOGIN_DISABLED);
}

export async function openManagementApp(
  launcher: { open?: () => Promise<unknown> } | undefined = nativeModule("ManagementAppLauncher"),
): Promise<unknown> {
  if (!launcher?.open) throw new Error("MANAGEMENT_APP_LAUNCHER_UNAVAILABLE");
  return launcher.open();
}
