import { Text, type TextProps } from "../Text";
import { splitHighlight } from "./highlight";

export interface HighlightTextProps extends Omit<TextProps, "children"> {
  text: string;
  color?: string;
  /** The word to highlight, such as the search text. */
  hightLightText?: string;
  hightLightColor?: string;
}

export function HighlightText(props: HighlightTextProps) {
  const { text, color, hightLightText, hightLightColor = "#FF5500", style, ...rest } = props;
  if (!hightLightText) {
    return (
      <Text {...rest} style={[color !== undefined && { color }, style]}>
        {text}
      </Text>
    );
  }
  return (
    <Text {...rest} style={style}>
      {splitHighlight(text, [hightLightText]).map((run, index) => (
        <Text
          // biome-ignore lint/suspicious/noArrayIndexKey: a run has no key but its index
          key={index}
          style={{ color: run.isHighlighted ? hightLightColor : color }}
        >
          {run.text}
        </Text>
      ))}
    </Text>
  );
}
