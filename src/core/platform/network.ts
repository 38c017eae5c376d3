/*
 * Reads the connection from NetInfo and reduces it to two fields, for a single question as well as
 * for a listener.
 */
import NetInfo, { type NetInfoState } from "@react-native-community/netinfo";
import type { NetworkState } from "./types";

/**
 * Only a missing value becomes null, meaning unknown; false stays false.
 */
const plain = (state: NetInfoState): NetworkState => ({
  isConnected: state.isConnected ?? null,
  isInternetReachable: state.isInternetReachable ?? null,
});

export const networkState = async (): Promise<NetworkState> => plain(await NetInfo.fetch());

/** Reports every change, and the present state at once. */
export function onNetworkChange(listener: (state: NetworkState) => void): () => void {
  return NetInfo.addEventListener((state) => listener(plain(state)));
}
