import { Log2File } from "../log/recorder";
import { currentAppState, onAppStateChange } from "../platform/appState";
import { onNetworkChange } from "../platform/network";

/** A bottom tab whose data are older than this, in milliseconds, reloads when shown again. */
export const TAB_STALENESS = { task: 30_000, customer: 60_000, data: 10_000 } as const;

export interface Poller {
  start(): void;
  stop(): void;
}

const phoneSignals = { currentAppState, onAppStateChange, onNetworkChange };

/**
 * Runs a poller only while the app is in the foreground and the phone is online. `onStop` is called
 * after every stop. Returns the function that ends this, for an effect to return.
 */
export function bindForegroundPolling(
  poller: Poller,
  onStop?: () => void,
  phone = phoneSignals,
): () => void {
  let inFront = phone.currentAppState() === "active";
  let reachable = true;
  let running = false;
  let unbound = false;

  const stop = () => {
    poller.stop();
    onStop?.();
  };
  const evaluate = () => {
    const wanted = inFront && reachable;
    if (unbound || wanted === running) return;
    running = wanted;
    if (wanted) poller.start();
    else stop();
  };

  const unsubscribe = [
    phone.onAppStateChange((state) => {
      inFront = state === "active";
      evaluate();
    }),
    phone.onNetworkChange(({ isConnected, isInternetReachable }) => {
      if (isConnected === false || isInternetReachable === false) {
        // Android can be wrong about it, and a list then doesn't load by itself.
        if (reachable) Log2File("no polling: the phone reports no internet");
        reachable = false;
      } else if (isConnected) reachable = true;
      evaluate();
    }),
  ];
  evaluate();

  return () => {
    unbound = true;
    for (const end of unsubscribe) end();
    stop();
  };
}
