/** Plain vector drawings: only what the browser's own elements take under the same names. */
export {
  Circle,
  Defs,
  Line,
  LinearGradient,
  Path,
  Polyline,
  Rect,
  Stop,
  Svg,
  Text as SvgText,
} from "react-native-svg";
