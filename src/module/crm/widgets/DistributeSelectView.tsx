/*
 * Turns the select-all rows and the current key into ticked choices for BatchBar, with a single
 * action, and draws nothing while not visible.
 */
import { colors } from "@/core/look/colors";
import { BatchBar } from "./BatchBar";

interface DistributeSelectViewProps<Key> {
  visible: boolean;
  checkAllRows: readonly { label: string; key: Key }[];
  /**
   * Compared with === against the key of each row, so 1 doesn't tick "1".
   */
  checkAllKey: Key | "";
  selectedCount: number;
  updateSelectAll: (key: Key) => void;
  handleDistribute: () => void;
  /** Disables "分配". */
  isBusy?: boolean;
  color?: string;
}

/** The batch bar of the distribution lists. */
export function DistributeSelectView<Key>(props: DistributeSelectViewProps<Key>) {
  if (!props.visible) return null;
  return (
    <BatchBar
      color={props.color ?? colors.businessActive}
      choices={props.checkAllRows.map(({ label, key }) => ({
        label,
        ticked: key === props.checkAllKey,
        // Reports the key even if its choice is ticked already; whoever holds checkAllKey decides
        // what that means.
        onPress: () => props.updateSelectAll(key),
      }))}
      selectedCount={props.selectedCount}
      actions={[{ title: "分配", disabled: props.isBusy, onPress: props.handleDistribute }]}
    />
  );
}
