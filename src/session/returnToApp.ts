import { currentAppState, onAppStateChange } from "@/core/platform/appState";
import { SessionRelayCoordinator } from "./relay";

export const TEN_MINUTES_MS = 600_000;

/**
 * Calls `renew` when the employee comes back to the app after at least `awayMs`, and returns what
 * stops that. For a focus effect: a screen that stays open doesn't gain focus then. If `renew`
 * resolves to false, it hasn't succeeded, and the next return counts as one from the same absence.
 */
export function onReturnToApp(renew: () => unknown, awayMs = TEN_MINUTES_MS): () => void {
  let leftAt: number | undefined;
  let isStopped = false;
  const stopListening = onAppStateChange(async (state) => {
    if (state === "background") leftAt ??= Date.now();
    if (state !== "active" || leftAt === undefined) return;
    // The phone's clock may have been set back meanwhile.
    const wasLong = Math.abs(Date.now() - leftAt) >= awayMs;
    // A request under a session that is being replaced would end the login.
    if (wasLong) await SessionRelayCoordinator.settled();
    // They may have left again, or come back twice, during that wait.
    if (isStopped || currentAppState() !== "active" || leftAt === undefined) return;
    const since = leftAt;
    leftAt = undefined;
    if (wasLong && (await renew()) === false) leftAt = since;
  });
  return () => {
    isStopped = true;
    stopListening();
  };
}
