import {
  type FlashListProps,
  type FlashListRef,
  FlashList as LibraryList,
  useFlashListContext,
} from "@shopify/flash-list";
import type { Ref } from "react";
import { View, type ViewProps } from "react-native";

/** The list library's own list. Most screens want `RefreshListView`, which stands on it. */
export const FlashList = <Row,>(props: FlashListProps<Row> & { ref?: Ref<FlashListRef<Row>> }) => (
  <LibraryList CellRendererComponent={Cell} {...props} />
);

/**
 * The view round a row. A browser reports its size a moment late, when a search may have shortened
 * the list, which throws when it hears of a row that it no longer has.
 */
function Cell({ index, onLayout, ...props }: ViewProps & { index: number }) {
  const list = useFlashListContext();
  return (
    <View
      {...props}
      onLayout={(event) => {
        if (list?.getRef()?.getLayout(index)) onLayout?.(event);
      }}
    />
  );
}
