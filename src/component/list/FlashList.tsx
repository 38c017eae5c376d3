import {
  type FlashListProps,
  type FlashListRef,
  FlashList as LibraryList,
  useFlashListContext,
} from "@shopify/flash-list";
import type { Ref } from "react";
import { View, type ViewProps } from "react-native";

/** The list library's own list. Most screens want `RefreshListView`, which is built on it. */
export const FlashList = <Row,>(props: FlashListProps<Row> & { ref?: Ref<FlashListRef<Row>> }) => (
  <LibraryList CellRendererComponent={Cell} {...props} />
);

/**
 * The view around a row. A browser reports its size a moment late; by then a search may have
 * shortened the list, which throws if it gets the size of a row that it no longer has.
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
