/** Vector drawings, limited to the elements that a browser's SVG has under the same names. */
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
