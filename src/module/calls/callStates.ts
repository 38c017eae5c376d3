import { requestCallPhonePermission } from "@/component/permissions";
import { deviceInfo } from "@/core/platform/device";
import { nativeModule, onNativeEvent } from "@/core/platform/nativeModule";

export enum CallState {
  IDLE = "IDLE",
  RINGING = "RINGING",
  OFFHOOK = "OFFHOOK",
  OUTGOING_STARTED = "OUTGOING_STARTED",
  OUTGOING_ENDED = "OUTGOING_ENDED",
  INCOMING_ACCEPTED = "INCOMING_ACCEPTED",
  INCOMING_ENDED = "INCOMING_ENDED",
  MISSED_CALL = "MISSED_CALL",
}

type Listener = (state: CallState) => void;

const isCallState = (value: unknown): value is CallState =>
  Object.values<unknown>(CallState).includes(value);

const callStateModule = () =>
  deviceInfo().os === "android" ? nativeModule("CallStateModule") : undefined;

/** Hands the work phone's call states to one listener: whoever started last. */
class CallStates {
  private listener: Listener | undefined;
  private unsubscribe: (() => void) | undefined;

  /** Returns whether the listener will get call states. */
  async startListener(listener: Listener): Promise<boolean> {
    const phone = callStateModule();
    if (!phone) return false;
    this.listener = listener;
    const isGranted = await requestCallPhonePermission();
    // Stopped, or replaced by another listener, while the permission was being requested.
    if (this.listener !== listener) return false;
    if (!isGranted) {
      this.listener = undefined;
      return false;
    }
    if (this.unsubscribe) return true;
    try {
      phone.startListener?.();
    } catch {
      return false;
    }
    this.unsubscribe = onNativeEvent("CallStateModule", "callStateChanged", (state) => {
      if (isCallState(state)) this.listener?.(state);
    });
    return true;
  }

  stopListener(): void {
    this.listener = undefined;
    this.unsubscribe?.();
    this.unsubscribe = undefined;
    try {
      callStateModule()?.stopListener?.();
    } catch {
      // Nobody listens any more, whatever the phone says.
    }
  }
}

export const CallStateListenerManager = new CallStates();
