import { NavigationService } from "@/core/navigation/NavigationService";
import type { RouteTarget } from "@/core/navigation/routeTable";

/**
 * Opens a new screen, also when one of that name lies further down with another material. Only the
 * screen on top can, so a double press opens one.
 */
export function pushFrom(screen: { isFocused(): boolean }, ...target: RouteTarget): void {
  if (screen.isFocused()) NavigationService.push(...target);
}
