import type { Ref } from "react";
import { type FlatListProps, FlatList as NativeFlatList } from "react-native";

/**
 * React Native's own list, for a few rows. By default, Android detaches hidden rows, and one that
 * can't be re-attached crashes the app.
 */
export const FlatList = <Row,>(props: FlatListProps<Row> & { ref?: Ref<NativeFlatList<Row>> }) => (
  <NativeFlatList removeClippedSubviews={false} {...props} />
);

/** What a ref to it holds. */
export type FlatList<Row> = NativeFlatList<Row>;
