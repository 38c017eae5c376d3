import type { ReactNode } from "react";
import type { StyleProp, ViewStyle } from "react-native";
import { CardBox } from "../card/CardBox";
import { CardTitle } from "../card/CardTitle";
import { ViewMore } from "../card/ViewMore";
import { Table, type TableProps } from "./Table";
import type { Columns } from "./types";

interface PerformanceTablePanelProps<Row> {
  title: string;
  tableHeader: Columns<NoInfer<Row>>;
  dataSource?: readonly Row[];
  maxLen?: number;
  onPressViewMore?: () => void;
  fixedLeftCount?: number;
  style?: StyleProp<ViewStyle>;
  /** For the table; they override what the panel sets. */
  restProps?: Partial<TableProps<NoInfer<Row>>>;
  /** Stand between the title and the table. */
  children?: ReactNode;
}

/** A card with the first rows of a list. Sorting reorders only these, not the whole list. */
export function PerformanceTablePanel<Row extends object>({
  dataSource = [],
  maxLen = 5,
  onPressViewMore,
  ...props
}: PerformanceTablePanelProps<Row>) {
  return (
    <CardBox style={props.style}>
      <CardTitle title={props.title}>
        {onPressViewMore && <ViewMore onPress={() => onPressViewMore()} />}
      </CardTitle>
      {props.children}
      <Table<Row>
        inline
        resetSort
        fixedLeftCount={props.fixedLeftCount}
        headerData={props.tableHeader}
        dataSource={dataSource.slice(0, maxLen)}
        {...props.restProps}
      />
    </CardBox>
  );
}
