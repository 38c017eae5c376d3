import { fetch } from "expo/fetch";

/** React Native's own `fetch` gives an answer only when all of it has arrived; this one streams. */
export const streamFetch = fetch;
