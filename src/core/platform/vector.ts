/** Plain vector drawings: only what the browser's own elements take under the same names. */
export { LinearGradient, Path, Stop, Svg } from "react-native-svg";
