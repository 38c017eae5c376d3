/*
 * Draws the icons of the call screens as vectors in a 24 by 24 box, scaled by `size`. One handset
 * outline serves both the call key and the call types, which add an arrow and a colour of their
 * own. The plain icons are hidden from screen readers, so the button around them has to carry the
 * label; the call type icon brings its own.
 */
import { View } from "react-native";
import { LineSign } from "@/component/Icon";
import { ECallType } from "@/core/enums/callType";
import { Circle, Path, Svg } from "@/core/platform/vector";

interface IconProps {
  size?: number;
  color?: string;
}

const HANDSET =
  "M6.6 10.8c1.4 2.8 3.8 5.1 6.6 6.6l2.2-2.2c.3-.3.7-.4 1-.2 1.1.4 2.3.6 3.6.6.6 0 1 .4 1 1V20" +
  "c0 .6-.4 1-1 1C10.6 21 3 13.4 3 4c0-.6.4-1 1-1h3.5c.6 0 1 .4 1 1 0 1.2.2 2.4.6 3.6.1.4 0 .7-.3 1z";

export function HandsetIcon({ size = 24, color = "#fff" }: IconProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
      <Path d={HANDSET} fill={color} />
    </Svg>
  );
}

/** The twelve keys. */
export function KeypadIcon({ size = 24, color = "#fff" }: IconProps) {
  // Three columns times four rows give the twelve dots. With a radius of 1.9 they reach from 1.6
  // to 21.9 vertically and so stay inside the box.
  const places = [5, 12, 19].flatMap((x) => [3.5, 9, 14.5, 20].map((y) => ({ x, y })));
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
      {places.map(({ x, y }) => (
        <Circle key={`${x} ${y}`} cx={x} cy={y} r={1.9} fill={color} />
      ))}
    </Svg>
  );
}

const KINDS: Partial<Record<ECallType, { name: string; color: string; arrow: string }>> = {
  [ECallType.IN]: { name: "呼入", color: "#1F8A4C", arrow: "M21 3l-7 7M14 4.8V10h5.2" },
  [ECallType.OUT]: { name: "呼出", color: "#2C5DE8", arrow: "M14 10l7-7M15.8 3H21v5.2" },
  [ECallType.MISSED]: { name: "未接", color: "#D92B27", arrow: "M14.5 3.5l6 6M20.5 3.5l-6 6" },
};

/** Shows the type of a call; types without an icon of their own show the plain handset. */
export function CallTypeIcon({ type }: { type: ECallType }) {
  // `KINDS` covers three types only. Without this fallback, destructuring would throw for all
  // others.
  const { name, color, arrow } = KINDS[type] ?? { name: "电话", color: "#76797C", arrow: "" };
  return (
    <View role="img" aria-label={name}>
      <LineSign lines={arrow} size={24} color={color} lineWidth={1.8}>
        <Path d={HANDSET} fill={color} />
      </LineSign>
    </View>
  );
}
