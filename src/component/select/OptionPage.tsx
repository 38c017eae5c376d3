import { useCallback, useEffect, useMemo, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import type { RefreshState } from "@/core/list/refreshState";
import { colors } from "@/core/look/colors";
import { useScreenWidth } from "../insets";
import { EmptyView } from "../list/EmptyView";
import { SearchBar } from "../search/SearchBar";
import { layCells } from "./lines";
import { CELL_LINE_HEIGHT, OptionCell, OptionRow, ROW_HEIGHT } from "./OptionViews";
import { type FilterOption, type OptionSection, searchOptions } from "./option";
import { SectionedList } from "./SectionedList";
import { type Grouping, searchableSections } from "./sections";

interface OptionPageProps {
  options: FilterOption[];
  /** Cells in place of rows. */
  grid?: boolean;
  /** Cuts a grid into sections. */
  grouping?: Grouping | undefined;
  /** Recent choices, above the sections. A search doesn't filter them. */
  history?: FilterOption[];
  isChosen: (option: FilterOption) => boolean;
  /** Several options can be chosen: rows have check boxes. */
  isMulti?: boolean | undefined;
  onPick: (option: FilterOption, position: number) => void;
  search?: {
    placeholder: string;
    /** Milliseconds that typing has to pause before the options are filtered. */
    delay: number;
    /** If given, the owner searches, and passes only the matching options. */
    onSearch?: (text: string) => void;
  };
  /** Width of the page; by default the screen's. */
  width?: number | undefined;
  rowHeight?: number;
  refreshState?: RefreshState;
  onHeaderRefresh?: () => void;
}

/** Choosing among any number of options: a search box, recent choices, and a list or grid. */
export function OptionPage(props: OptionPageProps) {
  const { options, grid, grouping, history, isChosen, isMulti, onPick, search } = props;
  const { rowHeight = ROW_HEIGHT } = props;
  const screenWidth = useScreenWidth();
  const withLetters = grouping === "letter";
  const { columns, cellWidth } = layCells(props.width ?? screenWidth, withLetters);

  const { typed, searched, type } = useSearchText(search?.delay ?? 0);
  const sections = useSections(options, grouping, search?.onSearch ? "" : searched);
  const letters = useMemo(
    () => (withLetters ? sections.map(({ title }) => title) : undefined),
    [withLetters, sections],
  );
  const shown = useMemo(
    () => (history?.length ? [{ title: "历史", data: history }, ...sections] : sections),
    [history, sections],
  );

  const renderOption = useCallback(
    (option: FilterOption, position: number) => {
      const given = { option, position, chosen: isChosen(option), isMulti, onPick };
      const key = `${position}`;
      return grid ? (
        <OptionCell key={key} {...given} width={cellWidth} />
      ) : (
        <OptionRow key={key} {...given} height={rowHeight} />
      );
    },
    [grid, isMulti, isChosen, onPick, cellWidth, rowHeight],
  );

  return (
    <View style={styles.page}>
      {search && (
        <SearchBar
          value={typed}
          placeholder={search.placeholder}
          placeholderTextColor={colors.fontGray}
          inputColor={colors.fontBase}
          style={styles.search}
          onChangeText={(text) => {
            type(text);
            search.onSearch?.(text);
          }}
        />
      )}
      <SectionedList
        sections={shown}
        searched={searched}
        columns={grid ? columns : 1}
        lineHeight={grid ? CELL_LINE_HEIGHT : rowHeight}
        renderOption={renderOption}
        letters={letters}
        empty={grid ? undefined : EMPTY}
        refreshState={props.refreshState}
        onHeaderRefresh={props.onHeaderRefresh}
      />
    </View>
  );
}

/** What is typed, and what is searched for: the text as it was when typing paused. */
function useSearchText(delay: number) {
  const [typed, setTyped] = useState("");
  const [searched, setSearched] = useState("");
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const type = (text: string) => {
    setTyped(text);
    clearTimeout(timer.current);
    if (delay > 0) timer.current = setTimeout(() => setSearched(text), delay);
    else setSearched(text);
  };
  return { typed, searched, type };
}

/** The sections, filtered by the text. Options that load later are filtered by it too. */
function useSections(
  options: FilterOption[],
  grouping: Grouping | undefined,
  text: string,
): OptionSection[] {
  const [search, setSearch] = useState<(text: string) => OptionSection[]>(() => () => []);
  useEffect(() => {
    if (!grouping) return;
    let isCurrent = true;
    searchableSections(options, grouping).then((next) => {
      if (isCurrent) setSearch(() => next);
    });
    return () => {
      isCurrent = false;
    };
  }, [options, grouping]);
  return useMemo(
    () => (grouping ? search(text) : [{ title: "", data: searchOptions(options, text) }]),
    [grouping, search, options, text],
  );
}

const EMPTY = <EmptyView />;

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bgWhite },
  search: { marginVertical: 8, backgroundColor: colors.bgF7 },
});
