import type { NetworkState } from "./types";

const read = (): NetworkState => {
  const online = globalThis.navigator?.onLine !== false;
  return { isConnected: online, isInternetReachable: online };
};

export const networkState = async (): Promise<NetworkState> => read();

/** Reports every change, and the present state at once: a poller must know it before it starts. */
export function onNetworkChange(listener: (state: NetworkState) => void): () => void {
  const report = () => listener(read());
  globalThis.addEventListener?.("online", report);
  globalThis.addEventListener?.("offline", report);
  report();
  return () => {
    globalThis.removeEventListener?.("online", report);
    globalThis.removeEventListener?.("offline", report);
  };
}
