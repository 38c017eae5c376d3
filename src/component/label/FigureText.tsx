import { createContext, useContext, useState } from "react";
import { type StyleProp, StyleSheet, type TextStyle } from "react-native";
import { Text, type TextProps } from "../Text";
import { fitFigure } from "./fitFigure";

/** The width of the place, where it is known: a table's thousand cells needn't measure it. */
export const FigureWidth = createContext<number | undefined>(undefined);

interface FigureTextProps extends Omit<TextProps, "children" | "numberOfLines" | "onLayout"> {
  text: string | number | undefined;
  /** Follows the figure in a look of its own. It may come to stand under it, so it begins with a blank. */
  unit?: string;
  unitStyle?: StyleProp<TextStyle>;
}

/**
 * A figure in a cell, which is always read whole. It takes all the width of its place, which must
 * not depend on it: its style says where it stands there (`textAlign`), and in a row how much of
 * the row it has (`flex`).
 */
export function FigureText({ text = "", unit = "", unitStyle, ...props }: FigureTextProps) {
  const known = useContext(FigureWidth);
  const [measured, setMeasured] = useState(0);
  const { fontSize: size = 14, lineHeight = 0 } = StyleSheet.flatten(props.style) ?? {};
  const { fontSize: unitSize } = StyleSheet.flatten(unitStyle) ?? {};
  const width = known ?? (measured || Number.POSITIVE_INFINITY);
  const fitted = fitFigure(String(text), unit, { width, size, unitSize });
  return (
    <Text
      {...props}
      style={[
        styles.figure,
        props.style,
        fitted.size < size && { fontSize: fitted.size },
        fitted.isBroken &&
          lineHeight > 0 && { lineHeight: Math.min(lineHeight, Math.ceil(fitted.size * 1.5)) },
      ]}
      onLayout={
        known === undefined ? ({ nativeEvent: { layout } }) => setMeasured(layout.width) : undefined
      }
    >
      {fitted.figure}
      {unit !== "" && <Text style={unitStyle}>{fitted.unit}</Text>}
    </Text>
  );
}

const styles = StyleSheet.create({ figure: { alignSelf: "stretch", minWidth: 0 } });
