/*
 * Shows a store's records in a table panel. A header refresh is handed to the parent through
 * `onRetry`, and the link to the full list passes only the person's id.
 */
import { observer } from "mobx-react-lite";
import { PerformanceTablePanel } from "@/component/table/PerformanceTablePanel";
import { NavigationService } from "@/core/navigation/NavigationService";
import { detailTableHeader } from "../statistics/coreIndex/performanceColumns";
import type { StaffRecordsStore } from "./StaffRecordsStore";

/**
 * `unknown` admits a store with any `Beside`, since the panel never reads that part.
 */
interface RecordsPanelProps {
  store: StaffRecordsStore<unknown>;
  onRetry: () => void;
}

/** A person's first records, with a link to all of them. */
export const RecordsPanel = observer(({ store, onRetry }: RecordsPanelProps) => (
  <PerformanceTablePanel
    title="业绩明细"
    tableHeader={detailTableHeader}
    dataSource={store.records}
    restProps={{ refreshState: store.refreshState, onHeaderRefresh: onRetry }}
    onPressViewMore={() =>
      NavigationService.navigate("PerformanceDetailListScreen", { staffId: store.staffId })
    }
  />
));
