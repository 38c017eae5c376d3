import { createContext, useContext, useState } from "react";
import { type StyleProp, StyleSheet, type TextStyle } from "react-native";
import { Text, type TextProps } from "../Text";
import { fitFigure } from "./fitFigure";

/** The available width, if it is known: then a table's thousand cells needn't measure it. */
export const FigureWidth = createContext<number | undefined>(undefined);

interface FigureTextProps extends Omit<TextProps, "children" | "numberOfLines" | "onLayout"> {
  text: string | number | undefined;
  /** Follows the figure in its own style. Begins with a space, so that the line can break there. */
  unit?: string;
  unitStyle?: StyleProp<TextStyle>;
}

/**
 * A figure in a cell, always shown in full. It fills the width of its container, which must not
 * depend on it: align it with `textAlign`, and in a row set its share with `flex`.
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
