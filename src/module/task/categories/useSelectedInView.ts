/*
 * Layout and scroll events fill refs with the place of each segment and the visible part of the
 * row, and `reveal` scrolls by comparing the two. It runs after a change of keys or selection and
 * after a layout, whichever completes the measurements.
 */
import { useEffect, useRef } from "react";
import type { LayoutChangeEvent, ScrollViewProps } from "react-native";
import type { ScrollView } from "@/component/ScrollView";
import { offsetShowing, type Span } from "./categorySegments";

/** Keeps the selected segment of a row that scrolls sideways in view. */
export function useSelectedInView(keys: readonly string[], selectedKey: string) {
  const row = useRef<ScrollView>(null);
  const spans = useRef(new Map<string, Span>()).current;
  const view = useRef<Span>({ x: 0, width: 0 }).current;
  const selected = useRef(selectedKey);
  // Updated on every render, so a handler from an earlier render still finds the current
  // selection.
  selected.current = selectedKey;

  const reveal = () => {
    const span = spans.get(selected.current);
    if (!span || !view.width) return;
    const x = offsetShowing(span, view);
    if (x === view.x) return;
    // Set before the scroll event arrives, so a second call does not scroll again.
    view.x = x;
    row.current?.scrollTo({ x, animated: false });
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: the keys count by value
  useEffect(() => {
    // Removed segments must not leave old positions behind.
    for (const key of spans.keys()) if (!keys.includes(key)) spans.delete(key);
    reveal();
  }, [JSON.stringify(keys), selectedKey]);

  const rowProps: ScrollViewProps = {
    scrollEventThrottle: 16,
    onScroll: ({ nativeEvent }) => {
      view.x = nativeEvent.contentOffset.x;
    },
    onLayout: ({ nativeEvent }) => {
      view.width = nativeEvent.layout.width;
      reveal();
    },
  };
  const measure = (key: string) => (event: LayoutChangeEvent) => {
    spans.set(key, event.nativeEvent.layout);
    if (key === selected.current) reveal();
  };
  return { row, rowProps, measure, reveal };
}
