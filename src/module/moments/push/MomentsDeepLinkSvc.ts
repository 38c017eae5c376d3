import { sleep } from "@/core/async/sleep";
import { logFailure } from "@/core/log/failure";
import { NavigationService } from "@/core/navigation/NavigationService";
import { AUTH_ROUTES } from "@/core/navigation/routeNames";
import { currentAppState } from "@/core/platform/appState";
import { isRecord } from "@/core/reading/answer";
import { isId64 } from "@/core/reading/ids";
import { parseJson } from "@/core/reading/json";
import { SessionRelayCoordinator } from "@/session/relay";
import { MOMENTS_ROUTES } from "../routeNames";

/** The `type` of a notification that the user has pressed, and those of one that has only arrived. */
export const PRESSED = "notificationClicked";
const ARRIVED: unknown[] = ["payload", "apns"];

const LOGIN_ROUTES: string[] = Object.values(AUTH_ROUTES);

const payloadOf = ({ payload }: Record<string, unknown>): unknown =>
  typeof payload === "string" ? parseJson(payload) : payload;

/** The event's own fields take precedence over its payload. */
function deliveryIdOf(event: Record<string, unknown>): string | undefined {
  const link = "deepLinkType" in event || "deliveryId" in event ? event : payloadOf(event);
  if (!isRecord(link) || link.deepLinkType !== "MOMENTS_DELIVERY") return undefined;
  return isId64(link.deliveryId) ? link.deliveryId : undefined;
}

const real = {
  /** Waits for the session check and its direct effects: a way to the login, or new screens. */
  async sessionChecked() {
    await SessionRelayCoordinator.settled();
    await sleep(0);
  },
  /**
   * A press that brings the app back can be reported while the app is still in the background. The
   * link then waits, because the return begins a session check.
   */
  isInFront: () => currentAppState() !== "background",
  /** Undefined while the navigator isn't ready. */
  currentRoute: () =>
    NavigationService.isReady() ? NavigationService.getCurrentRouteName() : undefined,
  openDelivery: (deliveryId: string) =>
    NavigationService.navigate(MOMENTS_ROUTES.detail, { deliveryId }),
  onPushHint: async () => (await import("../MomentsRootStore")).MomentsRootStore.onPushHint(),
};

/** Leads from a pressed notification to its material, as soon as somebody is logged in. */
export class MomentsDeepLinks {
  private pendingDeliveryId: string | null = null;

  constructor(private readonly needs = real) {}

  /** Returns whether the event was about a Moments delivery. */
  handleNotification(event: unknown): boolean {
    if (!isRecord(event) || (event.type !== PRESSED && !ARRIVED.includes(event.type))) return false;
    const deliveryId = deliveryIdOf(event);
    if (!deliveryId) return false;
    if (event.type === PRESSED) {
      this.pendingDeliveryId = deliveryId;
      this.flushPending();
    } else {
      this.needs.onPushHint().catch((error) => logFailure("moments push hint", error));
    }
    return true;
  }

  async flushPending(): Promise<void> {
    if (!this.pendingDeliveryId) return;
    await this.needs.sessionChecked();
    const deliveryId = this.pendingDeliveryId;
    const route = this.needs.isInFront() && this.needs.currentRoute();
    if (!deliveryId || !route || LOGIN_ROUTES.includes(route)) return;
    // Cleared first, because every navigation calls this method again.
    this.pendingDeliveryId = null;
    this.needs.openDelivery(deliveryId);
  }
}

export const MomentsDeepLinkSvc = new MomentsDeepLinks();
