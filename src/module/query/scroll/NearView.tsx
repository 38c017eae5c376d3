import {
  createContext,
  Fragment,
  memo,
  type ReactNode,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { View } from "react-native";
import { placed, placesBetween } from "../placed";
import { ViewportContext } from "./Viewport";

interface NearViewProps<Row> {
  rows: readonly Row[];
  /** An estimate, used until the row has been rendered. Pass the same function each time. */
  heightOf: (row: Row) => number;
  /** As long as it is the same function, rows that stay near the view don't re-render. */
  draw: (row: Row) => ReactNode;
  /** For rows that are too costly to keep rendered out of view, however few they are. */
  isHeavy?: boolean;
}

/** Rows come and go in groups of this many. */
const GROUP = 10;

/** A list of at most this many rows is always rendered whole. */
export const FewRows = createContext(GROUP);

/**
 * Rows in the flow of a `ScrollArea`, of which only those within a screen's height of the view are
 * rendered. A list of the kit won't do: each scrolls separately, and a report has many lists.
 */
export function NearView<Row>(props: NearViewProps<Row>) {
  const few = useContext(FewRows);
  if (props.isHeavy || props.rows.length > few) return <Window {...props} />;
  return <View>{drawAll(props.rows, props.draw)}</View>;
}

const drawAll = <Row,>(rows: readonly Row[], draw: (row: Row) => ReactNode) =>
  placed(rows).map(([place, row]) => <Fragment key={place}>{draw(row)}</Fragment>);

interface Group<Row> {
  rows: Row[];
  height: number;
}

const heightOfAll = (groups: Group<unknown>[]) =>
  groups.reduce((sum, { height }) => sum + height, 0);

/** The groups that overlap a range of offsets, measured from the top of the first group. */
function groupsBetween(groups: Group<unknown>[], from: number, to: number) {
  const near = { first: 0, end: 0 };
  let top = 0;
  for (const { height } of groups) {
    if (top > to) break;
    top += height;
    near.end += 1;
    if (top < from) near.first += 1;
  }
  return near;
}

function Window<Row>({ rows, heightOf, draw }: NearViewProps<Row>) {
  const viewport = useContext(ViewportContext);
  const frame = useRef<View>(null);
  const [{ first, end }, setNear] = useState({ first: 0, end: 0 });
  const groups = useMemo(
    () =>
      placesBetween(0, Math.ceil(rows.length / GROUP)).map((place) => {
        const own = rows.slice(place * GROUP, (place + 1) * GROUP);
        return { rows: own, height: own.reduce((sum, row) => sum + heightOf(row), 0) };
      }),
    [rows, heightOf],
  );

  useEffect(() => {
    const follow = () =>
      viewport?.locate(frame.current, (top) => {
        const near = groupsBetween(groups, -top - viewport.height, -top + 2 * viewport.height);
        setNear((shown) => (shown.first === near.first && shown.end === near.end ? shown : near));
      });
    follow();
    return viewport?.onMove(follow);
  }, [viewport, groups]);

  const room = {
    paddingTop: heightOfAll(groups.slice(0, first)),
    paddingBottom: heightOfAll(groups.slice(end)),
  };
  return (
    <View ref={frame} collapsable={false} style={room}>
      {placed(groups.slice(first, end)).map(([place, group]) => (
        <DrawnGroup key={first + place} group={group} draw={draw} />
      ))}
    </View>
  );
}

/** Records its real height, so that nothing jumps when it is unmounted. */
function MeasuredGroup<Row>({ group, draw }: { group: Group<Row>; draw: (row: Row) => ReactNode }) {
  return (
    <View
      onLayout={({ nativeEvent }) => {
        group.height = nativeEvent.layout.height || group.height;
      }}
    >
      {drawAll(group.rows, draw)}
    </View>
  );
}

const DrawnGroup = memo(MeasuredGroup) as typeof MeasuredGroup;
