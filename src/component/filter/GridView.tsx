/*
 * Lays out a list of values in wrapping rows of a fixed number of columns. For each item,
 * `cellLayout` works out the cell's style from its position, the column count, the margins and the
 * screen width, and `content` decides what is drawn inside. The grid keeps no state, so a press
 * only passes the item and its position to the caller.
 */
import { isValidElement, type ReactNode } from "react";
import { Image, Pressable, StyleSheet, View, type ViewStyle } from "react-native";
import { useScreenWidth } from "../insets";
import { theme } from "../theme";
import { cellLayout, type GridContainer } from "./gridLayout";

interface GridViewProps<T> {
  items: T[];
  numberOFCol?: number;
  itemMargin?: number;
  containerStyle?: GridContainer & ViewStyle;
  itemStyle?: ViewStyle;
  /** Draws an item that isn't an element: by default as a picture, the app's own or from a URL. */
  renderItem?: (item: T, position: number) => ReactNode;
  onItemDidClick?: (item: T, position: number) => void;
  /** False if the cells handle their own presses. */
  itemEnable?: boolean;
}

/** A wrapping grid with a fixed number of columns. */
export function GridView<T>(props: GridViewProps<T>) {
  const { items, numberOFCol = 4, itemMargin = 15, containerStyle = {}, itemEnable = true } = props;
  const width = useScreenWidth();
  const content = (item: T, position: number): ReactNode => {
    // An item that is already an element is drawn as it is, even if `renderItem` is given.
    if (isValidElement(item)) return item;
    if (props.renderItem) return props.renderItem(item, position);
    // A number is taken as the id of a bundled picture, and other values are turned into a string
    // and used as the picture's URI.
    const source = typeof item === "number" ? item : { uri: String(item) };
    return <Image source={source} style={styles.picture} />;
  };
  // `containerStyle` comes last, so a width given there replaces the screen width.
  return (
    <View style={[styles.container, { width }, containerStyle]}>
      {items.map((item, position) => {
        const layout = cellLayout(
          position,
          numberOFCol,
          itemMargin,
          containerStyle,
          width,
          theme.space.m,
        );
        // The key is the position and not the item, so when `items` changes, a cell's inner state
        // stays with its place.
        const id = `grid-item_${position}`;
        const cell = { testID: id, style: [layout, props.itemStyle] };
        return itemEnable ? (
          <Pressable key={id} {...cell} onPress={() => props.onItemDidClick?.(item, position)}>
            {content(item, position)}
          </Pressable>
        ) : (
          <View key={id} {...cell}>
            {content(item, position)}
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  container: {
    flexDirection: "row",
    flexWrap: "wrap",
    paddingHorizontal: theme.space.m,
    backgroundColor: theme.color.surface,
  },
  picture: { width: "100%", height: "100%" },
});
