// The browser draws SVG itself; the library would only bring two parsers into the first screen.
export const Svg = "svg";
export const Path = "path";
export const LinearGradient = "linearGradient";
export const Stop = "stop";
export const Circle = "circle";
export const SvgText = "text";
export const Defs = "defs";
export const Line = "line";
export const Polyline = "polyline";
export const Rect = "rect";
