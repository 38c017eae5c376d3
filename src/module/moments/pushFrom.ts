import { NavigationService } from "@/core/navigation/NavigationService";
import type { RouteTarget } from "@/core/navigation/routeTable";

/**
 * Opens a new screen, even if one of that name is further down the stack with another material.
 * Works only from the focused screen, so a double press opens just one.
 */
export function pushFrom(screen: { isFocused(): boolean }, ...target: RouteTarget): void {
  if (screen.isFocused()) NavigationService.push(...target);
}
