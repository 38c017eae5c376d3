/*
 * Draws one table row: `BodyRow` picks the background and lays out the cells, `Cell` turns a row
 * and a column into text, and `FoldButton` opens or closes the rows beneath. Row and cell presses
 * are handed to the shared `plan`, so nothing here changes the table's state directly. The row and
 * its cells are MobX observers and render again when observable data they read changes.
 */
import { observer } from "mobx-react-lite";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { Icon } from "../Icon";
import { FigureText, FigureWidth } from "../label/FigureText";
import { reach } from "../reach";
import { Text } from "../Text";
import { cellTexts, subText } from "./cells";
import { CELL_HEIGHT, cellWidth, look, textWidth } from "./look";
import { Cells } from "./Sideways";
import { type Line, shownRow } from "./tableState";
import type { Columns, TableColumn, TableRow } from "./types";

/** What is the same for all rows of a table. */
export interface RowPlan {
  columns: Columns;
  /**
   * Matched to `columns` by position; a column may have no width of its own.
   */
  widths: readonly (number | undefined)[];
  pinned: number;
  isNumbered: boolean;
  showExpand: boolean;
  areRowsPressable: boolean;
  pressRow(line: Line, row: TableRow): void;
  /**
   * `key` is the column's field and `index` the row's position, as given to `BodyRow`.
   */
  pressCell(row: TableRow, key: string, index: number): void;
}

type BodyRowProps = Line & { index: number; plan: RowPlan };

export const BodyRow = observer(function BodyRow({ index, plan, ...line }: BodyRowProps) {
  const row = shownRow(line, index, plan);
  // An empty `bgColor` also falls back to the stripes: white for even positions, grey for odd
  // ones. The same colour goes to `Cells`.
  const background = row.bgColor || (index % 2 === 0 ? colors.bgWhite : colors.bgF7);
  const style = [look.row, styles.row, { backgroundColor: background }];
  // Shared by the row and its fold button, so `pressRow` can't tell which was pressed. A row that
  // is pressable merely because it has sub-rows isn't marked `accessible`, which would merge its
  // content into one element and hide the button from screen readers.
  const press = () => plan.pressRow(line, row);

  const cells = (
    <Cells pinned={plan.pinned} background={background}>
      {plan.columns.map((column, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two columns can show the same field
        <View key={at} role="cell" style={[styles.cell, cellWidth(plan.widths[at], plan.pinned)]}>
          <FigureWidth value={textWidth(plan.widths[at])}>
            <Cell
              row={row}
              column={column}
              index={index}
              isFirst={at === 0}
              onPress={() => plan.pressCell(row, column.key, index)}
            />
          </FigureWidth>
          {at === 0 && row.hasSubData && (
            <FoldButton fold={line.fold} name={cellTexts(row, column, true)[0]} onPress={press} />
          )}
        </View>
      ))}
    </Cells>
  );

  // A row that can't be pressed is a plain view, so that presses reach what is around the table.
  return plan.areRowsPressable || row.hasSubData ? (
    <Pressable role="row" accessible={plan.areRowsPressable} style={style} onPress={press}>
      {cells}
    </Pressable>
  ) : (
    <View role="row" style={style}>
      {cells}
    </View>
  );
});

interface CellProps {
  row: TableRow;
  column: TableColumn;
  index: number;
  isFirst: boolean;
  onPress: () => void;
}

/**
 * First-column texts with more characters than this get the smaller font: 10 characters keep the
 * normal size, 11 don't.
 */
const LONG_NAME = 10;

const Cell = observer(function Cell({ row, column, index, isFirst, onPress }: CellProps) {
  // Pressing is allowed per row and field. The array check covers rows where `enablePressKeys` is
  // missing or something else.
  const isPressable =
    Array.isArray(row.enablePressKeys) && row.enablePressKeys.includes(column.key);
  // Later entries win, so a pressable text takes the row's `fontColor`, or the active colour if
  // there is none.
  const textStyle = (text: string) => [
    look.text,
    isFirst && text.length > LONG_NAME && styles.longName,
    isPressable && { color: row.fontColor || colors.taskActive },
  ];
  const texts = cellTexts(row, column, isFirst);
  // An empty list of texts still gives a string, which the length check in `textStyle` needs.
  const [text = ""] = texts;
  const sub = subText(row, column);
  // `renderCellExtra` isn't called for a cell with several texts, since that layout has no place
  // for the result.
  const extra = texts.length > 1 ? null : column.renderCellExtra?.(row, index);
  const value = isFirst ? (
    <Text style={textStyle(text)}>{text}</Text>
  ) : (
    <FigureText text={text} style={textStyle(text)} />
  );

  // Several texts are stacked, one line each and aligned left, without extra or second text. A
  // single text has its extra beside it for "right", otherwise after it, and the second text below
  // unless that is empty.
  const content =
    texts.length > 1 ? (
      texts.map((entry, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: entries can be alike
        <Text key={at} numberOfLines={1} style={[textStyle(entry), styles.entry]}>
          {entry}
        </Text>
      ))
    ) : (
      <>
        {column.extraAlign === "right" ? (
          <View style={look.beside}>
            {value}
            {extra}
          </View>
        ) : (
          <>
            {value}
            {extra}
          </>
        )}
        {sub !== "" && <FigureText text={sub} style={look.small} />}
      </>
    );

  // A pressable cell inside a pressable row takes the touch itself, so `pressCell` runs and
  // `pressRow` doesn't.
  return isPressable ? (
    <Pressable
      role="button"
      style={({ pressed }) => [look.content, styles.content, pressed && look.pressed]}
      onPress={onPress}
    >
      {content}
    </Pressable>
  ) : (
    <View style={[look.content, styles.content]}>{content}</View>
  );
});

interface FoldButtonProps {
  /**
   * While "loading", a spinner replaces the arrow and the label stays that of a folded row,
   * because only "unfolded" counts as open.
   */
  fold: Line["fold"];
  name: string | undefined;
  onPress: () => void;
}

function FoldButton({ fold, name = "", onPress }: FoldButtonProps) {
  const isUnfolded = fold === "unfolded";
  return (
    <Pressable
      role="button"
      aria-label={`${isUnfolded ? "收起" : "展开"}${name}`}
      aria-expanded={isUnfolded}
      aria-busy={fold === "loading"}
      style={styles.fold}
      onPress={onPress}
    >
      {fold === "loading" ? (
        <ActivityIndicator aria-hidden size={12} color={colors.fontGray} />
      ) : (
        <Icon name={isUnfolded ? "down" : "up"} size={12} color={colors.fontGray} />
      )}
    </Pressable>
  );
}

/**
 * `row` sets a minimum height, so that stacked texts can make a row taller. `entry` follows the
 * text style in its list and thereby overrides the alignment.
 */
const styles = StyleSheet.create({
  row: { minHeight: CELL_HEIGHT },
  cell: { flexDirection: "row" },
  content: { flex: 1, paddingVertical: 6 },
  longName: { fontSize: 10 },
  entry: { alignSelf: "stretch", textAlign: "left" },
  fold: { justifyContent: "center", ...reach(0, 6) },
});
