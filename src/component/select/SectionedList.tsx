import { memo, type ReactElement, useEffect, useMemo, useRef } from "react";
import { StyleSheet, View } from "react-native";
import type { RefreshState } from "@/core/list/refreshState";
import type { FlatList } from "../list/FlatList";
import { List } from "../list/List";
import { SideBar } from "../search/SideBar";
import { Text } from "../Text";
import { theme } from "../theme";
import { CELL_GAP, LETTERS_WIDTH, type Line, layLines } from "./lines";
import type { OptionSection } from "./option";

const TITLE_HEIGHT = 30;

interface SectionedListProps<T> {
  sections: OptionSection<T>[];
  /** The text that the options were searched for. A new one scrolls the list to its top. */
  searched?: string | undefined;
  /** Options per line; by default one. */
  columns?: number;
  lineHeight: number;
  renderOption: (option: T, position: number) => ReactElement;
  /** Letters at the right edge; a tap jumps to the section of that title. */
  letters?: string[];
  empty?: ReactElement;
  refreshState?: RefreshState;
  onHeaderRefresh?: () => void;
}

/**
 * A list or grid in sections that stays fast with thousands of options. It doesn't re-render while
 * somebody types, only when its options change.
 */
export const SectionedList = memo(SectionedListView) as typeof SectionedListView;

function SectionedListView<T>(props: SectionedListProps<T>) {
  const { sections, columns = 1, lineHeight, letters, renderOption } = props;
  const list = useRef<FlatList<Line<T>>>(null);
  const { lines, offsets, starts } = useMemo(
    () => layLines(sections, columns, { title: TITLE_HEIGHT, line: lineHeight }),
    [sections, columns, lineHeight],
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: only another text moves the list
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [props.searched]);

  const jump = (letter: string) => {
    const start = starts[sections.findIndex(({ title }) => title === letter)];
    if (start !== undefined) {
      list.current?.scrollToOffset({ offset: offsets[start] ?? 0, animated: false });
    }
  };

  const renderLine = ({ item }: { item: Line<T> }) => {
    if ("title" in item) return <SectionTitle title={item.title} isGrid={columns > 1} />;
    if (columns === 1) return renderOption(item.options[0] as T, item.first);
    return (
      <View style={[styles.cells, { height: lineHeight }]}>
        {item.options.map((option, place) => renderOption(option, item.first + place))}
      </View>
    );
  };

  return (
    <View style={styles.fill}>
      <List
        listRef={list}
        data={lines}
        keyExtractor={(line: Line<T>) => line.key}
        renderItem={renderLine}
        getItemLayout={(_: unknown, index: number) => {
          const offset = offsets[index] ?? 0;
          return { index, offset, length: (offsets[index + 1] ?? offset) - offset };
        }}
        initialNumToRender={30}
        maxToRenderPerBatch={30}
        windowSize={7}
        showsVerticalScrollIndicator={false}
        {...(letters?.length ? { contentContainerStyle: styles.besideLetters } : {})}
        ListEmptyComponent={props.empty}
        refreshState={props.refreshState}
        // A list that has nothing to load again can't be pulled.
        {...(props.onHeaderRefresh
          ? { onHeaderRefresh: props.onHeaderRefresh }
          : { refreshControl: undefined })}
      />
      {letters && (
        <SideBar letters={letters} customStyles={styles.letters} onLetterSelectedListener={jump} />
      )}
    </View>
  );
}

const SectionTitle = ({ title, isGrid }: { title: string; isGrid: boolean }) => (
  <View style={[styles.title, isGrid && styles.gridTitle]}>
    <Text role="heading" style={styles.titleText}>
      {title}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  besideLetters: { paddingRight: LETTERS_WIDTH },
  letters: { top: 0, bottom: 0 },
  title: { height: TITLE_HEIGHT, justifyContent: "center", paddingHorizontal: theme.space.l },
  gridTitle: { paddingHorizontal: CELL_GAP },
  titleText: { fontSize: theme.font.subhead, color: theme.color.textHint },
  cells: { flexDirection: "row" },
});
