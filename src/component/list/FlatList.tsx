import type { Ref } from "react";
import { type FlatListProps, FlatList as NativeFlatList } from "react-native";

/**
 * React Native's own list, for short ones. Left to itself it takes rows out of view on Android, and
 * one that can't be put back ends the app.
 */
export const FlatList = <Row,>(props: FlatListProps<Row> & { ref?: Ref<NativeFlatList<Row>> }) => (
  <NativeFlatList removeClippedSubviews={false} {...props} />
);

/** What a ref of it gives. */
export type FlatList<Row> = NativeFlatList<Row>;
