import { StyleSheet } from "react-native";
import { EmptyView } from "@/component/list/EmptyView";

/** Shown until the data has loaded: empty cards would say that there is none. */
export const NotLoaded = ({ hasFailed, onRetry }: { hasFailed: boolean; onRetry: () => void }) => (
  <EmptyView
    emptyViewType={hasFailed ? "ERROR" : "LOADING"}
    containReload
    onReloadHandler={onRetry}
    style={styles.view}
  />
);

const styles = StyleSheet.create({ view: { paddingBottom: 80 } });
