/** Pulls a scrolling view down to refresh it: the phone's own control. */
export { RefreshControl } from "react-native";
