import { onAppStateChange } from "@/core/platform/appState";
import { SessionRelayCoordinator } from "./relay";

export const TEN_MINUTES_MS = 600_000;

/**
 * Calls `renew` when the employee comes back to the app after at least `awayMs`, and returns what
 * stops that. For a focus effect: a screen that stays open doesn't gain focus then.
 */
export function onReturnToApp(renew: () => unknown, awayMs = TEN_MINUTES_MS): () => void {
  let leftAt: number | undefined;
  let isStopped = false;
  const stopListening = onAppStateChange(async (state) => {
    if (state === "background") leftAt ??= Date.now();
    if (state !== "active" || leftAt === undefined) return;
    // The phone's clock may have been set back meanwhile.
    const away = Math.abs(Date.now() - leftAt);
    leftAt = undefined;
    if (away < awayMs) return;
    // A request under a session that is being replaced would end the login.
    await SessionRelayCoordinator.settled();
    if (!isStopped) renew();
  });
  return () => {
    isStopped = true;
    stopListening();
  };
}
